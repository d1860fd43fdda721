// The places where an item drops, by the kind of fight, with the way to each.
#include "core/missions.hpp"
#include "model/popups/items.hpp"
#include "state/items/item_drops.hpp"
#include "ui/items/item_popup.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/popup/examples.hpp"

using Define::EItemDropType, Define::EPOPUP_TYPE, Defines::ShortCut;
using Tab = Defines::PopupItemWhereToGet_ESTATE;

class ItemDropShotCutScrollViewItem final : public BaseScrollViewItem<Ref<ItemDropInfo>> {
 public:
  Link<Button> moveBtn{this, "moveBtn"};
  Link<ZWTMPro> dropPointText{this, "dropPointText"};
  // Move reads this at the moment of the press, so the single subscription made in Start serves
  // whichever place Init put here last.
  Ref<ItemDropInfo> info;

  void Init(const Ref<ItemDropInfo>& place, int) override {
    info = place;
    ShowName();
  }

 private:
  void Start() override {
    moveBtn->clicked.Subscribe(this, [this] { Move(); });
  }

  // "{dungeon}, level {n}: {certain or by chance}" and the like; a place that the tables lack keeps its text.
  void ShowName() {
    constexpr int InDungeon = 25832, Certain = 25827, ByChance = 25828, AtBoss = 25831, Daily = 25829, Ranking = 25830,
                  OnFloor = 21011, AtGuildBoss = 32401;
    auto say = [](int id) { return Managers::String().GetString(id); };
    // Chooses the sentence by its id first and then gives it the values, in the order in which
    // they are passed.
    auto fill = [this](int id, const auto&... values) {
      dropPointText->SetStringID(id);
      dropPointText->SetText(values...);
    };
    // What arg1 means depends on the drop type: it is looked up as dungeonType, bossType,
    // dungeonID or DungeonID below, while RICEPOT_REALTIME and GUILD_DUNGEON print it as a plain
    // number.
    auto place = int(info->arg1);
    using enum EItemDropType;
    switch (info->dropType) {
      case DAILY_DUNGEON_FIX:
      case DAILY_DUNGEON_RAND:
        // A DAILY_DUNGEON_FIX source with arg2 = 3 gives the dungeon's name, 3 and the Certain
        // text. DAILY_DUNGEON_RAND differs only in the last value, which is then ByChance.
        if (auto row = Tables().DailydungeonInfo.Find(&DailydungeonInfoScript::dungeonType, place))
          fill(InDungeon, say(row->dungeonName), info->arg2,
               say(info->dropType == DAILY_DUNGEON_FIX ? Certain : ByChance));
        break;
      case BOSS_RAID_DAY:
      case BOSS_RAID_RANK:
        if (auto row = Tables().BossScoreInfo.Find(&BossScoreInfoScript::bossType, place))
          fill(AtBoss, say(row->titleID), say(info->dropType == BOSS_RAID_DAY ? Daily : Ranking));
        break;
      case RICEPOT_REALTIME: fill(OnFloor, info->arg1); break;
      case GUILD_DUNGEON: fill(AtGuildBoss, info->arg1); break;
      case REGION_DUNGEON:
        if (auto row = Tables().RegionFloorInfo.Find(&RegionFloorInfoScript::dungeonID, place))
          dropPointText->SetStringID(row->regionTitle);
        break;
      case RICEPOT_HARD:
        if (auto row = Tables().RicepotHardDungeon.Find(&RicepotHardDungeonScript::DungeonID, place))
          dropPointText->SetStringID(row->DungeonName);
        break;
      default: break;
    }
  }

  // Picks the way by the drop type and closes the popup afterwards. Only the trial tower and the
  // hard rice pot pass arg1 on as the exact place; the other ways leave it at -1.
  void Move() {
    auto go = [](ShortCut to, std::int64_t place = -1) { Managers::Mission().MissionShortcut(to, place); };
    using enum EItemDropType;
    switch (info->dropType) {
      case DAILY_DUNGEON_FIX:
      case DAILY_DUNGEON_RAND: go(ShortCut::DailyDungeon); break;
      case BOSS_RAID_DAY:
      case BOSS_RAID_RANK: go(ShortCut::BossScore); break;
      case RICEPOT_REALTIME: go(ShortCut::TrialTower, info->arg1); break;
      case REGION_DUNGEON: go(ShortCut::RegionDungeon); break;
      case GUILD_DUNGEON: go(ShortCut::Guild); break;
      case RICEPOT_HARD: go(ShortCut::RicepotHard, info->arg1); break;
      // Returns instead of breaking, so that the popup stays open when there is nowhere to lead.
      default: return;
    }
    Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupItemWhereToGet);
  }
};

class ItemDropShotCutScrollView final : public BaseScrollView<ItemDropShotCutScrollViewItem, Ref<ItemDropInfo>> {};

