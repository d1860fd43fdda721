// Before an attack: which of the player's parties goes, and what awaits it.
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/screen_covers.hpp"
#include "model/popups/bosses.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "screens/dataworld/areas.hpp"
#include "state/bosses/data_world.hpp"
#include "state/dungeons/paid_run.hpp"
#include "state/items/items.hpp"
#include "state/party/party_rules.hpp"
#include "state/party/party_types.hpp"
#include "state/user_info.hpp"
#include "ui/party/party_view.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using namespace DataWorlds;

constexpr int PartyHolds = 57951, PartyFought = 57950, PartyIsBack = 60546, GuildScoreToHold = 58605,
              ScoreToHold = 57469, NoGuildYet = 58606, NobodyYet = 58607;

namespace {

// One party of the choice. The state World() gives for it decides what the slot says and which of
// its two buttons works, so UpdateUI has to run again whenever that state changes.
class DataWorldSelectParty final : public Component {
 public:
  Setting<PartyType> party{this, "party", PartyType::DataWorldDungeon1};
  Link<ZWTMPro> partyIndexText{this, "partyIndexText"}, lockReasonText{this, "lockReasonText"};
  Link<Button> partyBtn{this, "partyBtn"}, lockCancelBtn{this, "lockCancelBtn"};

 private:
  void Start() override {
    lockCancelBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(CallBack()); });
    // Redraws the slot once the server confirms the recall; CallBack itself shows nothing but the
    // notice.
    Managers::Server().Events().OnDataWorldGuildPartyCancelAck.Subscribe(this, [this] { UpdateUI(); });
    UpdateUI();
  }
  void UpdateUI() {
    constexpr int LostArea = 936322;
    auto state = World().GetDataWorldPartyState(party);
    bool lost = state == DataWorldPartyState::Fail,
         guilds = DataManagerExtension::GetDataWorldAreaType(party) == DataWorldAreaType::Guild;
    partyIndexText->SetText(DataManagerExtension::GetDataWorldPartyIndex(party));
    lockReasonText->node().SetActive(state != DataWorldPartyState::None);
    // The reason goes in before the area's name, since both write to the same label. Any state
    // other than Fail and Conquest reads as PartyFought; for None that text is set as well, but
    // its node is off.
    lockReasonText->SetStringID(lost ? LostArea : state == DataWorldPartyState::Conquest ? PartyHolds : PartyFought);
    auto fight = lost ? World().GetDataWorldPartyFailInfo(party) : World().GetDataWorldPartyAttackInfo(party);
    if (fight) lockReasonText->SetText(NameOf(fight->dungeonIndex));
    // A lost guild party has to be called back before it can go again, while a lost party of the
    // player's own can be picked at once. So Fail shows the cancel button for guild areas and
    // enables partyBtn for the others; Conquest locks both kinds.
    lockCancelBtn->node().SetActive(lost && guilds);
    partyBtn->interactable = state == DataWorldPartyState::None || (lost && !guilds);
  }
  Task<> CallBack() {
    // A failed or refused cancel ends here without the notice, and the slot stays as it was.
    if (!co_await World().SendGuildPartyCancel(party, asked_)) co_return;
    ShowPush(PartyIsBack, 2.5f);
  }
  // Built from lockCancelBtn, so it has to be declared after it: members are initialised in the
  // order of their declaration.
  RequestGuard asked_{lockCancelBtn};
};

// Shows those of its five slots whose party belongs to the area type in arg, and hands the chosen
// party on to the entrance popup together with the area.
class PopupDataWorldSelectParty final : public PopupOf<PBDataWorldSelectParty> {
 public:
  Link<Button> backBtn{this, "backBtn"};
  Link<DataWorldSelectParty> party1{this, "party1"}, party2{this, "party2"}, party3{this, "party3"},
      party4{this, "party4"}, party5{this, "party5"};

  void PressBackButton() override { Run(FadeAndClose(this)); }

 private:
  void Start() override {
    backBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    for (auto* slot : {&party1, &party2, &party3, &party4, &party5}) {
      // Taken from the slot's own setting and captured by value, as the handler runs long after
      // this loop has ended.
      PartyType party = (*slot)->party;
      (*slot)->node().SetActive(DataManagerExtension::GetDataWorldAreaType(party) == arg->type);
      (*slot)->partyBtn->clicked.SubscribeFirst(0.5, this, [this, party] { Run(Choose(party)); });
    }
  }
  Task<> Choose(PartyType party) {
    // Lives until the coroutine returns, so it also covers the wait for EnsureParty and a second
    // slot cannot be picked meanwhile.
    InputBlock still;
    if (!co_await ZKUserInfo::EnsureParty(party)) co_return;
    auto entrance = New<PBDataWorldEntrance>();
    entrance->type = party;
    entrance->info = arg->info;
    // The entrance is opened before this popup closes, and only after EnsureParty has said yes;
    // otherwise the choice stays open.
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDataWorldEntrance, entrance);
    Close();
  }
};

