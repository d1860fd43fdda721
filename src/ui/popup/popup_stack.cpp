/*
 * Turns requests for popups into open popups and takes closed ones down again. ShowPopupBox only
 * queues; Pump starts a Show for each request once a frame, which loads the template, fills a
 * hidden copy and lets Finish append it to open_. Close marks a popup and puts it into closing_,
 * and a later DestroyClosed removes it. The order of open_ decides what is in front, in reach and
 * dimmed. Several Shows can run at once, so after each wait they check again whether popup and
 * scene are still there. Init has to run before anything is shown.
 */
#include "ui/popup/popup_stack.hpp"

#include "core/notices.hpp"
#include "core/option.hpp"
#include "core/resource_manager.hpp"
#include "core/scene/base_scene.hpp"
#include "core/tutorial.hpp"
#include "engine/assets/bundle.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/input.hpp"
#include "engine/ui/input_field.hpp"
#include "ui/popup/banner_popup.hpp"

using Define::EPOPUP_TYPE;

namespace {

// What lies over or under the popups on their canvas
struct PopupCovers final : Component {
  Link<Button> overlay{this, "overlay"};     // under those that are open
  Link<Node> wait{this, "wait"}, blockInput{this, "blockInput"}, black{this, "black"};
  Link<FetchNotice> fetch{this, "fetch", Optional};
};
const Registered<PopupCovers> covers("PopupCovers");

// Looks among hidden children too, so a template whose canvas starts inactive works as well.
Canvas& MakeCanvas(const char* name) {
  auto made = Resources::Load<Template>(name);
  if (!made) throw std::runtime_error(fmt::format("the canvas {} is not built in", name));
  auto& node = made->Create(&Scene::Persistent().root());
  return *node.GetInChildren<Canvas>(Hidden::Include);
}

// Whether nothing below can be seen. A box is no reason to hide the screen that it belongs to.
bool CoversAll(PopupBase& popup) {
  // Only an active image of full alpha whose anchors span its parent counts; an alpha of 0.99 is
  // not enough. The root and its direct children are tried, nothing deeper.
  auto covers = [](Node& node) {
    auto* image = node.Get<Image>();
    auto* rect = node.rect();
    return node.ActiveSelf() && image && image->color->a >= 1 && rect && rect->AnchorMin() == Vec2{0, 0} &&
           rect->AnchorMax() == Vec2{1, 1};
  };
  auto& root = popup.node();
  bool found = covers(root);
  for (std::size_t i = 0; i < root.ChildCount() && !found; ++i) found = covers(root.ChildAt(i));
  return found;
}

bool OutlastsScenes(EPOPUP_TYPE type) { return PopupTraits::Of(type).outlastsScenes; }
// An empty handle is no notice, for dynamic_cast passes null through.
bool IsNotice(const Handle<PopupBase>& popup) { return dynamic_cast<BannerPopup*>(popup.get()); }

// The toggles of a popup, each with the way to it. Copies stand at the end of the same one, so they are counted.
std::vector<std::pair<std::string, Toggle*>> TogglesOf(const Node& popup) {
  std::vector<std::pair<std::string, Toggle*>> toggles;
  std::map<std::string, int> copies;
  for (auto* toggle : popup.GetAllInChildren<Toggle>(Hidden::Include)) {
    auto way = toggle->node().Path();
    // Two toggles that share the path Tabs/Tab become Tabs/Tab#0 and Tabs/Tab#1. The numbers match
    // again in a new popup only as long as it lists its toggles in the same order.
    toggles.emplace_back(fmt::format("{}#{}", way, copies[way]++), toggle);
  }
  return toggles;
}
// Where the player is in a popup: the ways to the toggles of which one is on
std::vector<std::string> ChosenTabs(const Node& popup) {
  std::vector<std::string> tabs;
  // A switch without a group or one on a hidden page is no tab to come back to.
  for (auto& [way, toggle] : TogglesOf(popup))
    if (toggle->isOn && toggle->group && toggle->node().Active()) tabs.push_back(way);
  return tabs;
}
Task<> Choose(Handle<PopupBase> popup, std::vector<std::string> tabs) {
  co_await NextFrame();                      // it has begun
  for (auto& tab : tabs) {
    if (!popup) co_return;
    // Collected anew for each tab, since the click before may have made, removed or shown toggles.
    // A tab that isn't there any more is passed over.
    auto toggles = TogglesOf(popup->node());
    auto found = std::ranges::find(toggles, tab, [](auto& toggle) { return toggle.first; });
    if (found != toggles.end() && !found->second->isOn) found->second->Click();
  }
}

}  // namespace

