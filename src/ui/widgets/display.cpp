/*
 * Drives small display parts that are set up in templates and mostly work on their own once
 * started. Pictures are turned by timers or buttons, and page marks follow an observed page number
 * and can change it in turn. A scroll view decides at the start of each drag whether it or another
 * object gets the gesture. The spline turns control points into a drawn path and a set of places
 * along it, and the hiding parts test the platform, scene, progress or events to switch their
 * object.
 */
#include "ui/widgets/display.hpp"

#include "core/app_config.hpp"
#include "core/service_info.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "state/clock.hpp"
#include "state/server_events.hpp"
#include "state/user_info.hpp"

static const Registered<ImageSwap> imageSwap("ImageSwap");
static const Registered<NavigationUI> navigationUI("NavigationUI");
static const Registered<SimpleSpriteAnimation> simpleSpriteAnimation("SimpleSpriteAnimation");
static const Registered<ObjectHide> objectHide("ObjectHide");
static const Registered<ObjectHide2> objectHide2("ObjectHide2");
static const Registered<GooglePlayGameDetector> googlePlayGameDetector("GooglePlayGameDetector");
static const Registered<HorizontalScrollSnapRectNavigation> pageMarks("HorizontalScrollSnapRectNavigation");
static const Registered<ScrollRectDoubleScroll> scrollRectDoubleScroll("ScrollRectDoubleScroll");
static const Registered<CatmullRomSpline> catmullRomSpline("CatmullRomSpline");

// Pictures --------------------------------------------------------------------------------------

void ImageSwap::Start() {
  if (prevBtn) prevBtn->clicked.Subscribe(this, [this] { index_ = MovePage(index_ - 1); });
  if (nextBtn) nextBtn->clicked.Subscribe(this, [this] { index_ = MovePage(index_ + 1); });
  if (automatic) RunWhileActive(Swap());
}
Task<> ImageSwap::Swap() {
  for (;;) {
    co_await Seconds(delayTime);
    index_ = MovePage(index_ + 1);
  }
}
int ImageSwap::MovePage(int page) {
  int count = int(listImage.size());
  // Wraps at both ends: of three pictures, 3 becomes 0 and -1 becomes 2. Callers store the result,
  // so index_ stays in range.
  page = page >= count ? 0 : page < 0 ? count - 1 : page;
  auto& image = *listImage[std::size_t(page)];
  image.color = {1, 1, 1, 0};
  Tweens::Fade(image, 1, 0.5f);
  // As the last sibling it is drawn over the others, so the picture before stays visible
  // underneath during the fade.
  image.node().SetAsLastSibling();
  return page;
}

void SimpleSpriteAnimation::Start() {
  Every(timer, this, [this] {
    auto* image = node().Get<Image>();
    // An empty list has to stop here, since the step below divides by its size.
    if (!image || sprites->empty()) return;
    image->sprite = sprites.value[index_];
    image->SetNativeSize();
    index_ = (index_ + 1) % sprites->size();
  }, FirstTick::AtOnce);
}

// Pages -----------------------------------------------------------------------------------------

void NavigationUI::Start() {
  iconOrigin->node().SetActive(false);
  cur_.Watch(this, [this](int page) {
    ShowButtons();
    if (OnSelect) OnSelect(page);
    for (int i = 0; auto& icon : icons_) icon->isOn = i++ == page;
  });
  prevBtn->clicked.Subscribe(this, [this] { cur_.Set(std::max(0, cur_ - 1)); });
  nextBtn->clicked.Subscribe(this, [this] { cur_.Set(std::min(max_ - 1, cur_ + 1)); });
}
void NavigationUI::ShowButtons() {
  prevBtn->node().SetActive(cur_ > 0);
  nextBtn->node().SetActive(cur_ < max_ - 1);
}
void NavigationUI::Init(int maxCount, int cursor) {
  // The watcher from Start can run inside this call, while max_ and the marks are still the old
  // ones. That is why the marks are set by hand below and ShowButtons is called once more at the
  // end.
  cur_.Set(cursor);
  max_ = maxCount;
  for (auto& icon : std::exchange(icons_, {})) if (icon) icon->node().Destroy();
  for (int i = 0; i < maxCount; ++i) {
    auto& icon = iconOrigin->node().Copy(iconParent.get());
    icon.SetActive(true);
    icons_.push_back(icon.Get<Toggle>());
    icons_.back()->isOn = i == cursor;
  }
  ShowButtons();
}

