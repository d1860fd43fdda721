// The levels of the god inventory: enhancing a category by several steps, what a new level gives, and what all of them
// give.
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/popups/gods.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/gods/god_inventory.hpp"
#include "state/gods/god_levels.hpp"
#include "state/icons.hpp"
#include "state/items/level_plan.hpp"
#include "state/user_info.hpp"
#include "ui/items/collection_info_ui.hpp"
#include "ui/items/cost_view.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/widgets/count_picker.hpp"

using namespace Defines;

namespace {

// A category with no data yet counts as level 0.
int EnhanceLevel(GodInventoryCategory category) {
  auto own = ZKUserInfo::my.godInventoryInfo->GetGodInventoryEnhanceData(category);
  return own ? own->enhanceLevel : 0;
}
// From the present level on. The last row only tells what the highest level gives.
LevelPlan EnhancePlan(GodInventoryCategory category) {
  constexpr auto Points = ExtendedHelper::GetItemTypeNum(ItemType::GodsInventoryPoint, 1);
  LevelPlan plan;
  // The row of a level holds the price of the step to the next one, so the loop runs only while a
  // next row exists. With rows up to 5 and a present level of 3, it adds rows 3 and 4, two steps,
  // and stops at 5. At the highest level the plan stays empty.
  for (int level = EnhanceLevel(category); DataManager::GetGodInventoryEnhanceInfo(category, level + 1); ++level)
    if (auto row = DataManager::GetGodInventoryEnhanceInfo(category, level))
      plan.Add({{{Points, row->enhanceExp}, {row->enhanceCostType, row->enhanceCostVal}}, row->enhanceCostGold});
  return plan;
}

class PopupGodInventoryEnhanceInfo final : public PopupOf<PBGodInventoryEnhanceInfo> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, confirmBtn{this, "confirmBtn"};
  Link<ZWTMPro> titleNameText{this, "titleNameText"}, levelText{this, "levelText"},
      maxEnhanceText{this, "maxEnhanceText"};
  CostView cost{this};
  CountPicker count{this, "levelSettingSlider", "plusBtn", "minusBtn"};

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    confirmBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Enhance()); });
    constexpr std::pair<GodInventoryCategory, int> titles[] = {{GodInventoryCategory::Pocket, 75106},
                                                               {GodInventoryCategory::Zeviv, 75107},
                                                               {GodInventoryCategory::Morwith, 75108},
                                                               {GodInventoryCategory::Featherbough, 75109}};
    // A category outside this table leaves the title as it is.
    for (auto [category, title] : titles) if (category == arg->type) titleNameText->SetStringID(title);
    // The plan must be there before the picker is set up, because both functions handed to it read
    // plan_. It is made once, from the level at opening.
    plan_ = EnhancePlan(arg->type);
    count.Offer(1, [this] { return plan_.Payable(); }, [this](int steps) {
      int level = EnhanceLevel(arg->type);
      // At level 3 with two steps chosen this shows 3 and 5.
      levelText->SetText(level, level + steps);
      // The limit shown is at least 1, to match the picker's lowest count: with nothing payable
      // the text gets 1 as its limit, not 0.
      maxEnhanceText->SetText(steps, std::max(1, plan_.Payable()));
      cost.Show(plan_.Cost(steps));
    });
  }
  Task<> Enhance() {
    constexpr int NotEnough = 75268;
    // The picker starts at 1 even when not a single step can be paid for, so this is checked again
    // before sending.
    if (!plan_.Payable()) co_return ShowPush(NotEnough);
    // Closes only on success; after any other result the popup stays open with the count as
    // chosen.
    if (co_await asked_.Send(AddGodInventoryEnhanceDataReq(arg->type, count.Count())) == Errors::S_OK) Close();
  }
  LevelPlan plan_;
  RequestGuard asked_{confirmBtn};
};

// A template because group rows and enhancement rows are different types that share these field
// names. A null row gives no stats, so callers can pass on a failed lookup.
template <class Row>
std::vector<CollectionInfoUI::Stat> StatsOf(const Ref<Row>& row) {
  if (!row) return {};
  return {{row->reward1statType, row->reward1statVal},
          {row->reward2statType, row->reward2statVal},
          {row->reward3statType, row->reward3statVal}};
}

// A level was reached ------------------------------------------------------------------------------------

template <class Arg>
class LevelReached : public PopupOf<Arg> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<Image> collectionGroupImage{this, "collectionGroupImage"};
  Link<ZWTMPro> titleText{this, "titleText"}, levelText{this, "levelText"};
  Link<CollectionInfoUI> stats{this, "stats"};
  Link<Node> lvUpObj{this, "lvUpObj"};                       // waits for the picture

 protected:
  void Start() override {
    auto& arg = *this->arg;
    // The popup is closed first and the listener told afterwards. The event is optional, and it
    // carries the category as a plain number.
    closeBtn->clicked.Subscribe(this, [this] {
      this->PressBackButton();
      if (auto& closed = Closed()) closed->Fire(int(this->arg->type));
    });
    titleText->SetStringID(GameTexts::GetGodInventoryGroupTitleName(arg.type));
    levelText->SetText(arg.level);
    // The picture loads on its own while the rest is filled in at once.
    this->Run(ShowPicture());
    // Gains is virtual and is called here, not in a constructor, so that the derived popup's
    // version answers.
    stats->Show(Gains());
  }
  // The derived popups supply only what differs: the stats of the level reached, and the event to
  // fire on closing.
  virtual std::vector<CollectionInfoUI::Stat> Gains() const = 0;
  virtual const std::shared_ptr<Event<int>>& Closed() const = 0;

 private:
  // Hides the level-up mark until the picture has loaded, so that it does not appear over an empty
  // frame.
  Task<> ShowPicture() {
    lvUpObj->SetActive(false);
    co_await Icons::LoadGodInventoryGroupImage(collectionGroupImage, int(this->arg->type));
    lvUpObj->SetActive(true);
  }
};
class PopupGodInventoryEnhanceLevelUp final : public LevelReached<PBGodInventoryEnhanceLevelUp> {
 public:
  Link<ZWTMPro> text{this, "text"};                          // the region of the category

