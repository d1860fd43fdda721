// Cookies as presents: companions are glad of one or two kinds, and thank with rewards and a letter. Who makes all of
// them happy gets something more.
#include <set>

#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/popups/common.hpp"
#include "model/popups/minigames.hpp"
#include "model/popups/summon.hpp"
#include "screens/minigames/game_parts.hpp"
#include "state/events/event_records.hpp"
#include "state/events/time_events.hpp"
#include "state/icons.hpp"
#include "state/items/items.hpp"
#include "state/minigames/cookie_presents.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/resource_bars.hpp"

using Define::EPOPUP_TYPE;

namespace {

using Row = Ref<EventCookiePresentScript>;
// Numbers under which the player's record marks what is done with a companion; the first two
// belong to present1 and present2. For the row of the final reward, either of the last two means
// that it was taken.
enum Flag { FirstGiven = 1, SecondGiven = 2, ThanksTaken = 3, LetterTaken = 4 };

// Where the player stands with one companion
struct Friendship {
  // Has and Progress dereference it, so it must not be null; Start leaves early without a record,
  // before the first Friendship is made. Of fetches the record anew for each use, so a Friendship
  // isn't kept across a request.
  Ref<EventCookiePresentData> mine;
  Row row;

  bool Has(int flag) const { return DataManagerExtension::IsAlreadyData(*mine, row->Index, flag); }
  DataManagerExtension::PresentProgress Progress() const {
    return DataManagerExtension::GetPresentProgress(*mine, row->Index, *row);
  }
  bool GaveSome() const { return Progress().delivered > 0; }
  bool GaveAll() const { return Progress().delivered >= Progress().needed; }
  // Both kinds must have an amount. With a Present2Value of 0 this is false whatever the first
  // result holds, and the letter is then the one reward.
  bool HasThanks() const {
    return row->Present1Value > 0 && row->Present2Value > 0 && row->Result1ItemType > 0 && row->Result1Value > 0;
  }
  // Some delivery is enough for the thanks, while the letter waits for everything. The flags keep
  // a reward from being offered again once it was taken.
  bool ThanksWait() const { return HasThanks() && GaveSome() && !Has(ThanksTaken); }
  bool LetterWaits() const { return GaveAll() && !Has(LetterTaken); }
  bool IsDone() const { return Has(LetterTaken) && (!HasThanks() || Has(ThanksTaken)); }
};

class EventPresetntUnitIcon final : public Component {
 public:
  Link<Image> unitIcon{this, "unitIcon"};
  Link<Node> selectedEffect{this, "selectedEffect"}, rewardEffect{this, "rewardEffect"};
  Link<StampImage> stamp{this, "stamp"};                     // nothing is left to do
  Link<Button> btn{this, "btn"};

  void Init(const Friendship& unit) {
    index = unit.row->Index;
    Run(Icons::GetBattleSkillIconImage(unitIcon, unit.row->UnitID, Defines::SkillType::FriendShip, "_b"));
  }
  void Show(const Friendship& unit, bool selected) {
    selectedEffect->SetActive(selected);
    rewardEffect->SetActive(unit.ThanksWait() || unit.LetterWaits());
    // The stamp is touched on a change and not otherwise. StampImage::Show kills a running
    // animation, so calling it on each update would cut short a stamp that is just being pressed.
    if (unit.IsDone() != stamped_) stamp->Show(stamped_ = unit.IsDone());
  }
  Task<> Stamp() {
    // Set before the press, so that a Show that comes during the animation sees no change and
    // leaves it alone.
    stamped_ = true;
    co_await stamp->Press();
  }
  int index = 0;

 private:
  // Show may have come before Start; a stamp that was set by then must stay.
  void Start() override { if (!stamped_) stamp->Show(false); }
  bool stamped_ = false;
};

class PresentButton final : public Component {               // a kind of cookie that the companion likes
 public:
  Link<ResourceIconUI> icon{this, "icon"};
  Link<ZWTMPro> count{this, "count"};
  Link<Node> completedObj{this, "completedObj"};
  Link<Button> btn{this, "btn"};

  void Show(std::int64_t item, int needed, bool given, bool busy) {
    // A companion with one favourite kind has an amount of 0 for the other, and that button
    // vanishes.
    node().SetActive(needed > 0);
    if (needed <= 0) return;
    icon->Init(item);
    // What is held is cut to what is needed: with 20 needed, 30 held reads as 20 and 20, and 7
    // held as 7 and 20. Too few doesn't disable the button, because Give answers with a notice.
    count->SetText(std::min<std::int64_t>(ZKUserInfo::GetResourceValue(item), needed), needed);
    completedObj->SetActive(given);
    btn->interactable = !given && !busy;
  }
};

// Keeps one companion selected and redraws everything from the player's record through UpdateUI.
// giving_ is true from the request for a present to the end of its scene; meanwhile choosing a
// companion, turning to the letter and updates from outside are held back.
class PopupEventCookiePresent final : public PopupOf<PBEventSubID> {
 public:
  Link<ZWTMPro> remaningTime{this, "remaningTime"};
  Link<Button> btnClose{this, "btnClose"};
  Link<UserResourceInfoUI> materialOrigin{this, "materialOrigin"};      // for each kind of cookie
  Link<EventPresetntUnitIcon> unitIconOrigin{this, "unitIconOrigin"};   // and each companion

