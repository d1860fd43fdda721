// Baking: honey makes more of the cookies good. Many trays can follow each other.
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "engine/world/particles.hpp"
#include "model/lists.hpp"
#include "model/popups/minigames.hpp"
#include "model/rules/records.hpp"
#include "screens/minigames/game_parts.hpp"
#include "state/events/time_events.hpp"
#include "state/items/items.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/count_picker.hpp"
#include "ui/widgets/resource_bars.hpp"

namespace {

// What one tray or several have brought. The counts feed the progress window and the baking scene,
// the items feed the reward popup.
struct Tray {
  int normal = 0, good = 0, great = 0;
  List<Ref<ItemData>> cookies = List<Ref<ItemData>>::Empty();

  void Add(const Tray& other) {
    normal += other.normal;
    good += other.good;
    great += other.great;
    for (auto& item : other.cookies) ExtendedHelper::AddItem(cookies, *item);
  }
};

class CookieFirePitAni final : public Component {
 public:
  Link<Machine> oven{this, "oven"};
  Link<Label> emoticon{this, "emoticon"};                    // of who bakes
  Link<Button> skipBack{this, "skipBack"};                   // a tap makes it faster
  Link<Node> trayParentObject{this, "trayParentObject"}, trayBattelObject{this, "trayBattelObject"},
      trayCookiesObject{this, "trayCookiesObject"};  // with dough, then with cookies
  Link<Node> doughEffect{this, "doughEffect"};               // honey is in the dough
  Links<Label> cookies{this, "cookies"};
  Link<Node> spCookieObj{this, "spCookieObj"};               // a great one,
  Link<Particles> spBakeEffect{this, "spBakeEffect"};        // which the oven gives away

  // The result is settled before this starts; it is just acted out. speed_ is read when a step
  // begins, so a tap on skipBack shortens the steps that follow, while the oven's running
  // animation gets the new speed at once.
  Task<> Bake(const Tray& tray, bool quick) {
    constexpr float RaiseSeconds = 0.7f, LookSeconds = 2;
    bool great = tray.great > 0;
    int normal = tray.normal;
    // speed_ may still be Fast from the tray before, so it is set before the first duration is
    // worked out. At Fast the raising takes 0.7 / 3, about 0.23 seconds.
    SetSpeed(quick ? Fast : 1);
    skipBack->node().SetActive(true);
    ShowCookieResultTray(false);
    emoticon->text = "☺";
    Minigames::PlaySound("open");
    auto at = trayParentObject->position;
    co_await Tween::Move(*trayParentObject, at + Vec3{0, 75, 0}, RaiseSeconds / speed_).SetEase(Ease::OutQuad).Ended();
    Minigames::PlaySound("bake");
    co_await oven->Play("entry");
    trayParentObject->SetActive(false);
    // The tray was raised by 75 and returns while it is hidden. Otherwise the cookies would appear
    // too high, and the next tray would climb further from there.
    trayParentObject->position = at;
    spBakeEffect->node().SetActive(great);
    co_await oven->Play("play");
    spBakeEffect->node().SetActive(false);
    emoticon->text = great ? "★" : "☻";
    Minigames::PlaySound(great ? "great_prize" : "small_prize");
    co_await oven->Play(great ? "result_specail" : "result_nomal");
    ShowCookieResultTray(true);
    PlaceCookies(normal);
    oven->Rest();
    spCookieObj->SetActive(great);
    if (great) Tween::PunchScale(*spCookieObj, {1, 1, 1}, 0.8f / speed_, 4, 0.2f).SetEase(Ease::OutQuad);
    co_await Seconds(LookSeconds / speed_);
    skipBack->node().SetActive(false);
    spCookieObj->SetActive(false);
    emoticon->text = "☺";
    ShowCookieResultTray(false);
  }

  void Stir() { Tween::PunchScale(*trayBattelObject, {0.2f, 0.2f, 0}, 0.5f, 4, 0.2f); }  // as honey is added

