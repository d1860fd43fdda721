// Who has won a floor of the tower, and with whom. The player can take such a party over, as far as he has its units.
#include "model/lists.hpp"
#include "model/operations.hpp"
#include "model/popups/dungeons.hpp"
#include "model/popups/party.hpp"
#include "model/rules/numbered.hpp"
#include "model/rules/numbers.hpp"
#include "state/party/parties.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/levels.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_lists.hpp"
#include "state/units/unit_power.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/party/party_portraits.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/unit_profile.hpp"

using Define::EPOPUP_TYPE, Defines::PartyType;
using Slots = std::array<Link<PartyUnitProfileAwakenUI>*, 5>;

namespace {

// These three read the numbered fields of a winner's party by place, so the unit, its awakening
// and its overcome belong together only when all are read with the same number. Places count from
// 1, as in unitID1.
constexpr auto unitIDs = NUMBERED(RicePotClearParty, unitID, 5);
constexpr auto awakes = NUMBERED(RicePotClearParty, awake, 5);
constexpr auto overcomes = NUMBERED(RicePotClearParty, overcome, 5);
// The same for the player's own party. Here the field is also written, through the pointer that
// Find returns, and size() bounds the loop in TakeOver.
constexpr auto members = NUMBERED(Party, CharacterType, 5);

// One winner's row. It draws the party but decides nothing about it: the list marks the chosen
// row, and the popup takes the party from Info.
class RicePotClearDecInfoScollViewItem final : public BaseScrollViewItem<Ref<RicePotClearInfo>> {
 public:
  Link<ResourceSmallProfileUI> profile{this, "profile"};
  Link<ZWTMPro> levelText{this, "levelText"}, powerText{this, "powerText"};
  Link<Label> nickText{this, "nickText"};
  Link<PartyUnitProfileAwakenUI> partySlot1{this, "partySlot1"}, partySlot2{this, "partySlot2"},
      partySlot3{this, "partySlot3"}, partySlot4{this, "partySlot4"}, partySlot5{this, "partySlot5"};
  Link<Button> setPartyBtn{this, "setPartyBtn"};
  Link<Node> selectObj{this, "selectObj"};
  // Kept from Init because a click hands on only the row, and the popup's handler then has to
  // reach the winner's party through it.
  Ref<RicePotClearInfo> Info;

  void Init(const Ref<RicePotClearInfo>& info, int) override {
    Info = info;
    // Each entry must carry its party: it is dereferenced here and again when the row is chosen.
    auto& party = *info->clearPartyInfo;
    nickText->text = info->nickName;
    levelText->SetText(DataManager::GetUserLevel(info->playerLevelExp));
    profile->Init(info->profileUnit, info->profileBorder);
    powerText->SetText(Extension::ValueToString(party.totalPower));
    // Upper bound for the awakening that is shown. If the constant were 5, a recorded 7 would be
    // shown as 5, while a 3 would stay 3.
    int most = int(DataManager::GetConstValue(Defines::ConstDefType::UnitMaxAwaken2)), number = 0;
    for (auto* slot : Slots{&partySlot1, &partySlot2, &partySlot3, &partySlot4, &partySlot5}) {
      // Counted up before the fields are read, so the first slot reads place 1 and the fifth place
      // 5.
      ++number;
      // A unit ID of 0 is an empty place. Its slot is switched off rather than skipped, so nothing
      // of an earlier party stays visible in it.
      if (int unit = unitIDs.Get(party, number))
        (*slot)->UpdateUI(unit, std::min(most, awakes.Get(party, number)), overcomes.Get(party, number),
                          party.unitLevelExp);
      else (*slot)->Off();
    }
    // A row starts unmarked. The mark comes only from a click, handled in the list below.
    selectObj->SetActive(false);
  }
};
class RicePotClearDecInfoScollView final
    : public BaseScrollView<RicePotClearDecInfoScollViewItem, Ref<RicePotClearInfo>> {
  void InitFirstItem(RicePotClearDecInfoScollViewItem& item) override {
    item.setPartyBtn->clicked.SubscribeFirst(1, this, [this, &item] {
      // Walks over all rows and compares addresses, so the clicked row is marked and the one
      // chosen before loses its mark without having to be remembered. The event follows once the
      // marks are right.
      for (auto& other : GetItem()) other->selectObj->SetActive(other.get() == &item);
      OnItemClick.Fire(&item);
    });
  }
};

// Lets the player try out winners' parties on a party of his own. Start loads that party, each
// click on a winner rewrites it through TakeOver, and both buttons pass it to the confirmation
// popup. Nothing here stores it.
class PopupRicePotDecInfo final : public PopupOf<PBRicePotDecInfo> {
 public:
  Link<Button> backBtn{this, "backBtn"}, saveBtn{this, "saveBtn"};
  Link<ZWTMPro> titleText{this, "titleText"};
  Link<RicePotClearDecInfoScollView> clearDecScroll{this, "clearDecScroll"};
  Link<ResourceSmallProfileUI> myProfile{this, "myProfile"};
  Link<ZWTMPro> myLevelText{this, "myLevelText"}, myPowerText{this, "myPowerText"};
  Link<Label> myNickText{this, "myNickText"};
  Link<Button> editBtn{this, "editBtn"};                     // the party itself: on to the editor
  Link<PartyUnitProfileAwakenUI> myPartySlot1{this, "myPartySlot1"}, myPartySlot2{this, "myPartySlot2"},
      myPartySlot3{this, "myPartySlot3"}, myPartySlot4{this, "myPartySlot4"}, myPartySlot5{this, "myPartySlot5"};