  Setting<int> giverUnitID{this, "giverUnitID", 93};
  Link<Node> animaionUI{this, "animaionUI"};                 // the presents are handed over here,
  Link<Figure> skeletonGraphicGiver{this, "skeletonGraphicGiver"}, skeletonGraphicTarget{this, "skeletonGraphicTarget"};
  Link<Label> uiEffect{this, "uiEffect"};
  Link<PresentButton> present1{this, "present1"}, present2{this, "present2"};
  Link<Node> letterUI{this, "letterUI"};                     // and here is what they write
  Link<ZWTMPro> letterTxt{this, "letterTxt"};
  Link<ResourceRewardUI> letterReward{this, "letterReward"};
  Link<Button> letterBtn{this, "letterBtn"};                 // takes what came with it

  Link<Image> gaugeImg{this, "gaugeImg"};
  Link<Node> subRewardCompletedGaugeObj{this, "subRewardCompletedGaugeObj"},  // marks on it: a reward is reached
      letterRewardCompletedGaugeObj{this, "letterRewardCompletedGaugeObj"};
  Link<ResourceRewardUI> subReward{this, "subReward"};
  Link<Button> subBtn{this, "subBtn"}, letterRewardBtn{this, "letterRewardBtn"};
  Link<Node> subRewardGetEffect{this, "subRewardGetEffect"}, letterRewardGetEffect{this, "letterRewardGetEffect"};
  Link<Node> subRewardCompletedObj{this, "subRewardCompletedObj"},  // taken; those above: can be taken
      letterRewardCompletedObj{this, "letterRewardCompletedObj"};
  Link<ZWTMPro> finalRewardNameTxt{this, "finalRewardNameTxt"};
  // Shown when everybody has his presents, and when the last reward was taken
  Link<Node> rewardEffect{this, "rewardEffect"}, completedEffect{this, "completedEffect"};
  Link<Button> getFinalRewardBtn{this, "getFinalRewardBtn"};

 private:
  void Start() override {
    btnClose->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    letterUI->SetActive(false);
    uiEffect->node().SetActive(false);
    auto event = ZKUserInfo::GetUserTimeEvent(Defines::TimeEventType::CookiePresent, arg->subID);
    // Group 0 holds the companions, and the row found in group 1 describes the final reward. The
    // sorting fixes the order of the icons and makes the companion with the lowest Index the first
    // selected.
    units_ = SortedByKey(Tables().EventCookiePresent.All(&EventCookiePresentScript::ConditionGroup, 0),
                         [](auto& row) { return row.Index; });
    last_ = Tables().EventCookiePresent.Find(&EventCookiePresentScript::ConditionGroup, 1);
    // Later code dereferences the event, the record and last_, and takes units_[0]. If one of them
    // is lacking, the working parts are hidden and nothing but the close button is connected.
    if (!event || !Mine() || units_.empty() || !last_) {
      for (Node* part :
           {animaionUI.get(), &getFinalRewardBtn->node(), &unitIconOrigin->node(), &materialOrigin->node()})
        part->SetActive(false);
      return;
    }
    Minigames::ShowTimeLeft(*remaningTime, *event, [this] { return giving_; });
    AddUnits();
    finalRewardNameTxt->SetPlain(LastName());
    present1->btn->clicked.SubscribeFirst(1, this, [this] { Run(Give(false)); });
    present2->btn->clicked.SubscribeFirst(1, this, [this] { Run(Give(true)); });
    // selected_ is copied into Take, so choosing another companion during the request doesn't
    // change whose reward is taken.
    subBtn->clicked.SubscribeFirst(1, this, [this] { Run(Take(selected_, Thanks)); });
    letterBtn->clicked.SubscribeFirst(1, this, [this] { Run(Take(selected_, Letter)); });
    letterRewardBtn->clicked.SubscribeFirst(1, this, [this] { if (!giving_) ShowLetter(!letterUI->ActiveSelf()); });
    getFinalRewardBtn->clicked.SubscribeFirst(1, this, [this] { TakeLast(); });
    Select(units_[0]);
    // Skipped while a present is handed over, because Busy(false) updates at the end anyway.
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { if (!giving_) UpdateUI(); });  // more were baked
  }
  void AddUnits() {
    std::set<std::int64_t> cookies;
    for (auto& row : units_) {
      auto& icon = icons_.Add();
      icon.Init(Of(row));
      icon.btn->clicked.Subscribe(this, [this, row] { if (!giving_) Select(row); });
      // unitIcons_ runs parallel to units_; UpdateUI pairs them by position.
      unitIcons_.push_back(&icon);
      // A kind that several companions like gets a single counter, as insert reports whether the
      // item is new; a kind with an amount of 0 adds none. Favourites A and B, then B and C, give
      // counters for A, B and C.
      for (auto [item, count] :
           {std::pair(row->Present1ItemType, row->Present1Value), {row->Present2ItemType, row->Present2Value}})
        if (count > 0 && cookies.insert(item).second) materials_.push_back({item, &cookies_.Add()});
    }
    unitIconOrigin->node().SetActive(false);
    materialOrigin->node().SetActive(false);
  }

