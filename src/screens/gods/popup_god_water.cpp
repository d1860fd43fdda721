// God water: each level of a class strengthens some of its nine stats, for all its units.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/sound_manager.hpp"
#include "model/lists.hpp"
#include "model/popups/gods.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/progress.hpp"
#include "model/rules/records.hpp"
#include "state/gods/god_water.hpp"
#include "state/local_temp_data.hpp"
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
  Link<ZWTMPro> statLevelText{this, "statLevelText"}, statNameText{this, "statNameText"}, statValueText{this, "statValueText"};
  Link<Node> selectEffect{this, "selectEffect"};             // it has just risen

  void Init(Class type, int slot) {
    constexpr struct { int from, frame; Color ink; } ranks[] = {{51, 1006, {1, 0.73f, 0, 1}}, {21, 1005, {0.61f, 0.45f, 1, 1}}, {5, 1004, {0.42f, 0.75f, 1, 1}}, {0, 1003, {0.58f, 0.62f, 0.55f, 1}}};
    auto water = Find(ZKUserInfo::my.godWaterData, &GodWaterData::enhanceType, type);
    auto row = Tables().GodWaterSlotStat.Find(&GodWaterSlotStatScript::enhanceType, type, [=](auto& row) { return row.slot == slot; });
    node().SetActive(bool(row));
    if (!row) return;
    int level = water ? ExtendedHelper::GetGodWaterSlotLevel(*water, slot) : 0;
    auto rank = std::ranges::find_if(ranks, [=](auto& rank) { return level >= rank.from; });
    Run(Icons::Show(backmg, Icons::Named("ui/scene/classenhance", "classenhance_bx_{}", rank->frame)));
    Run(Icons::Show(statImg, Icons::Named("ui/scene/classenhance", "classenhance_stats_icon_{}", slot)));
    statImg->color = rank->ink;
    statLevelText->SetText(level);
    statNameText->SetPlain(GameTexts::GetStatTypeString(row->statType));
    auto total = ZKUserInfo::GetAccountStatData(AccountStatType::GodWater, row->statType);
    statValueText->node().SetActive(total && total->totalVal > 0);
    if (total) statValueText->SetPlain(GameTexts::GetStatValueToString(row->statType, total->totalVal));
    selectEffect->SetActive(std::exchange(shown_, {type, level}).first == type && level > before_);
    before_ = level;
  }

 private:
  std::pair<Class, int> shown_{};
  int before_ = 0;
};