 private:
  void Start() override {
    auto& account = *ZKUserInfo::my.accountInfo;
    backBtn->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    saveBtn->clicked.SubscribeFirst(1, this, [this] { Save(false); });
    editBtn->clicked.SubscribeFirst(1, this, [this] { Save(true); });
    // Taking over needs no further button: choosing a row changes the party shown below at once,
    // and choosing another row overwrites every place again.
    clearDecScroll->OnItemClick.Subscribe(
        this, [this](RicePotClearDecInfoScollViewItem* winner) { TakeOver(*winner->Info->clearPartyInfo); });
    titleText->SetText(arg->clearLevel);
    myNickText->text = account.NickName;
    myLevelText->SetText(ZKUserInfo::GetUserLevel());
    myProfile->Init(account.profileUnit, account.profileBorder);
    clearDecScroll->SetItemList(arg->clearInfo);
    auto own = ZKUserInfo::GetPartyInfo(PartyType::RicePot);
    // TakeOver writes into this party, so it begins as a CopyInstance of the one the player has
    // and not as that one itself. A player with no party of this type begins with
    // GetPartyInitData.
    party_ = own ? CopyInstance(*own) : ZKUserInfo::GetPartyInitData();
    ShowParty();
  }
  // Draws the slots and the power from party_. It has to be called after each change to that
  // party, or the screen would show the old members with the old power.
  void ShowParty() {
    for (auto* slot : Slots{&myPartySlot1, &myPartySlot2, &myPartySlot3, &myPartySlot4, &myPartySlot5})
      (*slot)->MyUnitInit(*party_);
    myPowerText->SetText(Extension::ValueToString(ZKUserInfo::GetPartyBattlePoint(*party_)));
  }
  // A protagonist whom the player lacks is replaced by his own strongest; who else is missing leaves a gap.
  void TakeOver(const RicePotClearParty& other) {
    // Stays null if no unit qualifies, and the loop below then leaves a gap where a protagonist is
    // missing.
    Ref<UnitData> strongest;
    // Only units under the player's own account ID count. The comparison is strict, so the first
    // of equals wins: with powers 900, 1200 and 1200 the second unit is kept.
    for (auto& unit : ZKUserInfo::GetZubListData())
      if (unit->AccountID == ZKUserInfo::GetAccountID() &&
          (!strongest ||
           DataManagerExtension::GetBattlePoint(*unit) > DataManagerExtension::GetBattlePoint(*strongest)))
        strongest = unit;
    // Goes through every place of the party, also those the winner left empty, so no member of the
    // earlier party remains. Only the unit IDs are written; the party's other fields stay as they
    // were.
    for (int number = 1; number <= members.size(); ++number) {
      int wanted = unitIDs.Get(other, number);
      // Ownership is tested first, so a protagonist whom the player has is taken as he is. The
      // strongest steps in only for one who is not owned, and any other missing unit becomes 0.
      bool owned = bool(ZKUserInfo::GetUnitInfo(wanted));
      *members.Find(*party_, number) = owned ? wanted : DataManager::IsZub(wanted) && strongest ? strongest->UnitID : 0;
    }
    ShowParty();
  }
  // Both buttons end here and differ only in bGoPartySet. The party is put to the player as a
  // question, and what follows is up to that popup.
  void Save(bool thenEdit) {
    auto question = New<PBConfirmParty>();
    question->party = party_;
    question->type = PartyType::RicePot;
    question->bGoPartySet = thenEdit;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupConfirmParty, question);
  }
  // Set in Start before it is first drawn. ShowParty and TakeOver dereference it without a test,
  // so it must not be null.
  Ref<Party> party_;
};

}  // namespace
static const Registered<RicePotClearDecInfoScollViewItem> item("RicePotClearDecInfoScollViewItem");
static const Registered<RicePotClearDecInfoScollView> list("RicePotClearDecInfoScollView");
static const RegisteredPopup<PopupRicePotDecInfo> winners(
    "PopupRicePotDecInfo", {.example = Examples::Of<PBRicePotDecInfo>([](auto& arg) {
                              auto winner = New<RicePotClearInfo>();
                              winner->nickName = "Arla";
                              // The party has to be created even for an example, because the row's
                              // Init dereferences it.
                              winner->clearPartyInfo = New<RicePotClearParty>();
                              winner->clearPartyInfo->unitID1 = Examples::Aren;
                              winner->clearPartyInfo->unitID2 = Examples::Mir;
                              arg.clearInfo.push_back(winner);
                            })});