// The last stop before the fight: shows the party, the boss, the buffs from held areas, the
// rewards and the score to beat, then records the choice and starts the run.
class PopupDataWorldEntrance final : public PopupOf<PBDataWorldEntrance> {
 public:
  Link<Button> backBtn{this, "backBtn"}, startBtn{this, "startBtn"};
  Link<PartyInfoViewUI> infoUI{this, "infoUI"};
  Link<BossProfile> bossInfo{this, "bossInfo"};
  Link<ZWTMPro> areaNameText{this, "areaNameText"}, bossText{this, "bossText"}, buffText{this, "buffText"};
  Link<ZWTMPro> targetScoreTitleText{this, "targetScoreTitleText"}, targetScoreText{this, "targetScoreText"};
  Link<ResourceRewardScrollView> rewardScrollView{this, "rewardScrollView"};

 private:
  void Start() override {
    // Everything below dereferences the area, so without one the popup closes before it subscribes
    // to anything.
    if (!arg->info) return Close();
    auto& area = *arg->info;
    backBtn->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
    startBtn->clicked.SubscribeFirst(0.5, this, [this] { Fight(); });
    // The party can be changed while this popup is open; the view is then filled again for the
    // same party type.
    Managers::Server().Events().OnSetPartyAck.Subscribe(this, [this](auto&) { infoUI->Init(arg->type, false); });
    infoUI->Init(arg->type);
    areaNameText->SetStringID(area.areaNameStr);
    bossInfo->Init(area.bossUnitID, area.monsterLevel, area.skillLevel);
    bossText->SetStringID(area.bossDescID);
    buffText->SetPlain(BuffsOfHeldAreas());
    rewardScrollView->SetItemList(DataManager::GetDataWorldAreaReward(area.index));
    ShowTarget(area);
  }
  // One line of text for each held area that has a buff, joined by line breaks. Areas that AreaOf
  // does not know or whose BuffText is 0 are skipped; if none is left, the None text stands in.
  static std::string BuffsOfHeldAreas() {
    constexpr int None = 43841;
    std::string lines;
    for (auto& held : World().GetDataWorldAreaConquestDungeon())
      if (auto area = AreaOf(held->dungeonIndex); area && BuffText(*area))
        lines += (lines.empty() ? "" : "\n") + Managers::String().GetString(BuffText(*area));
    return lines.empty() ? Managers::String().GetString(None) : lines;
  }
  // One more than the last of those who hold the area
  void ShowTarget(const DataWorldAreaInfoScript& area) {
    bool guilds = area.areaType == DataWorldAreaType::Guild;
    targetScoreTitleText->SetStringID(guilds ? GuildScoreToHold : ScoreToHold);
    auto ranking = World().GetAreaRankingList(area.index);
    // Asked before the list is looked at, so a hidden area does not even reveal whether anybody is
    // ranked there.
    if (IsHidden(area.index)) return targetScoreText->SetPlain(RankOf(area.index, 0));
    if (ranking.empty()) return targetScoreText->SetStringID(guilds ? NoGuildYet : NobodyYet);
    // Looks for the lowest dealAccount among the places up to limitCount. With limitCount 3 and
    // scores 900, 700, 500 and 300 at places 1 to 4, the fourth is passed over, least is 500 and
    // 501 is shown. If no entry is within the limit, the target is 1.
    std::optional<std::int64_t> least;
    for (auto& entry : ranking)
      if (entry->ranking <= area.limitCount) least = std::min(least.value_or(entry->dealAccount), entry->dealAccount);
    targetScoreText->SetPlain(Extension::ValueToString(least.value_or(0) + 1));
  }
  void Fight() {
    // Looked up again at the press, since the season may have gone while the popup was open.
    auto season = Season();
    if (!season) return;
    // Written before the request goes out, so that the dungeon scene finds area and party when the
    // callback loads it.
    Chosen<DataWorldFight> = {.area = arg->info->index, .party = arg->type};
    StartPaidRun(StartDataWorldReq(season->seasonCount, season->seasonState, arg->info->index, arg->type), Runs,
                 [] { Managers::Scene().LoadScene(Define::Scene::DataWorldDungeon); });
  }
  // Free fights and ticket items together: 1 free and 4 tickets give 5. CanFight looks at the same
  // two sources, so a change to one belongs in the other.
  static std::int64_t Runs() {
    return World().GetTicketCount() + ZKUserInfo::GetResourceValue(Extension::ToID(ItemTicketType::DataWorld));
  }
};

}  // namespace
static const Registered<DataWorldSelectParty> slot("DataWorldSelectParty");
static const RegisteredPopup<PopupDataWorldSelectParty> choice(
    "PopupDataWorldSelectParty", {.example = Examples::Of<PBDataWorldSelectParty>([](auto& arg) {
                                    arg.info = AreaOf(1);
                                    arg.type = DataWorldAreaType::User;
                                  })});
static const RegisteredPopup<PopupDataWorldEntrance> entrance(
    "PopupDataWorldEntrance", {.example = Examples::Of<PBDataWorldEntrance>([](auto& arg) {
                                 arg.info = AreaOf(1);
                                 arg.type = PartyType::DataWorldDungeon1;
                               })});
