/*
 * Shows a relic's card in two settings: a tooltip that only informs, and a question whether that
 * relic may give way to another. Both fill a RelicCard from an item type, the tooltip in Init and
 * the question in Start from its argument. The question only notes a yes when it is pressed and
 * passes it on while the popup closes.
 */
#include "engine/ui/controls.hpp"
#include "model/popups/common.hpp"
#include "model/popups/house.hpp"
#include "ui/items/relic_card.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/tooltip_panel.hpp"

class PopupRelicTooltip final : public TooltipPanel {
 public:
  RelicCard card{this};
  Link<Button> closeBtn{this, "closeBtn"};
  void Init(const PBToolTipTouchOff& arg) override { card.Show(arg.itemType); }

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [] { CloseTooltip(); });
  }
};

// Shows the relic that would have to go, and asks whether another one may take its place.
class PopupAgitRelicChangeUI final : public PopupOf<PBAgitRelicChangeUI> {
 public:
  RelicCard card{this};
  Link<Button> OkBtn{this, "OkBtn"}, cancelBtn{this, "cancelBtn"};

 private:
  void Start() override {
    cancelBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    OkBtn->clicked.Subscribe(this, [this] {
      // Must be set before Close, since OnClosePopup reads it. The cancel button leaves it false,
      // and subjectYes is then not called.
      clickYes_ = true;
      Close();
    });
    card.Show(arg->relicItemType);
  }
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    if (clickYes_ && arg->subjectYes) arg->subjectYes();
  }
  bool clickYes_ = false;
};

static const Registered<PopupRelicTooltip> tooltip("PopupRelicTooltip");
static const RegisteredPopup<PopupAgitRelicChangeUI> change("PopupAgitRelicChangeUI", {
    .example = Examples::Of<PBAgitRelicChangeUI>([](auto& arg) { arg.relicItemType = Examples::Relic; })});
