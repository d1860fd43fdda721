// A pet at a glance: its stats, its jewels, and whether a party takes it along.
#include "core/request_guard.hpp"
#include "model/operations.hpp"
#include "model/popups/common.hpp"
#include "model/popups/pets.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/times.hpp"
#include "state/clock.hpp"
#include "state/content_open.hpp"
#include "state/equipment/growth_needs.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/party/parties.hpp"
#include "state/pets/pets.hpp"
#include "tables/sorted.hpp"
#include "ui/items/pet_lines.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/tip_at.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/widgets/item_icon.hpp"

using Define::EPOPUP_TYPE, Defines::ItemRarity;

class PopupPetEquipInfo final : public PopupOf<PBPetEquipInfo> {
 public:
  Link<Image> petImage{this, "petImage"};
  Link<ZWTMPro> nameText{this, "nameText"}, rarityText{this, "rarityText"}, statGroupText{this, "statGroupText"};
  Link<ZWTMPro> affectionLevelText{this, "affectionLevelText"};
  Link<PetStatDescUI> statOrigin{this, "statOrigin"};
  Link<BaseStatDesc> haveStat{this, "haveStat"};  // for everybody who owns the pet
  Link<PetAffectionStat> affectionStateOrigin{this, "affectionStateOrigin"};
  Link<Node> boostTimeParent{this, "boostTimeParent"};
  Link<ZWTMPro> boostTimeTxt{this, "boostTimeTxt"};
  Link<ResourceIconUI> heroIcon{this, "heroIcon"}, legendIcon{this, "legendIcon"};
  Link<Button> heroBtn{this, "heroBtn"}, legendBtn{this, "legendBtn"};
  Link<Node> heroLockObj{this, "heroLockObj"}, legendLockObj{this, "legendLockObj"};
  Link<Button> equipBtn{this, "equipBtn"}, releaseBtn{this, "releaseBtn"}, openBtn{this, "openBtn"};
  Link<Button> closeBtn{this, "closeBtn"}, closeFullBtn{this, "closeFullBtn"};

 private:
  void Start() override {
    for (auto* button : {&closeBtn, &closeFullBtn})
      if (*button) (*button)->clicked.Subscribe(this, [this] { PressBackButton(); });
    if (!arg->itemInfo) return Close();
    petID_ = ExtendedHelper::GetItemType3ID(arg->itemInfo->ItemType);
    pet_ = Tables().PetInfo.Find(&PetInfoScript::petID, petID_);
    owned_ = ZKUserInfo::GetItemInfoByItemType(arg->itemInfo->ItemType);
    if (!pet_) return Close();
    ShowCard();
    ShowStats();
    ShowAffection();
    ShowSocket(ItemRarity::Hero, *heroIcon, *heroBtn, *heroLockObj);
    ShowSocket(ItemRarity::Legend, *legendIcon, *legendBtn, *legendLockObj);
    ShowParty();
    openBtn->clicked.SubscribeFirst(3, this, [this] { OpenPets(); });
    Every(
        1, this,
        [this] {
          if (boostTimeParent->ActiveSelf()) ShowBoost();
        },
        FirstTick::AtOnce);
  }

  void ShowCard() {
    constexpr int NotOwned = 27375;
    auto& row = *arg->itemInfo;
    Run(Icons::LoadResourceIconAsync(petImage, row.ItemType, Icons::Scale::Medium));
    petImage->material = owned_ ? nullptr : Material::Gray();
    auto& strings = Managers::String();
    nameText->SetPlain(strings.GetString(row.nameID) + (owned_ ? "" : strings.GetString(NotOwned)));
    rarityText->SetText(GameTexts::GetEquipItemRarityToString(int(row.rarity), 0));
    statGroupText->SetStringID(GameTexts::GetPetStatTypeStringID(pet_->petStatType));
    affectionLevelText->SetText(owned_ ? owned_->enhance : 0);
    haveStat->Init(pet_->AccountStatType, pet_->AccountStatVal);
  }

