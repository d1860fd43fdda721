/*
 * Brings the player from the splash screen to the first game scene in three stages: a provider
 * signs in, the accounts on the channels are listed, and a touch logs in to the game server. The
 * stages are joined by events: OnSignIn leads to ServerListLogin, OnSignUserAck to the change of
 * scene, and OnSignOut back to CompleteAuthInfoNextServerLogin. ListAccounts and ServerLogin are
 * coroutines that wait for the connection. The flags listing_, listAgain_ and entering_ keep
 * repeated triggers from running the same stage twice. OfferStart is the common point at which the
 * player may touch to start.
 */
#include "scenes/auth/auth_scene.hpp"

#include "core/app_config.hpp"
#include "core/device_manager.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/patch/patcher.hpp"
#include "core/service_info.hpp"
#include "core/sound_manager.hpp"
#include "model/popups/common.hpp"
#include "model/popups/hub.hpp"
#include "net/game/game_server_manager.hpp"
#include "scenes/auth/channels.hpp"
#include "scenes/auth/log_out.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/events/popup_events.hpp"
#include "state/icons.hpp"
#include "state/story/story_places.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"
#include "ui/popup/openers.hpp"
#include "ui/text/game_texts.hpp"

using Define::EPOPUP_TYPE;
using Defines::AuthType;
using Defines::PopupSocialConnect_ESiIGN_TYPE;

constexpr int DeviceIsFull = 700079, TapToStart = 20322, SignInFailed = 23830, GuestWillBeLost = 28729,
              AskSignOut = 23891;

namespace {

constexpr double LongClickWindow = 3, ClickWindow = 1;  // seconds

// That id is a guest's only way back.
bool IsKept(const std::string& id) {
  // Save comes first, so that the file read back holds what is in memory. Only an id found in the
  // file itself counts; a file that can't be read gives false.
  Prefs::Save();
  auto kept = ReadFile(fs::path(App().saveFolder) / "preferences.json");
  return kept && kept->find(id) != kept->npos;
}

// The popup does the work once AuthManager is initialised. Its outcome comes back through OnSignIn
// and OnSignOut, not from this call. The type matters for SignIn alone, so sign-outs pass None.
void OpenSocialConnect(AuthType type, PopupSocialConnect_ESiIGN_TYPE what) {
  auto arg = New<PBSocialConnect>();
  arg->type = type;
  arg->signType = what;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSocialConnect, arg);
}

// The record of idle training, at its first floor when it never began.
Ref<AFKTraningData> Training() {
  // The change is made in the player's own record, so a caller may call this for that effect
  // alone. The result may be empty, which has to be checked before the floor is read.
  auto training = ZKUserInfo::my.traningData->data;
  if (training && training->floor == 0) training->floor = training->savePoint = training->currentPoint = 1;
  return training;
}

// Ends when there is a connection; a lost one comes back by itself, or asks the player.
Task<> Connected() {
  // There is no time limit and no failure to report. Whoever waits here must expect that the
  // player has signed out in the meantime, as ListAccounts does.
  auto& server = Managers::GameServer();
  if (!server.isConnect) server.Init();
  co_await Until([&] { return server.isConnect && server.IsConnectGameServer(); });
}

}  // namespace

void AuthSceneInit::Awake() {
  splashBack->node().SetActive(false);
  socialLoginUI->Hide();
  closeNoticeUI->node().SetActive(false);
  Tween::KillAll();
}

void AuthSceneInit::Start() {
  menuBtnParent->alpha = 0;
  for (Node* hidden : {&socialLoginBtn->node(), &menuBtnParent->node(), &touchToStart->node(), &selectServer->node(),
                       &logOutBtn->node()})
    hidden->SetActive(false);
  copyrightText->text = Managers::ServiceInfo().GetServerString(39);

  // All subscriptions come before the last call of Start, which may already open the sign-in
  // popup. A report that came earlier would find nobody listening.
  auto& auth = Managers::Auth();
  touchToStart->clicked.SubscribeFirst(LongClickWindow, this, [this] { TouchToStart(); });
  selectServer->clicked.SubscribeFirst(LongClickWindow, this, [this] { OpenChannelChoice(); });
  auth.OnSignIn.Subscribe(this, [this](auto& data) { SignedIn(data); });
  GameServerEvents::OnSignUserAck.Subscribe(this, [this] { CompleteServerLoginNextMoveScene(); });
  // Gives the controls back after a refused login. Once entering_ is set the scene is on its way
  // out, and the start button must not come back.
  GameServerEvents::OnSignUserErrorAck.Subscribe(this, [this](Errors) { if (!entering_) OfferStart(); });
  auth.OnSignOut.Subscribe(this, [this] { SignedOut(); });
  socialLoginBtn->clicked.SubscribeFirst(ClickWindow, this, [this] { socialLoginUI->Show(false); });
  logOutBtn->clicked.SubscribeFirst(ClickWindow, this, [this] { AskLogOut(); });
  GameServerEvents::OnCheckChannelAccountAllAck.Subscribe(
      this, [this](Errors) { selectServer->interactable = CanSelectChannel(); });

  if (graphic) Run(SpawnZub());
  if (oneStoreObj) Managers::Device().IsOneStoreApp() ? Scene::Keep(*oneStoreObj) : oneStoreObj->Destroy();
  CompleteAuthInfoNextServerLogin();
}

