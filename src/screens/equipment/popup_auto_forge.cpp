// Forging that goes on by itself: what the player hopes for, shown before it starts, and where he chooses that.
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/popups/equipment.hpp"
#include "model/rules/items.hpp"
#include "screens/equipment/forging.hpp"
#include "screens/equipment/growth_panel.hpp"
#include "state/equipment/auto_forge.hpp"
#include "state/equipment/forge.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/server_events.hpp"
#include "state/user_info.hpp"
#include "ui/items/option_stats.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using ZKUserInfo::WantedStat;

namespace {

constexpr int MostPlaces = 3, MostStats = 10;                // places for forged stats, and hopes for each
// The order matters: ShowGrade counts from Rare upwards along its three toggles, so the values
// must stay consecutive.
enum Grade { Rare = 1, Hero, Legend };

// Gives 0 for an item type without a row, and then no place is offered or searched.
int PlacesOf(const ItemData& item) {
  auto row = DataManager::GetItemInfoScriptData(item.ItemType);
  return row ? DataManager::GetEquipForgeSlotCount(
                   ExtendedHelper::GetItemEquipGroupType(item.ItemType), row->rarity, row->itemTier)
             : 0;
}
// Places count from 1 here, as they do in all the loops below.
bool IsKept(const PBAutoForge& run, int place) { return std::ranges::count(KeptLines(run), place) > 0; }

}  // namespace

// What is hoped for, in one place ---------------------------------------------------------------

class SelectForgeOption final : public Component {
 public:
  Link<ZWTMPro> statText{this, "statText"};
  Link<Image> rarityObj{this, "rarityObj"};                  // the least grade
  // The pair holds the stat first and the least grade second.
  void Init(const WantedStat& wanted) {
    statText->SetPlain(GameTexts::GetStatTypeString(wanted.first));
    Run(Icons::LoadForgeGradeIcon(rarityObj, wanted.second));
  }
};
class ForgeHopes final : public Component {
 public:
  Link<ZWTMPro> placeText{this, "placeText"};
  Link<SelectForgeOption> origin{this, "origin"};
  void Show(int place, const std::vector<WantedStat>& hopes) {
    // Without hopes the whole block is hidden, which is also how places that are kept or don't
    // exist disappear.
    node().SetActive(!hopes.empty());
    placeText->SetText(place);
    lines_.Clear();
    for (auto& wanted : hopes) lines_.Add().Init(wanted);
  }

 private:
  // Initialised from origin, so it has to stay declared below it.
  Copies<SelectForgeOption> lines_{origin};
};

// One stat that can be hoped for ----------------------------------------------------------------

class AutoForgeOption final : public Component {
 public:
  Link<Toggle> toggleBtn{this, "toggleBtn"};
  Link<ZWTMPro> statText{this, "statText"};
  Link<Node> gradeObj{this, "gradeObj"};                     // the least grade, while it is hoped for
  Link<Toggle> rareToggle{this, "rareToggle"}, heroToggle{this, "heroToggle"}, legendToggle{this, "legendToggle"};

  EStatType stat{};
  void Init(EStatType type, const WantedStat& wanted) {
    stat = type;
    statText->SetPlain(GameTexts::GetStatTypeString(type));
    // A stat that isn't hoped for comes with NONE. The toggle is set before ShowGrade is called,
    // because that reads it to decide whether the grades are seen.
    toggleBtn->isOn.Set(wanted.first != EStatType::NONE);
    ShowGrade(wanted.second);
  }
  bool IsWanted() const { return toggleBtn->isOn; }
  // Looks from the top down and falls back to Rare, so a wanted stat has a grade from 1 to 3 even
  // if no grade is ticked.
  int GetSelectRarity() const { return legendToggle->isOn ? Legend : heroToggle->isOn ? Hero : Rare; }
  void ShowGrade(int grade) {
    gradeObj->SetActive(IsWanted());
    int each = Rare;
    // Ticks just the toggle whose number equals the grade: 2 turns heroToggle on and the other two
    // off, and 0 turns all of them off.
    for (auto* toggle : {&rareToggle, &heroToggle, &legendToggle}) (*toggle)->isOn.Set(each++ == grade);
  }
};
// The stats on offer in one place. Show builds a line for each and ticks those already stored;
// Wanted reads the choice back from the toggles, so they are the only place where unsaved changes
// live. Changed tells the popup to count anew.
class ForgeChoices final : public Component {
 public:
  Link<ZWTMPro> placeText{this, "placeText"};
  Link<AutoForgeOption> origin{this, "origin"};
  Event<> Changed;