  Ref<EventCookiePresentData> Mine() const { return ZKUserInfo::GetEventCookiePresent(arg->subID); }
  Friendship Of(const Row& row) const { return {Mine(), row}; }
  std::string LastName() const {
    return Minigames::NameOf(last_->Result1ItemType > 0 ? last_->Result1ItemType : last_->Result2ItemType);
  }

  // Showing -----------------------------------------------------------------------------------------

  void Select(const Row& row) {
    selected_ = row;
    Run(Icons::LoadUnitSpine(skeletonGraphicGiver.get(), DataManager::GetUnitInfo(giverUnitID), "Default", "idle",
                             true));
    Run(Icons::LoadUnitSpine(skeletonGraphicTarget.get(), DataManager::GetUnitInfo(row->UnitID), "Default", "idle",
                             true));
    skeletonGraphicTarget->left = true;
    UpdateUI();
    // A companion who has everything opens with the letter, the others with the place for giving.
    ShowLetter(Of(row).GaveAll());
  }
  void ShowLetter(bool shown) {
    letterUI->SetActive(shown);
    animaionUI->SetActive(!shown);
  }
  void UpdateUI() {
    auto unit = Of(selected_);
    for (std::size_t i = 0; i < unitIcons_.size(); ++i) unitIcons_[i]->Show(Of(units_[i]), units_[i] == selected_);
    for (auto& [item, widget] : materials_) widget->Init(item);
    auto progress = unit.Progress();
    // The casts matter: as whole numbers, 10 of 40 would give 0 instead of 0.25, and the gauge
    // would stay empty until the end.
    Tweens::Fill(*gaugeImg, float(progress.delivered) / float(progress.needed), 0.1f);
    subRewardCompletedGaugeObj->SetActive(unit.HasThanks() && unit.GaveSome());
    letterRewardCompletedGaugeObj->SetActive(unit.GaveAll());
    present1->Show(selected_->Present1ItemType, selected_->Present1Value, unit.Has(FirstGiven), giving_);
    present2->Show(selected_->Present2ItemType, selected_->Present2Value, unit.Has(SecondGiven), giving_);
    subBtn->node().SetActive(unit.HasThanks());
    subReward->node().SetActive(unit.HasThanks());
    if (unit.HasThanks()) subReward->Init(selected_->Result1ItemType, selected_->Result1Value);
    subRewardCompletedObj->SetActive(unit.HasThanks() && unit.Has(ThanksTaken));
    subBtn->interactable = unit.ThanksWait();
    subRewardGetEffect->SetActive(unit.ThanksWait());
    letterRewardBtn->interactable = unit.GaveAll();
    letterTxt->SetStringID(selected_->LetterStr);
    letterReward->Init(selected_->Result2ItemType, selected_->Result2Value);
    letterBtn->interactable = unit.LetterWaits();
    letterRewardGetEffect->SetActive(unit.LetterWaits());
    letterRewardCompletedObj->SetActive(unit.Has(LetterTaken));
    // One of two results is asked for in TakeLast, so either mark ends the matter.
    bool over = Of(last_).Has(ThanksTaken) || Of(last_).Has(LetterTaken);
    completedEffect->SetActive(over);
    // This effect needs just the presents, not the rewards taken. The button below stays until the
    // final reward is taken, so that TakeLast can say what is missing.
    rewardEffect->SetActive(!over && std::ranges::all_of(units_, [this](auto& row) { return Of(row).GaveAll(); }));
    getFinalRewardBtn->node().SetActive(!over);
  }

  // Giving ------------------------------------------------------------------------------------------

