/*
 * Draws the layer above a cutscene: cover, dialogue, pictures, films, bars and speed buttons.
 * PlayScenario resets it and reports through its callback when the cover is opaque; EndControl
 * takes the controls away and resets the clock, and StopScenario clears the rest. state_ holds the
 * chosen speed or the pause, and ShowSpeed carries it over to buttons, film, music and clock,
 * while Hurry, Talk and PlayVideo set the clock directly.
 */
#include "scenes/scenario/screen.hpp"

#include <cctype>

#include "core/resource_manager.hpp"
#include "core/sound_manager.hpp"
#include "engine/draw/screen.hpp"
#include "engine/ui/input.hpp"
#include "engine/utf16.hpp"
#include "scenes/scenario/skip.hpp"
#include "state/local_data.hpp"
#include "ui/extension/movies.hpp"

namespace {

constexpr float SecondsPerLetter = 0.02f, HurrySpeed = 20;

void SetSpeed(float speed) { if (ScenarioDirector::Current()) Clock::SetScale(speed); }

}  // namespace

void ScenarioUI::Awake() {
  latterBoxTop->rect().SetPivot({0.5f, 0});      // their inner edges stand at those of the screen
  latterBoxBottom->rect().SetPivot({0.5f, 1});
  rightProfileImage->rect().SetPivot({0, 1});    // mirrored: who speaks from there looks into the picture
  rightProfileImage->node().scale.x = -1;
  Clear(false);
  state_.Watch(this, [this](EScenarioSpeed state) { ShowSpeed(state); });
  scriptLogBtn->clicked.SubscribeFirst(1, this, [this] {
    // The log opens before the state changes, because ShowSpeed asks IsOpen to keep pauseBackBtn
    // hidden meanwhile.
    scrollView->SetInitScrollView();
    state_.Force(EScenarioSpeed::Pause);
  });
  scrollView->exitBtn->clicked.SubscribeFirst(1, this, [this] { CloseLog(); });
  // Each of the two buttons stands for the speed in force, so a click on it chooses the other one.
  scenarioConstantSpeedBtn->clicked.SubscribeFirst(1, this, [this] { Choose(true); });
  scenarioSlowSpeedBtn->clicked.SubscribeFirst(1, this, [this] { Choose(false); });
  scenarioPauseBtn->clicked.SubscribeFirst(1, this, [this] { state_.Set(EScenarioSpeed::Pause); });
  pauseBackBtn->clicked.Subscribe(this, [this] { SetScenarioSpeed(); });
  scenarioSkipBtn->clicked.Subscribe(this, [] { AskToSkipScenario(); });
  talkObj->clicked.SubscribeFirst(0.2, this, [this] { Hurry(); });
  BackKey::Subscribe(this, [this] { return PressBack(); });
  Screen::Left().Subscribe(this, [this] { if (isPlaying_) state_.Set(EScenarioSpeed::Pause); });
}

// A cutscene begins and ends --------------------------------------------------------------------------

void ScenarioUI::ShowControls(bool plays) {
  isPlaying_ = plays;
  for (Node* part : {scenarioSpeedObj.get(), &scriptLogBtn->node(), &scenarioSkipBtn->node()}) part->SetActive(plays);
}
void ScenarioUI::Clear(bool plays) {
  ShowControls(plays);
  // Killing the cover also drops a callback that has not run yet, so a timeline waiting for it
  // does not start.
  cover_.Kill();
  talkTimer_.Kill();
  ClearCutScene();
  StopVideo();
  HideSubTitle();
  talkObj->node().SetActive(false);
  scrollView->scriptLogObj->SetActive(false);
  for (Node* part : {&fadeImage->node(), &loadingImage->node()}) part->SetActive(plays);
  SetFade(0);
  ShowLatterBox(ECAMREA_VIEW::NORMAL, 0);
}

