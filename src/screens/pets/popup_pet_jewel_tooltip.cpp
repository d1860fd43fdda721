// One of the player's pet jewels: what it gives, and to whom.
#include "engine/ui/controls.hpp"
#include "model/popups/common.hpp"
#include "model/popups/pets.hpp"
#include "model/rules/stats.hpp"
#include "state/content_open.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/pets/pets.hpp"
#include "ui/popup/tooltip_panel.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/item_icon.hpp"

using Define::EPOPUP_TYPE;

class PopupPetJewelTooltip final : public TooltipPanel {
 public:
  Link<ZWTMPro> jewelNameTxt{this, "jewelNameTxt"}, statTxt{this, "statTxt"};
  Link<ResourceIconUI> jewelIcon{this, "jewelIcon"};
  Link<Image> backImg{this, "backImg"};
  Link<Image> regionImage{this, "regionImage"}, classImage{this, "classImage"}, unitImage{this, "unitImage"};
  Link<Node> unitIconObj{this, "unitIconObj"};
  Link<Button> petInfoBtn{this, "petInfoBtn"}, closeBtn{this, "closeBtn"};

  void Init(const PBToolTipTouchOff& arg) override {
    jewelItemUID_ = arg.itemUID;
    auto jewel = ZKUserInfo::GetItemInfo(jewelItemUID_);
    auto row = jewel ? DataManager::GetItemInfoScriptData(jewel->ItemType) : nullptr;
    if (!row) return;
    jewelNameTxt->SetText(Managers::String().GetString(row->nameID));
    jewelNameTxt->SetColor(GameTexts::GetNameColor(row->rarity));
    jewelIcon->Init(jewel->ItemType);
    Run(Icons::Show(backImg, Icons::Named("ui/resource/weapon", "weapon_gradebx_{}", std::min(5, int(row->rarity) - 1))));
    ShowStat(jewel->ItemType);
    petInfoBtn->node().SetActive(!Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupPetInfo));
  }

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [] { CloseTooltip(); });
    petInfoBtn->clicked.SubscribeFirst(1, this, [this] {
      if (!ZKUserInfo::EnterContent(Defines::ContentsOpenType::Pet)) return;
      auto pets = New<PBPetInfo>();
      pets->petJewelUID = jewelItemUID_;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPetInfo, pets);
      Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupPetEquipInfo);
      CloseTooltip();
    });
  }

  // The stat may hold only for a region, a class or one unit; some stats tell that in their name.
  void ShowStat(std::int64_t itemType) {
    auto row = Tables().PetJewel.Find(&PetJewelScript::jewelItemType, itemType);
    auto region = ZKUserInfo::GetJewelRegionType(jewelItemUID_);
    auto unitClass = ZKUserInfo::GetJewelClassType(jewelItemUID_);
    int unit = ZKUserInfo::GetJewelLimitedUnitType(jewelItemUID_);
    bool marks = !row || !ExtendedHelper::IsConditionStat(row->AccountStatType), ofRegion = marks && int(region) > 0,
         ofClass = marks && int(unitClass) >= 0, ofUnit = marks && unit > 0;
    regionImage->node().SetActive(ofRegion);
    classImage->node().SetActive(ofClass);
    unitIconObj->SetActive(ofUnit);
    if (ofRegion) Run(Icons::LoadRegionTypeAsync(regionImage, region, "a"));
    if (ofClass) Run(Icons::LoadClassTypeIconAsync(classImage, unitClass, "a"));
    if (ofUnit) Run(Icons::GetBattleSkillIconImage(unitImage, unit, Defines::SkillType::FriendShip, "_b"));
    if (row && ZKUserInfo::GetPetJewelData(jewelItemUID_))
      statTxt->SetText(GameTexts::GetStatTypeString(row->AccountStatType, int(region), int(unitClass), unit),
                       GameTexts::GetStatValueToString(row->AccountStatType, row->AccountStatVal));
  }
  std::int64_t jewelItemUID_ = 0;
};

static const Registered<PopupPetJewelTooltip> registered("PopupPetJewelTooltip");
