// One of the player's pet jewels: what it gives, and to whom.
#include "engine/ui/controls.hpp"
#include "model/popups/common.hpp"
#include "model/popups/pets.hpp"
#include "state/content_open.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "ui/pets/jewel_face.hpp"
#include "ui/popup/tooltip_panel.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/item_icon.hpp"

using Define::EPOPUP_TYPE;

// Init fills the tooltip from the item's UID, while Start wires the buttons. The UID is kept as a
// field so that the button to the pets screen can pass on the jewel now shown.
class PopupPetJewelTooltip final : public TooltipPanel {
 public:
  Link<ZWTMPro> jewelNameTxt{this, "jewelNameTxt"};
  Link<ResourceIconUI> jewelIcon{this, "jewelIcon"};
  Link<Image> backImg{this, "backImg"};
  JewelFace face{this};
  Link<Button> petInfoBtn{this, "petInfoBtn"}, closeBtn{this, "closeBtn"};

  void Init(const PBToolTipTouchOff& arg) override {
    jewelItemUID_ = arg.itemUID;
    auto jewel = ZKUserInfo::GetItemInfo(jewelItemUID_);
    auto row = jewel ? DataManager::GetItemInfoScriptData(jewel->ItemType) : nullptr;
    // A UID that the player doesn't hold, or an item without a row, leaves the rest unfilled.
    if (!row) return;
    jewelNameTxt->SetText(Managers::String().GetString(row->nameID));
    jewelNameTxt->SetColor(GameTexts::GetNameColor(row->rarity));
    jewelIcon->Init(jewel->ItemType);
    // The frame number is the rarity less one, at most 5: rarity 3 takes weapon_gradebx_2, and 7
    // would take weapon_gradebx_5.
    Run(Icons::Show(backImg,
                    Icons::Named("ui/resource/weapon", "weapon_gradebx_{}", std::min(5, int(row->rarity) - 1))));
    face.Show(*jewel);
    // The button leads to the pets screen, so it is hidden while that is already open.
    petInfoBtn->node().SetActive(!Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupPetInfo));
  }

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [] { CloseTooltip(); });
    petInfoBtn->clicked.SubscribeFirst(1, this, [this] {
      // If the pets aren't open to the player yet, the tooltip stays.
      if (!ZKUserInfo::EnterContent(Defines::ContentsOpenType::Pet)) return;
      auto pets = New<PBPetInfo>();
      pets->petJewelUID = jewelItemUID_;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPetInfo, pets);
      Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupPetEquipInfo);
      CloseTooltip();
    });
  }

  std::int64_t jewelItemUID_ = 0;
};

static const Registered<PopupPetJewelTooltip> registered("PopupPetJewelTooltip");