Task<> AuthSceneInit::SpawnZub() {
  auto& group = graphic->node().GetOrAdd<CanvasGroup>();
  // Hidden at first, because the unit's data may take several frames to arrive. The list must have
  // at least one entry, as front() has no meaning on an empty one.
  group.alpha = 0;
  graphic->SetData(co_await Icons::GetUnitDetailData(DataManager::GetZubList().front()));
  graphic->Play("idle", true);
  Tweens::Fade(group, 1, 0.3f);
}

// Signing in with a provider ---------------------------------------------------------------------

void AuthSceneInit::CompleteAuthInfoNextServerLogin() {
  // Both Start and SignedOut come through here, so everything below has to work a second time as
  // well. While the service is closed only the notice is shown, and no sign-in begins.
  if (CloseNoticeUI::CheckCloseServer()) {
    noticeBackObj->SetActive(true);
    closeNoticeUI->Show();
    return;
  }
  serverNameTxt->SetFontType(Define::EFONT_TYPE::Nanum_Line);
  touchToText->SetStringID(TapToStart, Define::EFONT_TYPE::En_Line);
  if (touchToMovie) {
    touchToMovie->node().SetActive(true);
    touchToMovie->PlayMovie();
  }
  menuBtnParent->node().SetActive(true);
  selectServer->interactable = false;
  auto& service = Managers::ServiceInfo();
  // The saved channel is judged only when the channel list is there; with an empty list it stays.
  // With 3 saved and only 1 and 2 on offer, the recommended one takes its place. A saved -1 is
  // left for ChooseChannel.
  int chosen = Channels::InputServerGroup();
  if (chosen != -1 && !service.ServiceChannels().empty() && !service.GetServiceChannelInfo(chosen))
    Channels::SetInputServerGroup(Channels::Recommended());  // it is gone
  ShowChannel();
  Tweens::Fade(*menuBtnParent, 1, 0.3f);

  auto& auth = Managers::Auth();
  if (auth.SaveAuthType() == AuthType::None) socialLoginUI->Show(true);
  else SignInAgain();
  // Somebody still signed in needs no new report for the list to start. Should the popup report a
  // sign-in as well, ServerListLogin merely asks for another round.
  if (auth.SignedIn()) ServerListLogin();
}

void AuthSceneInit::SignInAgain() {
  auto saved = Managers::Auth().SaveAuthType();
  OpenSocialConnect(saved, PopupSocialConnect_ESiIGN_TYPE::SignIn);
  // Set while the sign-in is still under way, so that a player whose provider keeps failing can
  // leave it. A failed report doesn't change it.
  logOutBtn->node().SetActive(saved != AuthType::GuestAuth && bUseLogOut);
}

void AuthSceneInit::SignedIn(const SignInData& data) {
  auto saved = Managers::Auth().SaveAuthType();
  if (data.IsSiginIn) {
    socialLoginBtn->node().SetActive(false);
    ServerListLogin();
    logOutBtn->node().SetActive(saved != AuthType::None && saved != AuthType::GuestAuth && bUseLogOut);
    // Only a warning: the listing has already been started, and the guest can go on playing.
    if (saved == AuthType::GuestAuth && !IsKept(data.UserID)) {
      ShowConfirm(DeviceIsFull);
    }
    return;
  }
  auto box = New<PBConfirm>();
  box->strDesc = Format(Managers::String().GetString(SignInFailed), data.AuthType) + "\n" + data.Error;
  // A touch tries again, the button another provider.
  if (saved != AuthType::None && !socialLoginUI->node().ActiveSelf()) {
    // A touch finds nobody signed in and so tries the saved provider again. Without a saved one,
    // or with the provider list open, the choice is already on the screen and neither button is
    // needed.
    touchToStart->node().SetActive(true);
    socialLoginBtn->node().SetActive(true);
  }
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupConfirm, box);
}

