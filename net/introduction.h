#pragma once
#include <string>

#include "quillongames/api/login/common.pb.h"

// How the app introduces itself to the backend.
namespace net {

// The platform that this build stands for.
quillongames::api::login::Platform ThisPlatform();
std::string ThisPlatformName();  // "Android"
// Whether it runs in a web page, which opens no native lines.
bool IsBrowser();

quillongames::api::login::Client DescribeClient();
quillongames::api::login::Device DescribeDevice();
quillongames::api::login::GeoLocation DescribeLocation();

// A sign-in and a registration carry the same three records.
template <class Request>
void Introduce(Request& request) {
  *request.mutable_client() = DescribeClient();
  *request.mutable_device() = DescribeDevice();
  *request.mutable_geoloc() = DescribeLocation();
}

// What advertisers know this device by; empty if it is not to be had.
struct Advertising {
  std::string Id;
  std::string InstallId;  // the attribution company's
  bool IsTracked = false;
};
Advertising DescribeAdvertising();

// The device's first IPv4 address, "0.0.0.0" if it has none.
std::string GetIpAddress();

// 3 for a tablet, 2 for a phone: what the analytics count by.
int GetDeviceType();

// The account that a device's guest plays with. It follows from the device's identifier, so it opens the account
// like any password.
struct GuestCredentials {
  std::string Username, Password;
};
GuestCredentials GetGuestCredentials(const std::string& deviceId);

}  // namespace net