// The callbacks that Init hangs on canvas_ hold a bare this, so the canvases have to go right
// here.
PopupStack::~PopupStack() {
  for (auto& canvas : {touchCanvas_, tutorialCanvas_, canvas_})
    if (canvas) canvas->node().DestroyNow();
}
void PopupStack::Init() {
  touchCanvas_ = &MakeCanvas("TouchCanvas");
  tutorialCanvas_ = &MakeCanvas("TutorialCanvas");
  canvas_ = &MakeCanvas("PopupCanvas");
  // Without this component the handles stay empty, and Cover and ShowOverlay then do nothing.
  if (auto* covers = canvas_->node().Get<PopupCovers>()) {
    wait_ = covers->wait.get();
    blockInput_ = covers->blockInput.get();
    black_ = covers->black.get();
    fetch_ = covers->fetch.get();
    overlay_ = &covers->overlay->node();
    // While darkUntil_ is set the popup that was tapped away is gone but the overlay still lies
    // there; a second tap would close the one below it.
    covers->overlay->clicked.Subscribe(canvas_.get(), [this] { if (!darkUntil_) CloseFrontPopupBox(); });
  }
  ShowOverlay();
  OnClosePopupSubject.Subscribe(canvas_.get(), [this](bool full) {
    // Only the closing of a full popup unloads assets, and an update later, not inside the
    // DestroyClosed that fires this.
    if (full) NextUpdate(canvas_.get(), [] { Managers::Option().UnloadUnusedAssets(); });
  });
  EachFrame(canvas_.get(), [this] { Pump(); });
  // While the input is blocked the key does nothing, unless the front popup stays in reach.
  BackKey::Subscribe(canvas_.get(), [this] {
    auto front = std::ranges::find_if(open_, [this](auto& popup) { return popup && IsFocus(*popup); });
    return IsOpenBlockInputPopup() && (front == open_.end() || (*front)->isAfeectedBlockUI);
  }, 1);
}

// Requests ---------------------------------------------------------------------------------------

int PopupStack::ShowPopupBox(EPOPUP_TYPE type, Ref<PopupArg> arg, bool backgroundOverlay) {
  // Sees open popups only, and one that closes counts until DestroyClosed has removed it. One
  // still loading is missed here, which is why Show asks again.
  if (PopupTraits::Of(type).onlyOnce && IsPopupActive(type)) return -1;
  if (CheckContentLockState(type)) return -1;
  requests_.push_back({nextUid_, type, std::move(arg), backgroundOverlay});
  return nextUid_++;
}
int PopupStack::ShowPopupBox(std::string name, Ref<PopupArg> arg, bool backgroundOverlay) {
  // Goes past the checks for onlyOnce and locked content. All popups opened by name share the type
  // Unnumbered, so only the name tells them apart.
  requests_.push_back({nextUid_, Unnumbered, std::move(arg), backgroundOverlay, false, std::move(name)});
  return nextUid_++;
}
int PopupStack::ReservationPopup(EPOPUP_TYPE type, Ref<PopupArg> arg, bool backgroundOverlay, bool menuVisible) {
  for (auto& held : reserved_)
    if (held.type == type) return nextUid_;
  reserved_.push_back({nextUid_, type, std::move(arg), backgroundOverlay, menuVisible});
  return nextUid_++;
}
void PopupStack::ShowReservationPopup() {
  // These don't wait for Pump. The list is emptied first, so a reservation made while they start
  // is kept for the next call.
  for (auto& request : std::exchange(reserved_, {})) Start(Show(std::move(request)));
}