// Start loads the sources once and wires the toggles. From then on state_ is the one place that
// holds the tab: a toggle or the opening argument sets it, and the watch on it redraws the popup
// through Show.
class PopupItemWhereToGet final : public ItemPopup<PBItemWhereToGet> {
 public:
  Link<Toggle> dailyDungeonToggle{this, "dailyDungeonToggle"}, bossRaidToggle{this, "bossRaidToggle"};
  Link<Toggle> ricePotToggle{this, "ricePotToggle"}, regionToggle{this, "regionToggle"};
  Link<Toggle> guildDungeonToggle{this, "guildDungeonToggle"}, ricePotHardToggle{this, "ricePotHardToggle"};
  Link<ItemDropShotCutScrollView> scrollView{this, "scrollView"};
  Link<Node> emptyObj{this, "emptyObj"};                     // asks for a tab

 private:
  void Start() override {
    // When ShowItem fails, nothing is loaded or wired.
    if (!ShowItem()) return;
    sources_ = DataManager::GetItemDropInfo(arg->itemType);
    for (auto [tab, toggle] : Tabs()) {
      // A tab without a single place is not offered at all.
      toggle->node().SetActive(!Places(tab).empty());
      toggle->isOn.Changed().Subscribe(this, [this, tab](bool on) {
        // A toggle that goes off is ignored, so state_ changes only to the tab that was switched
        // on.
        if (on) state_.Set(tab);
      });
    }
    state_.Watch(this, [this](Tab tab) { Show(tab); });
    // Set after the watch is in place, so that a tab wanted by the caller reaches Show in the same
    // way as a press. With NONE the state keeps its starting value.
    if (arg->tab != Tab::NONE) state_.Set(arg->tab);
  }

  std::vector<std::pair<Tab, Handle<Toggle>>> Tabs() const {
    return {{Tab::DAILY, dailyDungeonToggle},         {Tab::BOSS_RAID, bossRaidToggle},
            {Tab::RICE_POT, ricePotToggle},           {Tab::REGION, regionToggle},
            {Tab::GUILD_DUNGEON, guildDungeonToggle}, {Tab::RICE_POT_HARD, ricePotHardToggle}};
  }
  // The two daily kinds share a tab, and so do the two boss raid kinds. A source of another kind,
  // such as ITEM_CRAFT, gets NONE, and Places then leaves it out.
  static Tab TabOf(EItemDropType source) {
    using enum EItemDropType;
    switch (source) {
      case DAILY_DUNGEON_FIX:
      case DAILY_DUNGEON_RAND: return Tab::DAILY;
      case BOSS_RAID_DAY:
      case BOSS_RAID_RANK: return Tab::BOSS_RAID;
      case RICEPOT_REALTIME: return Tab::RICE_POT;
      case REGION_DUNGEON: return Tab::REGION;
      case GUILD_DUNGEON: return Tab::GUILD_DUNGEON;
      case RICEPOT_HARD: return Tab::RICE_POT_HARD;
      default: return Tab::NONE;
    }
  }

  // Each once, in the order of the dungeons and of the levels of the daily ones.
  List<Ref<ItemDropInfo>> Places(Tab tab) const {
    auto places = List<Ref<ItemDropInfo>>::Empty();
    for (auto& source : sources_) {
      // A source is a repeat only if the drop type and both arguments agree with one already
      // taken. A certain and a chance drop in the same dungeon and level are therefore both
      // listed.
      bool told = std::ranges::any_of(places, [&](auto& other) {
        return std::tie(other->dropType, other->arg1, other->arg2) ==
               std::tie(source->dropType, source->arg1, source->arg2);
      });
      // The test for NONE is needed because TabOf gives NONE for sources without a tab, and these
      // would otherwise count as matches.
      if (tab != Tab::NONE && TabOf(source->dropType) == tab && !told) places.push_back(source);
    }
    // For the daily tab the key is (arg1, arg2), so (2,1), (1,5), (1,2) become (1,2), (1,5),
    // (2,1). In the other tabs the second part is 0 and only arg1 counts; the stable sort then
    // keeps equal places in the order of sources_.
    std::stable_sort(places.begin(), places.end(), [tab](auto& a, auto& b) {
      return std::pair(a->arg1, tab == Tab::DAILY ? a->arg2 : 0) < std::pair(b->arg1, tab == Tab::DAILY ? b->arg2 : 0);
    });
    return places;
  }
  void Show(Tab tab) {
    // Brings the toggle into line when the tab came from the opening argument and not from a
    // press.
    for (auto [other, toggle] : Tabs())
      if (other == tab) toggle->isOn.Set(true);
    // The hint appears only if there is something to choose from. Without sources both the hint
    // and the list are hidden.
    emptyObj->SetActive(!sources_.empty() && tab == Tab::NONE);
    scrollView->node().SetActive(!sources_.empty() && tab != Tab::NONE);
    scrollView->SetItemList(Places(tab));
  }

  // Filled once in Start; the tabs are filters over this list, so a change of tab needs no new
  // lookup.
  List<Ref<ItemDropInfo>> sources_;
  Value<Tab> state_ = Tab::NONE;
};

static const Registered<ItemDropShotCutScrollViewItem> place("ItemDropShotCutScrollViewItem");
static const Registered<ItemDropShotCutScrollView> places("ItemDropShotCutScrollView");
static const RegisteredPopup<PopupItemWhereToGet> registered("PopupItemWhereToGet", {
    .example = Examples::Of<PBItemWhereToGet>([](auto& arg) {
      arg.itemType = Examples::Stone;
      arg.tab = Defines::PopupItemWhereToGet_ESTATE::RICE_POT;
    })});