 private:
  void Start() override {
    skipBack->node().SetActive(false);
    spCookieObj->SetActive(false);
    spBakeEffect->node().SetActive(false);
    emoticon->text = "☺";
    skipBack->clicked.SubscribeFirst(1, this, [this] { SetSpeed(Fast); });
    ShowCookieResultTray(false);
  }
  void SetSpeed(float speed) {
    speed_ = speed;
    oven->SetSpeed(speed);
  }
  void ShowCookieResultTray(bool baked) {
    trayParentObject->SetActive(true);
    trayBattelObject->SetActive(!baked);
    trayCookiesObject->SetActive(baked);
  }
  // Draws a random place for each normal cookie; if that is taken, the search moves on to the next
  // free one and wraps round. With 4 places, drawing 3 twice marks 3 and then (3 + 1) % 4 = 0.
  void PlaceCookies(int normal) {                            // the good ones lie where none of these does
    std::vector<bool> isNormal(cookies.size());
    // A free place must be left, or the inner search would never end. A count above the number of
    // places marks them all, and without places nothing is drawn.
    for (; normal > 0 && std::ranges::count(isNormal, false) > 0; --normal) {
      auto place = std::size_t(Random::Range(0, int(cookies.size())));
      while (isNormal[place]) place = (place + 1) % cookies.size();
      isNormal[place] = true;
    }
    for (std::size_t place = 0; place < cookies.size(); ++place)
      cookies[place]->color = isNormal[place] ? Color{0.72f, 0.5f, 0.3f, 1} : Color{0.96f, 0.78f, 0.35f, 1};
  }
  static constexpr float Fast = 3;
  float speed_ = 1;
};

// Lets the player choose honey, then bakes one tray or a series. While making_ is true, changes of
// honey and further runs are refused; baked_ gathers what the answers bring until ShowBaked hands
// it over.
class PopupEventCookieMake final : public PopupOf<PBEventSubID> {
 public:
  Link<ZWTMPro> remaningTime{this, "remaningTime"};
  Link<CookieFirePitAni> cookieMakingAni{this, "cookieMakingAni"};
  Link<UserResourceInfoUI> basicMaterialResource{this, "basicMaterialResource"},
      additionalMaterialResource{this, "additionalMaterialResource"};
  Link<ZWTMPro> basicMaterialNameTxt{this, "basicMaterialNameTxt"},
      additionalMaterialNameTxt{this, "additionalMaterialNameTxt"};
  Link<ZWTMPro> basicTemper{this, "basicTemper"};            // the share of good cookies,
  Links<ZWTMPro> addedTemper{this, "addedTemper"};           // and with one, two... spoons of honey
  Link<Image> gaugeImg{this, "gaugeImg"};
  Link<Button> btnClose{this, "btnClose"}, makeBtn{this, "makeBtn"},
      continuityMakeBtn{this, "continuityMakeBtn"}, plusBtn{this, "plusBtn"}, minusBtn{this, "minusBtn"};

  Link<Node> popupRpeatSetting{this, "popupRpeatSetting"};   // how many trays
  CountPicker trays{this, "repeatSlider", "repeatPlusBtn", "repeatMinusBtn"};
  Link<Button> maxButton{this, "maxButton"}, confirmBtn{this, "confirmBtn"}, cancelBtn{this, "cancelBtn"};
  Link<ZWTMPro> repeatCount{this, "repeatCount"}, basicMaterialText{this, "basicMaterialText"},
      additionalMaterialText{this, "additionalMaterialText"};
  Link<ResourceIconUI> basicMaterialIcon{this, "basicMaterialIcon"},
      additionalMaterialIcon{this, "additionalMaterialIcon"};

  Link<Node> popupAutoMaking{this, "popupAutoMaking"};       // how they go
  Link<ZWTMPro> curRepeatCountTxt{this, "curRepeatCountTxt"}, normalCountTxt{this, "normalCountTxt"},
      betterCountTxt{this, "betterCountTxt"}, specialCountTxt{this, "specialCountTxt"};
  Link<Button> stopBtn{this, "stopBtn"};

  // btnClose calls this too, so both ways out follow one order: a running series keeps the popup
  // open, an open tray picker closes first, and then the base class decides.
  void PressBackButton() override {
    if (popupAutoMaking->ActiveSelf()) return;               // it is stopped first
    if (popupRpeatSetting->ActiveSelf()) return popupRpeatSetting->SetActive(false);
    PopupBase::PressBackButton();
  }