void PopupStack::Pump() {
  // Requests and closed popups stay queued during a change of scene.
  if (Managers::Has<SceneManagerEx>() && Managers::Scene().MoveScene()) return;
  // Taken out first: what a starting popup asks for goes into a fresh queue and has its turn in
  // the next frame.
  for (auto& request : std::exchange(requests_, {})) Start(Show(std::move(request)));
  // This stands before DestroyClosed, which sets darkUntil_, so the dark lasts at least until the
  // next frame. For a popup closed at 10.0 with another one still loading it ends in the first
  // frame after 10.5.
  if (darkUntil_ && (!IsWaitPopup() || Clock::Real() > darkUntil_)) {
    darkUntil_ = 0;
    ShowOverlay();
  }
  if (!closing_.empty()) DestroyClosed();
  // Held back while something is on its way, since that may become the front popup itself.
  if (!IsWaitPopup()) RenewFront();
  if (!miniPushes_.empty()) OpenMiniPush();
}
void PopupStack::DestroyClosed() {
  bool full = false, covered = false;
  for (auto& popup : std::exchange(closing_, {})) {
    if (!popup) continue;
    full |= !IsWindow(*popup);
    // Asked before the popup is hidden, as CoversAll counts active nodes only.
    covered |= CoversAll(*popup);
    std::erase(open_, popup);
    popup->node().SetActive(false);
    popup->node().Destroy();
  }
  if (!covered || IsWaitPopup()) darkUntil_ = Clock::Real() + 0.5;  // the next one may be asked for only now: no flash
  else ShowOverlay();
  ShowFullPopups();
  OnClosePopupSubject.Fire(full);
}

// Showing ----------------------------------------------------------------------------------------

PopupStack::Coming::Coming(PopupStack& stack, EPOPUP_TYPE type) : all(stack.coming_), type(type) {
  all->push_back(type);
}
// Removes one entry, so a second load of the same type still counts. The list is held by a shared
// pointer, so a Show that outlives the stack can still sign off.
PopupStack::Coming::~Coming() { all->erase(std::find(all->begin(), all->end(), type)); }

Task<> PopupStack::Show(Request request) {
  // Lives until the coroutine ends on whatever path, even while Choose still runs, and so keeps
  // RenewFront waiting.
  Coming coming(*this, request.type);
  // The handle is a copy and the loop is left at once, because ShowAgain changes open_. A renewal
  // skips this, for it needs a new popup in place of the old one.
  if (PopupTraits::Of(request.type).reused && !request.outdated)
    for (auto popup : open_)
      if (popup && popup->popupboxType == request.type && !popup->Closing()) co_return ShowAgain(*popup, request);

  // ClearPopupBox counts clears_ up. If it was 3 here and is 4 after a wait, the request belongs
  // to a scene that has gone and is given up, unless its type outlasts scenes.
  int clears = clears_;
  auto dropped = [&] { return clears != clears_ && !OutlastsScenes(request.type); };  // the scene changed
  auto original = co_await Fetch("popup/" + request.name, request.name, [&] { return !dropped(); });
  auto* found = original && !dropped() ? original->Original().Get<PopupBase>() : nullptr;
  if (!found) {
    ShowOverlay();
    // Runs when the popup can't be loaded, not when a change of scene made it unwanted.
    if (request.arg && request.arg->otherwise && !dropped()) request.arg->otherwise();
    co_return;
  }
  auto& node = original->Create(&canvas_->node());
  node.SetActive(false);
  Handle<PopupBase> popup = node.Get<PopupBase>();
  RemoveFocus(*popup);  // it takes the back key when it is seen
  co_await RealSeconds(0.01);
  if (!popup) co_return;
  if (dropped()) co_return popup->node().Destroy();
  // Unset for an ordinary request. When it is set but its handle is empty, the old popup has been
  // destroyed meanwhile.
  if (auto& outdated = request.outdated) {
    if (!*outdated || !Close(**outdated)) co_return popup->node().Destroy();  // the player has left it
    // The old popup stayed in sight during the load and goes now, just before the new one appears,
    // so there is no gap between them.
    DestroyClosed();
  } else if (PopupTraits::Of(request.type).onlyOnce && IsPopupActive(request.type)) {
    co_return popup->node().Destroy();       // another one was on its way, too
  }
  node.GetOrAdd<RectTransform>().Stretch();
  Fill(*popup, request);
  // Runs while the popup is still hidden and not yet in open_, so a failed one can be destroyed
  // without anybody having seen it.
  bool filled = Guarded("InitPopupbox", [&] { popup->InitPopupbox(request.arg); });
  if (!popup) co_return;
  if (!filled) co_return popup->node().Destroy();
  ShowMenu(request);
  popup->node().SetActive(true);
  Finish(*popup);
  if (!request.tabs.empty()) co_await Choose(std::move(popup), std::move(request.tabs));
}

// For PopupMovie this gets the bundle popup/PopupMovie and loads PopupMovie.prefab from it. The
// result is empty when the bundle did not come or is no longer wanted.
Task<Ref<Template>> PopupStack::Fetch(std::string bundle, std::string name, std::function<bool()> wanted) {
  if (!co_await FetchNotice::Fetch(fetch_, AssetBundlePool::KeyOf(bundle), std::move(wanted))) co_return nullptr;
  co_return co_await Managers::Resource().LoadAsyncGameObject(bundle, name + ".prefab");
}

