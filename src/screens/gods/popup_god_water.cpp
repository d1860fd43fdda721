// God water: each level of a class strengthens some of its nine stats, for all its units.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/sound_manager.hpp"
#include "core/tutorial.hpp"
#include "core/zelv_setting.hpp"
#include "model/lists.hpp"
#include "model/popups/gods.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/progress.hpp"
#include "model/rules/records.hpp"
#include "scenes/tutorial/help_overlay.hpp"
#include "state/gods/god_water.hpp"
#include "state/units/stats.hpp"
#include "state/user_info.hpp"
#include "ui/items/cost_view.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/widgets/count_picker.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using Class = GodWarterEnhanceType;

namespace {

// Shows one class's God water level with its nine stat lines, and sends the requests that raise or
// reset it. Choose binds the lines to the class and UpdateTicket redraws levels, cost and buttons;
// both read ZKUserInfo, so the state lives there and not in the popup. A press on a button sends a
// request or opens the popup for several levels, and the server's events then start the effects
// and the redraw. While a request or an effect runs, IsReady holds back closing and choosing
// another class.
std::string NameOf(Class type) { return GameTexts::GetUnitClassString(ExtendedHelper::GetClassType(type)); }

class GodWaterEnhanceItem final : public Component {
 public:
  Setting<Class> enhanceType{this, "enhanceType", Class::Revavovez};
  Link<Image> classImg{this, "classImg"};
  Link<ZWTMPro> classNameText{this, "classNameText"}, classLevelText{this, "classLevelText"};
  Link<Node> selectObj{this, "selectObj"};

  void UpdateUI() {
    Run(Icons::LoadClassTypeIconAsync(classImg, ExtendedHelper::GetClassType(enhanceType), "c"));
    classNameText->SetPlain(NameOf(enhanceType));
    classLevelText->SetText(ZKUserInfo::GetGodWaterLevel(enhanceType));
  }
};

class GodWaterEnhanceStatItem final : public Component {
 public:
  Link<Image> backmg{this, "backmg"}, statImg{this, "statImg"};
  Link<ZWTMPro> statLevelText{this, "statLevelText"}, statNameText{this, "statNameText"},
      statValueText{this, "statValueText"};
  Link<Node> selectEffect{this, "selectEffect"};             // it has just risen
  Setting<float> delayAni{this, "delayAni", 1};  // seconds until it shows its new value, and until it rests again

  // Binds the line to the table row of this class and slot, and may be called again for another
  // class. Where the table has no such row the line is hidden, and row_ stays null, which UpdateUI
  // and the event handler both check.
  void Init(Class type, int slot) {
    row_ = Tables().GodWaterSlotStat.Find(&GodWaterSlotStatScript::enhanceType, type,
                                          [=](auto& row) { return row.slot == slot; });
    node().SetActive(bool(row_));
    UpdateUI();
  }
  void UpdateUI() {
    if (!row_) return;
    struct Rank { int from, frame; Color ink; };
    // Ordered from the highest threshold down, because the search below takes the first entry
    // whose from is not above the level. Level 20 fails 51 and 21 and stops at 5, which gives
    // frame 1004; level 21 gives 1005. The entry from 0 must stay last, so that a level of 0 still
    // finds a rank and the result can be dereferenced.
    static const Rank ranks[] = {{51, 1006, Color::Hex(0xffba00ff)},
                                 {21, 1005, Color::Hex(0x9b73ffff)},
                                 {5, 1004, Color::Hex(0x6cbeffff)},
                                 {0, 1003, Color::Hex(0x939e8bff)}};
    auto water = ZKUserInfo::GetGodWaterData(row_->enhanceType);
    // A class without God water data counts as level 0, so the line is drawn with the lowest rank
    // instead of being skipped.
    int level = water ? ExtendedHelper::GetGodWaterSlotLevel(*water, row_->slot) : 0;
    auto rank = std::ranges::find_if(ranks, [=](auto& rank) { return level >= rank.from; });
    Run(Icons::Show(backmg, Icons::Named("ui/scene/classenhance", "classenhance_bx_{}", rank->frame)));
    Run(Icons::Show(statImg, Icons::Named("ui/scene/classenhance", "classenhance_stats_icon_{}", row_->slot)));
    statImg->color = rank->ink;
    statLevelText->SetText(level);
    statNameText->SetPlain(GameTexts::GetStatTypeString(row_->statType));
    // The total is asked for by stat type alone, without the class, so it is the account's figure.
    // The level above it belongs to the chosen class and slot.
    auto total = ZKUserInfo::GetAccountStatData(AccountStatType::GodWater, row_->statType);
    // A missing or zero total hides the value, while the level and the name of the stat stay
    // visible.
    statValueText->node().SetActive(total && total->totalVal > 0);
    if (total) statValueText->SetPlain(GameTexts::GetStatValueToString(row_->statType, total->totalVal));
  }

