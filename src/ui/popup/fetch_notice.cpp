/*
 * Waits for a bundle to arrive, shows the progress if that takes a while, and asks the player what
 * to do when it fails. Fetch() runs the attempts, and Show() keeps the notice active for each
 * wait. Several waits can share one notice: fetched_ lists them, and the newest gives the
 * percentage.
 */
#include "ui/popup/fetch_notice.hpp"

#include "core/scene/failure_panel.hpp"

namespace {
constexpr double SeenAfter = 0.3;  // seconds; until then it only keeps further taps away
}

void FetchNotice::Awake() {
  // A counter and not a flag: each wait compares it with the value at its own start, so one tap
  // ends all current waits but none that begins later.
  laterBtn->clicked.Subscribe(this, [this] { ++left_; });
}
void FetchNotice::OnEnable() {
  since_ = Clock::Real();
  box->SetActive(false);
  for (auto* text : box->GetAllInChildren<ZWTMPro>(Hidden::Include)) text->SetRefresh();  // the language may be another
}
void FetchNotice::Update() {
  if (fetched_.empty() || Clock::Real() - since_ < SeenAfter) return;
  box->SetActive(true);
  progressText->SetText(int(fetched_.back()->Share() * 100));
}

Task<> FetchNotice::Show(const ZKPatcher::Missing& missing, const std::function<bool()>& wanted) {
  struct Shown {  // also ends with a task that is dropped
    Handle<FetchNotice> notice;
    const ZKPatcher::Missing& missing;
    Shown(FetchNotice& notice, const ZKPatcher::Missing& missing) : notice(&notice), missing(missing) {
      notice.fetched_.push_back(&missing);
      notice.node().SetAsLastSibling();
      notice.node().SetActive(true);
    }
    Shown(const Shown&) = delete;
    ~Shown() {
      if (!notice) return;
      std::erase(notice->fetched_, &missing);
      // The notice stays while another wait still needs it.
      if (notice->fetched_.empty()) notice->node().SetActive(false);
    }
  } shown(*this, missing);
  co_await Until([this, &missing, &wanted, left = left_] { return missing.Over() || left != left_ || !wanted(); });
}

Task<bool> FetchNotice::Fetch(Handle<FetchNotice> notice, std::string bundle, std::function<bool()> wanted) {
  for (;;) {
    // Each round makes a new Missing, so a retry doesn't see the failed state of the last one.
    ZKPatcher::Missing missing(bundle);
    if (!missing.Over()) {
      if (notice) co_await notice->Show(missing, wanted);
      else co_await Until([&] { return missing.Over(); });
    }
    if (missing.Here()) co_return true;
    // Not over means that the wait was left early, by the player or because it isn't wanted, so no
    // failure is reported.
    if (!missing.Over() || !wanted()) co_return false;
    auto why = DownloadJob::LacksRoom() ? FailurePanel::What::Storage : FailurePanel::What::Download;
    // It is asked again after the panel, since the wish may have gone while the player was
    // deciding.
    if (!co_await FailurePanel::Ask(why, FailurePanel::Otherwise::NotNow) || !wanted()) co_return false;
  }
}

static const Registered<FetchNotice> registered("FetchNotice");
