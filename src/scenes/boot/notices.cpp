/*
 * Fills and runs the panels for a newer client version and for pending downloads, with texts
 * fetched from ServiceInfo by id. Show() brings in the data and opens a panel, while the buttons
 * are wired in Awake() or Start(). The player's answer reaches the owner as a flag to poll
 * (bSelectNoUpdate, bConfirm) or through a stored action, or the program quits.
 */
#include "scenes/boot/notices.hpp"

#include "core/app_config.hpp"
#include "core/open_address.hpp"
#include "core/patch/patcher.hpp"
#include "core/service_info.hpp"
#include "engine/format.hpp"

using Defines::AssetbundleLabel;
using Defines::ClientStateType;

constexpr int Megabytes = 13302, NeededNow = 51360, WhileYouPlay = 51361;

namespace {
std::string Service(int id) { return Managers::ServiceInfo().GetServiceString(id); }
void Write(const Link<Label>& label, int id) { if (label) label->text = Service(id); }
// 1 byte gives 1, 1048576 bytes give 1, 1048577 give 2, and 0 stays 0.
std::uint64_t Rounded(std::uint64_t bytes) { return (bytes + (1 << 20) - 1) >> 20; }  // up: some is never 0 MB
}  // namespace

// The update notice ------------------------------------------------------------------------------

bool UpdateNoticeUI::CheckUpdate() {
  auto& info = Managers::ServiceInfo();
  // Missing service info counts as a reason to stop, too; Show() then reports the unknown error.
  // The tests run left to right so that no null pointer is followed.
  return !info.service || !info.service->serviceInfo || info.ClientState() != ClientStateType::Service;
}

void UpdateNoticeUI::Awake() {  // before Show, which may write over the title
  Write(title, 27702);
  Write(preVersionTitle, 27707);
  Write(curVersionTitle, 27708);
  Write(recommandNoBtnText, 13304);
  Write(updateBtnText, 27717);
  recommandNoBtn->clicked.Subscribe(this, [this] {
    bSelectNoUpdate = true;
    node().SetActive(false);
  });
  updateBtn->clicked.Subscribe(this, [] {
    // The program quits whether or not a market entry is found for this platform.
    if (auto market = Managers::ServiceInfo().GetMarketInfo(App().platform, App().applicationId))
      OpenAddress(market->marketAddress);
    Loop::Quit();
  });
}

void UpdateNoticeUI::Show() {
  node().SetActive(true);
  auto& info = Managers::ServiceInfo();
  auto total = info.TotalServiceState();
  bool known = total && info.service->serviceInfo,
       recommended = known && info.ClientState() == ClientStateType::RecomUpdate;
  // An unknown state counts as not recommended, so the button for going on is hidden and only
  // updateBtn is left, which quits.
  recommandNoBtn->node().SetActive(recommended);
  if (!known) { title->text = "UNKNOWN ERROR"; return; }
  desc->text = info.GetServerString(recommended ? total->recomUpdateStrID : total->updateStrID);
  preVersion->text = App().version;
  curVersion->text = info.ServerceTargetVersion();
}

void PopupAppUpdateBox::Show(const Ref<MarketInfo2>& market) {
  // An empty address stands for a missing market entry; the button then does nothing.
  marketURL_ = market ? market->marketAddress.str() : "";
  node().SetActive(true);
}
void PopupAppUpdateBox::Start() {
  Write(titleText, 25321);
  Write(descText, 25324);
  Write(noticeText, 25325);
  Write(marketText, 25323);
  Write(quitText, 25322);
  btnMarket->clicked.SubscribeFirst(0.3, this, [this] { if (!marketURL_.empty()) OpenAddress(marketURL_); });
  btnQuit->clicked.SubscribeFirst(0.3, this, [] { Loop::Quit(); });
}

// Downloads --------------------------------------------------------------------------------------

void PopupPatchInfoBox::Show(std::uint64_t bytes, std::function<void()> action) {
  downloadMB_ = Rounded(bytes);
  action_ = std::move(action);
  node().SetActive(true);
}
void PopupPatchInfoBox::Start() {
  Write(titleText, 25313);
  Write(downloadTitleText, 13301);
  Write(recommandWifiText, 13303);
  Write(confirmText, 13304);
  // The size is written here and not in Show(), so Show() must have stored it before Start() runs.
  downloadMBText->text = Format(Service(Megabytes), downloadMB_);
  confirmBtn->clicked.Subscribe(this, [this] {
    node().SetActive(false);
    if (action_) action_();
  });
}

void PopupOptionalDownload::Start() { confirmBtn->clicked.Subscribe(this, [this] { Close(); }); }

void PopupOptionalDownload::Show() {
  Write(titleText, 44601);
  Write(infoText, 42618);
  Write(confirmText, 44599);
  Write(recommendWifiText, 51362);
  // The parts are summed in bytes and rounded once at the end: two halves of a megabyte show as 1,
  // where rounding each of them first would give 2.
  auto required = ZKPatcher::GetDownloadSize(ZKPatcher::GetMovieDownloadList());
  for (auto label : {AssetbundleLabel::LEVEL0, AssetbundleLabel::DEFAULT})
    required += ZKPatcher::GetDownloadSize(ZKPatcher::GetDownloadList(label));
  auto optional = ZKPatcher::GetDownloadSize(ZKPatcher::GetDownloadList(AssetbundleLabel::OPTIONAL));
  // Visibility goes by the exact bytes, so a single byte shows as 1 and only a size of zero hides
  // its label.
  for (auto [label, text, bytes] :
       {std::tuple{&downloadMBText, NeededNow, required}, {&optionalDownloadMBText, WhileYouPlay, optional}}) {
    (*label)->text = Format(Service(text), Rounded(bytes));
    (*label)->node().SetActive(bytes > 0);
  }
  node().SetActive(true);
}
void PopupOptionalDownload::Close() {
  Prefs::SetInt("HLV_PREDOWNLOAD_POPUP_OPEN", 1);
  // The patch scene waits for this flag. It stays set, so a retry in the same scene doesn't ask
  // again.
  bConfirm = true;
  node().SetActive(false);
}

static const Registered<UpdateNoticeUI> update("UpdateNoticeUI");
static const Registered<PopupAppUpdateBox> newer("PopupAppUpdateBox");
static const Registered<PopupPatchInfoBox> patch("PopupPatchInfoBox");
static const Registered<PopupOptionalDownload> optional("PopupOptionalDownload");
