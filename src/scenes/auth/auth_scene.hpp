#pragma once
// Signs the player in: provider, channel, account. From here the road leads into the story or to the training
// field, and every sign-out leads back.
#include "engine/audio/clip.hpp"
#include "engine/world/figure.hpp"
#include "net/auth/auth_manager.hpp"
#include "scenes/auth/social_login.hpp"
#include "scenes/boot/maintenance.hpp"
#include "scenes/boot/movie_work.hpp"

class AuthSceneInit final : public Component {
 public:
  Link<Label> copyrightText{this, "copyrightText"};
  Link<ZWTMPro> loadingText{this, "loadingText"};        // what is under way
  Link<Image> splashBack{this, "splashBack"};            // covers the way out
  Link<CanvasGroup> menuBtnParent{this, "menuBtnParent"};
  Link<Button> touchToStart{this, "touchToStart"};
  Link<Button> selectServer{this, "selectServer"};
  Link<Button> logOutBtn{this, "logOutBtn"};
  Link<Button> socialLoginBtn{this, "socialLoginBtn"};   // another provider, when the saved one has failed
  Link<ZWTMPro> serverNameTxt{this, "serverNameTxt"};
  Link<ZWTMPro> touchToText{this, "touchToText"};
  Link<MovieWork> touchToMovie{this, "touchToMovie"};
  Link<Node> channelInfoObj{this, "channelInfoObj"};     // the player's account on the channel
  Link<ZWTMPro> levelText{this, "levelText"};
  Link<Label> nickName{this, "nickName"};
  Link<Node> oneStoreObj{this, "oneStoreObj"};
  Link<SocialLoginUI> socialLoginUI{this, "socialLoginUI"};
  Link<CloseNoticeUI> closeNoticeUI{this, "closeNoticeUI"};
  Link<Node> noticeBackObj{this, "noticeBackObj"};
  Link<Figure> graphic{this, "graphic", Optional};       // the protagonist, as he waits
  Setting<Ref<AudioClip>> audioClip{this, "audioClip"};
  Setting<bool> bUseLogOut{this, "bUseLogOut"};
  Setting<bool> selectChannelOn{this, "selectChannelOn"};                    // outside the Korean build, too
  Setting<bool> serverSelectChannelOn{this, "serverSelectChannelOn", true};  // always start where the best account is

 private:
  void Awake() override;
  void Start() override;

  // Signing in with a provider
  void CompleteAuthInfoNextServerLogin();
  void SignInAgain();
  void SignedIn(const SignInData& data);
  void AskLogOut();
  void SignedOut();

  // The account on a channel
  void ServerListLogin();
  Task<> ListAccounts();                                 // until the list is that of the present sign-in
  void ChooseChannel();
  void ShowChannel();
  bool CanSelectChannel() const;
  void OpenChannelChoice();

  // Into the game
  void TouchToStart();
  Task<> ServerLogin();
  void OfferStart();
  void CompleteServerLoginNextMoveScene();
  void CurrentStoryMove();
  Task<> MovePrologueScene(int chapter, int stage);
  void MoveAFKTraining();

  void ShowProgress(int text);
  Task<> SpawnZub();
  bool listing_ = false, listAgain_ = false, entering_ = false;
};
