// How to come by a material: buy it or make it.
#include "engine/ui/controls.hpp"
#include "model/popups/common.hpp"
#include "ui/items/shortcuts.hpp"
#include "ui/popup/tooltip_panel.hpp"

class PopupItemShortcutTooltip final : public TooltipPanel {
 public:
  // The tooltip's ways out are wired in Init, because each of them needs the item type that only
  // arrives there.
  Link<Button> shopBtn{this, "shopBtn"}, tradeBtn{this, "tradeBtn"}, craftBtn{this, "craftBtn"};

  void Init(const PBToolTipTouchOff& arg) override {
    tradeBtn->node().SetActive(false);
    // Stays visible but answers to a press only when the drop table has an ITEM_CRAFT row for this
    // item type.
    craftBtn->interactable = bool(Tables().ItemDropInfo.Find(&ItemDropInfo::itemType, arg.itemType, [](auto& source) {
      return source.dropType == Define::EItemDropType::ITEM_CRAFT;
    }));
    // The item type is copied into each handler, since arg is only a reference and the press comes
    // later.
    for (auto* button : {&shopBtn, &tradeBtn}) Lead(**button, [itemType = arg.itemType] { AskForShop(itemType); });
    Lead(*craftBtn, [itemType = arg.itemType] { ItemShortcuts::Craft(itemType); });
  }

 private:
  void Lead(Button& button, std::function<void()> go) {
    button.clicked.SubscribeFirst(3, this, [go = std::move(go)] {
      // When this is false neither go nor CloseTooltip runs, so the tooltip stays where it is.
      if (!ItemShortcuts::PrologueCleared()) return;
      go();
      CloseTooltip();
    });
  }
  // Lead closes the tooltip right after the question is asked, so the answer holds the item type
  // alone and nothing of the tooltip.
  static void AskForShop(std::int64_t itemType) {
    constexpr int AskContinue = 12653;
    auto ask = New<PBYesNo>();
    ask->strDesc = Managers::String().GetString(AskContinue);
    ask->subjectYes = [itemType] { ItemShortcuts::Shop(itemType, 0); };
    Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupYesNo, ask);
  }
};

static const Registered<PopupItemShortcutTooltip> registered("PopupItemShortcutTooltip");