 private:
  void Start() override {
    selectEffect->SetActive(false);
    // The event brings the stat that rose, and each line compares it with its own. The match is by
    // stat type, not by slot, and a line without a row ignores it.
    Managers::Server().Events().OnGodWaterLevelUpAck.Subscribe(this, [this](const Ref<AccountStatData>& risen) {
      if (risen && row_ && risen->statType == row_->statType) Run(Rise());
    });
  }
  // The old value stays under the effect for the first delay, then the new one is drawn, and the
  // effect lasts one delay more. With the default of 1 the value changes after one second and the
  // effect ends after two.
  Task<> Rise() {
    selectEffect->SetActive(true);
    co_await Seconds(delayAni);
    UpdateUI();
    co_await Seconds(delayAni);
    selectEffect->SetActive(false);
  }
  Ref<GodWaterSlotStatScript> row_;
};

class PopupGodWaterEnhance final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, classEnhanceBtn{this, "classEnhanceBtn"},
      autoEnhanceBtn{this, "autoEnhanceBtn"}, classClearBtn{this, "classClearBtn"};
  Link<Button> semiTutoBtn{this, "semiTutoBtn"}, closeSemiTutoBtn{this, "closeSemiTutoBtn"};
  Link<Node> semiTutoObject{this, "semiTutoObject"};
  Links<GodWaterEnhanceItem> items{this, "items"};
  Link<GodWaterEnhanceStatItem> statOrigin{this, "statOrigin"};  // copied for each of the nine
  Link<ZWTMPro> titleText{this, "titleText"}, enhanceLimitText{this, "enhanceLimitText"};
  Link<Image> titleIcon{this, "titleIcon"};                  // of the chosen class
  Link<Node> levelUpEffect{this, "levelUpEffect"};
  CostView cost{this};
  Setting<Ref<AudioClip>> sfx_LvUP{this, "sfx_LvUP"};
  Setting<float> delayLevelUp{this, "delayLevelUp", 2.5f};   // seconds

