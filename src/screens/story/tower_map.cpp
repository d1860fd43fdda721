/*
 * Stacks copies of a path part into a tower, with points for the stages and dots between them, and
 * scrolls the view to the current stage. The points are numbered on through all parts from the
 * bottom, and a number that divides by spacing_ is a stage. MissionMapUI::Init builds the tower;
 * MoveMap, which does nothing before that, walks it stage by stage and moves current_. Update
 * follows current_ in every frame. A new Init cancels a walk that is still running. CloudMovement
 * stands apart and ties the height of a cloud to another node.
 */
#include "screens/story/tower_map.hpp"

#include "core/sound_manager.hpp"
#include "ui/widgets/display.hpp"

using State = EMISSION_MAP_PATH_POINT_TYPE;

// Points --------------------------------------------------------------------------------------------

void MissionMapPathPoint::ShowDot(bool lit) {
  // The -1 marks a plain dot, so that GetStory and GetMaxStoryIndex, which go by this index, pass
  // over it.
  StroyIndex = -1;
  if (story) story->node().SetActive(false);
  sprite->sprite = lit ? on.value : off.value;
}
void MissionMapPathPoint::ShowStage(int index, State as) {
  StroyIndex = index;
  state = as;
  node().SetAsLastSibling();                 // above the dots
  if (!story) return;
  story->node().SetActive(true);
  story->sprite = (as == State::CLOSE   ? storyWait
                   : as == State::OPEN  ? storyContact
                   : as == State::LIMIT ? storyLimit
                                        : storyClear)
                      .value;
  // MissionMapUI::Init lays out its parts with stage 0 as the current one, so none is CLEAR at
  // that time. The sound therefore comes as a walk passes the stages.
  if (as == State::CLEAR && sfx_point.value) Managers::Sound().Play(sfx_point, Define::Sound::Effect);
}

// Parts of the tower --------------------------------------------------------------------------------

void MissionMapPath::MakePoints() {
  auto* spline = node().GetInChildren<CatmullRomSpline>();
  // Points are made once for each part; a second call finds them and leaves them alone.
  if (!spline || !points_.empty()) return;
  pointOrigin->node().SetActive(false);
  spacing_ = spline->missionIconOffset;
  std::vector<Vec3> curve, places;
  spline->GetPath(curve, places);
  for (auto place : places) {
    auto& point = pointOrigin->node().Copy(&node());
    point.SetWorldPosition({place.x, place.y, 0});
    point.SetActive(true);
    points_.push_back(point.Get<MissionMapPathPoint>());
  }
}

void MissionMapPath::Init(int start, int maxStage, int current) {
  MakePoints();
  // The divisions below need a positive spacing. Without one the part is left empty, and the
  // stacking in MissionMapUI::Init ends there.
  if (spacing_ <= 0) return points_.clear();
  for (int n = start; auto& point : points_) {
    // With a spacing of 4, start 0, maxStage 3 and current 1, the points 0, 4 and 8 are stages:
    // cleared, open and closed. The dots 1 to 3 are lit, 5 to 7 are not, and everything from 9 on
    // is hidden.
    int stage = n / spacing_;
    point->node().SetActive(n <= (maxStage - 1) * spacing_);
    if (n % spacing_) point->ShowDot(stage < current);
    else point->ShowStage(stage, stage == current ? State::OPEN : stage < current ? State::CLEAR : State::CLOSE);
    ++n;
  }
}

Task<> MissionMapPath::PlayAnimation(int start, int maxStage, int end, std::function<void(int)> onPass, bool levelLimit,
                                     CancelToken cancel) {
  // Walks over a copy of the list, as points_ may change while the coroutine waits. Dots are set
  // without waiting, so the walk takes one frame for each stage.
  for (int n = start; auto& point : std::vector(points_)) {
    if (n > (maxStage - 1) * spacing_) co_return;
    int stage = n / spacing_;
    if (n++ % spacing_) {
      point->ShowDot(stage < end);
      continue;
    }
    onPass(stage);
    point->ShowStage(stage, stage < end   ? State::CLEAR
                            : stage > end ? State::CLOSE
                            : levelLimit  ? State::LIMIT
                                          : State::OPEN);
    co_await NextFrame();
    // Has to follow the wait directly: Init cancels the walk before it destroys the parts, and no
    // point may be touched after that.
    if (cancel.Cancelled()) co_return;       // another chapter's map has taken the place
  }
}

MissionMapPathPoint* MissionMapPath::GetStory(int index) const {
  auto found = std::ranges::find_if(points_, [=](auto& point) { return point && point->StroyIndex == index; });
  return found == points_.end() ? nullptr : found->get();
}
int MissionMapPath::GetMaxStoryIndex() const {
  int most = -1;
  for (auto& point : points_) if (point) most = std::max(most, point->StroyIndex);
  return most;
}

// The map -------------------------------------------------------------------------------------------