 private:
  void Start() override {
    constexpr int Welcome = 43816;
    btnClose->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    popupRpeatSetting->SetActive(false);
    popupAutoMaking->SetActive(false);
    auto event = ZKUserInfo::GetUserTimeEvent(Defines::TimeEventType::CookieMake, arg->subID);
    // Without an event the table isn't searched, so a recipe_ implies an event. That is why event
    // can be dereferenced below once recipe_ is checked.
    recipe_ = event ? Tables().EventCookieMaker.Find(&EventCookieMakerScript::subEventID, arg->subID) : nullptr;
    for (auto* button : {makeBtn.get(), continuityMakeBtn.get(), plusBtn.get(), minusBtn.get()})
      button->interactable = bool(recipe_);
    if (!recipe_) return;
    plusBtn->clicked.SubscribeFirst(1, this, [this] { SetHoney(honey_ + 1); });
    minusBtn->clicked.SubscribeFirst(1, this, [this] { SetHoney(honey_ - 1); });
    makeBtn->clicked.SubscribeFirst(1, this, [this] { Run(MakeOnce()); });
    continuityMakeBtn->clicked.SubscribeFirst(1, this, [this] { if (!making_) AskHowMany(); });
    maxButton->clicked.Subscribe(this, [this] { trays.Set(trays.Most()); });
    confirmBtn->clicked.SubscribeFirst(1, this, [this] { Run(MakeMany(trays.Count())); });
    cancelBtn->clicked.SubscribeFirst(1, this, [this] { popupRpeatSetting->SetActive(false); });
    stopBtn->clicked.SubscribeFirst(0.5, this, [this] { StopRepeat(); });
    // A new period of the event renews the popup, but not while making_ is true, so a scene isn't
    // cut off.
    Minigames::ShowTimeLeft(*remaningTime, *event, [this] { return making_; });
    basicMaterialNameTxt->SetPlain(Minigames::NameOf(recipe_->costItemType));
    additionalMaterialNameTxt->SetPlain(Minigames::NameOf(recipe_->AddRatioItemType));
    basicTemper->SetText(recipe_->baseRatio);
    // The counter is raised before it is used, so the first text is for one spoon: a baseRatio of
    // 50 and an addRatio of 10 give 60, then 70.
    for (int spoons = 0; auto& text : addedTemper) text->SetText(recipe_->baseRatio + recipe_->addRatio * ++spoons);
    SetHoney(0);
    ShowMaterials();
    ShowPush(Welcome, 1, PushState::NORMAL);
  }

  // honey_ stays between 0 and MostHoney. As it can't change while making_ is true, a whole series
  // bakes with the amount the tray picker showed.
  void SetHoney(int spoons) {
    constexpr float Empty = 0.275f, Full = 0.715f;           // of the thermometer
    if (spoons < 0 || spoons > MostHoney || making_) return;
    // exchange stores the new amount and returns the old one, so the dough is stirred when honey
    // is added, not when it is taken away.
    if (spoons > std::exchange(honey_, spoons)) cookieMakingAni->Stir();
    cookieMakingAni->doughEffect->SetActive(spoons > 0);
    // No honey gives 0.275, one spoon 0.275 + 0.44 / 2 = 0.495, and two spoons 0.715.
    Tweens::Fill(*gaugeImg, Empty + (Full - Empty) * float(spoons) / MostHoney, 0.1f);
  }
  void ShowMaterials() {
    basicMaterialResource->Init(recipe_->costItemType);
    additionalMaterialResource->Init(recipe_->AddRatioItemType);
    for (auto* button : {makeBtn.get(), continuityMakeBtn.get(), plusBtn.get(), minusBtn.get()})
      button->interactable = !making_;
  }
  // Not a silent check: it pushes a notice that names what is lacking. Item 0 stands for nothing,
  // and the basic material is named first.
  bool HasMaterials() const {
    constexpr int Lacks = 43817;
    auto held = [](std::int64_t item) { return ZKUserInfo::GetResourceValue(item); };
    auto missing = held(recipe_->costItemType) < 1            ? recipe_->costItemType
                   : held(recipe_->AddRatioItemType) < honey_ ? recipe_->AddRatioItemType
                                                              : 0;
    if (missing) ShowPush(Format(Managers::String().GetString(Lacks), Minigames::NameOf(missing)), PushState::DOWN);
    return !missing;
  }