  void Show(int place, const std::vector<EStatType>& stats, ItemEquipType slot) {
    constexpr int NoMore = 70832;
    node().SetActive(!stats.empty());
    placeText->SetText(place);
    lines_.Clear();
    // These point to the copies in lines_, so both have to be emptied together.
    options_.clear();
    for (auto stat : stats) {
      auto& line = lines_.Add();
      options_.push_back(&line);
      line.Init(stat, ZKUserInfo::CheckAutoForgeOption(slot, stat, place));
      line.toggleBtn->clicked.Subscribe(this, [this, &line, place] {
        // The clicked line is already counted by Wanted, so ten hopes pass and the eleventh is
        // unticked again with a notice.
        if (line.IsWanted() && Wanted().size() > MostStats) {
          line.toggleBtn->isOn.Set(false);
          ShowPush(Format(Managers::String().GetString(NoMore), place));
        }
        // A stat just ticked starts with the lowest grade, and one that was unticked, by the
        // player or by the limit above, has its grades hidden.
        line.ShowGrade(Rare);
        Changed.Fire();
      });
    }
  }
  std::vector<WantedStat> Wanted() const {
    std::vector<WantedStat> wanted;
    for (auto* option : options_) if (option->IsWanted()) wanted.emplace_back(option->stat, option->GetSelectRarity());
    return wanted;
  }

 private:
  Copies<AutoForgeOption> lines_{origin};
  std::vector<AutoForgeOption*> options_;
};

namespace {

// Before it starts ------------------------------------------------------------------------------

class PopupAutoForge final : public PopupOf<PBAutoForge> {
 public:
  ItemHead head{this};
  Link<EquipItemForgeOptionUI> forgeOptionUI{this, "forgeOptionUI"};
  Link<ForgeHopes> index1Contents{this, "index1Contents"}, index2Contents{this, "index2Contents"},
      index3Contents{this, "index3Contents"};
  // In how many places; or no hopes.
  Link<ZWTMPro> optionCountText{this, "optionCountText"}, noneOptionText{this, "noneOptionText"};
  Link<Button> cancelBtn{this, "cancelBtn"}, optionBtn{this, "optionBtn"}, autoForgeBtn{this, "autoForgeBtn"};

