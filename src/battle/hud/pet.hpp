#pragma once
// The pet that floats beside the leader of a side: it greets, idles, and dances while its boost lasts.
#include "battle/hud.hpp"
#include "engine/world/figure.hpp"

class IngamePetSpine final : public IIngamePetSpine {
 public:
  Setting<float> boostFirstTimer{this, "boostFirstTimer", 10};  // seconds between two looks at the boost
  Setting<std::string> petBoostAni{this, "petBoostAni", "boost"};

  void Init(DungeonPlayerInfo& side, int pet, DateTime boostEnd) override;
  void FrameMove(float delta) override;
  void Deactive() override;
  void SetBoost(DateTime boostEnd) override;
  bool petInit() const override { return shown_ && graphic_; }
  Vec3 GetPrevPosition() const override { return prevPosition_; }
  int GetPetID() const { return petID_; }
  void SetAnimation(const std::string& animation, bool loop);

 private:
  Task<> LoadFigure(int pet, std::string bundle, std::string name);
  Task<> LoadEffect(int pet, std::string bundle, std::string name);
  void Rest();
  void FindLeader();
  void CheckBoost();
  bool IsBoosted() const;

  SideRef owner_;
  UnitRef target_;                         // the side's leader
  int petID_ = 0;
  Handle<Figure> graphic_;
  Handle<Node> petEffect_;
  bool shown_ = false, greets_ = false;
  bool leaderFirstFind_ = false;           // it has been put beside him once
  Vec3 prevPosition_;
  DateTime boostTime_;
  float boostCheckTimer_ = 0;
};
