/*
 * Draws one friend and the line that joins him to the middle of the board. Init binds the icon to
 * a line and a unit, UpdateUI reads the player's state into it, and LineInit works out place, size
 * and colours from the grade found there. Update repeats LineInit, so the line follows an icon
 * that moves. Server answers about this unit lead back to UpdateUI or to a fresh selection.
 */
#include "screens/units/friendship_board.hpp"

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "state/content_open.hpp"
#include "state/icons.hpp"
#include "state/units/friendship_levels.hpp"
#include "state/units/partners.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"

static const Registered<UnitFriendShipIconUI> registered("UnitFriendShipIconUI");

void UnitFriendShipIconUI::Awake() {
  auto select = [this] {
    // UnitID is read at the moment of the tap, so a later Init needs no new subscription.
    if (OnSelectUnit) OnSelectUnit(UnitID);
  };
  node().GetOrAdd<Button>().clicked.Subscribe(this, select);
  auto& events = Managers::Server().Events();
  for (auto* closer : {&events.OnUnitFriendshipGiftAck, &events.OnUnitFriendshipGradeUpAck})
    closer->Subscribe(this, [this](auto& unit) {
      // The answers may concern any unit, so those for others are passed over.
      if (unit->UnitID == UnitID) UpdateUI();
    });
  // An awakening counts as a tap on this friend, so the listener of OnSelectUnit is told again.
  events.OnUnitAwakeAck.Subscribe(this, [this, select](auto& unit) {
    if (unit->UnitID == UnitID) select();
  });
}

void UnitFriendShipIconUI::Init(Image& line, int friendShipID) {
  line_ = &line;
  UnitID = friendShipID;
  auto row = DataManager::GetUnitInfo(UnitID);
  seasonalObj->SetActive(row && row->UnitUseType == 1);
  collaboObj->SetActive(row && row->UnitUseType == 2);
  auto pair = Tables().FriendshipUnit.Find(&FriendshipUnitScript::friendshipUnit, UnitID);
  ZubID = pair ? pair->unitID : 0;
  UpdateUI();
}

void UnitFriendShipIconUI::UpdateUI() {
  auto own = ZKUserInfo::GetUnitInfo(UnitID);
  // A friend whom the player lacks counts as grade 0, which turns line and gauges gray below.
  friendGrade_ = own ? own->friendshipGrade : 0;
  Run(Icons::GetBattleSkillIconImage(icon, UnitID, Defines::SkillType::FriendShip, "_b"));
  icon->material = own ? nullptr : Material::Gray();
  friendshipLevelText->node().SetActive(bool(own));
  if (own) friendshipLevelText->SetText(DataManager::GetFriendShipLevel(*own));
  for (auto* gauge : {outGauge.get(), inGauge.get()}) gauge->fillAmount = own ? 1 : 0;
  LineInit();
  CheckAlarm();
}

void UnitFriendShipIconUI::LineInit() {
  constexpr float Thickness = 20, LargestIcon = 108;
  if (!line_) return;
  auto place = node().rect()->AnchoredPosition();
  auto& line = *line_->node().rect();
  // The position is measured from the middle, so half of it is the line's centre. At (0, 200) the
  // centre is (0, 100) and the length 200; 90 degrees are taken off because the length runs along
  // the height.
  line.SetAnchoredPosition(place / 2);
  line.SetSizeDelta({Thickness, place.Length()});
  line.node().rotation = Quat::Euler({0, 0, std::atan2(-place.y, -place.x) * 180 / Pi - 90});

  // Keeps both colour arrays within bounds: outColors has seven entries from grade 0, inColors six
  // from grade 1, hence the index less one.
  int grade = Clamp(friendGrade_, 0, 6);
  line_->color = outColors[grade].value;
  if (grade) inGauge->color = inColors[grade - 1].value, outGauge->color = outColors[grade].value;
  for (auto* image : {line_.get(), inGauge.get(), outGauge.get()}) image->material = grade ? nullptr : Material::Gray();
  // Grades 0 and 1 share 58/108, about 0.54; grade 3 gives 78/108, about 0.72, and grade 6 exactly
  // 1.
  float scale = float(48 + 10 * std::max(grade, 1)) / LargestIcon;
  for (auto& rect : rects) rect->scale = {scale, scale, scale};
  levelTextRect->SetAnchoredPosition({levelTextRect->AnchoredPosition().x, scale * levelTextpositionY});
  seasonalRect->SetAnchoredPosition({seasonalRect->AnchoredPosition().x, scale * tagPosionY});
  collaboRect->SetAnchoredPosition({levelTextRect->AnchoredPosition().x, scale * tagPosionY});
}

void UnitFriendShipIconUI::CheckAlarm() {
  alarmObj->SetActive(ZKUserInfo::CheckFriendShipStoryAlarm(UnitID) &&
                      ZKUserInfo::CheckContentOpen(Defines::ContentsOpenType::FriendShipSubStory));
}
