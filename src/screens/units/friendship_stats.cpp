// What friendship gives, level by level, and to the whole account.
#include "core/zelv_setting.hpp"
#include "engine/ui/controls.hpp"
#include "model/rules/numbers.hpp"
#include "screens/units/friendship_page.hpp"
#include "state/gods/god_groups.hpp"
#include "state/icons.hpp"
#include "state/units/friendship_levels.hpp"
#include "state/units/partners.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_stats.hpp"
#include "state/units/units.hpp"
#include "tables/ordered_map.hpp"
#include "ui/lists/copies.hpp"
#include "ui/lists/folding_list.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;

static const Registered<FriendShipStat> stat("FriendShipStat");

// One row of the table makes one line, found by unit and level together. Callers tell a level that
// gives nothing by the empty text, so they must test for it before joining or showing lines.
std::string FriendshipStatLine(int unitID, int level) {
  auto row = Tables().FriendshipStat.Find(&FriendshipStatScript::unitID, unitID,
                                          [=](auto& row) { return row.friendshipLevel == level; });
  if (!row) return "";
  // An AffectUnitID below 1 names the stat alone. Otherwise the text also tells whose stat it is,
  // with 0 standing for the friend himself: for friend 7, a row with 7 passes 0 and a row with 12
  // passes 12.
  auto name = row->AffectUnitID < 1 ? GameTexts::GetStatTypeString(row->statType)
                                    : GameTexts::GetStatTypeUnitStatString(
                                          row->statType, row->AffectUnitID == unitID ? 0 : row->AffectUnitID);
  return name + " + " + GameTexts::GetStatValueToString(row->statType, row->statVal);
}

void FriendShipStat::Init(const FriendshipLevelScript& level, const UnitData& unit) {
  constexpr int Plain = 1, FromTheStart = 22224;
  const Color reached(1, 0xDC / 255.f, 0x89 / 255.f, 1);
  // Reckoned from the unit that was passed in, not from the account, so dummy data works here too.
  int now = DataManager::GetFriendShipLevel(unit);
  levelText->SetText(level.friendshipLevel);
  // Level 1 gets a text of its own and no number; from level 2 on the points are filled in, so the
  // text must be chosen before the number is set.
  pointText->SetStringID(level.friendshipLevel > 1 ? Plain : FromTheStart);
  if (level.friendshipLevel > 1) pointText->SetText(Extension::ValueToString(level.friendshipPoint));
  // At level 3 the rows 1 to 3 are complete, and row 3 is also the current one; row 4 is neither.
  curLevelObj->SetActive(now == level.friendshipLevel);
  completObj->SetActive(now >= level.friendshipLevel);
  // A level that gives nothing leaves the title text untouched, though its colour is still set
  // below.
  if (auto line = FriendshipStatLine(unit.UnitID, level.friendshipLevel); !line.empty()) titleText->SetPlain(line);
  titleText->SetColor(now >= level.friendshipLevel ? reached : ZelvSetting::Instance().GRAY);
}

namespace {

// The levels come from the table by the rarity of the unit, and each becomes a copy of origin,
// which draws itself from its row and the unit.
class PopupUnitFriendShipStatView final : public PopupOf<PBUnitFriendShipStatView> {
 public:
  Link<Button> CancelBtn{this, "CancelBtn"};
  Link<FriendShipStat> origin{this, "origin"};  // copied for each level

 private:
  void Start() override {
    CancelBtn->clicked.Subscribe(this, [this] { Close(); });
    // Cleared before the early return, so that without a unit the list is empty.
    levels_.Clear();
    if (!arg->unitData) return;
    std::vector<Ref<FriendshipLevelScript>> rows;
    for (auto& row : Tables().FriendshipLevel.All(&FriendshipLevelScript::unitRarity,
                                                  DataManager::GetUnitRarity(arg->unitData->UnitID)))
      rows.push_back(row);
    // The copies are added in this order, so the rows are sorted by level first and the table's
    // own order doesn't matter.
    std::ranges::sort(rows, {}, [](auto& row) { return row->friendshipLevel; });
    for (auto& row : rows) levels_.Add().Init(*row, *arg->unitData);
  }
  Copies<FriendShipStat> levels_{origin};
};
static const RegisteredPopup<PopupUnitFriendShipStatView> levels(
    "PopupUnitFriendShipStatView", {.window = true, .example = Examples::Of<PBUnitFriendShipStatView>([](auto& arg) {
                                                      arg.unitData = DataManager::GetDummyUnitData(Examples::Mir);
                                                    })});

// One stat of the account: what friendships give of it, and what they could.
class FriendShipStatAllDescUI final : public Component {
 public:
  Link<ZWTMPro> statName{this, "statName"}, stat{this, "stat"};
  // The text takes two values, what is held and then what is possible, both written in the manner
  // of their stat.
  void Init(EStatType kind, std::int64_t have, std::int64_t all) {
    statName->SetPlain(GameTexts::GetStatTypeString(kind));
    stat->SetText(GameTexts::GetStatValueToString(kind, have), GameTexts::GetStatValueToString(kind, all));
  }
};
static const Registered<FriendShipStatAllDescUI> line("FriendShipStatAllDescUI");

// Adds up what the friendships in the table could give, stat by stat, and sets what the account
// has from them beside each sum. It is all worked out once, in Start.
class FriendshipPassiveUI final : public Component {
 public:
  Setting<EUNIT_CLASS_TYPE> classType{this, "classType"};    // of the protagonist whose friends they are
  Link<Image> regionIcon{this, "regionIcon", Optional};
  Link<ZWTMPro> regionName{this, "regionName", Optional};
  Link<FriendShipStatAllDescUI> origin{this, "origin"};