  // While it is boosted the pet gives more.
  Ref<PetEquipJewelData> Boost() const {
    auto data = ZKUserInfo::GetPetEquipJewelData(petID_);
    return data && !Extension::IsTimeOver(data->boostTime) ? data : nullptr;
  }
  void ShowStats() {
    bool boosted = bool(Boost());
    boostTimeParent->SetActive(boosted);
    stats_.Clear();
    for (auto& stat : DataManager::GetPetStatList(pet_->statGroup))
      stats_.Add().Init(*stat, arg->itemInfo->rarity, owned_ ? owned_->ItemUID : 0, boosted);
  }
  void ShowBoost() {
    auto boost = Boost();
    if (!boost) return ShowStats();
    auto left = boost->boostTime - ZKUserInfo::GetTime(Define::TimeType::ServerUTC);
    boostTimeTxt->SetText(left.Hours(), left.Minutes(), left.Seconds());
  }
  void ShowAffection() {
    affection_.Clear();
    auto levels = Tables().PetaffectionStat.All(&PetaffectionStatScript::petID, petID_);
    for (auto& level : DataManager::SortedBy(&PetaffectionStatScript::affectionLevel, levels))
      affection_.Add().Init(*level, owned_ ? owned_->enhance : 0);
  }

  // Open from the rarity of its jewels on, if the pet's stats hold one.
  void ShowSocket(ItemRarity rarity, ResourceIconUI& icon, Button& button, Node& lock) {
    auto stats = DataManager::GetPetStatList(pet_->statGroup);
    bool open = arg->itemInfo->rarity >= rarity && std::ranges::any_of(stats, [=](auto& stat) {
                  return stat->statType == Defines::EStatType::OPEN_PET_EQUIP_GEM && stat->rarity == rarity;
                });
    auto jewel = open ? ZKUserInfo::GetItemInfo(ZKUserInfo::GetEquipedJewelSocket(petID_, rarity)) : nullptr;
    lock.SetActive(!open);
    icon.node().SetActive(bool(jewel));
    button.interactable = bool(jewel);
    if (!jewel) return;
    icon.Init(jewel->ItemType);
    button.clicked.SubscribeFirst(0.5, this, [&button, uid = jewel->ItemUID] {
      auto tooltip = New<PBToolTipTouchOff>();
      tooltip->type = Define::ETOOLTIP_TYPE::PopupPetJewelTooltip;
      tooltip->itemUID = uid;
      ShowTipAt(button.node(), tooltip);
    });
  }

  void ShowParty() {
    bool forParty = int(arg->partyType) != -1;
    auto party = forParty ? ZKUserInfo::GetPartyInfo(arg->partyType) : nullptr;
    bool inIt = party && party->PetID == petID_;
    equipBtn->node().SetActive(forParty && owned_ && !inIt);
    releaseBtn->node().SetActive(inIt);
    equipBtn->clicked.Subscribe(this, [this] { Run(Take(petID_)); });
    releaseBtn->clicked.Subscribe(this, [this] { Run(Take(0)); });
  }
  Task<> Take(int pet) {  // 0: none
    auto party = ZKUserInfo::GetPartyInfo(arg->partyType);
    if (!party || party->PetID == pet || (!pet && party->PetID != petID_)) co_return;
    auto changed = CopyInstance(*party);
    changed->PetID = pet;
    co_await asked_.Send(SetPartyReq(changed));
    PressBackButton();
  }

  void OpenPets() {
    if (!ZKUserInfo::EnterContent(Defines::ContentsOpenType::Pet)) return;
    auto pets = New<PBPetInfo>();
    pets->petItemType = arg->itemInfo->ItemType;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPetInfo, pets);
    Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupPetEquipInfo);
  }

  RequestGuard asked_{equipBtn, releaseBtn};
  int petID_ = 0;
  Ref<PetInfoScript> pet_;
  Ref<ItemData> owned_;
  Copies<PetStatDescUI> stats_{statOrigin};
  Copies<PetAffectionStat> affection_{affectionStateOrigin};
};

static const RegisteredPopup<PopupPetEquipInfo> registered("PopupPetEquipInfo", {
    .example = Examples::Of<PBPetEquipInfo>([](auto& arg) { arg.itemInfo = DataManager::GetItemInfoScriptData(Examples::Otter); })});
