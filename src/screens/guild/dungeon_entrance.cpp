// From a boss of the guild dungeon into the fight: which of the season's two parties, what he is like, and
// what helps him. A party fights once a day, and so does each protagonist.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "model/popups/guild.hpp"
#include "screens/bosses/boss_party.hpp"
#include "screens/guild/dungeon_parts.hpp"
#include "state/guild/guild_dungeon.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_rules.hpp"
#include "state/party/party_types.hpp"
#include "state/user_info.hpp"
#include "ui/party/party_view.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/buttons.hpp"

using namespace Defines;
using namespace GuildDungeon;
using Define::EPOPUP_TYPE;

namespace {

// Takes the player from the choice of a party to the request that starts the fight, and shows a
// boss's details on the way. The choice popup either opens the party editor or passes the party
// and the boss on to the entrance popup, then closes itself. The entrance redraws hit points and
// remaining fights whenever new dungeon data arrives, and sends the start request. Popups that
// show a boss need bossInfo in their argument and close at once without it.
class PopupGuildDungeonSelectParty final : public PopupOf<PBGuildDungeonSelectParty> {
 public:
  Link<Button> backBtn{this, "backBtn"};
  Link<BossPartyCard> party1{this, "party1"}, party2{this, "party2"};

  void PressBackButton() override { Run(FadeAndClose(this)); }

 private:
  void Start() override {
    backBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    Offer(*party1, arg->partyList.first);
    Offer(*party2, arg->partyList.second);
  }
  // Each card gets its own party type and the full list of types already used in fights, gathered
  // from the user's deal records. A press on the card goes to Choose.
  void Offer(BossPartyCard& card, PartyType type) {
    std::vector<PartyType> fought;
    for (auto& fight : Guild().guildDungeonUserDealDataList) fought.push_back(fight->useTeamType);
    card.Init(type, DataManagerExtension::GuildDungeonPartyNumber(type), fought);
    card.chosen.Subscribe(this, [=, this] { Run(Choose(type)); });
  }
  // Runs in up to two steps: a question if the party does not exist, then the editor or the
  // entrance. Both of the latter end by closing this popup.
  Task<> Choose(PartyType type) {
    constexpr int Title = 32106, MakeOne = 32107;
    if (!ZKUserInfo::GetPartyInfo(type)) {
      auto question = New<PBYesNo>();
      question->strName = Title;
      question->strDesc = Managers::String().GetString(MakeOne);
      // Leaves before the closing call at the end, so after a no the player is back at the two
      // cards.
      if (co_await Ask(question) != Answer::Yes) co_return;
    }
    // Setting up comes first because the lobby then passes no boss, and the entrance could show
    // nothing. An empty party also goes to the editor, even when a boss was chosen; the fight is
    // not opened afterwards.
    if (arg->IsPartySetting || DataManagerExtension::IsPartyEmpty(type)) {
      co_await ZKUserInfo::EditParty(type);
    } else {
      auto entrance = New<PBGuildDungeonEntrance>();
      entrance->partyType = type;
      entrance->bossInfo = arg->bossInfo;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGuildDungeonEntrance, entrance);
    }
    PressBackButton();
  }
};

// The last step before the fight -------------------------------------------------------------------

class PopupGuildDungeonEntrance final : public PopupOf<PBGuildDungeonEntrance> {
 public:
  Link<Button> backBtn{this, "backBtn"}, startBtn{this, "startBtn"};
  Link<PartyInfoViewUI> infoUI{this, "infoUI"};
  Link<BossProfile> boss{this, "boss"};
  Link<BossHitPoints> hitPoints{this, "hitPoints"};
  Link<ZWTMPro> bossTitleText{this, "bossTitleText"}, stageText{this, "stageText"},
      selectTeamText{this, "selectTeamText"}, joinCountText{this, "joinCountText"};
  Link<Image> gaugeRect{this, "gaugeRect"};  // how far the guild has come
  Link<Label> debuffText{this, "debuffText"};
  Link<ResourceRewardScrollView> rewardScrollView{this, "rewardScrollView"};

