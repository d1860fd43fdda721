/*
 * Runs the lobby in which the player picks an opponent, looks at past duels and arranges the
 * attacking and defending parties. Init wires the buttons and the server's answers to the Show
 * methods, which read the current data each time and draw it anew. The ticket, the parties and the
 * power come from rules_, while Opponents, Defence and Challenge supply the rest. An opponent's
 * button leads back to Fight in the lobby, which checks everything before a challenge is sent.
 * Requests run as coroutines, so buttons are switched off or flags set while an answer is awaited.
 */
#include "screens/arena/duel_lobby.hpp"

#include "core/notices.hpp"
#include "core/screen_covers.hpp"
#include "model/lists.hpp"
#include "model/popups/party.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/parties.hpp"
#include "state/arena/series.hpp"
#include "state/clock.hpp"
#include "state/items/items.hpp"
#include "state/party/parties.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/warnings.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

constexpr int SeasonOver = 17078;

// An opponent ---------------------------------------------------------------------------------------

void DuelOpponentUI::Init(DuelLobby& lobby) {
  lobby_ = &lobby;
  // The opponent is read when the button is pressed, so this one subscription also serves those
  // that UpdateUI sets later.
  battleBtn->clicked.SubscribeFirst(1, this, [this] { if (lobby_) Run(lobby_->Fight(opponent_)); });
}
void DuelOpponentUI::UpdateUI(const DuelOpponent& opponent) {
  opponent_ = opponent;
  auto& player = opponent.player;
  // Refresh switches this button off while it waits, and this line brings it back.
  battleBtn->interactable = true;
  targetObj->SetActive(bool(player));
  noneObj->SetActive(!player);
  auto now = ZKUserInfo::GetTime(Define::TimeType::ServerUTC);
  shieldText->node().SetActive(opponent.shielded > now);
  // The fraction is cut off and 1 added, so 59.2 seconds show 60 and the last moments show 1, not
  // 0. When the time is up, the text hides itself without a new UpdateUI.
  if (opponent.shielded > now)
    shield_.To(
        opponent.shielded, [this](TimeSpan left) { shieldText->SetText(int(left.TotalSeconds()) + 1); },
        [this] { shieldText->node().SetActive(false); });
  // An empty slot keeps the old texts in its fields, so noneObj and targetObj must be set before
  // this return.
  if (!player) return;
  profileImage->Init(player->profileUnit);
  rank->SetRank(opponent.rank);
  level->SetText(Wars::LevelOf(player->unitLevelExp));
  nickname->text = player->NickName.str();
  Wars::ShowGuild(*guildName, player->guildUID, player->guildName);
  Wars::ShowChannel(*serverText, player->Channel);
  power->SetText(Extension::ValueToString(player->currentBattlePoint));
  for (auto* slot : {&slot1, &slot2, &slot3, &slot4, &slot5}) (*slot)->Init(*player);
}

// Past duels ----------------------------------------------------------------------------------------

