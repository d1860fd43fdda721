/*
 * Shows the figures that live in the house and runs their day. AgitUnit loads and plays the
 * figure; HouseDweller drives it with two things side by side: the endless task Spend, which picks
 * walks and rests, and Update, which takes taps and fits the animation to the movement. The flag
 * tapped_ joins them: while it is set, Spend starts nothing new and Move is skipped, until Calm or
 * the answer to a claim clears it. Init must have given the body before Start, which already asks
 * for the reward.
 */
#include "scenes/house/house_actor.hpp"

#include "core/game_server_events.hpp"
#include "engine/ui/input.hpp"
#include "engine/ui/pointer.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/rules/item_numbers.hpp"
#include "scenes/house/grid.hpp"
#include "scenes/house/room.hpp"
#include "state/house/agit.hpp"
#include "state/house/citizens.hpp"
#include "state/house/house_alarms.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"

using namespace HouseWorld;

namespace {

constexpr Vec2 Largest{1.5f, 1.5f};     // what a figure may measure,
constexpr float LargerByRarity = 0.4f;  // and citizens a bit more
constexpr float LoveTime = 2;

Label& AddWords(Node& parent, const char* name, Vec3 at, float height) {
  auto& label = Add<Label>(parent, name, Depth::Mark, at, {2, height});
  label.fontSize = height * 70;
  label.align = Align::Center;
  label.node().SetActive(false);
  return label;
}

}  // namespace

// The figure ------------------------------------------------------------------------------------

AgitUnit::Fit AgitUnit::FitInto(Vec2 size, Vec2 limit) {
  // The speed is the inverse of the scale: a figure 3 high with a limit of 1.5 gets scale 0.5 and
  // speed 2. One within the limit keeps 1 and 1, as nothing is ever enlarged.
  if (size.y > limit.y) return {limit.y / size.y, size.y / limit.y};
  if (size.x > limit.x) return {limit.x / size.x, size.x / limit.x};
  return {};
}

void AgitUnit::Init(int id, AgitRoom& home, bool isCitizen) {
  unitid = id;
  room = &home;
  unitInfo = DataManager::GetUnitInfo(id);
  figure_ = &node().AddChild("Figure").Add<Figure>();
  auto limit = Largest;
  // A citizen whose rarity has the number 2 may measure 1.5 + 0.4 * 2 = 2.3 each way; without a
  // catalogue row the common limit holds.
  if (isCitizen)
    if (auto row = DataManager::GetItemInfoScriptData(
            ExtendedHelper::GetItemTypeNum(Defines::ItemType::Citizen, 0, id)))
      limit += Vec2(1, 1) * (LargerByRarity * float(row->rarity));
  Run(Load(limit));
}
Task<> AgitUnit::Load(Vec2 limit) {
  if (!unitInfo) co_return;
  auto data = co_await Icons::FigureOf(*unitInfo);
  if (!data) co_return;
  figure_->SetData(data);
  figure_->SetSkin("wp_01");
  auto fit = FitInto(figure_->Size(), limit);
  // Must be set before the first animation, because SetAnimation hands speed_ to the figure.
  speed_ = fit.speed;
  node().scale = Vec3(1, 1, 1) * fit.scale;
  SetAnimation("idle", true);
}

bool AgitUnit::SetAnimation(std::string name, bool loop, std::function<void()> onEnd) {
  // Some figures have their own variant of these two; it is preferred where it exists. Plays then
  // reports the variant's name, so whoever asks for "walk" has to ask for "walk_nwp" too.
  std::string other = name == "walk" ? "walk_nwp" : name == "idle" ? "idle_sc" : "";
  if (!other.empty() && figure_->Has(other)) name = other;
  if (!figure_->Has(name)) return false;
  figure_->realTime = name.starts_with("idle");
  // Each play takes a new number, and an end that arrives with an older one is ignored. A refused
  // animation returns before this, so the end of the one still playing stays valid.
  int turn = ++turn_;
  figure_->Play(name, loop, speed_, [this, turn, onEnd] {
    if (turn == turn_ && onEnd) onEnd();
  });
  return true;
}