 private:
  void Start() override {
    cancelBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    optionBtn->clicked.SubscribeFirst(
        0.5, this, [this] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAutoForgeOption, arg); });
    autoForgeBtn->clicked.SubscribeFirst(1, this, [this] { Run(Begin()); });
    // Leaves by way of PressBackButton and not Close, so that arg->action is still called.
    if (!arg->itemData || !head.Show(arg->itemData)) return PressBackButton();
    forgeOptionUI->Init(*arg->itemData);
    // Marks the lines that are kept, the same ones that UpdateUI leaves out of the hopes.
    forgeOptionUI->SetProtectImage(KeptLines(*arg));
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] { UpdateUI(); });
    UpdateUI();
  }
  // Reads the stored hopes anew each time, so what the option popup has saved is seen at the next
  // change signal. It also sets wanted_ and fulfilled_, on which Agreed bases its question.
  void UpdateUI() {
    auto slot = ExtendedHelper::GetItemEquipType(arg->itemData->ItemType);
    int place = 0, places = PlacesOf(*arg->itemData), hoping = 0;
    wanted_ = 0, fulfilled_ = false;
    for (auto* contents : {&index1Contents, &index2Contents, &index3Contents}) {
      // The place is raised in the first part of the condition, which is evaluated in each round,
      // so the number stays right for places that are then left out.
      auto option = ++place <= places && !IsKept(*arg, place) ? ZKUserInfo::GetAutoForgeOption(slot, place) : nullptr;
      auto hopes = option ? ZKUserInfo::ForgeOptionConvertData(*option) : std::vector<WantedStat>();
      (*contents)->Show(place, hopes);
      hoping += !hopes.empty();
      // Save writes the same count into the option of each place, so the first one found that
      // isn't 0 will do.
      if (!wanted_ && option) wanted_ = option->optionCount;
      bool wanted = ZKUserInfo::MeetsForgeOption(*arg->itemData, hopes, place);
      forgeOptionUI->SetStatDescColor(place, wanted);
      fulfilled_ |= wanted;
    }
    // With a count of 3 and one of three places kept, only two can hold a hope, and 2 is shown.
    // Without hopes it becomes 0 and the text for none appears.
    wanted_ = std::min(wanted_, hoping);                     // it was chosen for all places
    optionCountText->node().SetActive(wanted_ > 0);
    optionCountText->SetText(wanted_);
    noneOptionText->node().SetActive(wanted_ == 0);
  }

  // Asks first, then looks for a lock, then opens the run with the same arg.
  Task<> Begin() {
    constexpr int CantGoNow = 70877;
    // Disabled while the question is open, so a second press can't start another Begin; it is
    // enabled again whatever the answer.
    autoForgeBtn->interactable = false;
    bool agreed = co_await Agreed();
    autoForgeBtn->interactable = true;
    if (!agreed) co_return;
    // Checked after the question, since a lock may have begun while the player was thinking.
    if (!ZKUserInfo::GetClientLockEvent(ServerEventType::AutoForgeLock).empty()) co_return ShowPush(CantGoNow);
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAutoForgeExecute, arg);
    Close();                                                 // the run ends what the panel began
  }
  // Something good would be lost at once.
  Task<bool> Agreed() {
    constexpr int HasThem = 70854;
    // Without hopes nothing can be fulfilled, so the decision is left to MayForge, which gets the
    // item and the kept lines.
    if (!wanted_) co_return co_await MayForge(arg->itemData, KeptLines(*arg));
    // The question is asked only if a place already holds what is hoped for; otherwise the run may
    // start at once.
    co_return !fulfilled_ || co_await Ask(HasThem) == Answer::Yes;
  }
  // Cancel and a missing item come here too, so arg->action is called on each of these ways out.
  // Begin closes without it.
  void PressBackButton() override {
    if (arg->action) arg->action();
    Close();
  }
  int wanted_ = 0;                                           // places that must hold what is hoped for
  bool fulfilled_ = false;                                   // one does already
};

// The player's hopes ----------------------------------------------------------------------------

class PopupAutoForgeOption final : public PopupOf<PBAutoForge> {
 public:
  Link<ForgeChoices> option1List{this, "option1List"}, option2List{this, "option2List"},
      option3List{this, "option3List"};
  Link<Node> selectObj{this, "selectObj"}, noneSelectObj{this, "noneSelectObj"};
  Link<Toggle> toggle1{this, "toggle1"}, toggle2{this, "toggle2"}, toggle3{this, "toggle3"};  // in how many places
  Link<Button> cancelBtn{this, "cancelBtn"}, confirmBtn{this, "confirmBtn"};

 private:
  // The position is the number of the place minus 1, which Save relies on when it reads the
  // choices back.
  std::array<ForgeChoices*, MostPlaces> Places() const {
    return {option1List.get(), option2List.get(), option3List.get()};
  }
  std::array<Toggle*, MostPlaces> Counts() const { return {toggle1.get(), toggle2.get(), toggle3.get()}; }