void ScenarioUI::PlayScenario(std::function<void()> covered) {
  Clear(true);
  scrollView->Clear();
  SetScenarioSpeed();
  // Needed besides the state: if that was already the chosen speed, the clock may still run at
  // HurrySpeed.
  SetSpeed(Speed());
  loadingImage->fillAmount = 1;
  loadingImage->color = loadingImage->color->WithAlpha(0);
  // The callback runs after 0.3 s, when the cover has reached full opacity; the cover then drains
  // away within 0.5 s.
  cover_ = Sequence(*this)
               .Append(Tweens::Fade(*loadingImage, 1, 0.3f).SetEase(Ease::Linear))
               .Call(std::move(covered))
               .Append(Tweens::Fill(*loadingImage, 0, 0.5f).SetEase(Ease::Linear))
               .Call([this] { loadingImage->node().SetActive(false); })
               .Play();
}
void ScenarioUI::EndControl() {
  ShowControls(false);
  SetScenarioSpeed();                              // it may have been paused
  // Has to come last, as leaving a pause makes ShowSpeed set the clock to the chosen speed.
  SetSpeed(1);
}
void ScenarioUI::StopScenario() { Clear(false); }

// The speed -------------------------------------------------------------------------------------------

void ScenarioUI::ShowSpeed(EScenarioSpeed state) {
  bool pauses = state == EScenarioSpeed::Pause;
  // A pause leaves these two as they are, so they still show the speed that was in force before
  // it.
  if (!pauses) {
    scenarioConstantSpeedBtn->node().SetActive(state == EScenarioSpeed::Constant);
    scenarioSlowSpeedBtn->node().SetActive(state == EScenarioSpeed::Slow);
  }
  pauseBackBtn->node().SetActive(pauses && !scrollView->IsOpen());
  if (videoParent->ActiveSelf()) pauses ? videoUI->Pause() : videoUI->Play();
  pauses ? Managers::Sound().PauseBgm() : Managers::Sound().ResumeBgm();
  SetSpeed(pauses ? 0 : Speed());
}
void ScenarioUI::SetScenarioSpeed() {
  state_.Set(LocalData::Get(LocalData::KeyType::ScenarioSpeed) ? EScenarioSpeed::Slow : EScenarioSpeed::Constant);
}
void ScenarioUI::Choose(bool slow) {
  LocalData::Set(LocalData::KeyType::ScenarioSpeed, slow);
  SetScenarioSpeed();
}
void ScenarioUI::CloseLog() {
  scrollView->scriptLogObj->SetActive(false);
  SetScenarioSpeed();
}
bool ScenarioUI::PressBack() {
  if (!isPlaying_) return false;
  if (scrollView->IsOpen()) CloseLog();
  else if (state_.Get() == EScenarioSpeed::Pause) SetScenarioSpeed();
  else state_.Set(EScenarioSpeed::Pause);
  return true;
}

// Words -----------------------------------------------------------------------------------------------