void HorizontalScrollSnapRectNavigation::Start() {
  originNavigationIcon->node().SetActive(false);
  snapRect->pageCount.Watch(this, [this](int pages) { Rebuild(pages); });
  snapRect->currentPage.Watch(this, [this](int page) {
    if (page < int(navigations_.size())) navigations_[std::size_t(page)]->isOn = true;
  });
}
void HorizontalScrollSnapRectNavigation::Rebuild(int pages) {
  navigations_.clear();
  // Active children are taken for old marks. The template was switched off in Start before the
  // first Rebuild, so it is passed over even if it lies among them.
  for (std::size_t i = 0; i < node().ChildCount(); ++i) if (node().ChildAt(i).ActiveSelf()) node().ChildAt(i).Destroy();
  for (int i = 0; i < pages; ++i) {
    auto& mark = originNavigationIcon->node().Copy(&node());
    mark.SetActive(true);
    navigations_.push_back(mark.Get<Toggle>());
    // A page change switches its mark on, which asks the pager for the same page again; a press on
    // a mark enters at this point and moves the pager.
    navigations_.back()->isOn.Watch(this, [this, i](bool on) { if (on) snapRect->LerpToPage(i); });
  }
}

void ScrollRectDoubleScroll::Route(void (DragHandler::*call)(PointerEvent&), PointerEvent& event) {
  if (targetTransFrom) Pointers::Send(*targetTransFrom, call, event);
}
void ScrollRectDoubleScroll::OnInitializeDrag(PointerEvent& event) {
  // The direction is not known yet, so both views are prepared; OnBeginDrag then picks the one
  // that gets the rest.
  Route(&DragHandler::OnInitializeDrag, event);
  ScrollView::OnInitializeDrag(event);
}
void ScrollRectDoubleScroll::OnBeginDrag(PointerEvent& event) {
  float across = std::abs(event.delta.x), along = std::abs(event.delta.y);
  // The drag is handed on when it runs mainly along an axis that this view can't scroll. A
  // vertical list that is moved by (9, 4) gives it away; an even (5, 5) stays here.
  routeToParent_ = (!horizontal && across > along) || (!vertical && across < along);
  if (routeToParent_) Route(&DragHandler::OnBeginDrag, event);
  else ScrollView::OnBeginDrag(event);
}
void ScrollRectDoubleScroll::OnDrag(PointerEvent& event) {
  if (routeToParent_) Route(&DragHandler::OnDrag, event);
  else ScrollView::OnDrag(event);
}
void ScrollRectDoubleScroll::OnEndDrag(PointerEvent& event) {
  // The choice is cleared with the gesture, so that it can't carry over into the next one.
  if (std::exchange(routeToParent_, false)) Route(&DragHandler::OnEndDrag, event);
  else ScrollView::OnEndDrag(event);
}