void PopupStack::ShowAgain(PopupBase& popup, const Request& request) {
  // Ends the earlier showing without Close, which would mark the popup as closing for good and
  // queue it for destruction.
  popup.OnClosePopup();
  // Finish appends it again; left in, it would stand in the list twice.
  std::erase(open_, &popup);
  popup.node().SetActive(false);
  ShowOverlay();
  popup.node().SetAsLastSibling();
  popup.isRecycle = true;
  Fill(popup, request);
  ShowMenu(request);
  popup.node().SetActive(true);
  Guarded("InitPopupbox",
          [&] { popup.InitPopupbox(request.arg); });  // it is seen already, and must stay closable
  Finish(popup);
}

// Has to come before InitPopupbox, which may read these fields. RenewFront later builds its
// request from them, given_ above all.
void PopupStack::Fill(PopupBase& popup, const Request& request) {
  popup.popupboxType = request.type;
  popup.popupUID = request.uid;
  popup.isBackground = request.overlay;
  popup.given_ = request.arg;
}
void PopupStack::ShowMenu(const Request& request) {
  // Only reservations can set menu. The menu is switched on here but never off.
  if (auto* scene = request.menu ? Managers::Scene().CurrentScene() : nullptr) scene->SetMenuVisible(true);
}

void PopupStack::Finish(PopupBase& popup) {
  LogDebug("{} opens", popup.node().name);
  popup.PlayAlarm();
  // Everything below reads open_, so the popup has to be in it first. ShowOverlay comes last
  // because it needs the final sibling order.
  open_.push_back(&popup);
  for (auto& other : open_) if (IsNotice(other)) other->node().SetAsLastSibling();  // it stays in sight
  if (!IsWindow(popup)) ShowFullPopups();
  OnshowPopupSubject.Fire();
  ShowOverlay();
}

// Closing ----------------------------------------------------------------------------------------

bool PopupStack::Close(PopupBase& popup) {
  if (std::exchange(popup.closing_, true)) return false;  // the first close wins
  Handle<PopupBase> handle = &popup;
  LogDebug("{} closes", popup.node().name);
  // Guarded, so that a popup whose cleanup fails is still queued for removal. Until DestroyClosed
  // runs it stays in open_ and counts as active.
  Guarded("OnClosePopup", [&] { popup.OnClosePopup(); });
  closing_.push_back(handle);
  return true;
}
void PopupStack::ClosePopupBox(PopupBase* popup) {
  if (!popup) return;
  // Asked before Close, which runs the popup's own cleanup code.
  bool window = IsWindow(*popup);
  if (Close(*popup) && !window) OncloseFullPopupSubject.Fire();
}
void PopupStack::ClosePopupBox(EPOPUP_TYPE type) {
  // A copy, since the cleanup and the subscribers that run in the loop may change open_.
  for (auto popup : std::vector(open_))
    if (popup && popup->popupboxType == type && Close(*popup) && !PopupTraits::Of(type).window)
      OncloseFullPopupSubject.Fire();
}
void PopupStack::ClosePopupBox(int id) {
  // The id -1 comes from a refused request and closes nothing. A request that is still queued is
  // just withdrawn.
  if (id == -1 || std::erase_if(requests_, [=](auto& request) { return request.uid == id; })) return;
  for (auto popup : std::vector(open_))
    if (popup && popup->popupUID == id) {
      Close(*popup);
      return;
    }
}
void PopupStack::CloseAllPopupBox() {
  for (auto popup : std::vector(open_))
    if (popup && popup->popupboxType != EPOPUP_TYPE::PopupLock && !OutlastsScenes(popup->popupboxType)) Close(*popup);
}
void PopupStack::End(PopupBase& screen) {
  auto& scenes = Managers::Scene();
  bool home = scenes.CurrentSceneType() == Define::Scene::AFKTrainingScene;
  if (auto* scene = scenes.CurrentScene(); !home && scene && scene->HasEnded()) return scenes.ReturnAfkScene();
  // Closing doesn't shorten open_ before the next DestroyClosed, so the loop walks down a copy.
  // With A, S, X and Y open and S ending, Y, X and S close and A stays.
  auto open = open_;
  while (!open.empty() && open.back().get() != &screen) {
    ClosePopupBox(open.back().get());
    open.pop_back();
  }
  ClosePopupBox(&screen);
}
Task<> PopupStack::End(Handle<PopupBase> screen, int text) {
  auto notice = New<PBConfirm>();
  notice->strDescID = text;
  co_await Confirm(notice);
  // The screen may have closed while the player was reading.
  if (screen) End(*screen);
}
// As the back key does: some popups lead on to somewhere when they close, or can't be closed yet.
void PopupStack::CloseFrontPopupBox() {
  auto* front = open_.empty() ? nullptr : open_.back().get();
  if (front && front->popupboxType != EPOPUP_TYPE::PopupNetWait && !front->isFullPopup && !front->Closing())
    front->PressBackButton();
}
void PopupStack::ClearPopupBox() {
  // Makes each Show that is still loading give up at its next check. Reservations are not touched
  // here.
  ++clears_;
  std::erase_if(requests_, [](auto& request) { return !OutlastsScenes(request.type); });
  // Popups that are closing are still in open_, so the loop below destroys them.
  closing_.clear();
  miniPushes_.clear();
  for (auto& popup : std::exchange(open_, {}))
    if (popup && OutlastsScenes(popup->popupboxType) && !popup->Closing()) open_.push_back(popup);
    else if (popup) popup->node().Destroy();
  ShowOverlay();
}