  Task<> Give(bool second) {
    constexpr int TooFew = 43847;
    auto [item, count] = second ? std::pair(selected_->Present2ItemType, selected_->Present2Value)
                                : std::pair(selected_->Present1ItemType, selected_->Present1Value);
    // Choosing a companion is blocked too while giving_ is true, so selected_ stays the same
    // through the request and HandOver.
    if (giving_) co_return;
    if (ZKUserInfo::GetResourceValue(item) < count) co_return ShowPush(TooFew, 1, PushState::NORMAL);
    Busy(true);
    if (co_await asked_.Send(EventCookiePresentReq(arg->subID, selected_->Index, second)) == Errors::S_OK) {
      // giving_ is still true here, so the new counts and marks appear while both present buttons
      // stay off.
      UpdateUI();
      co_await HandOver(second);
    }
    Busy(false);
  }
  void Busy(bool busy) {
    giving_ = busy;
    UpdateUI();
  }
  Task<> HandOver(bool second) {
    constexpr auto Smile = "sc_smile";
    skeletonGraphicGiver->Play(Smile);
    skeletonGraphicGiver->Queue("idle", true);
    co_await Seconds(1);
    uiEffect->text = second ? "♥♥" : "♥";
    uiEffect->node().SetActive(true);
    Minigames::PlaySound(std::to_string(selected_->Index), "ui_sfx/event/event_cookie");  // each thanks in another way
    Tween::PunchScale(uiEffect->node(), {0.5f, 0.5f, 0.5f}, 0.6f, 4, 0.2f);
    skeletonGraphicTarget->Play(Smile);
    skeletonGraphicTarget->Queue("idle", true);
    co_await Seconds(skeletonGraphicTarget->Duration(Smile));
    uiEffect->node().SetActive(false);
  }

  // Taking ------------------------------------------------------------------------------------------

  enum Reward { Thanks = 0, Letter = 1, LastFirst = 1, LastSecond = 2 };
  Task<> Take(Row row, Reward reward) {
    // Compared with the state after the answer, so the stamp falls when this reward was the last
    // one open and not on other occasions.
    bool wasDone = Of(row).IsDone();
    auto answer = co_await asked_.Send(EventCookiePresentRewardReq(arg->subID, row->Index, reward));
    if (answer != Errors::S_OK) co_return;
    auto icon = std::ranges::find(unitIcons_, row->Index, [](auto& one) { return one->index; });
    // The row in last_ has no icon of its own, so no stamp falls for it. Waiting for the stamp
    // keeps the reward popup from covering it.
    if (icon != unitIcons_.end() && !wasDone && Of(row).IsDone()) co_await (*icon)->Stamp();
    UpdateUI();
    ShowRewards(*answer->changeData);
  }
  static void ShowRewards(const ResultData& changes) {       // new companions first
    auto rewards = New<PBGetReward>();
    rewards->resourceList = changes.changeItems;
    // The lambda holds rewards by value, because with new companions it is called when their popup
    // closes, after this method has returned.
    auto show = [rewards] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetReward, rewards); };
    if (changes.changeUnits.empty()) return show();
    auto units = New<PBGetNewUnit>();
    for (auto& change : changes.changeUnits) units->newUnitList.push_back(int(change->data->UnitID));
    units->onClose = show;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetNewUnit, units);
  }
  void TakeLast() {
    constexpr int PresentsMissing = 43480, RewardsWait = 45780;
    auto all = [this](bool (Friendship::*is)() const) {
      return std::ranges::all_of(units_, [&](auto& row) { return (Of(row).*is)(); });
    };
    if (!all(&Friendship::GaveAll)) return ShowPush(PresentsMissing, 1, PushState::NORMAL);
    // Presents are checked before this, since IsDone fails without them too and a notice about
    // waiting rewards would then mislead.
    if (!all(&Friendship::IsDone))
      return ShowPush(Format(Managers::String().GetString(RewardsWait), LastName()), 1, PushState::NORMAL);
    // The first result with an amount above 0 is asked for; if neither has one, nothing is sent.
    if (last_->Result1Value > 0) Run(Take(last_, LastFirst));
    else if (last_->Result2Value > 0) Run(Take(last_, LastSecond));
  }

  List<Row> units_;
  Row last_, selected_;                                      // last_: for who has made all of them happy
  Copies<EventPresetntUnitIcon> icons_{unitIconOrigin};
  Copies<UserResourceInfoUI> cookies_{materialOrigin};
  std::vector<Handle<EventPresetntUnitIcon>> unitIcons_;
  std::vector<std::pair<std::int64_t, Handle<UserResourceInfoUI>>> materials_;
  RequestGuard asked_{subBtn, letterBtn, getFinalRewardBtn};
  bool giving_ = false;
};

const Registered<EventPresetntUnitIcon> icon("EventPresetntUnitIcon");
const Registered<PresentButton> present("PresentButton");
const RegisteredPopup<PopupEventCookiePresent> popup(
    "PopupEventCookiePresent", {.example = Examples::Of<PBEventSubID>([](auto& arg) { arg.subID = 1; })});

}  // namespace
