#pragma once
// A duel between the parties of two players. The rank of who attacks decides the rules: from phase to phase all units
// on the field are changed more. Whoever hasn't won when the time is over has lost.
#include "battle/rules.hpp"
#include "scenes/battle/walk_in.hpp"

class RankerWarLocalBattleinfo final : public DungeonBattleInfo {
 public:
  struct { float time = 70, currentTime = 0; int phase = -1; } data;  // seconds of the fight
  bool isEnd = false;                        // it was decided: neither phases nor a fight begin any more

  static constexpr int SystemBuffs = 4;      // that a phase can bring, counted from 1
  bool GetSystemBuffType(int number) const;  // the present phase has one there
  // What the phases so far have brought together, in per cent
  int GetSystemBuffVal(int number) const { return systemBuffVal_[std::size_t(number - 1)]; }

  using DungeonBattleInfo::Init;
  void Init(Vec3 middle, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy, List<Ref<ArenaInfoScript>> phases);
  void FrameMove(float delta) override;
  bool IsTimeOut() const { return data.currentTime >= data.time; }
  bool IsEndCondition() const override;
  bool CheckWinner(std::int64_t accountID) const override;
  void CheatResult(bool win);                // for tests of the game by hand

 private:
  void EnterPhase(Ref<ArenaInfoScript> phase);
  Ref<ArenaInfoScript> Phase(int number) const;

  SideRef player_, enemy_;
  List<Ref<ArenaInfoScript>> phases_;
  Ref<ArenaInfoScript> phase_;
  std::array<int, SystemBuffs> systemBuffVal_{100, 100, 100, 100};
  WalkIn walkIn_;
  bool isSort_ = false;                      // the sides have set out
  float sortTimer_ = 0.5f;                   // until then
};