void ScenarioUI::Talk(int profileId, Defines::ESCENARIO_TALK_EMOTION emotion, bool isLeft, int nameId, int descId,
                      double seconds) {
  SetSpeed(Speed());                       // the player may have hurried here
  scrollView->AddSpeech(nameId, descId);
  leftProfileImage->node().SetActive(false);
  rightProfileImage->node().SetActive(false);
  // The sprite is asked for in lower case: profile 12 with an emotion called Smile becomes
  // profile_12_smile. The lambda takes an unsigned char because tolower is undefined for negative
  // values other than EOF.
  std::string mood(EnumName(emotion));
  std::ranges::transform(mood, mood.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  Run(ShowProfile(isLeft ? leftProfileImage : rightProfileImage, fmt::format("ui/scenario/{}", profileId),
                  fmt::format("profile_{}_{}", profileId, mood)));

  talkObj->node().SetActive(true);
  talkName->SetStringID(nameId);
  talkDesc->SetStringID(descId);
  Type();
  // Without this the timer of the line before could hide the new one.
  talkTimer_.Kill();
  talkTimer_ = Tween::Wait(*this, float(seconds)).OnComplete([this] { talkObj->node().SetActive(false); });
}

Task<> ScenarioUI::ShowProfile(Handle<Image> image, std::string bundle, std::string sprite) {
  int line = ++spoken_;
  auto face = co_await Managers::Resource().LoadSpriteAsync(bundle, sprite);
  if (line != spoken_ || !face) co_return;
  image->sprite = face;
  image->SetNativeSize();
  image->node().SetActive(true);
}

// Runs after the text is set, as both the last count and the duration come from it: 50 UTF-16
// units take 50 * 0.02 = 1 s. The older effect is killed, or two would write the same count.
void ScenarioUI::Type() {
  textEndPoint->SetActive(false);
  auto& label = *talkDesc->text();
  label.visibleCharacters = 0;
  textEffect_.Kill();
  textEffect_ =
      Tween::Value<float>(
          label, "typing", [] { return 0.f; }, [&label](float count) { label.visibleCharacters = int(count); },
          float(label.CharacterCount()), float(Utf16Length(label.text.Get())) * SecondsPerLetter)
          .OnComplete([this] { textEndPoint->SetActive(true); });
}

// The first tap shows the whole line, the next one leads to the line that follows.
void ScenarioUI::Hurry() {
  if (videoParent->ActiveSelf()) return;
  // The raised speed lasts until Talk, PlayVideo or a change of state sets the clock again; at 20
  // a wait of 3 s passes in 0.15 s.
  if (textEffect_.Active()) textEffect_.Complete();
  else SetSpeed(HurrySpeed);
}

void ScenarioUI::SetSubTitle(int textId, Color color) {
  subtitleText->node().SetActive(true);
  subtitleText->SetStringID(textId, color);
  scrollView->AddSubTitle(textId);
}

// Pictures and films ----------------------------------------------------------------------------------

void ScenarioUI::AddCutScene(Ref<Sprite> picture) {
  cutImage->sprite = std::move(picture);
  cutImage->rect().SetAnchoredPosition({});
  cutImage->SetNativeSize();
  cutImage->node().SetActive(true);
}
void ScenarioUI::ClearCutScene() {
  cutImage->sprite = nullptr;
  cutImage->node().SetActive(false);
}

// The bars close in by what a wider screen lacks in height.
void ScenarioUI::ShowLatterBox(ECAMREA_VIEW view, float seconds) {
  // On a canvas of 1920 by 1080, WIDE gives 1920 / 2 = 960, which is 120 less than the height, so
  // inward is -60: the top bar comes down by 60 and the bottom one goes up by 60. On a canvas
  // wider than the shape inward turns positive and the bars move away from the picture. NORMAL
  // puts both back at 0.
  float shape = view == ECAMREA_VIEW::WIDE ? 18.f / 9 : 25.f / 9, inward = 0;
  if (view != ECAMREA_VIEW::NORMAL) {
    auto screen = latterBoxTop->node().GetInParents<Canvas>()->Root().rect().Size();
    inward = (screen.x / shape - screen.y) / 2;
  }
  for (auto [bar, y] : {std::pair{latterBoxTop.get(), inward}, {latterBoxBottom.get(), -inward}}) {
    Tween::Kill(bar->node());
    if (seconds > 0) Tweens::Anchored(bar->rect(), {0, y}, seconds);
    else bar->rect().SetAnchoredPosition({0, y});
  }
}

void ScenarioUI::PlayVideo(const std::string& path) {
  SetSpeed(Speed());
  videoParent->SetActive(true);
  ExtendedHelper::PlayMovie(*videoUI, path);
}
void ScenarioUI::StopVideo() {
  videoUI->Stop();
  videoParent->SetActive(false);
}

static const Registered<ScenarioUI> registered("ScenarioUI");
