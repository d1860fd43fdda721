// Which units of a party may transform. A switch counts at once in the battle that runs, and for later ones.
#include "battle/rules.hpp"
#include "battle/scene.hpp"
#include "battle/side.hpp"
#include "model/popups/units.hpp"
#include "model/results.hpp"
#include "model/rules/parties.hpp"
#include "state/party/parties.hpp"
#include "state/party/transformations.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/skill_icon.hpp"

class PopupMetamorphosisInfo final : public PopupOf<PBMetamorphosisDataInfo> {
 public:
  Link<SkillIconUI> skillIcon{this, "skillIcon"};  // copied for each unit
  Link<Button> CancelBtn{this, "CancelBtn"};

 private:
  void Start() override {
    CancelBtn->clicked.Subscribe(this, [this] { Close(); });
    chosen_ = ZKUserInfo::GetMetamorphosisData(arg->partyType);
    icons_.Clear();
    if (auto* side = Side()) {
      for (auto [slot, unitID] : side->GetIngamePartyData())
        Offer(slot, unitID, side->CheckOffMetamorphosisSkill(slot));
    } else if (auto party = ZKUserInfo::GetPartyInfo(arg->partyType)) {
      for (auto [slot, unitID] : ExtendedHelper::GetPartyUnitList(*party))
        Offer(slot, unitID, ZKUserInfo::GetMetamorphosisDataByUnit(arg->partyType, unitID));
    }
  }
  void Offer(int slot, int unitID, bool off) {
    auto& icon = icons_.Add();
    icon.Init(unitID);
    if (!icon.onoffToggle) return;
    icon.onoffToggle->isOn.SetSilently(!off);
    icon.onoffToggle->isOn.Changed().Subscribe(this, [this, slot](bool on) {
      Set(*chosen_, slot, !on);
      if (auto* side = Side()) side->SetMetamorphosisOff(slot, !on);
      changed_ = true;
    });
  }
  void OnDestroy() override {                // the fight may also go on in a new scene, which takes this along
    if (changed_) ZKUserInfo::SetMetamorphosisData(chosen_);
  }
  static DungeonPlayerInfo* Side() {  // the player's own in a battle
    auto scene = CurrentScene<IGameData>();
    return scene && scene->BattleInfo ? scene->BattleInfo->GetLocalPlayer() : nullptr;
  }

  Ref<MetamorphosisData> chosen_;
  Copies<SkillIconUI> icons_{skillIcon};
  bool changed_ = false;
};

static const RegisteredPopup<PopupMetamorphosisInfo> registered("PopupMetamorphosisInfo", {.stopsGame = false});