  void Start() override {
    cancelBtn->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
    confirmBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Save()); });
    // Without an item neither the slot nor the places are known.
    if (!arg->itemData) return Close();
    slot_ = ExtendedHelper::GetItemEquipType(arg->itemData->ItemType);
    places_ = PlacesOf(*arg->itemData);
    auto rows =
        DataManager::GetForgeRandStatOrderListByGroup(ExtendedHelper::GetItemEquipGroupType(arg->itemData->ItemType));
    int place = 0;
    for (auto* choices : Places()) {
      std::vector<EStatType> stats;
      // A place that is kept or that the item doesn't have gets no stats, which hides its list.
      // The place is raised first for the same reason as in UpdateUI above.
      if (++place <= places_ && !IsKept(*arg, place))
        for (auto& row : rows)
          if (row->statIndex == place) stats.push_back(row->statType);
      choices->Changed.Subscribe(this, [this] { ShowCount(); });
      choices->Show(place, stats, slot_);
    }
    int number = 0;
    // Each handler captures its own number, 1 to 3, counted up as the toggles are wired.
    for (auto* toggle : Counts())
      toggle->clicked.Subscribe(this, [this, number = ++number] { count_ = number, ShowCount(); });
    // Has to follow the loop over the places, because Hoped reads the toggles that Show has just
    // set.
    count_ = std::min(ZKUserInfo::GetAutoForgeOptionCount(slot_), Hoped());  // another thing may have more places
    ShowCount();
  }
  // Counts the places with at least one hope. Kept places have no lines here and so don't count.
  int Hoped() const {
    return int(std::ranges::count_if(Places(), [](auto* choices) { return !choices->Wanted().empty(); }));
  }
  void ShowCount() {                                         // never more than there are places with a hope
    constexpr int TooMany = 70831;
    int most = Hoped();
    // No hopes force the count to 0, and the first hope raises it from 0 to as many places as have
    // one. A count above that falls back to 1 with a notice: with hopes in two places, choosing 3
    // gives 1, while 2 stays.
    if (!most) count_ = 0;
    else if (!count_) count_ = most;
    else if (count_ > most) count_ = 1, ShowPush(TooMany);
    selectObj->SetActive(most > 0);
    noneSelectObj->SetActive(most == 0);
    int number = 0;
    // All toggles are set from count_, which undoes what the click itself did to them: exactly one
    // is on, or none when the count is 0.
    for (auto* toggle : Counts()) toggle->isOn.Set(++number == count_);
  }
  // Builds one option for each place of the item and sends them together. If the server refuses,
  // the popup stays open with the choices still ticked.
  Task<> Save() {
    constexpr int Saved = 70790;
    auto options = List<Ref<ForgeOption>>::Empty();
    // The lower of the two limits keeps the index within the three lists.
    for (int place = 1; place <= std::min(places_, MostPlaces); ++place) {
      auto stats = Places()[std::size_t(place - 1)]->Wanted();
      // The list of a kept place is empty because it wasn't offered, not because the player wants
      // nothing there. Its stored hopes are sent again, or saving would wipe them.
      if (IsKept(*arg, place))                               // what isn't shown stays
        if (auto stored = ZKUserInfo::GetAutoForgeOption(slot_, place))
          stats = ZKUserInfo::ForgeOptionConvertData(*stored);
      auto option = ZKUserInfo::ChangeAutoForgeOptionData(slot_, stats, place);
      // One count applies to all places, so each option carries it, those of kept places too.
      option->optionCount = count_;
      options.push_back(option);
    }
    if (co_await asked_.Send(SetForgeOptionReq(options)) != Errors::S_OK) co_return;
    ShowPush(Saved);
    Close();
  }
  ItemEquipType slot_{};
  int places_ = 0, count_ = 0;
  RequestGuard asked_{confirmBtn};
};

// Serves both popups, since they take the same argument. An item is needed, because each of them
// closes in Start without one.
constexpr auto aSword = Examples::Of<PBAutoForge>([](auto& arg) {
  arg.itemData = ZKUserInfo::GetItemInfo(Examples::SwordUID);
  arg.protectForgeIndex = List<std::pair<bool, std::int32_t>>::Empty();
});
static const RegisteredPopup<PopupAutoForge> start("PopupAutoForge", {.example = aSword});
static const RegisteredPopup<PopupAutoForgeOption> hopes("PopupAutoForgeOption", {.example = aSword});

}  // namespace

static const Registered<SelectForgeOption> hope("SelectForgeOption");
static const Registered<ForgeHopes> place("ForgeHopes");
static const Registered<AutoForgeOption> option("AutoForgeOption");
static const Registered<ForgeChoices> choices("ForgeChoices");
