/*
 * Shared parts of the minigame popups: sounds, a countdown that renews its popup, a reward popup,
 * and components for animated machines, stamps and milestones. A machine lays several figures over
 * each other and loads them in the background; playing an animation first waits for the loading,
 * then for one figure to finish. Milestone rows ask for their progress through a callback, so they
 * can be redrawn without being set up again.
 */
#include "screens/minigames/game_parts.hpp"

#include <sstream>

#include "core/resource_manager.hpp"
#include "core/sound_manager.hpp"
#include "engine/ui/layout.hpp"
#include "model/popups/common.hpp"
#include "state/clock.hpp"
#include "state/events/time_events.hpp"
#include "state/items/item_catalogue.hpp"
#include "ui/text/time_left.hpp"
#include "ui/widgets/reward_marks.hpp"

using Define::EPOPUP_TYPE;

namespace Minigames {

// Both strings are taken by value, because they must last while the clip loads. Without a clip
// nothing is played.
static Task<> LoadAndPlay(std::string name, std::string bundle) {
  if (auto clip = co_await Managers::Resource().LoadAudioClipAsync(bundle, name + ".wav"))
    Managers::Sound().Play(clip, Define::Sound::Effect);
}
void PlaySound(std::string name, std::string bundle) { Start(LoadAndPlay(std::move(name), std::move(bundle))); }

void ShowTimeLeft(ZWTMPro& text, const UserTimeEvent& event, std::function<bool()> plays) {
  // Copies what it needs from event, since the lambda runs long after the call. A changed UUID
  // means a new period, and the popup is renewed; while plays() is true, period stays old, so the
  // next tick tries again.
  Every(1, &text, [=, &text, type = event.eventType, subID = event.eventSubID, period = event.UUID]() mutable {
    auto running = ZKUserInfo::GetUserTimeEvent(type, subID);
    ::ShowTimeLeft(text, running ? running->endTime - ZKUserInfo::GetTime(Define::TimeType::UTC) : TimeSpan());
    if (!running || running->UUID == period || plays()) return;
    period = running->UUID;
    Managers::Popup().Renew(&text.node());
  }, FirstTick::AtOnce);
}

// An empty list opens no popup but still calls onClose, so whatever should follow goes on either
// way.
void ShowRewards(const List<Ref<ItemData>>& items, std::function<void()> onClose) {
  if (items.empty()) {
    if (onClose) onClose();
    return;
  }
  auto rewards = New<PBGetReward>();
  rewards->resourceItemDataList = items;
  rewards->onClose = std::move(onClose);
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetReward, rewards);
}
std::string NameOf(std::int64_t itemType) { return Managers::String().GetString(DataManager::GetItemName(itemType)); }

}  // namespace Minigames

// Machines ------------------------------------------------------------------------------------------

void Machine::Awake() {
  std::istringstream names(looks.value);
  for (std::string look; std::getline(names, look, '+');) {
    auto* copied = node().Child(look);                       // with the original's figures
    auto& figure = (copied ? *copied : node().AddChild(look)).GetOrAdd<Figure>();
    figure.node().GetOrAdd<RectTransform>().Stretch();
    figure.node().GetOrAdd<LayoutElement>().ignoreLayout = true;
    figure.node().SetActive(false);                          // until it is known how it looks
    figures_.push_back(&figure);
    // Counted before Load starts, so Play can't find 0 while a figure is on its way.
    ++loading_;
    Run(Load(&figure, look));
  }
  if (!figures_.empty()) figures_[0]->happened.Subscribe(this, [this](auto& moment) { happened.Fire(moment); });
}
Task<> Machine::Load(Handle<Figure> figure, std::string look) {
  auto data = co_await Managers::Resource().LoadAsync<FigureData>("ui/minigames", look + "_SkeletonData.asset");
  // Lowered for a failed load too, or Play would wait forever.
  --loading_;
  if (!data) {                                               // what it would play ends at once
    std::erase(figures_, figure);
    co_return;
  }
  figure->node().SetActive(true);
  figure->SetData(data);
  figure->Play("idle", true);
}
void Machine::PlayAll(const std::string& animation, bool loop, std::function<void()> onEnd) {
  // exchange gives onEnd to the first figure and an empty function to the rest, so it isn't called
  // for each of them. With no figures it is still here and is called below.
  for (auto& figure : figures_) figure->Play(animation, loop, speed_, std::exchange(onEnd, {}));
  if (onEnd) onEnd();
}
void Machine::Rest() { PlayAll("idle", true); }
Task<> Machine::Play(std::string animation) {
  if (loading_) co_await Until([this] { return !loading_; });
  // Shared, so that the callback doesn't depend on this coroutine still being there when the
  // animation ends.
  auto ended = std::make_shared<bool>(false);
  PlayAll(animation, false, [ended] { *ended = true; });
  co_await Until([ended] { return *ended; });
}
void Machine::SetSpeed(float speed) {
  speed_ = speed;
  for (auto& figure : figures_) figure->SetSpeed(speed);
}