  // closeBtn takes this same path, so neither way out works during a request, the level-up effect
  // or a tutorial. While the help overlay is open it gets the key first.
  void PressBackButton() override {
    if (IsReady() && !Managers::TutorialPlays() && !help_.TakesBackKey()) Close();
  }

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    classEnhanceBtn->clicked.SubscribeFirst(3, this, [this] { Enhance(); });
    autoEnhanceBtn->clicked.SubscribeFirst(1, this, [this] { OpenSteps(); });
    classClearBtn->clicked.SubscribeFirst(1, this, [this] { Run(Reset()); });
    // The buttons are added to the items at run time if they lack one. A press is ignored while
    // IsReady is false, so class_ cannot change by it under a running request or effect.
    for (auto& item : items)
      item->node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &item = *item] {
        if (IsReady()) Choose(item.enhanceType);
      });
    help_.Wire(*this, *semiTutoBtn, *closeSemiTutoBtn);
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { UpdateTicket(); });
    auto& events = Managers::Server().Events();
    events.OnGodWaterLevelUpAck.Subscribe(this, [this](auto&&...) { Run(LevelUp()); });
    // Choosing the same class again binds and redraws all nine lines as well as the cost.
    // UpdateTicket alone would leave the old stat levels standing after a reset.
    events.OnInitGodWaterAck.Subscribe(this, [this] { Choose(class_); });
    stats_.Clear();
    // The lines must exist before the first Choose at the end of Start, which indexes lines_
    // without a check.
    for (int slot = 1; slot <= Slots; ++slot) lines_.push_back(&stats_.Add());
    levelUpEffect->SetActive(false);
    Choose(class_);
  }
  // Both halves are needed: asked_ covers the time until the answer, rises_ the effect that
  // follows it.
  bool IsReady() const { return !asked_.Waiting() && !rises_; }
  void Choose(Class type) {
    class_ = type;
    Prefs::SetInt("GodWarterEnhanceType", int(type));
    // Slots count from 1 and lines_ from 0, so slot 9 is held in lines_[8].
    for (int slot = 1; slot <= Slots; ++slot) lines_[std::size_t(slot - 1)]->Init(type, slot);
    UpdateTicket();
  }
  // Redraws everything but the nine stat lines. It runs on each change of the user's data, on a
  // new choice, and at both ends of the level-up effect, where the buttons must follow rises_.
  void UpdateTicket() {
    for (auto& item : items) {
      item->UpdateUI();
      item->selectObj->SetActive(item->enhanceType == class_);
    }
    int level = ZKUserInfo::GetGodWaterLevel(class_);
    titleText->SetText(NameOf(class_), level);
    Run(Icons::LoadClassTypeIconAsync(titleIcon, ExtendedHelper::GetClassType(class_), "c"));
    classEnhanceBtn->interactable = !rises_;
    autoEnhanceBtn->interactable = !rises_;
    classClearBtn->interactable = !rises_ && level > 0;
    // There is no step once the highest level is reached. The cost is then shown empty and the
    // limit is hidden, and Refusal reads the same null as the highest level.
    auto step = ZKUserInfo::GetGodWaterStep(level);
    cost.Show(step ? StepCost{{{Water, step->materialCount}}, step->gold} : StepCost());
    enhanceLimitText->node().SetActive(step && step->limitLevel > 0);
    if (step) enhanceLimitText->SetText(step->limitLevel);
    // Red when at least one class is still below the level that this step demands of them, the
    // same test by which Refusal turns the step down.
    enhanceLimitText->SetColor(
        step && ZKUserInfo::AnyClassBelow(step->limitLevel) ? ZelvSetting::Instance().RED3 : Color{1, 1, 1, 1});
  }
  // The first reason that applies is returned. The check for a step comes first because the next
  // one dereferences it; the materials come last, where a plan that can pay for no level at all is
  // refused.
  Errors Refusal() const {
    auto step = ZKUserInfo::GetGodWaterStep(ZKUserInfo::GetGodWaterLevel(class_));
    if (!step) return Errors::E_Client_GodWaterLevelUp_MaxLevel;
    if (ZKUserInfo::AnyClassBelow(step->limitLevel)) return Errors::E_GodWaterLevelUp_CheckGodWaterLimitLevel;
    return ZKUserInfo::GetGodWaterPlan(class_).Payable() ? Errors::S_OK
                                                         : Errors::E_Client_GodWaterLevelUp_CheckMaterialData;
  }

  // Only sends the request. The new level is shown by LevelUp, which the server's event starts.
  void Enhance() {
    if (auto why = Refusal(); why != Errors::S_OK) return Managers::Popup().ShowClientError(why);
    asked_.Send(GodWaterLevelUpReq(class_));
  }
  // rises_ is set for the whole delay, 2.5 seconds by default, and keeps the buttons off and the
  // popup open. The title and cost are redrawn at its start, while the stat lines follow their own
  // events.
  Task<> LevelUp() {
    if (sfx_LvUP.value) Managers::Sound().Play(sfx_LvUP, Define::Sound::Effect);
    auto show = [this](bool on) {
      rises_ = on;
      levelUpEffect->SetActive(on);
      UpdateTicket();
    };
    show(true);
    co_await Seconds(delayLevelUp);
    show(false);
    for (auto& line : lines_) line->UpdateUI();              // what rose without an event of its own
  }
  // The same test as for a single level, so the popup for several opens only when at least one can
  // be paid.
  void OpenSteps() {
    if (auto why = Refusal(); why != Errors::S_OK) return Managers::Popup().ShowClientError(why);
    auto steps = New<PBGodWaterAutoEnhance>();
    steps->enhanceType = class_;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGodWaterAutoEnhance, steps);
  }
  Task<> Reset() {
    auto say = [](int id) { return Managers::String().GetString(id); };
    // Held jointly with the question's two callbacks, which can outlive this coroutine. It stays
    // empty until one of the buttons is pressed, which tells no answer from a no.
    auto answer = std::make_shared<std::optional<bool>>();
    auto question = New<PBYesnoReward>();
    question->title = say(32854);
    question->desc = Format(say(32857), NameOf(class_));
    question->rewardTitleText = say(32855);
    question->yesBtnText = say(25766);
    question->noBtnText = say(10268);
    question->warningInfoText = say(32853);
    // The refund for this class appears in the popup's reward list, so the player sees what comes
    // back before agreeing.
    question->itemDatas = {ExtendedHelper::ItemOf(Water, ZKUserInfo::GetGodWaterRefund(class_))};
    question->subjectYes = [answer] { *answer = true; };
    question->subjectNo = [answer] { *answer = false; };
    if (!co_await OpenPopup(EPOPUP_TYPE::PopupYesNoReward, question)) co_return;
    // Waiting for the answer alone would never end if the popup were closed without a button. In
    // that case answer is still empty, and value_or(false) below treats it as a no.
    co_await Until(
        [=] { return answer->has_value() || !Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupYesNoReward); });
    if (answer->value_or(false)) co_await asked_.Send(InitGodWaterReq(class_));
  }

  static constexpr int Slots = 9;
  static constexpr auto Water = Extension::ToID(ItemMaterialType::GodWaterEnhanceMaterial);
  Class class_ = Class::Revavovez;
  bool rises_ = false;                                       // the effect of a new level is shown
  Copies<GodWaterEnhanceStatItem> stats_{statOrigin};
  std::vector<Handle<GodWaterEnhanceStatItem>> lines_;
  // One guard serves both the level-up and the reset, so Waiting covers either of them.
  RequestGuard asked_{classEnhanceBtn, autoEnhanceBtn, classClearBtn};
  HelpOverlay help_{semiTutoObject};
};