Box AgitUnit::Area() const {
  auto size = figure_->Size() * node().scale.x;
  // The node stands at the feet, so the middle of the box lies half a height above it.
  return {node().WorldPosition().XY() + Vec2(0, size.y / 2), size};
}

// How they live ---------------------------------------------------------------------------------

void HouseDweller::Init(AgitUnit& body) { body_ = &body; }

void HouseDweller::Start() {
  getReward_ = &AddWords(node(), "Reward", {0, 1.9f, -1}, 0.4f);
  getReward_->text = Gift();
  getReward_->color = Color(0.94f, 0.7f, 0.29f);
  rewardText_ = &AddWords(node(), "RewardCount", {0, 1.65f, -1}, 0.25f);
  love_ = &AddWords(node(), "Love", {0, 2.2f, -1}, 0.7f);
  love_->text = "❤❤❤";
  love_->color = Color(0.94f, 0.45f, 0.5f);
  previous_ = node().WorldPosition();
  UpdateRewardUI();
  ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { UpdateRewardUI(); });  // the house grows, citizens awaken
  Run(Spend());
}

// After a rest comes a walk, after a walk either of the two, so rests don't follow each other.
// While tapped_ is set the loop only sleeps for the last wait again, so a freed dweller may stand
// a moment before its next step.
Task<> HouseDweller::Spend() {
  float wait = 4;
  for (;;) {
    if (!tapped_) {
      if (next_ == Next::Either) next_ = Random::Range(0, 2) ? Next::Stay : Next::Walk;
      if (next_ == Next::Walk) {
        wait = Walk();
        next_ = Next::Either;
      } else {
        wait = Stay();
        next_ = Next::Walk;
      }
    }
    co_await Seconds(wait);
  }
}
// A room of the first size is crossed in four seconds, and larger ones at the same pace.
float HouseDweller::Walk() {
  auto [left, right] = body_->room->RoomCurrentWidth();
  float to = Random::Range(left, right), way = std::abs(node().WorldPosition().x - to);
  auto first = Tables().AgitSpaceExpand.Find(&AgitSpaceExpandScript::spaceExpand, 1);
  // With a first width of 32 the pace is 31 * 0.25 = 7.75 in 4 seconds, so a way of 3.875 takes 2
  // seconds. The lower bound of 1 keeps a narrow first row from a division by zero.
  float seconds = way / (DecorationGrid::CellSize * float(std::max(first ? first->width - 1 : 31, 1))) * 4;
  auto goal = node().position;
  goal.x = to;
  Tween::Move(node(), goal, seconds);
  // The extra second is a pause after the arrival.
  return seconds + 1;
}

void HouseDweller::Update() {
  Live();
  if (TakeTouch() && !tapped_) Move();
}
// Whether the dweller may go on with what it does in this frame
bool HouseDweller::TakeTouch() {
  if (Input::PointerDown() && !Managers::Popup().IsShowPopup()) {
    if (body_->room->state != AgitRoom::State::VIEW) return false;
    pressed_ = true;
  }
  if (Input::PointerUp()) {
    // Move didn't run during the tap, so the position is brought up to date; otherwise the next
    // Move could take the gap for a step.
    if (pressed_ && tapped_) previous_ = node().WorldPosition();
    pressed_ = false;
  } else if (pressed_ && !tapped_) {
    if (Pointers::OverUi()) return false;
    if (!body_->Area().Holds(Pointer())) return true;
    // Set before Claim or Tapped, so that Spend and Move don't play over the answer to the tap.
    tapped_ = true;
    Stop();
    if (Claimable())
      Claim([self = Handle<HouseDweller>(this)] {
        if (self) self->pressed_ = self->tapped_ = false;
      });
    else Tapped();
  }
  return true;
}
// The animation follows from the real change of position, not from Walk, so it also ends when Stop
// breaks off a walk. A figure that stands and plays something else is left alone.
void HouseDweller::Move() {
  auto at = node().WorldPosition();
  bool walks = body_->Plays("walk") || body_->Plays("walk_nwp"), moved = (at - previous_).Length() > 0;
  if (moved && !walks) body_->SetAnimation("walk", true);
  if (!moved && walks) body_->SetAnimation("idle", true);
  if (std::abs(previous_.x - at.x) > 0.001f) body_->SetFlip(previous_.x > at.x);
  previous_ = at;
}

