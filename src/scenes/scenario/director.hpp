#pragma once
// The cutscenes of a battle or field scene.
//
// A cutscene is a timeline; its clips (clips.cpp) tell the director what is to be seen. While one plays the
// scene is in EVENT and steps its director instead of its battle. Afterwards the director clears the stage
// and gives the scene back to whoever plays it.
#include "battle/hud.hpp"
#include "battle/presentation/particle.hpp"
#include "battle/scene.hpp"
#include "scenes/scenario/puppet.hpp"

enum class ECAMREA_VIEW { NORMAL, WIDE, SUPER_WIDE };
class ScenarioUI;                          // the words, pictures and buttons over a cutscene

class ScenarioDirector final : public IScenarioDirector {
 public:
  static ScenarioDirector* Current();      // of the current scene; none where nobody plays cutscenes

  Task<> Init();                           // awaited by the scene while it loads
  void PlayScenario(Ref<Timeline> timeline) override;
  void PlayScenarioDirect();               // what the scene's player holds already, from now on, under the cover
  void FrameMove(float delta) override;
  void SkipScenario();
  bool IsPlaying() const override { return isPlaying_; }
  void SetTimeScale(float speed) { Clock::SetScale(speed); }
  ScenarioUI* Screen() const { return scenarioUI_.get(); }

  // People, by the number that the cutscene gives them
  void AddScenarioUnit(int uid, Ref<FigureData> figure, const std::string& skin, Vec3 position,
                       const std::string& animation, bool loop, bool left);
  UnitScenario* GetScenarioUnit(int uid) const;
  void AddArenaTeam(int team, Vec3 start, Vec3 end);      // the units of a side, in a line behind the start
  void MoveArenaTeam(int team, Vec3 current, Vec3 end);

  // The camera
  void MoveCamera(Vec3 position, float seconds);
  void ScaleCamera(float scale, float seconds);           // of the map's distance
  void MoveAngleCamera(float angle, float seconds);
  void ChangeView(ECAMREA_VIEW view, float seconds);
  void ShakeCamera(float seconds);

  // Effects; the number that one gets stands for it until the cutscene ends
  struct Effect {
    std::string bundle, name;
    Vec3 position;
    Define::FlipParamType flipType{};
    float timeScale = 1;
    bool isLeft = false, overlay = false;
  };
  std::int64_t AddParticle(Effect effect);
  void RemoveParticle(std::int64_t uid);

 private:
  void Start() override;
  void PrepareStage();
  void TakeOver();
  void HideGame(bool hidden);
  void Ended();
  void ClearStage();
  static Task<> Fill(Handle<ZRParticle> particle, Effect effect);
  void TweenCamera(const char* what, float (CameraExtension::*get)() const, void (CameraExtension::*set)(float),
                   float to, float seconds);
  CameraExtension& ViewCamera() const;

  Face<IGameData> gameData_;
  Handle<TimelinePlayer> player_;
  Handle<ScenarioUI> scenarioUI_;
  Handle<IGameUI> gameUI_;                 // steps aside
  Handle<Node> scenario_;                  // everything that a cutscene places
  Handle<Node> followObj_;                 // what its camera looks at
  Ref<Template> scenarioBase_, particleBase_;  // of a puppet and an effect
  std::vector<Handle<UnitScenario>> listScenario_;
  std::map<std::int64_t, Handle<ZRParticle>> dicParticle_;
  std::int64_t uid_ = 0;
  bool isPlaying_ = false, begins_ = false;  // begins: the next one waits for its cover
};
