#pragma once
// What lies over a cutscene: the speaker's words and face, pictures, films, subtitles, and the player's
// buttons. It keeps the speed at which cutscenes play; the log of what was said stands in log.hpp.
#include "engine/audio/movie.hpp"
#include "scenes/scenario/director.hpp"
#include "scenes/scenario/log.hpp"

class ScenarioUI final : public Component {
 public:
  enum class EScenarioSpeed { Constant, Slow, Pause };

  Link<Image> leftProfileImage{this, "leftProfileImage"}, rightProfileImage{this, "rightProfileImage"};
  Link<Button> talkObj{this, "talkObj"};                     // the box of the words; a tap hurries them
  Link<ZWTMPro> talkName{this, "talkName"}, talkDesc{this, "talkDesc"};
  Link<Node> textEndPoint{this, "textEndPoint"};             // all has been said
  Link<Button> scriptLogBtn{this, "scriptLogBtn"};
  Link<ScenarioScriptScrollView> scrollView{this, "scrollView"};
  Link<Node> scenarioSpeedObj{this, "scenarioSpeedObj"};
  Link<Button> scenarioConstantSpeedBtn{this, "scenarioConstantSpeedBtn"},
      scenarioSlowSpeedBtn{this, "scenarioSlowSpeedBtn"};
  Link<Button> scenarioPauseBtn{this, "scenarioPauseBtn"}, pauseBackBtn{this, "pauseBackBtn"};
  Setting<float> scenarioSpeed{this, "scenarioSpeed", 0.5f};  // the slow one
  Link<Image> cutImage{this, "cutImage"};
  Link<Button> scenarioSkipBtn{this, "scenarioSkipBtn"};
  Link<Image> fadeImage{this, "fadeImage"};
  Link<Node> videoParent{this, "videoParent"};
  Link<MoviePlayer> videoUI{this, "videoUI"};
  // The bars that make a picture wider; they rest above and below the screen
  Link<Image> latterBoxTop{this, "latterBoxTop"}, latterBoxBottom{this, "latterBoxBottom"};
  Link<ZWTMPro> subtitleText{this, "subtitleText"};
  Link<Image> loadingImage{this, "loadingImage"};            // covers the change into a cutscene

  float Speed() const { return state_.Get() == EScenarioSpeed::Slow ? scenarioSpeed : 1.f; }
  void PlayScenario(std::function<void()> covered);          // makes ready, and calls once the scene is out of sight
  void EndControl();                                         // time goes on, and the player no longer stops it
  void StopScenario();                                       // nothing of it is seen any more

  void Talk(int profileId, Defines::ESCENARIO_TALK_EMOTION emotion, bool isLeft, int nameId, int descId,
            double seconds);
  void AddCutScene(Ref<Sprite> picture);
  void MoveCutScene(Vec2 position) { cutImage->rect().SetAnchoredPosition(position); }
  void ClearCutScene();
  void SetFade(float alpha) { fadeImage->color = fadeImage->color->WithAlpha(alpha); }
  void ShowLatterBox(ECAMREA_VIEW view, float seconds);
  void PlayVideo(const std::string& path);
  void StopVideo();
  void SetSubTitle(int textId, Color color);
  void HideSubTitle() { subtitleText->node().SetActive(false); }

 private:
  void Awake() override;
  void Clear(bool plays);
  void ShowControls(bool plays);
  void ShowSpeed(EScenarioSpeed state);
  void SetScenarioSpeed();                                   // the one that the player has chosen
  void Choose(bool slow);
  void CloseLog();
  bool PressBack();
  void Skip();
  void Hurry();
  void Type();
  Task<> ShowProfile(Handle<Image> image, std::string bundle, std::string sprite);

  Value<EScenarioSpeed> state_;
  bool isPlaying_ = false;
  int spoken_ = 0;                                           // lines so far: a face that comes too late is dropped
  Tween cover_, textEffect_, talkTimer_;
};