void AuthSceneInit::AskLogOut() {
  auto ask = New<PBYesNo>();
  ask->strDesc = Managers::String().GetString(Managers::Auth().SaveAuthType() == AuthType::GuestAuth ? GuestWillBeLost
                                                                                                     : AskSignOut);
  // Nothing is deleted here. The cleaning up waits for OnSignOut, so a sign-out that doesn't come
  // about leaves the data as it was.
  ask->subjectYes = [] { OpenSocialConnect(AuthType::None, PopupSocialConnect_ESiIGN_TYPE::SignOut); };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupYesNo, ask);
}

void AuthSceneInit::SignedOut() {
  // LogOut::Follow does nothing while this scene is open, so the local data is deleted here. The
  // channel then goes back to -1, which lets ChooseChannel pick one for the next account.
  LogOut::SetDeleteLocalData(LogOut::Sound::Forget);
  Channels::SetInputServerGroup(-1);
  ZKUserInfo::my.channelData = {};  // of the account that was left
  for (Node* hidden : {&touchToStart->node(), &selectServer->node(), &logOutBtn->node(), &socialLoginBtn->node()})
    hidden->SetActive(false);
  CompleteAuthInfoNextServerLogin();
}

// The account on a channel -----------------------------------------------------------------------

void AuthSceneInit::ServerListLogin() {
  touchToStart->node().SetActive(false);  // until the channel is known again
  listAgain_ = true;
  // Only one listing runs at a time. A call during it leaves just the flag, and the loop goes
  // round once more: two sign-ins during one listing cost one extra round, not two.
  if (!listing_) Run(ListAccounts());
}

Task<> AuthSceneInit::ListAccounts() {
  // Clears listing_ on every way out, early returns included. If it stayed set, ServerListLogin
  // would never start another listing. The assignment yields the member itself, to which the
  // reference is bound.
  struct Turn {
    bool& running;
    ~Turn() { running = false; }
  } turn{listing_ = true};
  auto& auth = Managers::Auth();
  auto& server = Managers::GameServer();
  // The request is taken before the round begins, so one that arrives during the waits is still
  // there at the next test. A continue comes back to this test too, and ends the loop unless
  // somebody signed in again.
  while (std::exchange(listAgain_, false)) {
    ShowProgress(28936);
    co_await Connected();
    if (!auth.SignedIn()) continue;  // left meanwhile
    ShowProgress(28937);
    bool answered = co_await server.GetServerList(*auth.SignInData()) == Errors::S_OK;
    // During a withdrawal an unanswered list is asked for again after a second, as often as it
    // takes. Otherwise only a lost connection brings another round; a refusal on a live one ends
    // the loop, and the scene goes on with the accounts it has.
    if (!answered && server.withdraws) co_await RealSeconds(1);
    if (!answered && (server.withdraws || !server.IsConnectGameServer())) listAgain_ = true;
  }
  if (!auth.SignedIn()) co_return;
  // Signing out leads to SignedOut, where SetDeleteLocalData also clears withdraws. If accounts
  // are left, the normal way goes on.
  if (server.withdraws && ZKUserInfo::my.channelData.empty())  // it is deleted, and must not be made anew
    co_return OpenSocialConnect(AuthType::None, PopupSocialConnect_ESiIGN_TYPE::SignOut);
  selectServer->interactable = CanSelectChannel();
  ChooseChannel();
  selectServer->node().SetActive(true);
  OfferStart();
}

void AuthSceneInit::ChooseChannel() {
  // Without any account the recommended channel replaces even an earlier choice. With 2 chosen and
  // the best account on 5, the result is 5 while serverSelectChannelOn is set, and 2 when it is
  // not.
  auto best = Channels::BestAccount();
  if (!best) Channels::SetInputServerGroup(Channels::Recommended());
  else if (serverSelectChannelOn || Channels::InputServerGroup() == -1) Channels::SetInputServerGroup(best->channel);
  ShowChannel();
}

void AuthSceneInit::ShowChannel() {
  int chosen = Channels::InputServerGroup();
  if (auto channel = Managers::ServiceInfo().GetServiceChannelInfo(chosen))
    GameTexts::SetServerNameWithLimit(*serverNameTxt, *channel);
  else serverNameTxt->SetPlain("");
  Channels::ShowAccount(Channels::AccountOn(chosen), channelInfoObj.get(), levelText.get(), nickName.get());
}

bool AuthSceneInit::CanSelectChannel() const {
  // Each of the three permissions is enough, but none helps a player without accounts: the button
  // then stays locked. The state may be absent and then counts as no test.
  auto state = Managers::ServiceInfo().TotalServiceState();
  bool tested = state && state->serverStateType == Defines::ServerStateType::GlobalInsideTest;
  return (Managers::Device().CheckKoreanBuild() || tested || selectChannelOn) && !ZKUserInfo::my.channelData.empty();
}

