#pragma once
// The choice of a sign-in provider.
#include "core/managers.hpp"
#include "engine/ui/widgets.hpp"
#include "ui/text/zw_tmpro.hpp"

// The button of one provider.
class SignInUI final : public Component {
 public:
  Setting<Defines::AuthType> type{this, "provider"};  // "type" names the component
  Link<Button> signInBtn{this, "signInBtn"};
  Link<ZWTMPro> signInText{this, "signInText"};
  Setting<Color> onColor{this, "onColor", {1, 1, 1, 1}};
  Setting<Color> offColor{this, "offColor", {0.8823f, 0.8823f, 0.8823f, 1}};

  void SetActive(bool isActive) { node().SetActive(isActive); }
  void SetTextSignIn(std::string text) { if (signInText) signInText->SetPlain(std::move(text)); }
  void SetTextSignIn(int stringID) { if (signInText) signInText->SetStringID(stringID); }
  void SetSelected(bool isSelected);
};

// The panel of the sign-in scene. It hides itself when a sign-in has worked; what came of it is told by
// AuthManager::OnSignIn.
class SocialLoginUI final : public Component {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Links<SignInUI> listSignInUI{this, "listSignInUI"};
  Link<Node> noticeGuestObj{this, "noticeGuestObj"};  // asks a guest for consent
  Link<Button> consentBtn{this, "consentBtn"};
  Link<Button> consentNotBtn{this, "consentNotBtn"};

  void Show(bool isNew);   // new: there is nothing to go back to
  void Hide() { node().SetActive(false); }
  Task<bool> ConsentGuest();  // false also when the question was put again meanwhile

 private:
  void Awake() override;
  void Start() override;
  Task<> SignIn(Defines::AuthType type);

  Value<Defines::AuthType> selectAuthType_;
  CancelSource question_;
  std::optional<bool> consent_;
};
