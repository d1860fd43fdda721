#pragma once
// The three games of the daily dungeons. Each is a part of its map, which also has the places where monsters come.
#include "battle/mode_faces.hpp"
#include "battle/rules.hpp"
#include "scenes/battle/spawning.hpp"

using MonsterGroups = std::map<int, GameScene::MonsterRows>;  // of the chosen level

class MonsterCall final : public Component {  // a group appears here, once in a game
 public:
  Setting<float> seconds{this, "seconds"};
  Setting<int> group{this, "group"};
  bool done = false;
};

class DailyGame : public Component {
 public:
  enum class Outcome { Open, Won, Lost };

  // Everybody has joined the battle, and the player is about to see it.
  virtual Task<> Begin(IGameData& scene, SideRef enemies, MonsterGroups groups);
  virtual void Step(float delta);            // calls the monsters whose time has come, and lets fight who has met
  virtual Outcome Judge() const = 0;

 protected:
  UnitLogic* Leader() const;                 // of the player's party
  bool LeaderIsAt(const Node& place, float reach) const;
  bool AllCalled() const;
  virtual bool MonstersHunt() const { return true; }  // else they wait for the party
  // A side of its own at one place, which hasn't joined yet; one that helps the player is of his team
  Task<SideRef> Camp(Vec3 place, GameScene::MonsterRows units, bool helps = false);

  Handle<DungeonBattleInfo> rules;
  MonsterGroups groups_;
  float time_ = 0;

 private:
  void LetFight();
  SideRef enemies_;
  std::vector<Handle<MonsterCall>> calls_;
};

// A crown lies on the ground. Who holds it is everybody's prey, and has to be hurt enough to lose it. The party wins by
// bringing it to one place and standing there for a while.
class DailyDungeonCrownRule final : public DailyGame, public ICrownGame {
 public:
  Setting<int> crownDropDamage{this, "crownDropDamage", 100};
  Setting<float> activateTime{this, "activateTime", 5};      // before the place counts anything
  Setting<float> crownTimer{this, "crownTimer", 60};         // in which the party must stand there
  Setting<float> upSpeedPerSecond{this, "upSpeedPerSecond", 10}, downSpeedPerSecond{this, "downSpeedPerSecond", 2};
  Link<Node> crown{this, "crown"}, conquest{this, "conquest"};

  Task<> Begin(IGameData& scene, SideRef enemies, MonsterGroups groups) override;
  void Step(float delta) override;
  Outcome Judge() const override {
    return percent_ >= 100 ? Outcome::Won : GetCrownTimer() <= 0 ? Outcome::Lost : Outcome::Open;
  }

  float GetProgress() const { return percent_; }             // of 100
  float GetCrownTimer() const { return crownTimer - currentTimer_; }
  bool IsConquestActivate() const { return activateTime < 0; }
  bool IsConquestOverlap() const { return LeaderIsAt(*conquest, Reach); }

 private:
  static constexpr float Reach = 1.5f;
  void Pass(float delta);
  void Give(UnitLogic& unit);
  void Drop(Vec3 place);
  void Conquer(float delta);

  float percent_ = 0, currentTimer_ = 0;
  float protection_ = 0;                     // seconds in which the holder can't lose it
  std::optional<std::int64_t> hurtBefore_;   // what he had lost when they were over
};

// A beast runs from post to post. Where guards still stand it can't be killed; after the last post there is little
// time.
class PelinraPost final : public Component {
 public:
  Setting<int> group{this, "group"};
  Setting<float> PelinraStunTime{this, "PelinraStunTime", 3};  // when its guards have fallen
  SideRef guards;
};
class DailyDungeonPelinraFlowerRule final : public DailyGame, public IPelinraGame, public IGameRule {
 public:
  Setting<float> pelinraEndWaitTime{this, "pelinraEndWaitTime", 5};
  // The beast, which starts where this component stands
  Setting<int> unitID{this, "unitID", 2}, level{this, "level", 1};

  Task<> Begin(IGameData& scene, SideRef enemies, MonsterGroups groups) override;
  void Step(float delta) override;
  Outcome Judge() const override;
  bool CheckPelinra(const UnitLogic& unit) const override { return pelinra_.get() == &unit; }
  bool IsImmortal(const UnitLogic& unit) override { return CheckPelinra(unit) && overlap && !AllFallen(); }

  bool AllFallen() const { return index_ >= posts_.size(); }
  float RunTime() const { return std::max(0.f, pelinraEndWaitTime - endTimer_); }
  float GetPelinraProgress() const { return pelinra_ ? Progress(pelinra_->X()) : 0; }  // of 1
  float GetLocalPlayerProgress() const { return Leader() ? Progress(Leader()->X()) : 0; }

 private:
  float Progress(float x) const;
  bool MonstersHunt() const override { return false; }
  void TurnToGuards(const PelinraPost& post);
  std::vector<Handle<PelinraPost>> posts_;
  std::size_t index_ = 0;                    // the post that it runs to
  SideRef side_;
  UnitRef pelinra_;
  bool joined_ = false;
  float endTimer_ = 0;
};

// One man has to live until help comes.
class DailyDungeonDefenseRule final : public DailyGame {
 public:
  Setting<float> defenseTime{this, "defenseTime", 50};
  Setting<int> unitID{this, "unitID", 2}, level{this, "level", 1};

  Task<> Begin(IGameData& scene, SideRef enemies, MonsterGroups groups) override;
  Outcome Judge() const override;
  float GetProgress() const { return std::min(1.f, time_ / defenseTime); }
  int RemainTime() const { return int(std::max(0.f, defenseTime - time_)); }

 private:
  UnitRef owner_;
};