void PastDuelRow::Init(const PastDuel& duel, int index) {
  // Kept for the info button, whose handler is set up once in Start.
  duel_ = duel;
  // Every second row is a little stronger: an alpha of 5 / 255 against 2 / 255.
  back->color = Color{1, 1, 1, float(index % 2 ? 5 : 2) / 255};
  // The record only says whether the attacker won. If the player defended, attacked is false, and
  // a lost attack (attackerWin false) therefore makes won true.
  bool attacked = duel.attacker.accountID == ZKUserInfo::GetAccountID(), won = duel.attackerWin == attacked;
  attackObj->SetActive(attacked);
  defenceObj->SetActive(!attacked);
  winObj->SetActive(won);
  loseObj->SetActive(!won);
  attakRank->SetText(duel.attacker.rank);
  defenceRank->SetText(duel.defender.rank);
  attakNickname->text = duel.attacker.name;
  defenceNickname->text = duel.defender.name;
  attakNickname->color = (attacked ? sameColor : normalColor).value;
  defenceNickname->color = (attacked ? normalColor : sameColor).value;
  day->text = Clock::Local(duel.time).Format("MM/dd HH:mm");
  // Ranks count downwards, so only a win over a better one changes anything. An attacker at 120
  // who beats 100 gains 20; one at 100 who beats 120 would get -20, which is cut to 0.
  int change = duel.attackerWin ? std::max(0, duel.attacker.rank - duel.defender.rank) : 0;
  changeRankNoneObj->SetActive(change == 0);
  // The same number is a gain for the attacker and a loss for the defender. Both texts are filled,
  // and these two lines choose which is seen.
  rankUpText->node().SetActive(change > 0 && attacked);
  rankDownText->node().SetActive(change > 0 && !attacked);
  rankUpText->SetText(change);
  rankDownText->SetText(change);
}
void PastDuelRow::Start() {
  // Opens the other side of the duel. The type of a defender comes from the record, while an
  // attacker is looked up as a player.
  infoBtn->clicked.SubscribeFirst(3, this, [this] {
    bool attacked = duel_.attacker.accountID == ZKUserInfo::GetAccountID();
    if (attacked) Wars::LookAt(duel_.defenderType, duel_.defender.accountID, duel_.party);
    else Wars::LookAt(UserDataType::Player, duel_.attacker.accountID, duel_.party);
  });
}

// The lobby -----------------------------------------------------------------------------------------

void DuelLobby::Init() {
  auto& events = Managers::Server().Events();
  partySettingBtn->clicked.SubscribeFirst(0.3, this, [this] {
    // The attacking party is the template for the defence, so it can't be opened for editing while
    // ChangeDefence is at work.
    if (changesDefence_) return;
    auto party = New<PBPartyInfo>();
    party->partyType = rules_.attack;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPartyInfo, party);
  });
  defencePartySettingBtn->clicked.SubscribeFirst(3, this, [this] { Run(ChangeDefence()); });
  tickeyBuyBtn->clicked.SubscribeFirst(0.3, this,
                                       [this] { ShowResourcePurchasePopup(Extension::ToID(rules_.ticket)); });
  resetBtn->clicked.SubscribeFirst(0.3, this, [this] { Run(Refresh()); });
  ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { ShowTickets(); });
  events.OnSetPartyAck.Subscribe(this, [this](auto&&...) { ShowMine(); });
  // A new defence moves the time at which the next change is allowed, so the lock is worked out
  // again along with the party.
  events.OnSetArenaDefencePartyAck.Subscribe(this, [this](auto&&...) {
    ShowDefenceTime();
    ShowMine();
  });
  coolTimeTimer->OnTimerCount.Subscribe(this, [this](TimeSpan left) {
    // All hours are counted, not just those within a day: 26 hours stay 26 and don't turn into 2.
    remainCoolTimeText->SetText(int(left.TotalHours()), left.Minutes(), left.Seconds());
  });
  for (auto* slot : {&matchingUser1, &matchingUser2, &matchingUser3}) (*slot)->Init(*this);
  tabs_.Set(this, {{battleToggle.get(), battleObj.get(), [this] { ShowBattle(); }},
                   {recodeToggle.get(), recodeObj.get(), [this] { AskForPastDuels(); }}});
  recodeNoneObj->SetActive(false);           // until they are known
  ShowOpponents();
  ShowDefenceTime();
}