  // Baking ------------------------------------------------------------------------------------------

  // One tray, from the dough to the cookies; false if the server refused it. What it brings is the player's from then
  // on.
  Task<bool> Make() {
    auto answer = co_await asked_.Send(EventCookieMakerPlayReq(arg->subID, honey_));
    if (answer != Errors::S_OK) co_return false;
    Tray tray{answer->normalCookie, answer->goodCookie, answer->greatCookie, List<Ref<ItemData>>::Empty()};
    for (auto& change : answer->changeData->changeItems)
      if (change->changeData && change->changeData->ItemCount > 0) tray.cookies.push_back(change->changeData);
    // Added before the scene, since StopRepeat may show the rewards while this tray is still in
    // the oven, and it has to be among them.
    baked_.Add(tray);
    ShowMaterials();
    // A tray of a series is played quickly. If the series was stopped during the request, the
    // window is already hidden and the tray is played at normal speed.
    co_await cookieMakingAni->Bake(tray, popupAutoMaking->ActiveSelf());
    co_return true;
  }
  void Busy(bool busy) {
    making_ = busy;
    ShowMaterials();
  }
  // Empties baked_ as it is read, so the same cookies aren't shown twice. With nothing new the
  // list is empty and no popup opens.
  void ShowBaked() { Minigames::ShowRewards(std::exchange(baked_, {}).cookies); }
  Task<> MakeOnce() {
    if (making_ || !HasMaterials()) co_return;
    Busy(true);
    co_await Make();
    Busy(false);
    ShowBaked();
  }

  void AskHowMany() {
    constexpr std::int64_t Most = 100;
    // How many trays the basic material allows; a price of 0 counts as 1, to avoid dividing by
    // zero. With 250 held and a price of 2 that is 125, cut to 100 below.
    auto held = ZKUserInfo::GetResourceValue(recipe_->costItemType) / std::max<std::int64_t>(1, recipe_->costItemValue);
    popupRpeatSetting->SetActive(true);
    basicMaterialIcon->Init(recipe_->costItemType);
    additionalMaterialIcon->Init(recipe_->AddRatioItemType);
    confirmBtn->interactable = held > 0;
    trays.Offer(1, std::min(Most, held), [this](int count) {
      repeatCount->SetText(count);
      basicMaterialText->SetText(count * recipe_->costItemValue);
      additionalMaterialText->SetText(count * honey_);
    });
  }
  // Whatever ends it, the player sees what he has got.
  Task<> MakeMany(int count) {
    if (making_) co_return;
    popupRpeatSetting->SetActive(false);
    popupAutoMaking->SetActive(true);
    Busy(true);
    // The window doubles as the stop flag. HasMaterials comes last, so no notice about lacking
    // material appears after the final tray or once the player has stopped.
    for (int tray = 1; tray <= count && popupAutoMaking->ActiveSelf() && HasMaterials(); ++tray) {
      ShowProgress(tray, count);
      if (!co_await Make()) break;
    }
    Busy(false);
    // If the player pressed stop, the rewards so far were already shown. This second call brings
    // out what came in after that, or nothing.
    StopRepeat();
  }
  void StopRepeat() {                                        // the tray in the oven is shown to its end
    popupAutoMaking->SetActive(false);
    ShowBaked();
  }
  // Called before the tray is made, so the counts are those of the trays before it and begin with
  // zeros.
  void ShowProgress(int tray, int count) {
    curRepeatCountTxt->SetText(tray, count);
    normalCountTxt->SetText(baked_.normal);
    betterCountTxt->SetText(baked_.good);
    specialCountTxt->SetText(baked_.great);
  }

  static constexpr int MostHoney = 2;
  Ref<EventCookieMakerScript> recipe_;
  RequestGuard asked_{makeBtn, continuityMakeBtn};
  Tray baked_;                                               // and not yet shown to the player
  int honey_ = 0;
  bool making_ = false;
};

const Registered<CookieFirePitAni> oven("CookieFirePitAni");
const RegisteredPopup<PopupEventCookieMake> popup(
    "PopupEventCookieMake", {.example = Examples::Of<PBEventSubID>([](auto& arg) { arg.subID = 1; })});

}  // namespace