// Several levels at once
class PopupGodWaterAutoEnhance final : public PopupOf<PBGodWaterAutoEnhance> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, classEnhanceBtn{this, "classEnhanceBtn"},
      enhanceMaxBtn{this, "enhanceMaxBtn"};
  Link<ZWTMPro> titleText{this, "titleText"}, curCountText{this, "curCountText"};
  CostView cost{this};
  CountPicker count{this, "slider", "plus", "minus"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    enhanceMaxBtn->clicked.Subscribe(this, [this] { count.Set(count.Most()); });
    classEnhanceBtn->clicked.SubscribeFirst(3, this, [this] { Run(Enhance()); });
    titleText->SetText(NameOf(arg->enhanceType), ZKUserInfo::GetGodWaterLevel(arg->enhanceType));
    // The plan is taken once, when the popup opens. The picker's upper bound and the cost of each
    // count are both worked out from this copy.
    plan_ = ZKUserInfo::GetGodWaterPlan(arg->enhanceType);
    count.Offer(1, [this] { return plan_.Payable(); }, [this](int steps) {
      curCountText->SetText(steps, count.Most());
      // cost.Show stands first so that the cost is drawn even when nothing can be paid; with the
      // operands exchanged, a Payable of 0 would skip it.
      classEnhanceBtn->interactable = cost.Show(plan_.Cost(steps)) && plan_.Payable() > 0;
    });
  }
  Task<> Enhance() {
    // Closes only on success; after an error the popup stays with the chosen count.
    if (co_await asked_.Send(GodWaterCountLevelUpReq(arg->enhanceType, count.Count())) == Errors::S_OK) Close();
  }
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    // The callback is optional: OpenSteps opens this popup without setting one.
    if (arg->subjectEnd) arg->subjectEnd();
  }
  LevelPlan plan_;
  RequestGuard asked_{classEnhanceBtn};
};

static const Registered<GodWaterEnhanceItem> item("GodWaterEnhanceItem");
static const Registered<GodWaterEnhanceStatItem> stat("GodWaterEnhanceStatItem");
static const RegisteredPopup<PopupGodWaterEnhance> water(
    "PopupGodWaterEnhance", {.content = ContentsOpenType::GodWater});
static const RegisteredPopup<PopupGodWaterAutoEnhance> steps("PopupGodWaterAutoEnhance", {
    .example = Examples::Of<PBGodWaterAutoEnhance>([](auto& arg) { arg.enhanceType = Class::Revavovez; })});

}  // namespace