void DuelLobby::ShowBattle() {
  ShowTickets();
  ShowMine();
}
void DuelLobby::ShowMine() {
  auto& account = *ZKUserInfo::my.accountInfo;
  auto& progress = *ZKUserInfo::my.gameProgressInfo;
  myProfile->Init(account.profileUnit);
  myRankText->SetText(MyRank());
  myLevelText->SetText(DataManager::GetUserLevel(progress.unitLevelExp));
  myNickNameText->text = account.NickName.str();
  // rules_.power is a pointer to a member and picks which power of the progress data this lobby
  // shows.
  myBattlePointText->SetText(Extension::ValueToString(progress.*rules_.power));
  auto party = ZKUserInfo::GetPartyInfo(rules_.attack);
  // GetUnitID counts its slots from 0, while the defence below counts from 1. Without a party each
  // slot gets 0.
  for (int slot = 0; auto* shown : {&myPartySlot1, &myPartySlot2, &myPartySlot3, &myPartySlot4, &myPartySlot5})
    (*shown)->UpdateUI(party ? ExtendedHelper::GetUnitID(*party, slot++) : 0);
  auto defence = Defence();
  // Everything past this point belongs to the defence and reads through the pointer.
  if (!defence) return;
  myDefenceBattlePointText->SetText(Extension::ValueToString(defence->arenaDefencePower));
  // There are six numbered fields but only five slots on screen, so the sixth is not shown here.
  // ChangeDefence copies all six.
  static constexpr auto units = NUMBERED(ArenaDefenceData, unitID, 6);
  for (int slot = 1; auto* shown : {&myDefencePartySlot1, &myDefencePartySlot2, &myDefencePartySlot3,
                                    &myDefencePartySlot4, &myDefencePartySlot5})
    (*shown)->UpdateUI(units.Get(*defence, slot++));
}
std::int64_t DuelLobby::HeldTickets() const { return ZKUserInfo::GetResourceValue(Extension::ToID(rules_.ticket)); }

void DuelLobby::ShowDefenceTime() {
  auto defence = Defence();
  // A defence set at 10:00 with a limit of 30 minutes can be changed again from 10:30, in server
  // time.
  auto free = defence ? defence->setTime + TimeSpan::Minutes(double(DataManager::GetConstValue(rules_.resetMinutes)))
                      : DateTime();
  bool locked = free > ZKUserInfo::GetTime(Define::TimeType::ServerUTC);
  coolTimeTimer->node().SetActive(locked);
  defencePartySettingBtn->node().SetActive(!locked);
  // Without a lock the timer has to be stopped, or one left from an earlier defence would run on.
  if (!locked) return coolTimeTimer->OnStop();
  coolTimeTimer->ReStart();
  // When the time is up the method runs once more, finds no lock and swaps the timer for the
  // button.
  coolTimeTimer->Init(free, [this] { ShowDefenceTime(); });
  coolTimeTimer->ImmediatelyUpdate();
}

// Opponents -----------------------------------------------------------------------------------------

void DuelLobby::ShowOpponents() {
  auto opponents = Opponents();
  for (auto* slot : {&matchingUser1, &matchingUser2, &matchingUser3}) {
    // Matched by the index each opponent carries, not by its position in the list. A slot without
    // a match gets an empty opponent, which shows it as vacant.
    auto opponent = std::ranges::find(opponents, (*slot)->index.value, &DuelOpponent::index);
    (*slot)->UpdateUI(opponent == opponents.end() ? DuelOpponent() : *opponent);
  }
}
Task<> DuelLobby::Refresh() {
  if (!rest_.Ready()) co_return;
  // No fight can be started from these buttons while the opponents may be about to change.
  // ShowOpponents switches them on again, whatever came of the request.
  for (auto* slot : {&matchingUser1, &matchingUser2, &matchingUser3}) (*slot)->battleBtn->interactable = false;
  co_await AskForOthers();
  ShowOpponents();                           // the old ones again when no others came
}
void DuelLobby::OthersCame() {
  // The pause begins here, when new opponents have arrived, and not in Refresh. Until it ends,
  // Refresh returns at once.
  rest_.Start(double(DataManager::GetConstValue(ConstDefType::RankerWarRefreshMax)));
  ShowOpponents();
}