void MissionMapUI::Init(int chapter, int maxStage, bool levelLimit) {
  auto& known = landscapes.value;
  // The pictures repeat: with 3 of them, chapter 4 gets the first one again. A chapter below 1
  // counts as 1.
  if (!known.empty()) landscape->sprite = known[std::size_t(std::max(chapter, 1) - 1) % known.size()];
  moves_.Cancel();
  // A cancelled Move doesn't clear this itself, and MoveMap would never start another one if it
  // stayed true.
  moving_ = false;
  current_ = 0;
  maxStage_ = maxStage;
  levelLimit_ = levelLimit;
  for (auto& tower : std::exchange(towers_, {})) if (tower) tower->node().DestroyNow();
  originTower->node().SetActive(false);
  topTower->SetActive(false);
  if (maxStage < 1) return;
  auto& holder = sr->content->node();
  // Adds parts until the highest stage index covers maxStage; hidden points count too. For 10
  // stages, a first part that ends with index 5 isn't enough, and a second one that ends with 11
  // is.
  for (int start = 0; towers_.empty() || towers_.back()->GetMaxStoryIndex() + 1 < maxStage;) {
    auto& made = originTower->node().Copy(&holder);
    made.SetActive(true);
    made.SetAsFirstSibling();                // the first part is the lowest
    towers_.push_back(made.Get<MissionMapPath>());
    towers_.back()->Init(start, maxStage, current_);
    if (!towers_.back()->Length()) break;    // no path leads up
    start += towers_.back()->Length();
  }
  topTower->SetActive(towers_.size() == 1);
  topTower->SetParent(&holder);
  topTower->SetAsFirstSibling();
  // The view is a parameter and not a capture. The lambda is gone by the time the coroutine goes
  // on, and its captures would be gone with it.
  Run([](ScrollView& view) -> Task<> {
    co_await EndOfFrame();                   // the parts have their places
    view.SetVerticalPosition(0);
  }(*sr));
}

void MissionMapUI::MoveMap(int floor) {
  if (towers_.empty()) return;
  // Floors count from 0, so a map of 10 stages ends at 9. During a walk only this goal is
  // replaced, and no second walk starts.
  next_ = std::min(floor, maxStage_ - 1);
  if (!std::exchange(moving_, true)) Run(Move());
}
Task<> MissionMapUI::Move() {
  auto cancel = moves_.Renew();
  // A goal below the current stage isn't walked: current_ jumps to it, and Update scrolls down.
  if (next_ >= current_)
    for (int start = 0; auto& tower : std::vector(towers_)) {
      co_await tower->PlayAnimation(
          start, maxStage_, next_, [this](int stage) { current_ = std::min(stage, next_); }, levelLimit_, cancel);
      if (cancel.Cancelled()) co_return;
      start += tower->Length();
    }
  current_ = next_;
  co_await NextFrame();
  // After a cancel the flag belongs to Init, and a newer walk may already have set it again.
  if (!cancel.Cancelled()) moving_ = false;
}

MissionMapPathPoint* MissionMapUI::Current() const {
  for (auto& tower : towers_) if (auto* point = tower ? tower->GetStory(current_) : nullptr) return point;
  return nullptr;
}
void MissionMapUI::Update() {
  constexpr float Speed = 0.3f;              // of the whole way in a second
  auto* point = Current();
  auto& content = *sr->content;
  float room = content.Height() - sr->rect().Height();
  // Without room the content fits the view, and the division below would fail.
  if (!point || room <= 0) return;
  float height = content.node().ToLocal(point->node().WorldPosition()).y - content.Area().y;
  // Aims to put the point in the middle of the view. With content of 3000 and a view of 1000, a
  // point at 1500 gives (1500 - 500) / 2000 = 0.5; points below 500 give 0, the lower end.
  float goal = Clamp01((height - sr->rect().Height() / 2) / room), now = sr->NormalizedPosition().y;
  float step = Speed * Clock::Delta();
  sr->SetVerticalPosition(now + std::clamp(goal - now, -step, step));
}

// A cloud that drifts up and down with something.
class CloudMovement final : public Component {
 public:
  Setting<float> offset{this, "offset", 450};
  Link<Node> targetTransform{this, "targetTransform"};

 private:
  void Start() override {
    // Both starting heights are taken once. Goal measures from them, so the cloud's own drift
    // doesn't feed back into its goal.
    initPos_ = node().WorldPosition().y;
    rectPos_ = node().rect()->AnchoredPosition().y;
    Place(Goal());
  }
  void Update() override {
    constexpr float Speed = 5;
    float now = node().rect()->AnchoredPosition().y, step = Speed * Clock::Delta();
    Place(now + std::clamp(Goal() - now, -step, step));
  }
  float Goal() const {
    constexpr float Way = 80, Range = 300;
    // The sum is scaled down to between -1 and 1 and moves the cloud by at most 80 either way. A
    // sum of 150 gives 0.5 and lifts it by 40; from 300 on it rises no further.
    return rectPos_ + Way * std::clamp((targetTransform->WorldPosition().y + initPos_ - offset) / Range, -1.f, 1.f);
  }
  void Place(float y) { node().rect()->SetAnchoredPosition({node().rect()->AnchoredPosition().x, y}); }
  float initPos_ = 0, rectPos_ = 0;
};

static const Registered<MissionMapPathPoint> point("MissionMapPathPoint");
static const Registered<MissionMapPath> path("MissionMapPath");
static const Registered<MissionMapUI> map("MissionMapUI");
static const Registered<CloudMovement> cloud("CloudMovement");