// The curve of a segment is sampled ten times; its length decides how many even places it has.
void CatmullRomSpline::GetPath(std::vector<Vec3>& paths, std::vector<Vec3>& point) const {
  auto at = [&](int i) { return controlPointsList[std::size_t(ClampListPos(i))]->WorldPosition(); };
  // Each segment needs a neighbour on both sides. Five points give the segments 1 to 2 and 2 to 3;
  // fewer than four give none.
  for (int i = 1; i <= int(controlPointsList.size()) - 3; ++i) {
    auto curve = [&](float t) { return GetCatmullRomPosition(t, at(i - 1), at(i), at(i + 1), at(i + 2)); };
    auto last = at(i);
    float length = 0;
    // Adds 11 points for each segment, so where two segments meet the point comes twice.
    paths.push_back(last);
    for (int step = 1; step <= 10; ++step) {
      auto next = curve(float(step) / 10);
      length += (next - last).Length();
      paths.push_back(last = next);
    }
    // A length of 25 with an offset of 10 gives two places; an offset of 0 gives none.
    int places = offset > 0 ? int(length / offset) : 0;
    std::optional<Vec3> added;
    for (int j = 1; j <= places; ++j) {
      // Runs from 0 to 1 but slows towards the middle: 0.25 becomes about 0.35 and 0.75 about
      // 0.65, so the places lie closer together there.
      float w = float(j) / float(places),
            u = w < 0.5f ? 0.5f * std::sin(w * Pi) : 1 - 0.5f * std::cos((2 * w - 1) * Pi / 2);
      auto place = curve(u);
      // Measured in a straight line from the last place that was kept, and only within this
      // segment.
      if (added && (place - *added).Length() <= offset) continue;
      point.push_back(place);
      added = place;
    }
  }
}
Vec3 CatmullRomSpline::GetCatmullRomPosition(float t, Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3) {
  // The weights make the curve pass through p1 at t = 0 and p2 at t = 1, while p0 and p3 only
  // shape its direction.
  auto a = p1 * 2, b = p2 - p0, c = p0 * 2 - p1 * 5 + p2 * 4 - p3, d = p1 * 3 - p0 - p2 * 3 + p3;
  return (a + b * t + c * (t * t) + d * (t * t * t)) * 0.5f;
}
int CatmullRomSpline::ClampListPos(int pos) const {
  int count = int(controlPointsList.size());
  // With five points, -1 gives 4, 5 gives 0, and anything above gives 1; this is no full modulo.
  return pos < 0 ? count - 1 : pos > count ? 1 : pos == count ? 0 : pos;
}

// Objects that hide -----------------------------------------------------------------------------

void ObjectHide::Start() {
  if (hidePlatform.value == Defines::RuntimePlatform::Android ||
      hidePlatform.value == Defines::RuntimePlatform::WindowsEditor)
    node().SetActive(false);
}

void GooglePlayGameDetector::Trigger() {
  // Runs on waking and on each enabling, so with TurnOff the object goes out again whenever it is
  // switched on there. Elsewhere its state is left alone.
  if (App().pcGooglePlay) node().SetActive(actionWhenGPG == ActionWhenGPG::TurnOn);
}

bool ObjectHide2::Hides() const {
  auto fires = [&](auto& list, auto& value) {
    // With bOption on, a match hides and an empty list never does. With it off, a miss hides, so
    // an empty list does too.
    return (std::find(list->begin(), list->end(), value) != list->end()) == bOption;
  };
  auto& app = App();
  auto scene = Managers::Scene().CurrentSceneType();
  if (fires(platformList, app.platform) || fires(sceneList, scene) || fires(versionList, app.version) ||
      fires(packageNameList, app.applicationId))
    return true;
  if (storyCompleteUID != -1) {
    auto done = ZKUserInfo::my.gameProgressInfo->completeStoryUID;
    // Reaching exactly the given story hides in neither case: for 100, 101 hides with bOption on
    // and 99 with it off.
    if (bOption ? done > storyCompleteUID : done < storyCompleteUID) return true;
  }
  if (auto language = Managers::ServiceInfo().Language(); fires(languageList, language)) return true;
  for (auto& [kind, value] : dicServerTimeEvent) {
    auto event = ZKUserInfo::GetServerTimeEvent(int(kind), value);
    // An event that isn't found counts as not running; of one that is found, only the end is
    // looked at.
    bool running = event && event->endTime > ZKUserInfo::GetTime(Define::TimeType::ServerUTC);
    if (running == bOption) return true;
  }
  return false;
}