 private:
  void Start() override {
    LevelReached::Start();
    // Categories up to Featherbough share their numbers with the regions, so the cast is valid for
    // them only; later ones are passed as None.
    text->SetPlain(GameTexts::GetRegionTypeString(
        arg->type <= GodInventoryCategory::Featherbough ? UnitRegionType(int(arg->type)) : UnitRegionType::None));
  }
  const std::shared_ptr<Event<int>>& Closed() const override { return arg->OnGodInventoryEnhanceLevelUpClose; }
  std::vector<CollectionInfoUI::Stat> Gains() const override {
    return StatsOf(DataManager::GetGodInventoryEnhanceInfo(arg->type, arg->level));
  }
};
class PopupGodInventoryGroupLevelUp final : public LevelReached<PBGodInventoryGroupLevelUp> {
  void Start() override {
    // The base has to fill in the stats before Present plays their entrance.
    LevelReached::Start();
    Run(Present());
  }
  // The close button is hidden until the entrance has finished, so the player cannot close the
  // popup with it halfway through.
  Task<> Present() {
    closeBtn->node().SetActive(false);
    co_await stats->Enter();
    closeBtn->node().SetActive(true);
  }
  const std::shared_ptr<Event<int>>& Closed() const override { return arg->OnGodInventoryGroupLevelUpClose; }
  std::vector<CollectionInfoUI::Stat> Gains() const override {
    // The call returns the rows of all levels, so the one reached is searched for by its number;
    // if there is none the stats stay empty.
    for (auto& row : DataManager::GetGodInventoryGroupInfo(arg->type))
      if (row->level == arg->level) return StatsOf(row);
    return {};
  }
};

// All levels of a category ---------------------------------------------------------------------------------

class GodLevelLine final : public Component {
 public:
  Link<ZWTMPro> levelText{this, "levelText"};
  Link<CollectionInfoUI> stats{this, "stats"};
  Link<Image> levelImage{this, "levelImage", Optional};
  Setting<Color> levelColor{this, "levelColor"};             // while its stats are in force
  template <class Row>
  void Init(const Ref<Row>& row, bool reached) {
    levelText->SetText(row->level);
    // The stats come before the colouring, since the loop at the end looks for the stat texts
    // among their children.
    stats->Show(StatsOf(row));
    // A level not reached keeps the colours of the layout.
    if (!reached) return;
    levelText->SetColor(levelColor);
    // The image is optional; a line without one colours just its texts.
    if (levelImage) levelImage->color = levelColor.value;
    for (auto* stat : stats->node().GetAllInChildren<BaseStatDesc>()) stat->SetColor(levelColor);
  }
};

class PopupGodInventoryGroupStatInfo final : public PopupOf<PBGodInventoryGroupStatInfo> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<ZWTMPro> titleText{this, "titleText"};
  Link<GodLevelLine> groupOrigin{this, "groupOrigin"}, enhanceOrigin{this, "enhanceOrigin"};  // copied for each level

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    titleText->SetStringID(arg->titleStringID);
    groups_.Clear();
    // Only the row equal to the present group level is marked, whereas below every enhancement row
    // up to the own level is. At level 3 in both, the first list marks row 3 and the second marks
    // rows 1 to 3.
    for (auto& row : DataManager::GetGodInventoryGroupInfo(arg->type))
      groups_.Add().Init(row, row->level == arg->level);
    enhances_.Clear();
    for (auto& row : DataManager::GetGodInventoryEnhanceInfo(arg->type))
      enhances_.Add().Init(row, row->level <= EnhanceLevel(arg->type));
  }
  Copies<GodLevelLine> groups_{groupOrigin}, enhances_{enhanceOrigin};
};

// One example serves several argument types: the requires tests set the level and the title only
// where the type has such a field.
template <class Arg>
constexpr auto OfPocket = Examples::Of<Arg>([](auto& arg) {
  arg.type = GodInventoryCategory::Pocket;
  if constexpr (requires { arg.level; }) arg.level = 2;
  if constexpr (requires { arg.titleStringID; }) arg.titleStringID = GameTexts::GetGodInventoryGroupTitleName(arg.type);
});
static const RegisteredPopup<PopupGodInventoryEnhanceInfo> enhance(
    "PopupGodInventoryEnhanceInfo", {.example = OfPocket<PBGodInventoryEnhanceInfo>});
static const RegisteredPopup<PopupGodInventoryEnhanceLevelUp> enhanced(
    "PopupGodInventoryEnhanceLevelUp", {.example = OfPocket<PBGodInventoryEnhanceLevelUp>});
static const RegisteredPopup<PopupGodInventoryGroupLevelUp> group(
    "PopupGodInventoryGroupLevelUp", {.example = OfPocket<PBGodInventoryGroupLevelUp>});
// The line is a component of its own, so it is registered by name apart from the popup that copies
// it.
static const Registered<GodLevelLine> line("GodLevelLine");
static const RegisteredPopup<PopupGodInventoryGroupStatInfo> levels(
    "PopupGodInventoryGroupStatInfo", {.example = OfPocket<PBGodInventoryGroupStatInfo>});

}  // namespace
