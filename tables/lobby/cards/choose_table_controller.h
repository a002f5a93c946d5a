#pragma once
#include <QtCore/QVariantList>
#include <optional>

#include "engine/component.h"
#include "shell/toolkit/list/listed.h"
#include "tables/popups/after_shop.h"
#include "tables/service/group_service.h"

namespace tables {

// The tables of a room whose card was opened: sit down on a chosen seat or the first free one, watch, or open a new
// table.
class ChooseTableController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList tables MEMBER m_rows NOTIFY changed)  // name, seats (as in TableCell.qml), canPlay, canWatch
  Q_PROPERTY(bool isBusy MEMBER m_isBusy NOTIFY changed)
  Q_PROPERTY(bool canPay READ CanPay NOTIFY changed)

 public:
  struct Arguments {
    std::string RoomId;
    uint32_t Chairs = 0;
    uint64_t ChipsAccess = 0;
  };
  explicit ChooseTableController(QObject* parent = nullptr) : Component(parent) {}
  void Given(const Arguments& room) { m_room = room; }

 private:
  bool CanPay() const;
  void Awake() override;
  void Start() override;
  void Destroyed() override;
  engine::Routine KeepTables();
  void ShowTables();
  void Join(const group::Group& table, int position);
  // A new table if none is named. What is tracked of it, and by which button it came.
  engine::Routine Enter(std::string table, int position, std::string opened, std::string source);
  void Track(const std::string& what, const std::string& source) const;

  Arguments m_room;
  shell::Listed<group::Group> m_tables{&group::Group::id};
  AfterShop m_afterShop;
  QVariantList m_rows;
  bool m_isBusy = false;
};

}  // namespace tables
