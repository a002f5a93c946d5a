#pragma once
#include <string>
#include <string_view>
#include <unordered_map>

namespace core {

// The program's settings: what it was started with, then what an operator has written into a file, then the packed
// Configs/Settings.json, which lists them all. The first that says something counts.
using Settings = std::unordered_map<std::string, std::string>;

// Adds what this JSON says beyond what is known. False if it is none.
bool AddSettings(Settings& known, std::string_view json);
// With "app-id" and "app-version": what the app calls itself wherever it signs in.
void AddPackedSettings(Settings& known);

// Where one of the app's own web addresses lies: the setting "web" sends them all to another server, for example the
// local portal's. "https://files.veltra.example/a/b" with "http://127.0.0.1:7311" becomes "http://127.0.0.1:7311/a/b".
std::string OwnAddress(std::string address);

}  // namespace core