void AuthSceneInit::OpenChannelChoice() {
  auto arg = New<PBSelectServer>();
  int chosen = Channels::InputServerGroup();
  arg->selectServer = chosen == -1 ? Channels::Recommended() : chosen;
  // The choice is saved even when this scene is gone by the time the popup closes. The handle
  // tells whether there is still a label to renew.
  arg->subjectYes = [self = Handle(this)](int channel) {
    Channels::SetInputServerGroup(channel);
    if (self) self->ShowChannel();
  };
  ShowSelectServerPopup(arg);
}

// Into the game ----------------------------------------------------------------------------------

void AuthSceneInit::OfferStart() {
  // Undoes what ServerLogin and the way out have set: the menu reacts again, and with entering_
  // cleared the next OnSignUserAck counts once more.
  entering_ = false;
  loadingText->node().SetActive(false);
  menuBtnParent->interactable = true;
  touchToStart->node().SetActive(true);
}

void AuthSceneInit::TouchToStart() {
  // Hidden at once, so that one login runs at a time. OfferStart brings it back, or SignedIn after
  // a failure.
  touchToStart->node().SetActive(false);
  auto& auth = Managers::Auth();
  if (auth.SignedIn()) Run(ServerLogin());
  else SignInAgain();
}

Task<> AuthSceneInit::ServerLogin() {
  menuBtnParent->interactable = false;  // neither channel nor account change from here on
  ShowProgress(20324);
  constexpr int Tries = 3;         // on lines that break
  for (int tries = 0; tries < Tries; ++tries) {
    co_await Connected();
    auto answer = co_await Managers::GameServer().Login(*Managers::Auth().SignInData());
    // An answer that came need not be a success. OnSignUserAck and OnSignUserErrorAck carry on
    // from here, so nothing is left to do in either case.
    if (answer.came) co_return;    // a refusal decides whether there is another try
    // Only a broken line is worth another of the three tries. Silence on a line that still stands
    // goes straight to the error.
    if (Managers::Server().IsConnected()) break;
  }
  Managers::Popup().ShowClientError(Errors::E_Client_ConnectFailedServer);
  OfferStart();
}

void AuthSceneInit::CompleteServerLoginNextMoveScene() {
  // The first acknowledgement starts the move, and later ones return here until OfferStart clears
  // the flag. Without it the story or the training scene would be started twice.
  if (std::exchange(entering_, true)) return;  // a lost connection signed the player in again
  splashBack->node().SetActive(true);
  copyrightText->node().SetActive(false);
  if (audioClip.value) Managers::Sound().Clear();
  loadingText->node().SetActive(false);
  CurrentStoryMove();
}

void AuthSceneInit::CurrentStoryMove() {
  // Looks for the step after the last completed one. Only chapter 0 is played straight away; a
  // later chapter, or no further step, leads to the training field.
  auto next = DataManager::GetNextSubStoryEvent(ZKUserInfo::my.gameProgressInfo->completeStoryUID);
  if (next && next->Chapter == 0) Run(MovePrologueScene(0, next->Stage));
  else MoveAFKTraining();
}

// The server also records where the player trains meanwhile. A refusal shows its error, and the way starts again.
Task<> AuthSceneInit::MovePrologueScene(int chapter, int stage) {
  ZKPatcher::StartBackgroundDownload();
  co_await ZKUserInfo::OpenLastestAncientMovie(true);
  auto& server = Managers::GameServer();
  // The answer to this request is not looked at, and without a training record it is left out. The
  // story request alone decides whether the player gets in.
  if (auto training = Training()) co_await server.Send(StartAFKTraningReq(training->floor, training->savePoint, "", 0));
  if (co_await server.Send(StartStoryReq(DataManagerExtension::ConvertStoryUid(1, 1, chapter, stage))) == Errors::S_OK)
    co_return;
  // On success the splash stays up. After a refusal it has to go before the start button is
  // offered, since it covers the screen.
  splashBack->node().SetActive(false);
  OfferStart();
}

void AuthSceneInit::MoveAFKTraining() {
  // Called for its effect on the record: a floor of 0 becomes 1 before the scene is loaded.
  Training();
  Managers::Scene().LoadScene(Define::Scene::AFKTrainingScene);
}

void AuthSceneInit::ShowProgress(int text) {
  loadingText->node().SetActive(true);
  loadingText->SetPlain(Managers::ServiceInfo().GetServiceString(text));
}

static const Registered<AuthSceneInit> registered("AuthSceneInit");