// Stamps --------------------------------------------------------------------------------------------

void StampImage::Show(bool stamped) {
  // A fade left running would go on changing the alpha set below.
  punch_.Kill();
  fade_.Kill();
  stampImg->node().SetActive(stamped);
  stampImg->color = stampImg->color->WithAlpha(1);
}
Task<> StampImage::Press() {
  Show(true);
  stampImg->color = stampImg->color->WithAlpha(0);
  Minigames::PlaySound("stamp");
  punch_ = Tween::PunchScale(stampImg->node(), {1, 1, 1}, punchTime, 4, 0.2f).SetEase(Ease::OutQuad);
  fade_ = Tweens::Fade(*stampImg, 1, fadeDuration).SetEase(Ease::OutQuad);
  co_await fade_.Ended();
}

// Milestones ----------------------------------------------------------------------------------------

void MilestoneRow::Start() {
  takeBtn->clicked.SubscribeFirst(1, this, [this] { if (IsReady()) shown_.take(asked_); });
}
bool MilestoneRow::IsReady() const {
  if (!shown_.progress) return false;
  auto [reached, taken] = shown_.progress();
  // taken is compared as a goal: with goal 30, reached 45 and taken 20 the row is ready; with
  // taken 30 it is over.
  return reached >= shown_.goal && taken < shown_.goal;
}
void MilestoneRow::Init(const Milestone& milestone, int) {
  shown_ = milestone;
  txtTitle->SetText(shown_.goal);
  // There are two slots; with one reward the second is hidden, and a third reward would have no
  // place.
  for (std::size_t place = 0; auto* slot : {reward01.get(), reward02.get()}) {
    bool given = place < shown_.rewards.size();
    slot->node().SetActive(given);
    if (given) slot->Init(shown_.rewards[place], int(place));
    ++place;
  }
  UpdateUI();
}
void MilestoneRow::UpdateUI() {
  auto [reached, taken] = shown_.progress();
  bool got = taken >= shown_.goal;
  txtCount->SetText(reached, shown_.goal);
  txtTitle->SetColor(got ? takenTitleColor : titleColor);
  txtCount->SetColor(got ? takenCountColor : countColor);
  if (completeObj) completeObj->SetActive(got);
  takeBtn->interactable = IsReady();
  for (auto* slot : {reward01.get(), reward02.get()}) {
    reached < shown_.goal ? slot->Lock() : slot->Open();
    got ? slot->Get() : slot->NotGet();
    IsReady() ? slot->Complete() : slot->DeComplete();
    Explain(slot->Cell(), !IsReady());
  }
}
Task<> MilestoneList::GlideTo(int taken) {
  constexpr float GlideSeconds = 0.5f;
  co_await EndOfFrame();                                     // the rows have their places now
  // Looks for the first row whose goal is at or above taken: with goals 10, 20, 30 and taken 15
  // that is 20. If there is none, the list stays put.
  auto next = std::ranges::find_if(GetItem(), [=](auto& row) { return row->Goal() >= taken; });
  if (next != GetItem().end()) node().Get<ScrollView>()->ScrollTo(*(*next)->node().rect(), GlideSeconds);
}

static const Registered<Machine> machine("Machine");
static const Registered<StampImage> stamp("StampImage");
static const Registered<MilestoneRow> milestone("MilestoneRow");
static const Registered<MilestoneList> milestones("MilestoneList");