 private:
  void Start() override {
    if (regionName) regionName->SetPlain(GameTexts::GetUnitClassString(classType));
    if (regionIcon) Run(Icons::LoadClassTypeIconAsync(regionIcon, classType, "a"));
    // A flat list in which the same stat may come many times, from several friends and levels. A
    // friend without a unit row is passed over.
    std::vector<DataManager::StatValue> all;
    for (auto& pair : Tables().FriendshipUnit)
      if (auto unit = DataManager::GetUnitInfo(pair->friendshipUnit))
        DataManager::GetFriendShipAllLevelStat(*unit, all);
    // Brings the list down to one sum for each stat: 5 and 7 of the same kind become a single line
    // of 12.
    OrderedMap<int, std::int64_t> sums;
    for (auto& [kind, value] : all) sums[kind] += value;
    lines_.Clear();
    for (auto& [kind, sum] : sums) {
      // Stays 0 when the account has nothing of this stat, and the line is still drawn, such as 0
      // out of 12. The lines follow what is possible, not what is held.
      std::int64_t have = 0;
      for (auto& [stat, value] : DataManager::GetAccountUnitStatData(AccountStatType::FriendShip, EStatType(kind)))
        have += value;
      lines_.Add().Init(EStatType(kind), have, sum);
    }
  }
  Copies<FriendShipStatAllDescUI> lines_{origin};
};
static const Registered<FriendshipPassiveUI> passive("FriendshipPassiveUI");

// The totals stand in passiveUI, which fills itself; this popup only builds the list of friends
// and what each of them gives.
class PopupFriendshipPassiveInfo final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<FriendshipPassiveUI> passiveUI{this, "passiveUI"};
  Link<FriendShipZubScrollView> friendScrollView{this, "friendScrollView"};  // what each friend gives of it

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    friendScrollView->OnItemClick.Subscribe(this, [](auto* item) { item->ToggleOnOff(); });
    // Friends who give nothing at their level are left out. The rest keep the order in which
    // GetFriends returned them.
    std::vector<std::pair<int, int>> friends;  // with their levels
    for (auto& unit : ZKUserInfo::GetFriends(ZKUserInfo::FriendOrder::HighestLevel))
      if (int level = ZKUserInfo::GetFriendShipLevel(unit->UnitID); !Gifts(unit->UnitID, level).empty())
        friends.emplace_back(unit->UnitID, level);
    friendScrollView->SetItemList(friends);
    // Runs after SetItemList, since it fills the texts of the items that list has. The id and
    // level are read back from each item, so the texts match their item whatever its place.
    for (auto& item : friendScrollView->GetItem()) {
      auto [unitID, level] = item->info;
      item->titleText->SetStringID(DataManager::GetUnitInfo(unitID)->nameID);
      item->statText->SetPlain(Gifts(unitID, level));
    }
  }
  // Joins the lines of levels 1 up to the given one and skips those that give nothing, so no blank
  // lines appear: at level 3 with nothing at level 2, two lines are joined by one break. Level 0
  // gives an empty text, which Start uses to leave a friend out.
  static std::string Gifts(int unitID, int level) {
    std::string lines;
    for (int i = 1; i <= level; ++i)
      if (auto line = FriendshipStatLine(unitID, i); !line.empty()) lines += (lines.empty() ? "" : "\n") + line;
    return lines;
  }
};
static const RegisteredPopup<PopupFriendshipPassiveInfo> account("PopupFriendshipPassiveInfo", {
    .window = true, .example = [] {
      // Start reads the account and takes no argument, so the example sets the grade and points on
      // the account's own unit. If that unit isn't there, nothing is changed.
      if (auto mir = ZKUserInfo::GetUnitInfo(Examples::Mir)) mir->friendshipGrade = 1, mir->friendshipPoint = 2000;
      return PopupArg::empty();
    }});

}  // namespace
