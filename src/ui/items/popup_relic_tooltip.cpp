// A relic: its own stat, and the one of its set.
#include "core/zelv_setting.hpp"
#include "engine/ui/controls.hpp"
#include "tables/queries/items.hpp"
#include "ui/popup/tooltip_panel.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/item_icon.hpp"

// Shows a relic's name and icon, its own stat and the stat of its set. Init looks up the item and
// leaves the two stat parts to ShowStat and ShowSet, which hide their texts when there is nothing
// to show.
class PopupRelicTooltip final : public TooltipPanel {
 public:
  Link<ZWTMPro> relicName{this, "relicName"}, statTypeText{this, "statTypeText"};
  Link<RelicIcon> relicIcon{this, "relicIcon"};
  Link<ZWTMPro> setNameText{this, "setNameText"};
  Link<ZWTMPro> setStatNameText{this, "setStatNameText"}, setStatValueText{this, "setStatValueText"};
  Link<Button> closeBtn{this, "closeBtn"};

  void Init(const PBToolTipTouchOff& arg) override {
    auto row = DataManager::GetItemInfoScriptData(arg.itemType);
    // An unknown item ends here, before any text, icon or stat is touched.
    if (!row) return;
    relicName->SetStringID(row->nameID, GameTexts::GetNameColor(row->rarity));
    relicIcon->Init(arg.itemType, true, Define::AgitRelicResult::None);
    ShowStat(arg.itemType);
    ShowSet(*row);
  }

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [] { CloseTooltip(); });
  }
  void ShowStat(std::int64_t itemType) {
    auto row = Tables().AgitRelicStat.Find(&AgitRelicStatScript::relicID, itemType);
    // The line is hidden both for a relic without a stat row and for a passive stat. The text is
    // still filled for a passive one, but stays out of sight.
    statTypeText->node().SetActive(row && row->statType != Defines::EStatType::PASSIVE);
    if (row) statTypeText->SetText(GameTexts::GetStatTypeString(row->statType), GameTexts::GetStatValueToString(row->statType, row->statVal));
  }
  void ShowSet(const ItemInfoScript& relic) {
    // The row must match both set and rarity, so relics of one set can show different values by
    // their rarity.
    auto row = Tables().RelicSetStat.Find([&](auto& set) { return set.setID == relic.setID && set.rarity == relic.rarity; });
    // A set number of 0 or less means no set, whatever the table holds.
    bool shown = relic.setID > 0 && row;
    for (auto* text : {&setNameText, &setStatNameText, &setStatValueText}) (*text)->node().SetActive(shown);
    // Besides skipping needless work, this guards the lines below, which read the row and would
    // fail on a null one.
    if (!shown) return;
    setNameText->SetStringID(row->setName, GameTexts::GetRelicSetColor(relic.setID));
    setStatNameText->SetText(GameTexts::GetStatTypeString(row->statType));
    setStatValueText->SetText(GameTexts::GetStatValueToString(row->statType, row->value));
  }
};

static const Registered<PopupRelicTooltip> registered("PopupRelicTooltip");