// The opponent is taken by value, because its slot may be refilled during the wait. An empty slot,
// a challenge still under way or a shield ends this silently; a closed season and a missing ticket
// are told to the player.
Task<> DuelLobby::Fight(DuelOpponent opponent) {
  if (!opponent.player || challenged_.Waiting() || opponent.shielded > ZKUserInfo::GetTime(Define::TimeType::ServerUTC))
    co_return;
  if (!IsFought()) co_return ShowPush(SeasonOver);
  if (!HasTicket()) {
    ShowResourcePurchasePopup(Extension::ToID(rules_.ticket));
    co_return;
  }
  // Read before the challenge, so the stored rank is the one the player went into the duel with.
  int rank = MyRank();
  if (!co_await Challenge(opponent)) co_return;
  // Written only once the challenge has succeeded. The whole record is replaced, so the fields not
  // named here return to their defaults.
  Chosen<LocalTempArena> = {.myRank = rank, .enemyRank = opponent.rank};
}

void DuelLobby::ShowPastDuels() { Wars::ShowOr(recodeScrollview, recodeNoneObj, PastDuels()); }

// The defence ---------------------------------------------------------------------------------------

// It becomes a party of its own for the editor, with the skills that its protagonist has there.
Task<> DuelLobby::ChangeDefence() {
  auto defence = Defence();
  auto attack = ZKUserInfo::GetPartyInfo(rules_.attack);
  // Both are needed: the defence gives the units, pet and skills, the attacking party the rest.
  // The flag keeps a second run from starting.
  if (!defence || !attack || changesDefence_) co_return;
  // Sets the flag and switches the button off, and undoes both at each way out, including the
  // early ones. The lobby can be gone after a wait, so it is reached through a handle that is
  // checked each time.
  struct Busy {
    Handle<DuelLobby> lobby;
    explicit Busy(DuelLobby& of) : lobby(&of) { Set(true); }
    ~Busy() { Set(false); }
    void Set(bool busy) {
      if (lobby) lobby->changesDefence_ = busy, lobby->defencePartySettingBtn->interactable = !busy;
    }
  } busy(*this);

  static constexpr auto units = NUMBERED(ArenaDefenceData, unitID, 6);
  // A copy, so the attacking party itself stays as it is. What isn't overwritten below is carried
  // over from it.
  auto party = New<Party>(*attack);
  party->PartyID = rules_.defence;
  party->PetID = defence->petID;
  for (int slot = 1; slot <= units.size(); ++slot)
    *ExtendedHelper::partySlots.Find(*party, slot) = units.Get(*defence, slot);
  InputBlock still;
  // The party goes first and its skills follow only if it was accepted.
  bool ready = co_await Managers::Server().Send(SetPartyReq(party)) == Errors::S_OK;
  if (ready) {
    constexpr int FirstProtagonist = 2;
    auto members = ExtendedHelper::GetPartyUnitList(*party);
    // The skills belong to one unit: the first member that IsZub accepts. If there is none, they
    // go to unit 2.
    auto leader = std::ranges::find_if(members, [](auto& member) { return DataManager::IsZub(member.unitID); });
    auto skills = New<ZubEquipSkill>();
    skills->AccountID = party->AccountID;
    skills->unitID = leader == members.end() ? FirstProtagonist : leader->unitID;
    skills->partyType = rules_.defence;
    skills->passiveID1 = defence->passiveID1, skills->passiveID2 = defence->passiveID2;
    skills->skillID1 = defence->skillID1, skills->skillID2 = defence->skillID2, skills->skillID3 = defence->skillID3;
    skills->skillID4 = defence->skillID4, skills->skillID5 = defence->skillID5;
    ready = co_await Managers::Server().Send(AllZubEquipSkillReq(skills)) == Errors::S_OK;
  }
  // Reached by a failure of either request. The editor opens only when both went through, but a
  // party already sent is not taken back if the skills fail.
  if (!ready) co_return Managers::Popup().ShowClientError(Errors::E_Client_Unknown, true);
  auto editor = New<PBPartyInfo>();
  // Only the type is passed on, so the party and skills must have been sent under rules_.defence
  // before this.
  editor->partyType = rules_.defence;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPartyInfo, editor);
}

static const Registered<DuelOpponentUI> opponent("DuelOpponentUI");
static const Registered<PastDuelRow> row("PastDuelRow");
static const Registered<PastDuelList> list("PastDuelList");
