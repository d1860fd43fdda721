/*
 * Builds two lists of a unit's voice lines: album rows that open at a friendship grade, and
 * celebration rows that open by purchase. Init on either list hands its table rows to the shared
 * Fill, which makes one item for each row and wires its tap; CheckGetNewVoice works on the items
 * made there, so it has to come after Init. Buying runs through a confirmation popup that sends
 * the request. No result is handed back to the list: it hears of the purchase through
 * ZKUserInfo::my.OnChangeResult and refreshes its items in place.
 */
#include "screens/units/friendship_voices.hpp"

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/sound_manager.hpp"
#include "engine/tween.hpp"
#include "model/popups/units.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/pref_flag.hpp"
#include "state/units/partners.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"
#include "state/units/voices.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/reward_cell.hpp"

using Define::EPOPUP_TYPE;

static const Registered<FriendShipVoiceItem> voice("FriendShipVoiceItem");
static const Registered<FriendShipVoiceUI> voices("FriendShipVoiceUI");
static const Registered<FriendShipCelebrationVoiceItem> celebration("FriendShipCelebrationVoiceItem");
static const Registered<FriendShipCelebrationVoiceUI> celebrations("FriendShipCelebrationVoiceUI");

// Takes both strings by value, so the coroutine keeps its own copies while the clip loads, even if
// the item is given another row meanwhile. The clip name comes without its extension, and a load
// that yields nothing plays nothing.
Task<> VoiceItem::PlaySound(std::string bundle, std::string clip) {
  if (auto sound = co_await Managers::Resource().LoadAudioClipAsync(bundle, clip + ".wav"))
    Managers::Sound().Play(sound, Define::Sound::Voice, true);
}

// With the friendship ---------------------------------------------------------------------------

void FriendShipVoiceItem::Init(const Ref<FriendshipAlbumScript>& row) {
  Info = row;
  auto unit = ZKUserInfo::GetUnitInfo(row->friendshipUnit);
  for (auto* text : {&lockText, &lockAniText}) (*text)->SetText(row->requireFriendshipGrade);
  lockAniObj->SetActive(false);
  // A unit that isn't found leaves the line locked. With a required grade of 3, a unit at grade 3
  // opens it and one at grade 2 doesn't.
  Show(row->voiceTitle, row->voiceDesc, unit && unit->friendshipGrade >= row->requireFriendshipGrade,
       "player/unit/" + row->friendshipUnitPrefabName.str() + "/Voice/Album", row->voiceName.str());
}
// Expects lockAniObj to be switched on already, as CheckGetNewVoice does. The cover stays through
// the pause and the punch, and goes only once the particles have been started.
Task<> FriendShipVoiceItem::LockVoiceOpenAni() {
  co_await Seconds(0.5);
  co_await Tween::PunchScale(*lockAniImage, {0.1f, 0.1f, 0.1f}, 0.5f, 2, 0.5f).Ended();
  if (openSound.value) Managers::Sound().Play(openSound, Define::Sound::Effect);
  particleList->SetActive(true);
  lockAniObj->SetActive(false);
}

void FriendShipVoiceUI::Init(int unitID) {
  std::vector<Ref<FriendshipAlbumScript>> rows;
  // The clip to play and the key of the seen flag are both made from voiceName, so a row without
  // one can't become an item.
  for (auto& row : DataManager::GetFriendShipAlbumInfoByUnitID(unitID))
    if (!row->voiceName.str().empty()) rows.push_back(row);
  Fill(rows);
}
// Covers go over all the fresh lines at once, then Announce lifts them one by one. The flag is
// kept under the voice name and is set there, not here, so a line whose turn never came is still
// fresh next time.
void FriendShipVoiceUI::CheckGetNewVoice() {
  std::vector<Handle<FriendShipVoiceItem>> fresh;
  for (auto& item : items_)
    if (item->IsOpen() && !PrefFlag(item->Key())) {
      item->lockAniObj->SetActive(true);
      fresh.push_back(item);
    }
  if (!fresh.empty()) Run(Announce(std::move(fresh)));
}
// The animations run on the items and aren't awaited, so they overlap: three fresh lines start at
// about 0.5, 1.0 and 1.5 seconds. Handles are needed because Fill may clear the items during a
// pause.
Task<> FriendShipVoiceUI::Announce(std::vector<Handle<FriendShipVoiceItem>> fresh) {
  for (auto& item : fresh) {
    co_await Seconds(0.5);
    if (!item) co_return;  // another friend is shown
    PrefFlag(item->Key()) = true;
    item->Run(item->LockVoiceOpenAni());
  }
}

