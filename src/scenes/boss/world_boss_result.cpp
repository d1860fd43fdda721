// What a fight against the world boss has brought, and the player's choice whether it counts.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "model/popups/bosses.hpp"
#include "model/popups/common.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/parties.hpp"
#include "state/party/parties.hpp"
#include "state/user_info.hpp"
#include "ui/extension/button_lock.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/unit_profile.hpp"

using Define::EPOPUP_TYPE;

// Shows the score and the party, and leaves the decision to the popup that confirm opens. This one
// stays open meanwhile and listens for the server's answer, which takes the player on.
class PopupWorldBossDungeonResult final : public PopupOf<PBWorldBossDungeonResult> {
 public:
  Link<ResourceProfileUI> profileImage1{this, "profileImage1"}, profileImage2{this, "profileImage2"}, profileImage3{this, "profileImage3"},
      profileImage4{this, "profileImage4"}, profileImage5{this, "profileImage5"};
  Link<ZWTMPro> bossNameText{this, "bossNameText"}, scoreText{this, "scoreText"};
  Link<UIOpenAni> bottomObj{this, "bottomObj"};
  Link<Button> confirm{this, "confirm"}, damageBtn{this, "damageBtn"};
  Setting<float> infoDelay{this, "infoDelay", 1.3f};

  // On to the lobby, which leads home, too
  void PressBackButton() override {
    // The lobby opens only if a component of that name can be found; otherwise the way leads
    // straight home.
    if (ComponentType::Find(EnumName(EPOPUP_TYPE::PopupWorldBossDungeonUI))) Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupWorldBossDungeonUI);
    else Managers::Scene().ReturnAfkScene();
  }

 private:
  void Start() override {
    // Without a row for the boss, the name text keeps what it has.
    if (auto boss = Tables().WorldBossInfo.Find(&WorldBossInfoScript::BossType, arg->bossType)) bossNameText->SetStringID(boss->bossNameID);
    scoreText->SetPlain(Extension::ValueToString(arg->score));
    // The same argument is passed on, so the choice sends the very score that is shown here.
    confirm->clicked.SubscribeFirst(3, this, [this] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupWorldBossDungeonResultSelect, arg); });
    if (damageBtn) damageBtn->clicked.Subscribe(this, [] {
      if (!Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupDamageInfo)) Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDamageInfo);
    });
    // Any answer leads on, be it an error, a saved score or a dropped one. Confirm is switched off
    // first so that the choice can't be opened again during the wait.
    Managers::Server().Events().OnEndWorldBossDungeonAck.Subscribe(this, [this](Errors, bool) {
      confirm->interactable = false;
      Run(Leave());
    });
    Run(ShowParty());
  }
  Task<> ShowParty() {
    Link<ResourceProfileUI>* images[] = {&profileImage1, &profileImage2, &profileImage3, &profileImage4, &profileImage5};
    if (auto party = ZKUserInfo::GetPartyInfo(arg->partyType))
      for (auto [slot, unitID] : ExtendedHelper::GetPartyUnitList(*party))
        if (slot < std::ssize(images) && *images[slot]) (*images[slot])->Init(unitID);
    // The lower part waits its time even if no party was found.
    co_await Seconds(infoDelay);
    if (bottomObj) bottomObj->StartPlay();
  }
  Task<> Leave() {
    co_await Seconds(2);
    PressBackButton();
  }
};

// Asks whether the score shall count, sends the answer and stays until the server has replied.
// Tell then sets answered, which stops further requests.
class PopupWorldBossDungeonResultSelect final : public PopupOf<PBWorldBossDungeonResult> {
 public:
  Link<ZWTMPro> scoreText{this, "scoreText"};
  Link<Button> recordBtn{this, "recordBtn"}, cancelBtn{this, "cancelBtn"};
  Setting<float> waitTime{this, "waitTime", 2};

  void PressBackButton() override {}           // it has to be answered

 private:
  void Start() override {
    scoreText->SetPlain(Extension::ValueToString(arg->score));
    recordBtn->clicked.Subscribe(this, [this] { Send(true); });
    cancelBtn->clicked.Subscribe(this, [this] { Send(false); });
    Managers::Server().Events().OnEndWorldBossDungeonAck.Subscribe(this, [this](Errors, bool saved) { Run(Tell(saved)); });
  }
  void Send(bool save) {
    if (answered) return;
    // Kept for Tell, which must know whether a score that wasn't saved was meant to be.
    saveData = save;
    // Both buttons are locked by either choice, so the opposite one can't follow before the reply.
    for (auto* button : {recordBtn.get(), cancelBtn.get()}) ExtendedHelper::LockUntilAck(*button, EPGameServer::EndWorldBossDungeonAck);
    GameServerHubClient::EndWorldBossDungeonReq(Managers::Server().Connection(), save, arg->bossType, arg->partyType, arg->score);
  }
  Task<> Tell(bool saved) {
    answered = true;
    auto notice = New<PBPush>();
    // Three cases: the score was saved, it should have been but wasn't, or the player didn't want
    // it.
    notice->strDesc = Managers::String().GetString(saved ? 31486 : saveData ? 31487 : 31488);
    notice->pushTime = waitTime;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPush, notice);
    // With a saved score the popup closes at once; otherwise it stays for as long as the notice
    // does.
    if (!saved) co_await Seconds(waitTime);
    Close();
  }
  bool saveData = false, answered = false;
};

static const RegisteredPopup<PopupWorldBossDungeonResult> result("PopupWorldBossDungeonResult");
static const RegisteredPopup<PopupWorldBossDungeonResultSelect> choice("PopupWorldBossDungeonResultSelect");
