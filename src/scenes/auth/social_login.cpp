/*
 * Lets the player pick a sign-in provider. On waking, the rows whose type the auth manager doesn't
 * flag are switched off, and a watched value decides which of the others is highlighted and can't
 * be pressed. A click starts a task that opens the connect popup. A guest must first answer a
 * consent question, whose two buttons write the answer that the task is waiting for.
 */
#include "scenes/auth/social_login.hpp"

#include "model/popups/hub.hpp"
#include "net/auth/auth_manager.hpp"

using Defines::AuthType;

namespace {
constexpr double ClickWindow = 0.3;
}

void SignInUI::SetSelected(bool isSelected) {
  if (auto* image = signInBtn->node().Get<Image>()) image->color = isSelected ? onColor.value : offColor.value;
}

void SocialLoginUI::Awake() {
  for (auto& row : listSignInUI) row->SetActive(Managers::Auth().HasAuthTypeFlag(row->type));
}

void SocialLoginUI::Start() {
  // The type is copied into the handler, because the loop's row reference is gone when a click
  // comes.
  for (auto& row : listSignInUI)
    row->signInBtn->clicked.SubscribeFirst(ClickWindow, this, [this, type = row->type.value] { Run(SignIn(type)); });
  selectAuthType_.Watch(this, [this](AuthType selected) {
    for (auto& row : listSignInUI) {
      row->signInBtn->interactable = row->type != selected;
      row->SetSelected(row->type == selected);
    }
  });
  Managers::Auth().OnSignIn.Subscribe(this, [this](auto& data) { if (data.IsSiginIn) Hide(); });
  Managers::Auth().OnWithdrawal.Subscribe(this, [this] { Hide(); });
  closeBtn->clicked.SubscribeFirst(ClickWindow, this, [this] { Hide(); });
  consentBtn->clicked.SubscribeFirst(ClickWindow, this, [this] { consent_ = true; });
  consentNotBtn->clicked.SubscribeFirst(ClickWindow, this, [this] { consent_ = false; });
}

void SocialLoginUI::Show(bool isNew) {
  closeBtn->node().SetActive(!isNew);
  noticeGuestObj->SetActive(false);
  node().SetActive(true);
  selectAuthType_.Set(Managers::Auth().SaveAuthType());
}

Task<> SocialLoginUI::SignIn(AuthType type) {
  if (type == AuthType::GuestAuth && !co_await ConsentGuest()) co_return;
  auto arg = New<PBSocialConnect>();
  arg->type = type;
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupSocialConnect, arg);
}

Task<bool> SocialLoginUI::ConsentGuest() {
  auto asked = question_.Renew();
  // An answer left from an earlier question would end the wait below at once.
  consent_.reset();
  noticeGuestObj->SetActive(true);
  co_await Until([&] { return asked.Cancelled() || consent_; });
  // The notice stays open here, since the newer question may be using it.
  if (asked.Cancelled()) co_return false;
  noticeGuestObj->SetActive(false);
  co_return *consent_;
}

static const Registered<SignInUI> button("SignInUI");
static const Registered<SocialLoginUI> panel("SocialLoginUI");
