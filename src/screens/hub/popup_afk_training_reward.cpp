// What the party had earned, as the player takes it.
#include "model/lists.hpp"
#include "model/popups/hub.hpp"
#include "state/units/level_curves.hpp"
#include "ui/rewards/reward_show.hpp"

class PopupAFKTrainingGetReward final : public RewardShow<PBAfkTrainingGetReward> {
 public:
  Link<ZWTMPro> timeText{this, "timeText"}, expText{this, "expText"};
  Link<CanvasGroup> expTextObjcg{this, "expTextObjcg"};
  Link<Button> OkBtn{this, "OkBtn"};

 private:
  void Start() override {
    OkBtn->clicked.Subscribe(this, [this] { Close(); });
    timeText->SetText(arg->time / 60);
    // Each list numbers its own rewards from zero. The counter goes up inside the AddReward call,
    // so an entry that is skipped leaves no gap.
    int changed = 0, given = 0;
    for (auto& change : arg->resourceList)
      if (change && change->changeData && change->changeData->ItemCount != 0 &&
          change->changeData->ItemType != UnitExpItem)
        AddReward(*change->changeData, changed++, -1);
    for (auto& item : arg->resourceItemDataList) if (item->ItemType != UnitExpItem) AddReward(*item, given++, -1);
    // Unit experience is kept out of both lists above because it has this text of its own, which
    // stays hidden when nothing was gained.
    auto gained = SumOf(&GameProgressInfo::unitLevelExp, arg->gameProgressInfo);
    expTextObjcg->node().SetActive(gained > 0);
    // The gain is measured from the level and experience before the reward, and shown with two
    // decimals, so 12.5 reads 12.50.
    expText->SetText(Format("{0:N2}", DataManagerExtension::GetExpPercent(gained, arg->prevLevel, arg->prevEXP)));
    if (gained > 0) Tweens::FadeIn(expTextObjcg->node(), 0.3f).SetEase(Ease::OutQuart).SetDelay(0.2f);
    Run(Show());
  }
};

static const RegisteredPopup<PopupAFKTrainingGetReward> registered("PopupAFKTrainingReward");