void HouseDweller::Stop() { Tween::Kill(node()); }
void HouseDweller::Calm() {
  body_->SetAnimation("wait", true);
  tapped_ = false;
  next_ = Next::Walk;
}
bool HouseDweller::Once(const std::string& name, std::function<void()> then) {
  return body_->SetAnimation(name, false, std::move(then));
}

void HouseDweller::UpdateRewardUI() {
  getReward_->node().SetActive(Claimable());
  rewardText_->text = std::to_string(Reward());
  rewardText_->node().SetActive(Reward() > 0);
}
void HouseDweller::RewardAction() {
  Run(ShowLoveEffect());
  Stop();
  // Without a "win" motion no end will be reported, so Calm has to be called at once.
  if (!Once("win", [this] { Calm(); })) Calm();
  UpdateRewardUI();
}
Task<> HouseDweller::ShowLoveEffect() {
  love_->node().SetActive(true);
  co_await Seconds(LoveTime);
  love_->node().SetActive(false);
}

// Citizens --------------------------------------------------------------------------------------

void AgitCitizenAI::Start() {
  HouseDweller::Start();
  effect_ = &AddWords(node(), "Earned", {}, 0.4f);
  Managers::Server().Events().OnAgitCitizenDayRewardAck.Subscribe(this, [this] {
    if (node().Active()) RewardAction();
  });
  Run(ShowMountedEffect());
}
float AgitCitizenAI::Stay() {
  bool waits = Random::Range(0, 2);
  Body().SetAnimation(waits ? "wait" : "idle", true);
  return waits ? 3 : 5;
}
void AgitCitizenAI::Tapped() {
  Run(ShowMountedEffect());
  static constexpr const char* motions[] = {"wait", "damage", "idle"};
  // Calm must come either way: at the end of the motion, or now if the figure lacks it. Otherwise
  // tapped_ would stay set and the citizen would never move again.
  if (!Once(motions[Random::Range(0, 3)], [this] { Calm(); })) Calm();
}
void AgitCitizenAI::Claim(std::function<void()> resume) {
  ZKUserInfo::my.agitData->SendAgitCitizenDayRewardReq(std::move(resume));
}
// The question isn't about this one citizen, so the signs of all citizens appear and vanish
// together.
bool AgitCitizenAI::Claimable() const { return HouseAlarms::CitizenReward(); }
std::int64_t AgitCitizenAI::Reward() const {
  auto citizen = ZKUserInfo::GetItemInfoByItemType(
      ExtendedHelper::GetItemTypeNum(Defines::ItemType::Citizen, 0, Body().unitid));
  return citizen ? ZKUserInfo::GetAgitCitizenRewardValue(*citizen) : 0;
}

Task<> AgitCitizenAI::ShowMountedEffect() {  // what it earns rises and fades
  // One run at a time: a tap while the words still rise changes nothing.
  if (std::exchange(shown_, true)) co_return;
  effect_->text = fmt::format("+{}", Reward());
  // The last run left the words faded and high up, so colour and place are set back first.
  effect_->color = Color(1, 1, 1);
  effect_->node().position = {0, 1.2f, -1};
  effect_->node().SetActive(true);
  Tween::Move(effect_->node(), {0, 2.7f, -1}, 1).SetEase(Ease::OutQuad);
  // The rise takes 1 second and the fade runs from 0.5 to 1; the words are hidden at 1.5, when
  // both are over.
  co_await Seconds(0.5);
  Tweens::Fade(*effect_, 0, 0.5f).SetEase(Ease::OutQuad);
  co_await Seconds(1);
  effect_->node().SetActive(false);
  shown_ = false;
}