 private:
  void Start() override {
    // Must stay ahead of everything else: the lines below and ShowState dereference the boss, and
    // no handler is subscribed yet when this returns.
    if (!arg->bossInfo) return Close();
    auto& row = *arg->bossInfo;
    backBtn->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    startBtn->clicked.SubscribeFirst(1, this, [this] { Fight(); });
    auto& events = Managers::Server().Events();
    // The party can be changed while this popup is open, so its view is filled again from the same
    // party type.
    events.OnSetPartyAck.Subscribe(this, [this](auto&) { infoUI->Init(arg->partyType, false); });
    // Runs whatever error the answer carries, since ShowState only reads the state at hand.
    events.OnGetGuildDungeonDataAck.Subscribe(this, [this](Errors, bool) { ShowState(); });
    infoUI->Init(arg->partyType);
    GuildDungeon::Show(*boss, *hitPoints, row);
    bossTitleText->SetStringID(PositionText(row.bossPosition));
    stageText->SetText(row.dungeonLevel);
    // The casts keep the fraction: stage 3 of 12 fills 0.25, where integers would give 0. The
    // lower bound of 1 avoids a division by zero when no last stage is known.
    gaugeRect->fillAmount = float(Stage()) / float(std::max(1, DataManager::GetGuildDungeonLastStage()));
    selectTeamText->SetText(DataManagerExtension::GuildDungeonPartyNumber(arg->partyType));
    ShowState();
    debuffText->text = DebuffsOf(row);
    rewardScrollView->SetItemList(RewardsOf(row));
  }
  void ShowState() {                         // others fight him, too
    constexpr int IsBeaten = 31656;
    auto left = HitPointsLeft(*arg->bossInfo);
    hitPoints->Show(left, arg->bossInfo->maxHP);
    joinCountText->SetText(FightsLeft(), MostFights());
    // Two separate conditions: the player needs a fight left and the boss needs hit points.
    // Another member may beat him while this popup is open, which turns the button off here.
    startBtn->interactable = FightsLeft() > 0 && left > 0;
    // Only a beaten boss passes a message here. When the player's fights are used up the id is 0,
    // and the count beside the button shows the reason.
    TellWhyOff(*startBtn, left > 0 ? 0 : IsBeaten);
  }
  void Fight() {
    constexpr int NotNow = 32402;
    // The season can end while the popup stays open, so it is checked at the press.
    // TimeSpan::Min() is the value that stands for a season that is over, not a real remaining
    // time.
    if (UserGuildData::GuildDungeonRemainSeasonTime() == TimeSpan::Min())
      return ShowPush(NotNow, 1.5f, PushState::DOWN);
    asked_.Send(StartGuildDungeonReq(arg->bossInfo->bossPosition, arg->partyType,
                                     arg->bossInfo->dungeonLevel));  // the answer leads into the fight
  }
  RequestGuard asked_{startBtn};
};

class PopupGuildDungeonEnterConfirm final : public PopupBase {};  // what it asks stands in its template

class PopupGuildDungeonBossInfo final : public PopupOf<PBGuildDungeonBossInfo> {
 public:
  Link<ZWTMPro> bossTitleText{this, "bossTitleText"};
  Link<BossProfile> boss{this, "boss"};
  Link<BossHitPoints> hitPoints{this, "hitPoints"};
  Link<Label> debuffText{this, "debuffText"};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    // Same rule as at the entrance: the boss is dereferenced below, so his absence is settled
    // first.
    if (!arg->bossInfo) return Close();
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    bossTitleText->SetStringID(PositionText(arg->bossInfo->bossPosition));
    // Drawn once. Unlike the entrance, this popup subscribes to no event, so the hit points stay
    // those of the moment it opened.
    GuildDungeon::Show(*boss, *hitPoints, *arg->bossInfo);
    debuffText->text = DebuffsOf(*arg->bossInfo);
  }
};

}  // namespace
static const RegisteredPopup<PopupGuildDungeonSelectParty> choice(
    "PopupGuildDungeonSelectParty",
    {.example = Examples::Of<PBGuildDungeonSelectParty>([](auto& arg) {
       arg.partyList = {PartyType::GuildDungeonRegular1, PartyType::GuildDungeonRegular2};
     })});
static const RegisteredPopup<PopupGuildDungeonEntrance> entrance(
    "PopupGuildDungeonEntrance", {.example = Examples::Of<PBGuildDungeonEntrance>([](auto& arg) {
                                    arg.partyType = PartyType::GuildDungeonRegular1;
                                    // The example has to carry a boss, because Start closes the
                                    // popup at once without one.
                                    arg.bossInfo = Example();
                                  })});
static const RegisteredPopup<PopupGuildDungeonEnterConfirm> confirm("PopupGuildDungeonEnterConfirm");
static const RegisteredPopup<PopupGuildDungeonBossInfo> info(
    "PopupGuildDungeonBossInfo",
    {.example = Examples::Of<PBGuildDungeonBossInfo>([](auto& arg) { arg.bossInfo = Example(); })});