// Bought ----------------------------------------------------------------------------------------

namespace {

// The line with order 1 counts as bought without any purchase. Owning the unit isn't tested here;
// Refresh does that itself.
bool IsBought(const UnitCelebrationVoiceListScript& voice) {
  return voice.order == 1 || ZKUserInfo::GetUnitCelebrationVoice(voice.celebrationVoiceID);
}

class PopupCelebrationVoiceConfirm final : public PopupOf<PBCelebrationVoiceConfirm> {
 public:
  Link<ResourceRewardUI> resourceUI{this, "resourceUI"};
  Link<ZWTMPro> descText{this, "descText"};  // what it costs
  Link<Button> purchaseBtn{this, "purchaseBtn"}, closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
    purchaseBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(Buy()); });
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { ShowPrice(); });
    ShowPrice();
  }
  void ShowPrice() {                             // in its own things, or in diamonds for who has too few
    auto voice = Tables().UnitCelebrationVoiceList.Find(&UnitCelebrationVoiceListScript::celebrationVoiceID,
                                                        arg->voiceID);
    // Switched off first, so that each early return below leaves the button unusable: no such
    // voice, already bought, or no row for the item.
    purchaseBtn->interactable = false;
    if (!voice || IsBought(*voice)) return;
    // For a price of 10 pieces or 300 diamonds, a player with 10 pieces sees the pieces and 10,
    // one with 9 sees TotalCash and 300.
    bool own = ZKUserInfo::CompareResourceValue(voice->buyItemType, voice->buyItemCost);
    auto item = own ? voice->buyItemType : Extension::ToID(Defines::ItemCashType::TotalCash);
    std::int64_t count = own ? voice->buyItemCost : voice->buyDiamondCostValue;
    auto row = DataManager::GetItemInfoScriptData(item);
    if (!row) return;
    purchaseBtn->interactable = true;
    resourceUI->Init(item, count);
    descText->SetText(Managers::String().GetString(row->nameID), Extension::ValueToString(count));
  }
  // Sends only the voice ID, not which of the two prices was on show. After any answer but S_OK
  // the popup stays open.
  Task<> Buy() {
    constexpr int Bought = 77841;
    if (co_await asked_.Send(BuyUnitCelebrationVoiceReq(arg->voiceID)) != Errors::S_OK) co_return;
    ShowPush(Bought);
    Close();
  }
  // Built from purchaseBtn, so it must stay declared below that link.
  RequestGuard asked_{purchaseBtn};
};
const RegisteredPopup<PopupCelebrationVoiceConfirm> purchase(
    "PopupCelebrationVoiceConfirm",
    {.window = true, .example = Examples::Of<PBCelebrationVoiceConfirm>([](auto& arg) { arg.voiceID = 1012; })});

}  // namespace

void FriendShipCelebrationVoiceItem::Start() {
  openButton->clicked.SubscribeFirst(0.5, this, [this] {
    auto arg = New<PBCelebrationVoiceConfirm>();
    arg->voiceID = Info->celebrationVoiceID;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupCelebrationVoiceConfirm, arg);
  });
}
void FriendShipCelebrationVoiceItem::Init(const Ref<UnitCelebrationVoiceListScript>& row) {
  Info = row;
  auto unit = DataManager::GetUnitInfo(row->unitID);
  // Shown as closed at first; Refresh works out the real state right after.
  Show(row->title, row->desc, false, unit ? "player/unit/" + unit->prefabName.str() + "/Voice/Etc" : "",
       row->filename.str());
  Refresh();
}
// Without the unit the line is locked and can't be bought; with it, the buy button shows until the
// line is bought. The red dot looks only at the item price, never at diamonds. Words and folding
// are left alone, so an unfolded line stays so.
void FriendShipCelebrationVoiceItem::Refresh() {
  bool owned = ZKUserInfo::CheckOwnUnit(Info->unitID), open = owned && IsBought(*Info);
  SetOpen(open);
  openButton->node().SetActive(owned && !open);
  reddotObj->SetActive(owned && !open && ZKUserInfo::CompareResourceValue(Info->buyItemType, Info->buyItemCost));
}

void FriendShipCelebrationVoiceUI::Start() {
  ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] {
    for (auto& item : items_) item->Refresh();
  });
}
void FriendShipCelebrationVoiceUI::Init(int unitID) { Fill(DataManager::GetUnitCelebrationVoiceListsByUnit(unitID)); }