// After a lost answer ----------------------------------------------------------------------------

static bool Writes(const PopupBase& popup) {
  auto fields = popup.node().GetAllInChildren<InputField>();
  // A field that is empty or can't be edited holds nothing the player could lose.
  return std::ranges::any_of(fields, [](auto* field) { return field->interactable && !field->text->empty(); });
}
void PopupStack::Renew(Node* asker) {
  auto* scene = Managers::Scene().CurrentScene();
  if (scene && scene->HasEnded()) return;    // the result of a fight leads away when it closes
  // With A, B and C open and the asker in B, A and B are marked and C is not. Without an asker in
  // a popup all are marked.
  auto* last = asker ? asker->GetInParents<PopupBase>() : nullptr;
  for (auto& popup : open_) {
    if (popup) popup->outdated_ = true;
    if (last && popup.get() == last) break;
  }
}
void PopupStack::RenewFront() {
  auto front = std::find_if_not(open_.rbegin(), open_.rend(), IsNotice);
  auto* popup = front == open_.rend() ? nullptr : front->get();
  // The mark is cleared as soon as it is read, so the decision below is made once and not in every
  // frame.
  if (!popup || popup->Closing() || !std::exchange(popup->outdated_, false)) return;
  if (PopupTraits::Of(popup->popupboxType).staysCurrent || Writes(*popup)) return;
  if (IsWindow(*popup)) return ClosePopupBox(popup);
  Request again{nextUid_++, popup->popupboxType, popup->given_, popup->isBackground};
  // An Unnumbered popup has no enum name to load by, hence the name of the node.
  again.name = popup->node().name;
  again.tabs = ChosenTabs(popup->node());
  again.outdated = popup;
  popup->Show(true, false);                  // nobody presses what is about to go
  // Queued directly, because ShowPopupBox would refuse an onlyOnce popup while the old one is
  // open.
  requests_.push_back(std::move(again));
}

// Questions --------------------------------------------------------------------------------------

bool PopupStack::IsWindow(const PopupBase& popup) const {
  return PopupTraits::Of(popup.popupboxType).window || !popup.isFullPopup;
}
PopupBase* PopupStack::GetActivePopupBox(EPOPUP_TYPE type) const {
  for (auto& popup : open_)
    if (popup && popup->popupboxType == type) return popup.get();
  return nullptr;
}
bool PopupStack::IsWaitPopup(EPOPUP_TYPE type) const {
  // Waiting means queued or loading; reservations don't count.
  return std::find(coming_->begin(), coming_->end(), type) != coming_->end() ||
         std::any_of(requests_.begin(), requests_.end(), [=](auto& request) { return request.type == type; });
}
bool PopupStack::CheckContainPopup(EPOPUP_TYPE type) const {
  return IsPopupActive(type) ||
         std::any_of(reserved_.begin(), reserved_.end(), [=](auto& request) { return request.type == type; });
}
bool PopupStack::CheckExistFullPopup() const {
  return std::any_of(open_.begin(), open_.end(),
                     [this](auto& popup) { return popup && !IsWindow(*popup) && CoversAll(*popup); });
}
bool PopupStack::HoldsPlayer() const {
  return std::any_of(open_.begin(), open_.end(),
                     [](auto& popup) { return popup && !IsNotice(popup); });
}
bool PopupStack::IsGameStopPopup() const {
  return std::any_of(open_.begin(), open_.end(),
                     [](auto& popup) { return popup && PopupTraits::Of(popup->popupboxType).stopsGame; });
}
bool PopupStack::IsGameMustStopPopup() const {
  return std::any_of(open_.begin(), open_.end(),
                     [](auto& popup) { return popup && PopupTraits::Of(popup->popupboxType).mustStopGame; });
}