class PopupGodWaterEnhance final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, classEnhanceBtn{this, "classEnhanceBtn"}, autoEnhanceBtn{this, "autoEnhanceBtn"}, classClearBtn{this, "classClearBtn"};
  Links<GodWaterEnhanceItem> items{this, "items"};
  Link<GodWaterEnhanceStatItem> statOrigin{this, "statOrigin"};  // copied for each of the nine
  Link<ZWTMPro> titleText{this, "titleText"}, enhanceLimitText{this, "enhanceLimitText"};
  Link<Node> levelUpEffect{this, "levelUpEffect"};
  CostView cost{this};
  Setting<Ref<AudioClip>> sfx_LvUP{this, "sfx_LvUP"};

  void PressBackButton() override { if (!asked_.Waiting()) Close(); }

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    classEnhanceBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Enhance()); });
    autoEnhanceBtn->clicked.SubscribeFirst(1, this, [this] { OpenSteps(); });
    classClearBtn->clicked.SubscribeFirst(1, this, [this] { Run(Reset()); });
    for (auto& item : items) item->node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &item = *item] { if (!asked_.Waiting()) Choose(item.enhanceType); });
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { Choose(class_); });
    stats_.Clear();
    for (int slot = 1; slot <= Slots; ++slot) lines_.push_back(&stats_.Add());
    levelUpEffect->SetActive(false);
    Choose(class_);
  }
  void Choose(Class type) {
    class_ = type;
    for (auto& item : items) {
      item->UpdateUI();
      item->selectObj->SetActive(item->enhanceType == type);
    }
    for (int slot = 1; slot <= Slots; ++slot) lines_[std::size_t(slot - 1)]->Init(type, slot);
    int level = ZKUserInfo::GetGodWaterLevel(type);
    titleText->SetText(NameOf(type), level);
    classClearBtn->interactable = level > 0;
    auto step = ZKUserInfo::GetGodWaterStep(level);
    cost.Show(step ? StepCost{{{Water, step->materialCount}}, step->gold} : StepCost());
    enhanceLimitText->node().SetActive(step && step->limitLevel > 0);
    if (step) enhanceLimitText->SetText(step->limitLevel);
    enhanceLimitText->SetColor(step && ZKUserInfo::LagsBehind(type, step->limitLevel) ? Color{0.894f, 0.404f, 0.31f, 1} : Color{1, 1, 1, 1});
  }
  Errors Refusal() const {
    auto step = ZKUserInfo::GetGodWaterStep(ZKUserInfo::GetGodWaterLevel(class_));
    if (!step) return Errors::E_Client_GodWaterLevelUp_MaxLevel;
    if (ZKUserInfo::LagsBehind(class_, step->limitLevel)) return Errors::E_GodWaterLevelUp_CheckGodWaterLimitLevel;
    return ZKUserInfo::GetGodWaterPlan(class_).Payable() ? Errors::S_OK : Errors::E_Client_GodWaterLevelUp_CheckMaterialData;
  }

  Task<> Enhance() {
    if (auto why = Refusal(); why != Errors::S_OK) co_return Managers::Popup().ShowClientError(why);
    LocalTempDataManager::SetGodWarterEnhanceType(class_);
    if (co_await asked_.Send(GodWaterLevelUpReq(class_)) == Errors::S_OK) co_await Celebrate();
  }
  Task<> Celebrate() {
    if (sfx_LvUP.value) Managers::Sound().Play(sfx_LvUP, Define::Sound::Effect);
    levelUpEffect->SetActive(true);
    co_await Seconds(1);
    levelUpEffect->SetActive(false);
  }
  void OpenSteps() {
    if (auto why = Refusal(); why != Errors::S_OK) return Managers::Popup().ShowClientError(why);
    auto steps = New<PBGodWaterAutoEnhance>();
    steps->enhanceType = class_;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGodWaterAutoEnhance, steps);
  }
  Task<> Reset() {
    auto say = [](int id) { return Managers::String().GetString(id); };
    auto answer = std::make_shared<std::optional<bool>>();
    auto question = New<PBYesnoReward>();
    question->title = say(32854);
    question->desc = Format(say(32857), NameOf(class_));
    question->rewardTitleText = say(32855);
    question->yesBtnText = say(25766);
    question->noBtnText = say(10268);
    question->warningInfoText = say(32853);
    question->itemDatas = {ExtendedHelper::ItemOf(Water, ZKUserInfo::GetGodWaterRefund(class_))};
    question->subjectYes = [answer] { *answer = true; };
    question->subjectNo = [answer] { *answer = false; };
    if (!co_await OpenPopup(EPOPUP_TYPE::PopupYesNoReward, question)) co_return;
    co_await Until([=] { return answer->has_value() || !Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupYesNoReward); });
    if (answer->value_or(false)) co_await asked_.Send(InitGodWaterReq(class_));
  }

  static constexpr int Slots = 9;
  static constexpr auto Water = Extension::ToID(ItemMaterialType::GodWaterEnhanceMaterial);
  Class class_ = Class::Revavovez;
  Copies<GodWaterEnhanceStatItem> stats_{statOrigin};
  std::vector<Handle<GodWaterEnhanceStatItem>> lines_;
  RequestGuard asked_{classEnhanceBtn, autoEnhanceBtn, classClearBtn};
};

// Several levels at once
class PopupGodWaterAutoEnhance final : public PopupOf<PBGodWaterAutoEnhance> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, classEnhanceBtn{this, "classEnhanceBtn"}, enhanceMaxBtn{this, "enhanceMaxBtn"};
  Link<ZWTMPro> titleText{this, "titleText"}, curCountText{this, "curCountText"};
  CostView cost{this};
  CountPicker count{this, "slider", "plus", "minus"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    enhanceMaxBtn->clicked.Subscribe(this, [this] { count.Set(count.Most()); });
    classEnhanceBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Enhance()); });
    titleText->SetText(NameOf(arg->enhanceType), ZKUserInfo::GetGodWaterLevel(arg->enhanceType));
    plan_ = ZKUserInfo::GetGodWaterPlan(arg->enhanceType);
    count.Offer(1, plan_.Payable(), [this](int steps) {
      curCountText->SetText(steps, count.Most());
      classEnhanceBtn->interactable = cost.Show(plan_.Cost(steps)) && plan_.Payable() > 0;
    });
  }
  Task<> Enhance() {
    LocalTempDataManager::SetGodWarterEnhanceType(arg->enhanceType);
    if (co_await asked_.Send(GodWaterCountLevelUpReq(arg->enhanceType, count.Count())) == Errors::S_OK) Close();
  }
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    if (arg->subjectEnd) arg->subjectEnd();
  }
  LevelPlan plan_;
  RequestGuard asked_{classEnhanceBtn};
};

static const Registered<GodWaterEnhanceItem> item("GodWaterEnhanceItem");
static const Registered<GodWaterEnhanceStatItem> stat("GodWaterEnhanceStatItem");
static const RegisteredPopup<PopupGodWaterEnhance> water("PopupGodWaterEnhance", {.content = ContentsOpenType::GodWater});
static const RegisteredPopup<PopupGodWaterAutoEnhance> steps("PopupGodWaterAutoEnhance", {
    .example = Examples::Of<PBGodWaterAutoEnhance>([](auto& arg) { arg.enhanceType = Class::Revavovez; })});

}  // namespace
