// What a tab of the god inventory lists: full groups or others, by grade, and by the stats that they give.
#include "engine/ui/controls.hpp"
#include "model/popups/gods.hpp"
#include "state/gods/god_groups.hpp"
#include "state/gods/god_inventory.hpp"
#include "state/gods/god_lists.hpp"
#include "state/user_info.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/text/zw_tmpro.hpp"

using Filter = Define::EGOD_INVENTORY_FILTER;
using Tab = Define::EGOD_INVENTORY_TAB;

namespace {

// "All" switches its members on, and off as long as they are all on; it goes off with any of them.
class AllOf {
 public:
  // The two subscriptions feed each other, and the all_of test keeps that from running away. With
  // three members on, switching one off sets "All" off, whose handler then finds a member off and
  // leaves the other two as they are. Switching "All" off by hand finds the three still on and
  // clears them. Turning the last member on by hand does not turn "All" on. The handlers hold this
  // object and the "All" toggle by address, so both must live as long as the owner's
  // subscriptions.
  void Wire(Component* owner, Toggle& all, std::vector<Handle<Toggle>> members) {
    members_ = std::move(members);
    all.isOn.Changed().Subscribe(owner, [this](bool on) {
      if (on || std::ranges::all_of(members_, [](auto& one) { return bool(one->isOn); }))
        for (auto& one : members_) one->isOn.Set(on);
    });
    for (auto& one : members_) one->isOn.Changed().Subscribe(owner, [&all](bool on) { if (!on) all.isOn.Set(false); });
  }

 private:
  std::vector<Handle<Toggle>> members_;
};

// One line of the stat list. ShowStats fills in the stat, and Save reads it back beside the
// toggle.
class GodInventoryStatFilterItem final : public Component {
 public:
  Link<Toggle> statBtn{this, "statBtn"};
  Link<ZWTMPro> statTitleText{this, "statTitleText"};
  Defines::EStatType stat{};
};

class PopupGodInventoryFilter final : public PopupOf<PBGodInventoryFilter> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"};
  Link<Toggle> conditionAllBtn{this, "conditionAllBtn"}, conditionClearedBtn{this, "conditionClearedBtn"},
      conditionNoneBtn{this, "conditionNoneBtn"};
  Link<Toggle> gradeAllBtn{this, "gradeAllBtn"}, gradeNormalBtn{this, "gradeNormalBtn"},
      gradeAdvancedBtn{this, "gradeAdvancedBtn"}, gradeRareBtn{this, "gradeRareBtn"},
      gradeHeroBtn{this, "gradeHeroBtn"}, gradeLegendBtn{this, "gradeLegendBtn"};
  Link<Toggle> statAllBtn{this, "statAllBtn"};
  Link<GodInventoryStatFilterItem> origin{this, "origin"};   // copied for each stat
  Link<Button> CancelBtn{this, "CancelBtn"}, OkBtn{this, "OkBtn"};

