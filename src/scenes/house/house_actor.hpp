#pragma once
// Someone who lives in the house: the figure, and how it spends its time. It walks and rests in turn, takes a
// tap while its room is in view, and has the day's reward ready once a day.
#include <set>

#include "engine/world/figure.hpp"
#include "scenes/house/world_picture.hpp"

class AgitRoom;

class AgitUnit final : public Component {
 public:
  int unitid = -1;
  Ref<UnitInfoScript> unitInfo;
  AgitRoom* room = nullptr;

  void Init(int id, AgitRoom& home, bool isCitizen);
  // False: the figure can't. `onEnd` is called unless something else is played first.
  bool SetAnimation(std::string name, bool loop, std::function<void()> onEnd = {});
  bool Plays(std::string_view name) const { return figure_->Playing() == name; }
  float Duration(const std::string& name) const { return figure_->Duration(name); }
  void SetFlip(bool left) { figure_->left = left; }
  HouseWorld::Box Area() const;

  struct Fit {
    float scale = 1, speed = 1;
  };
  static Fit FitInto(Vec2 size, Vec2 limit);  // what is made smaller moves faster

 private:
  Task<> Load(Vec2 limit);
  Handle<Figure> figure_;
  int turn_ = 0;
  float speed_ = 1;
};

class HouseDweller : public Component {
 public:
  void Init(AgitUnit& body);
  AgitUnit& Body() const { return *body_; }

 protected:
  enum class Next { Walk, Stay, Either };

  void Start() override;
  void OnEnable() override { pressed_ = tapped_ = false; }
  void Update() override;

  virtual float Stay() = 0;  // does something where it stands; gives the seconds until the next step
  virtual void Tapped() = 0;
  virtual void Claim(std::function<void()> resume) = 0;
  virtual bool Claimable() const = 0;
  virtual const char* Gift() const = 0;  // what it has for the player, as a sign over its head
  virtual std::int64_t Reward() const = 0;  // how much of it a day
  virtual void Live() {}  // every frame

  bool Once(const std::string& name, std::function<void()> then);
  void Calm();  // waits, and is free again
  void Stop();
  void RewardAction();
  void UpdateRewardUI();
  Next next_ = Next::Walk;

 private:
  Task<> Spend();
  Task<> ShowLoveEffect();
  float Walk();
  bool TakeTouch();
  void Move();

  Handle<AgitUnit> body_;
  Handle<Label> getReward_, rewardText_, love_;
  Vec3 previous_;
  bool pressed_ = false, tapped_ = false;
};

class AgitUnitAI final : public HouseDweller {
 public:
  void Meet(AgitUnitAI& other);

 private:
  void Start() override;
  void OnEnable() override;
  void Live() override;
  float Stay() override;
  void Tapped() override;
  void Claim(std::function<void()> resume) override;
  bool Claimable() const override;
  const char* Gift() const override { return "❤"; }
  std::int64_t Reward() const override;

  std::string Play(int from, int to,
                   std::function<void()> then);  // one of its motions; "" when it knows none of them
  bool Transforms() const;
  void Speak(int motion);
  Task<> CalmLater();

  float meetTime_ = 0;  // until it may meet again
  std::set<int> near_;
};

class AgitCitizenAI final : public HouseDweller {
  void Start() override;
  float Stay() override;
  void Tapped() override;
  void Claim(std::function<void()> resume) override;
  bool Claimable() const override;
  const char* Gift() const override { return "🐟"; }
  std::int64_t Reward() const override;
  Task<> ShowMountedEffect();
  Handle<Label> effect_;
  bool shown_ = false;
};
