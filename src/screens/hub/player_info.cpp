// The player's bar in the corner: who he is, his level and the power of the party that trains. Its button opens his
// profile.
#include "battle/rules.hpp"
#include "battle/scene.hpp"
#include "battle/side.hpp"
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "state/party/parties.hpp"
#include "state/story/lessons.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/levels.hpp"
#include "state/units/unit_growth.hpp"
#include "state/user_info.hpp"
#include "ui/widgets/unit_profile.hpp"

// Draws the account's name, level, experience bar, portrait, party power and the mark for a level
// reward that can be claimed. Start measures the bar, subscribes to the events and then draws both
// parts once; afterwards UpdateProfile and UpdateUserInfo run again when the account, its units or
// the local side's party change. Both read everything anew from ZKUserInfo::my, so the handlers
// take nothing from their events. A second small component sits on a button and opens the profile
// popup, or shows a hint while OwnScreen is not yet learnt.
class PlayerInfoUI final : public Component {
 public:
  Link<ZWTMPro> levelText{this, "levelText"};
  Link<Label> nickName{this, "nickName"};
  Link<ResourceSmallProfileUI> profileImg{this, "profileImg"};
  Link<RectTransform> currentExpPercent{this, "currentExpPercent"}, expStar{this, "expStar"};
  Link<Node> getAbleEffect{this, "getAbleEffect"};           // a reward for the level can be taken
  Link<ZWTMPro> powerText{this, "powerText"};

 private:
  void Start() override {
    // Has to be read before the first UpdateUserInfo, which resizes this same rect; read later, it
    // would give the width of the current fill.
    width_ = currentExpPercent->Width();
    // Accepts whatever arguments an event brings, so one handler fits events of different
    // signatures.
    auto update = [this](auto&&...) { UpdateUserInfo(); };
    auto& events = Managers::Server().Events();
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, update);
    ZKUserInfo::my.OnChangeUnit.SubscribeMerged(this, update);  // constellations bring no change set
    events.OnChangeNickNameAck.Subscribe(this, update);
    events.OnSetProfileAck.Subscribe(this, [this] { UpdateProfile(); });
    GameServerEvents::OnSignUserAck.Subscribe(this, [this] { UpdateProfile(); });  // that answer may have been lost
    // The local side is looked up when loading completes, not here. Without a battle or a local
    // player, changes of its party are not followed.
    if (auto scene = CurrentScene<IGameData>())
      scene->OnLoadingComplete.Subscribe(this, [=, this](bool) {
        auto* side = scene->BattleInfo ? scene->BattleInfo->GetLocalPlayer() : nullptr;
        if (side) side->OnChangeParty.Subscribe(this, update);
      });
    UpdateProfile();
    UpdateUserInfo();
  }

  void UpdateProfile() {
    if (auto& account = ZKUserInfo::my.accountInfo) profileImg->Init(account->profileUnit, account->profileBorder);
  }
  void UpdateUserInfo() {
    constexpr float GrowSeconds = 0.3f;
    if (!ZKUserInfo::my.accountInfo || !ZKUserInfo::my.gameProgressInfo) return;
    auto exp = ZKUserInfo::my.gameProgressInfo->unitLevelExp;
    levelText->SetText(DataManager::GetUserLevel(exp));
    nickName->text = ZKUserInfo::my.accountInfo->NickName.str();
    // The experience is a percentage: 40 on a bar 200 wide gives 40 * 200 * 0.01 = 80. A negative
    // percentage counts as an empty bar. The star moves to the same distance in the same time, so
    // it stays at the end of the fill.
    float way = std::max(0.f, DataManagerExtension::GetCurrentExpPer(exp)) * width_ * 0.01f;
    Tweens::Size(*currentExpPercent, {way, currentExpPercent->SizeDelta().y}, GrowSeconds);
    Tweens::AnchoredX(*expStar, way, GrowSeconds);
    powerText->SetText(Format("{0:#,##0}", ZKUserInfo::GetPartyBattlePoint(Defines::PartyType::AFKTraning)));
    auto& progress = ZKUserInfo::my.gameRewardProgressInfo;
    // Without a progress record the search starts from level reward 0. When no further reward
    // exists, next is null and the mark goes out.
    auto next = DataManager::GetNextGetLevelUpRewardScript(progress ? progress->levelReward : 0);
    getAbleEffect->SetActive(next && ZKUserInfo::GetUserLevel() >= next->unitlevel);
  }
  float width_ = 0;                                          // of the bar when it is full
};

class UserInfoBtn final : public Component {
  void Start() override {
    node().Get<Button>()->clicked.Subscribe(this, [] {
      constexpr int SeeHomeFirst = 68916;
      if (ZKUserInfo::Learnt(ZKUserInfo::OwnScreen)) Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupUserinfo);
      else ShowPush(SeeHomeFirst, PushState::DOWN);
    });
  }
};

static const Registered<PlayerInfoUI> info("PlayerInfoUI");
static const Registered<UserInfoBtn> button("UserInfoBtn");
