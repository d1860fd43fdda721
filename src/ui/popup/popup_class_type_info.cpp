// What the units of a class are good at.
#include "model/popups/common.hpp"
#include "state/icons.hpp"
#include "ui/popup/tooltip_panel.hpp"
#include "ui/text/game_texts.hpp"

class PopupClassTypeInfo final : public TooltipPanel {
 public:
  Link<Label> textTitle{this, "textTitle"}, textDesc{this, "textDesc"};
  Link<Image> icon{this, "icon"};

  void Init(const PBToolTipTouchOff& arg) override {
    constexpr int Descriptions = 14344;
    textTitle->text = GameTexts::GetUnitClassString(arg.classType);
    // The text ids follow the numbers of the enum: a class with the value 2 reads 14346.
    // Renumbering the enum would mix up the descriptions.
    textDesc->text = Managers::String().GetString(Descriptions + int(arg.classType));
    // The icon is found by the enumerator's name, so renaming one changes which image is asked
    // for.
    Run(Icons::Show(icon, Icons::Named("ui/scene/typeicon", "typeicon_position_ss_{}", EnumName(arg.classType))));
  }
};

static const Registered<PopupClassTypeInfo> registered("PopupClassTypeInfo");
