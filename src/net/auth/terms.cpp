/*
 * Shows the terms as rows with boxes, keeps the start button off until the required boxes are
 * ticked, and stores the answers in the preferences. The static checks read the marks that
 * SetTermAgreement leaves there, which is how a start knows what is still to be asked. Start
 * chooses title and description by push_, so Show(true) has to come before Start runs.
 */
#include "net/auth/terms.hpp"

#include "core/app_config.hpp"
#include "core/device_manager.hpp"
#include "core/open_address.hpp"
#include "core/service_info.hpp"
#include "state/push.hpp"

constexpr int StartLabel = 23834, AgreeToAll = 22237, QuitLabel = 25322;

namespace {
constexpr const char *Agreed = "HLV_TERM_CHECK", *PushAsked = "HLV_PUSH_TERM_CHECK_NEW",
                     *NewPushAsked = "HLV_AOS_PUSH_TERM_NEW";
bool OnPC() { return Managers::Device().IsOnPCForGooglePlayGames(); }
bool Global() { return Managers::Device().CheckGlobalBuild(); }
std::string Service(int id) { return Managers::ServiceInfo().GetServiceString(id); }
}  // namespace

const char* TermString(TermsType type) {  // two of the names begin with a blank
  // Indexed by the value of TermsType, so the order must follow the enum. The blanks are part of
  // the stored keys; without them, answers saved earlier would not be found.
  static constexpr const char* names[] = {"HLV_TERM_SERVICE", " HLV_TERM_PRIVACY", " HLV_TERM_DAY_ADS",
                                          "HLV_TERM_NIGHT_ADS"};
  return names[int(type)];
}

// A row ------------------------------------------------------------------------------------------

void TermItem::Start() {
  if (IsPush() && (OnPC() || Global())) node().SetActive(false);
  if (linkBtn)
    linkBtn->clicked.Subscribe(this, [this] {
      // Read at the click, so a language changed after Start still opens the right page. Languages
      // other than Korean and French get the English one.
      auto language = Managers::ServiceInfo().Language();
      OpenAddress(language == Defines::SystemLanguage::Korean   ? strLinkUrl
                  : language == Defines::SystemLanguage::French ? strLinkUrlFr
                                                                : strLinkUrlEng);
    });
  titleText->text = Service(titleStringID);
}
// With `all` the box is not consulted and keeps its look; the stored value is 1 either way.
void TermItem::SetTermItemAgreement(bool all) { Prefs::SetInt(TermString(termsType), all || checkToggle->isOn); }

// The panel --------------------------------------------------------------------------------------

bool TermsUI::CheckTermOpenCondition() { return !Prefs::GetInt(Agreed); }
bool TermsUI::CheckPushTermOpenCondition() { return !Prefs::GetInt(PushAsked); }
bool TermsUI::CheckAOSNewPushTermOpenCondition() { return !Prefs::GetInt(NewPushAsked); }
// Level 33 itself counts: 32 gives false, 33 true. From that level on Android asks the player
// before an app may post notifications.
bool TermsUI::IsOverAndroidSDK33() { return !OnPC() && App().androidSdk > 32; }

void TermsUI::Show(bool onlyPush) {
  node().SetActive(true);
  if (!onlyPush) return;
  push_ = true;
  autoAgreementBtn->node().SetActive(false);
  gameQuitBtn->node().SetActive(false);
  for (auto& item : termItemList) {
    bool shown = item->IsPush() && !Global();
    item->node().SetActive(shown);
    // The player can't tick a hidden row, and a required one left empty would keep the start
    // button off.
    if (!shown) item->checkToggle->isOn = true;
  }
}

void TermsUI::Start() {
  startBtn->clicked.Subscribe(this, [this] { engine::Start(SetTermAgreement(false)); });
  autoAgreementBtn->clicked.Subscribe(this, [this] { engine::Start(SetTermAgreement(true)); });
  // The loop goes over pointers to the links; the test is needed because the exit button is
  // optional.
  for (auto* button : {&gameQuitBtn, &gameExitBtn})
    if (*button) (*button)->clicked.Subscribe(this, [] { Loop::Quit(); });
  for (auto& item : termItemList) item->checkToggle->isOn.Changed().Subscribe(this, [this](bool) { UpdateUI(); });
  titleText->text = Service(push_ ? 42610 : 22232);
  descText->text = Service(push_ ? 42611 : 22233);
  startText->text = Service(StartLabel);
  autoAgreementText->text = Service(AgreeToAll);
  if (exitText) exitText->text = Service(QuitLabel);
  // Sets the button for the state the boxes begin with, before any of them changes.
  UpdateUI();
}
void TermsUI::UpdateUI() {
  startBtn->interactable =
      std::all_of(termItemList.begin(), termItemList.end(), [](auto& item) { return item->GetTermStatusCheck(); });
}

Task<> TermsUI::SetTermAgreement(bool all) {  // goes on after the panel is gone
  // Has to be read before Agreed is written below. The first time every row is stored; later only
  // the push rows are, so the answers on service and privacy stay as they were.
  bool first = CheckTermOpenCondition();
  for (auto& item : termItemList) if (first || item->IsPush()) item->SetTermItemAgreement(all);
  // Set before the waits, so whoever watches it need not wait for the permission.
  bTermComplete = true;
  if (!OnPC()) {
    Managers::Firebase().PushSetting();
    Prefs::SetInt("HLV_TERMS_ON", 1);
    co_await Managers::Firebase().RequestPostNotificationPermission();
    co_await Until([] { return Managers::Firebase().isLoaded(); });
  }
  // Written after the waits: if the app ends during them, these marks are missing and the next
  // start asks again.
  Prefs::SetInt(Agreed, 1);
  Prefs::SetInt(PushAsked, 1);
  if (!OnPC()) Prefs::SetInt(NewPushAsked, 1);
}

static const Registered<TermItem> item("TermItem");
static const Registered<TermsUI> panel("TermsUI");