 private:
  void Start() override {
    CancelBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    OkBtn->clicked.Subscribe(this, [this] { Save(); });
    constexpr int Events = 25599;
    // The event tab has its own title text; for the other tabs the title follows from the category
    // that the tab maps to.
    titleText->SetStringID(
        arg->type == Tab::Event ? Events : GameTexts::GetGodInventoryGroupTitleName(ZKUserInfo::CategoryOf(arg->type)));
    auto& gods = *ZKUserInfo::my.godInventoryInfo;
    // The filter can be null when nothing is stored for the tab, and then each of these toggles
    // starts off.
    auto filter = gods.GetFilterData(arg->type);
    for (auto& [flag, toggle] : Flags())
      toggle->isOn.Set(filter && std::ranges::find(filter->filterList, flag) != filter->filterList.end());
    // This has to run before allStats_ is wired, because it fills stats_, from which the member
    // toggles are collected below.
    ShowStats();
    conditions_.Wire(this, *conditionAllBtn, {conditionClearedBtn.get(), conditionNoneBtn.get()});
    grades_.Wire(
        this, *gradeAllBtn,
        {gradeNormalBtn.get(), gradeAdvancedBtn.get(), gradeRareBtn.get(), gradeHeroBtn.get(), gradeLegendBtn.get()});
    std::vector<Handle<Toggle>> toggles;
    for (auto& stat : stats_) toggles.push_back(stat->statBtn.get());
    allStats_.Wire(this, *statAllBtn, toggles);
  }
  // The one table that ties flags to toggles. Start reads it to restore and Save to store, so a
  // flag added here works both ways. The names differ in one place: GRADE_HIGHER belongs to
  // gradeAdvancedBtn.
  std::vector<std::pair<Filter, Toggle*>> Flags() {
    return {{Filter::CONDITION_ALL, conditionAllBtn.get()},   {Filter::CONDITION_CLEARED, conditionClearedBtn.get()},
            {Filter::CONDITION_NONE, conditionNoneBtn.get()}, {Filter::GRADE_ALL, gradeAllBtn.get()},
            {Filter::GRADE_NORMAL, gradeNormalBtn.get()},     {Filter::GRADE_HIGHER, gradeAdvancedBtn.get()},
            {Filter::GRADE_RARE, gradeRareBtn.get()},         {Filter::GRADE_LEGEND, gradeLegendBtn.get()},
            {Filter::GRADE_HERO, gradeHeroBtn.get()},         {Filter::STAT_ALL, statAllBtn.get()}};
  }
  // Called once, from Start: it empties the copies but only appends to stats_.
  void ShowStats() {
    auto stats = DataManager::TryGetGodInventoryCategoryStat(arg->type);
    auto order = [](Defines::EStatType stat) {
      auto row = Tables().StatOrderInfo.Find(&StatOrderInfoScript::statEnum, stat);
      // A stat without a row counts as 0. With orders 3, none and 1 the list reads none, 1, 3, and
      // the stable sort keeps equal ones in the order they came.
      return row ? row->orderIndex : 0;
    };
    std::vector<Defines::EStatType> sorted(stats.begin(), stats.end());
    std::ranges::stable_sort(sorted, {}, order);
    copies_.Clear();
    for (auto stat : sorted) {
      auto& line = copies_.Add();
      line.stat = stat;
      line.statTitleText->SetPlain(GameTexts::GetStatTypeString(stat));
      line.statBtn->isOn.Set(ZKUserInfo::my.godInventoryInfo->CheckStatFilter(arg->type, stat));
      stats_.push_back(&line);
    }
  }
  // Builds a new record from the toggles, so leaving by the cancel button keeps the stored filter
  // untouched. The record is stored before subjectYes runs, so that a caller who reads the filter
  // there gets the new one.
  void Save() {
    auto filter = New<GodInventoryFilterData>();
    filter->type = arg->type;
    filter->bFirstStatFilterSave = true;
    // The "All" flags are stored beside their members: with all conditions on, the list gets
    // CONDITION_ALL, CONDITION_CLEARED and CONDITION_NONE.
    for (auto& [flag, toggle] : Flags()) if (toggle->isOn) filter->filterList.push_back(flag);
    for (auto& stat : stats_) if (stat->statBtn->isOn) filter->statFilterList.push_back(stat->stat);
    ZKUserInfo::my.godInventoryInfo->SetFilterData(filter);
    Close();
    if (arg->subjectYes) arg->subjectYes();
  }
  Copies<GodInventoryStatFilterItem> copies_{origin};
  std::vector<Handle<GodInventoryStatFilterItem>> stats_;
  AllOf conditions_, grades_, allStats_;
};

static const Registered<GodInventoryStatFilterItem> stat("GodInventoryStatFilterItem");
static const RegisteredPopup<PopupGodInventoryFilter> registered("PopupGodInventoryFilter", {
    .example = Examples::Of<PBGodInventoryFilter>([](auto& arg) {
      arg.type = Tab::Pocket;
      ZKUserInfo::my.godInventoryInfo->InitFilterData();
    })});

}  // namespace
