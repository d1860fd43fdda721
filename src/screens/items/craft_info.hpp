#pragma once
// The recipe that was chosen: what it makes, what that takes, how often, and the button that makes it.
#include "core/request_guard.hpp"
#include "screens/items/craft_materials.hpp"
#include "state/items/level_plan.hpp"
#include "ui/items/craft_unit.hpp"
#include "ui/items/stat_desc_basic_ui.hpp"
#include "ui/widgets/count_picker.hpp"
#include "ui/widgets/unit_info_scroll_view.hpp"

class ItemCraftInfoUI final : public Component {
 public:
  Link<Node> emptyObj{this, "emptyObj"}, craftInfoOBj{this, "craftInfoOBj"};
  Link<ZWTMPro> titleText{this, "titleText"}, rarityText{this, "rarityText"};
  Link<ResourceIconUI> craftIcon{this, "craftIcon"};
  Link<StatDescBasicUI> statUI{this, "statUI"};
  Link<EquipItemForgeOptionUI> forgeOptionUI{this, "forgeOptionUI"};  // of the thing that it uses up

  // The unit that the made thing will strengthen
  Link<CraftUnitStatSelectUI> unitSelectUI{this, "unitSelectUI"};
  Link<Button> unitSelectBtn{this, "unitSelectBtn"}, unitScrollBackBtn{this, "unitScrollBackBtn"};
  Link<Node> unitListObj{this, "unitListObj"}, unitScrollNoneObj{this, "unitScrollNoneObj"};
  Link<UnitInfoScrollView> unitScrollView{this, "unitScrollView"};

  Link<ZWTMPro> forgeHelpText{this, "forgeHelpText"};
  Link<ItemCraftMaterialScrollView> materialScrollView{this, "materialScrollView"};
  Link<Button> transmissionMaterialBtn{this, "transmissionMaterialBtn"};  // all its costs
  Link<ZWTMPro> failNotice{this, "failNotice"};                           // it may go wrong
  Link<Node> textBoxObj{this, "textBoxObj"};                              // or turn out very well
  Link<Node> transmissionTextBoxObj{this, "transmissionTextBoxObj"};
  Link<Node> countInfoObj{this, "countInfoObj"};
  CountPicker count{this, "itemCountSlider", "upBtn", "downBtn"};
  Link<Button> maxBtn{this, "maxBtn"}, craftBtn{this, "craftBtn"};
  Link<ZWTMPro> countText{this, "countText"};

  Event<const List<Ref<ItemCraftResult>>&> OnCrafted;

  void Init(const Ref<ItemCraftScript>& recipe);  // none: asks for one
  void OpenTutorialTooltip();                     // of the second material, as the tutorial wants it

 private:
  void Start() override;
  void WireUnits();
  void ShowThing();
  void UpdateStat();

  std::optional<StepCost> Cost() const;  // of one; none while its piece of equipment is missing
  int Possible() const;
  void Recount(int wanted);
  void UpdateMaterialsSoon();
  Task<> UpdateMaterialsLater(int turn);
  void UpdateMaterials();

  void SetUnitList();
  bool UnitFits();  // else it has asked
  void Craft();
  void MakeSeveral();
  template <class Packet>
  Task<> Make(Request<Packet> request);

  Ref<ItemCraftScript> recipe_;
  std::int64_t chosenUID_ = 0;
  int updates_ = 0;
  RequestGuard asked_{craftBtn};
};
