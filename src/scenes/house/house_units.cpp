// The companions in the house: what they do where they stand, how they answer a tap, and how two of them
// meet.
#include "core/game_server_events.hpp"
#include "core/sound_manager.hpp"
#include "scenes/house/agit_scene.hpp"
#include "scenes/house/house_actor.hpp"
#include "scenes/house/room.hpp"
#include "state/house/agit.hpp"
#include "state/house/house_alarms.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/units/partners.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"

namespace {

// Moods first: whoever can't do something else can show one.
constexpr const char* motions[] = {"sc_angry",  "sc_embarrassed", "sc_sigh",   "sc_smile", "gesture_a",
                                   "gesture_b", "gesture_c",      "gesture_d", "wait"};
// Indices into the table above: 0 to 3 are moods, 4 to 7 gestures, 8 is waiting.
constexpr int LastMood = 3, FirstGesture = 4, LastGesture = 7, Waits = 8;
constexpr float MeetDelay = 8;

}  // namespace

void AgitUnitAI::Start() {
  HouseDweller::Start();
  Managers::Server().Events().OnAgitUnitDayRewardAck.Subscribe(this, [this] {
    if (node().Active()) RewardAction();
  });
}
void AgitUnitAI::OnEnable() {
  HouseDweller::OnEnable();
  // Those who appear side by side don't greet at once; the delay has to run out first.
  meetTime_ = MeetDelay;
}

// Whose ignition weapon is legendary shows another form in place of waiting, in his own house.
bool AgitUnitAI::Transforms() const {
  // The units of the player tell nothing about a house that isn't his, so there the answer is no.
  auto unit = AgitSceneInit::Shown().CheckMyAgit() ? ZKUserInfo::GetUnitInfo(Body().unitid) : nullptr;
  auto weapon = unit ? ZKUserInfo::GetItemInfo(unit->ignitionWeapon) : nullptr;
  auto row = weapon ? DataManager::GetItemInfoScriptData(weapon->ItemType) : nullptr;
  return row && row->rarity >= Defines::ItemRarity::Legend;
}
// Picks from both bounds inclusive, and tries one random mood if the figure lacks the first
// choice. `then` is passed as a copy, since a refused first try must leave it for the second. With
// "" it is never called, so the caller has to go on by itself.
std::string AgitUnitAI::Play(int from, int to, std::function<void()> then) {
  int motion = Random::Range(from, to + 1);
  std::string name = motion == Waits && Transforms() ? "ex01_entry" : motions[motion];
  if (Once(name, then)) return name;
  name = motions[Random::Range(0, LastMood + 1)];
  return Once(name, then) ? name : "";
}

float AgitUnitAI::Stay() {
  // The callback is built before Play tells which motion it chose, so both share this value, which
  // is filled in afterwards. "ex01_entry" leads on to "ex01_idle", the others to "wait".
  auto form = std::make_shared<std::string>("wait");
  auto played = Play(0, Waits, [this, form] { Body().SetAnimation(*form, true); });
  if (played == "ex01_entry") *form = "ex01_idle";
  if (!played.empty()) return Body().Duration(played) + 2;
  Body().SetAnimation("idle", true);
  return 5;
}

void AgitUnitAI::Tapped() {
  auto transforms = std::make_shared<bool>();
  auto played = Play(FirstGesture, Waits, [this, transforms] {
    // An ordinary motion ends the tap at once; the other form is first held for the 3 seconds of
    // CalmLater.
    if (!*transforms) return Calm();
    Body().SetAnimation("ex01_idle", true);
    Run(CalmLater());
  });
  *transforms = played == "ex01_entry";
  if (played.empty()) Calm();
  // "ex01_entry" and "" aren't in the table, so find gives the end, 9. That and the indices 7 and
  // 8 get a random line from 4 to 6.
  auto known = std::find(std::begin(motions), std::end(motions), played) - std::begin(motions);
  Speak(known <= FirstGesture + 2 ? int(known) : FirstGesture + Random::Range(0, 3));
}
Task<> AgitUnitAI::CalmLater() {
  co_await Seconds(3);
  Calm();
}
void AgitUnitAI::Speak(int motion) {
  using enum Define::GameVoiceType;
  auto line = motion == FirstGesture ? uAgitDialog_03 : motion == FirstGesture + 1 ? uAgitDialog_02 : uAgitDialog_01;
  if (Managers::Sound().CheckPlayUiVoiceSount())
    if (auto* scene = AgitSceneInit::Current()) scene->Speak(Body(), line);
  if (Body().unitInfo) Managers::Sound().PlaySoundVoiceUI(line, Body().unitInfo->prefabName, true);
}

void AgitUnitAI::Claim(std::function<void()> resume) {
  ZKUserInfo::my.agitData->SendAgitUnitDayRewardReq(std::move(resume));
}
bool AgitUnitAI::Claimable() const { return HouseAlarms::UnitReward(); }
std::int64_t AgitUnitAI::Reward() const {
  auto level = DataManager::GetAgitLevelUpScript(House().agitData->agitLevel);
  // A unit that gains no friendship has no reward, nor has a house level without a row.
  return level && DataManager::GainsFriendship(Body().unitid) ? level->bonusUnitFriendShipPoint : 0;
}

// Two who walk into each other stop and greet. Both then go their ways for a while.
void AgitUnitAI::Live() {
  // Each dweller looks for neighbours in its own frame. near_ holds those it touches now, so a
  // greeting needs a new contact, not a lasting one. A contact that begins during the delay is
  // noted as well, and the two must part before they can greet.
  meetTime_ = std::max(0.0f, meetTime_ - float(Clock::Delta()));
  auto mine = Body().Area();
  for (auto& other : Body().room->listAgitUnit) {
    auto* dweller = other && other.get() != &Body() ? other->node().Get<AgitUnitAI>() : nullptr;
    if (!dweller) continue;
    auto area = other->Area();
    // Only the horizontal way counts: widths of 1 and 1.4 touch when the middles are less than 1.2
    // apart.
    bool touches = std::abs(area.middle.x - mine.middle.x) < (area.size.x + mine.size.x) / 2;
    if (!touches) near_.erase(other->unitid);
    else if (near_.insert(other->unitid).second && meetTime_ <= 0 && dweller->meetTime_ <= 0) {
      dweller->Meet(*this);
      Meet(*dweller);
    }
  }
}
void AgitUnitAI::Meet(AgitUnitAI& other) {
  // The other is noted here too, so that its own Live doesn't take the same contact for a new one.
  near_.insert(other.Body().unitid);
  meetTime_ = MeetDelay;
  Stop();
  Body().SetFlip(other.node().WorldPosition().x < node().WorldPosition().x);
  // Waiting is left out of the range, so nobody changes form in a greeting. If this breaks off the
  // answer to a tap, its end is lost, but Calm here frees the dweller all the same.
  Play(0, LastGesture, [this] { Calm(); });
}