// Focus and covers -------------------------------------------------------------------------------

void PopupStack::AddFocus(PopupBase& popup) {
  // One that is registered already keeps its place; to become the last it has to be removed first.
  if (std::find(focus_.begin(), focus_.end(), popup.Id()) == focus_.end()) focus_.push_back(popup.Id());
}
void PopupStack::RemoveFocus(PopupBase& popup) { std::erase(focus_, popup.Id()); }

// The front one alone is in reach. Those below it are seen as far as nothing covers them; windows stay as they are.
void PopupStack::ShowFullPopups() {
  // From front to back: if C covers only a part, B below it everything and A lies under both, C is
  // seen and in reach, B is only seen and A is neither.
  bool seen = true, inReach = true;
  for (auto& popup : std::vector(open_.rbegin(), open_.rend())) {
    if (!popup || IsWindow(*popup)) continue;
    popup->Show(seen, std::exchange(inReach, false));
    seen = seen && !CoversAll(*popup);
  }
}

// Right below the front popup that asked for it: those under it are out of reach. A short notice dims nothing.
void PopupStack::ShowOverlay() {
  if (!overlay_) return;
  PopupBase* above = nullptr;
  for (auto& popup : open_)
    if (popup && popup->isBackground && !IsNotice(popup)) above = popup.get();
  overlay_->SetActive(above);
  // Moved to the end first, so that its own place doesn't shift the index. From overlay, A, B it
  // becomes A, B, overlay; B then has index 1, and the overlay put there lies right below B. With
  // the old index 2 it would land above B.
  overlay_->SetAsLastSibling();
  overlay_->SetSiblingIndex(above ? above->node().SiblingIndex() : 0);
}
void PopupStack::Cover(Handle<Node>& cover, bool shown) {
  if (!cover) return;
  shown ? cover->SetAsLastSibling() : cover->SetAsFirstSibling();
  cover->SetActive(shown);
}

// Tutorials --------------------------------------------------------------------------------------

Task<bool> PopupStack::TutorialShowPopupBox(std::string name) {
  auto original = co_await Fetch("tutorial/" + name, name, [] { return true; });
  // False only when the template can't be had; a tutorial cleared during the short wait below
  // still gives true.
  if (!original) co_return false;
  Handle<Node> node = &original->Create(&tutorialCanvas_->node());
  node->SetActive(false);
  co_await RealSeconds(0.01);
  if (!node) co_return true;  // it was cleared meanwhile
  node->GetOrAdd<RectTransform>().Stretch();
  node->SetActive(true);
  co_return true;
}

namespace {
template <class Part>
std::vector<Handle<Node>> TutorialsWith(const Canvas* canvas) {
  // Gathered before anything is done with them, so a caller can destroy tutorials without
  // disturbing the walk over the children. No canvas gives an empty list.
  std::vector<Handle<Node>> found;
  for (std::size_t i = 0; canvas && i < canvas->node().ChildCount(); ++i)
    if (auto& tutorial = canvas->node().ChildAt(i); tutorial.Get<Part>()) found.push_back(&tutorial);
  return found;
}
}  // namespace

void PopupStack::TutorialCanvasClear() {
  for (auto& tutorial : TutorialsWith<TutorialPart>(tutorialCanvas_.get())) tutorial->Destroy();
}
bool PopupStack::IsOpenPopupTutorials() const { return !TutorialsWith<TutorialPart>(tutorialCanvas_.get()).empty(); }
bool PopupStack::IsOpenPopupTutorialContents() const {
  return !TutorialsWith<TutorialContentsPart>(tutorialCanvas_.get()).empty();
}
bool PopupStack::IsOpenTutorialPopup() const {
  // Unlike the question above, this searches at any depth and passes over hidden nodes, so a
  // tutorial that has just been created doesn't count until it is activated.
  return tutorialCanvas_ && tutorialCanvas_->node().GetInChildren<TutorialContentsPart>();
}
