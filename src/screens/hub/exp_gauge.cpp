// The player's name and account level, and how far he is to the next one. They make way for cutscenes.
#include "battle/scene.hpp"
#include "state/units/level_curves.hpp"
#include "state/user_info.hpp"
#include "ui/text/zw_tmpro.hpp"

class IngameExpGaugeUI final : public Component {
 public:
  Link<ZWTMPro> levelText{this, "levelText"}, expText{this, "expText"};
  Link<RectTransform> currentExpPercent{this, "currentExpPercent"}, barBack{this, "barBack"};
  Link<Node> levelObj{this, "levelObj"};

 private:
  void Start() override {
    // Looks ten times a second, the first time at once. Without a scene or a director, level and
    // bar keep the visibility they had.
    Every(0.1, this, [this] {
      auto scene = CurrentScene<IGameData>();
      auto* director = scene ? scene->GetDirector() : nullptr;
      if (!director) return;
      levelObj->SetActive(!director->IsPlaying());
      barBack->node().SetActive(!director->IsPlaying());
    }, FirstTick::AtOnce);
    // Until the progress has been loaded the experience counts as 0.
    WatchPolled(
        this, [] { return ZKUserInfo::my.gameProgressInfo ? ZKUserInfo::my.gameProgressInfo->unitLevelExp : 0; },
        [this](std::int64_t exp) { UpdateLevel(exp); });
  }
  // Level and share both come from the same total, so they can't disagree.
  void UpdateLevel(std::int64_t exp) {
    constexpr float GrowSeconds = 0.3f;
    levelText->SetText(DataManager::GetUserLevel(exp));
    float share = DataManagerExtension::GetCurrentExpPer(exp);
    // The share is a percentage: 45 on a back 200 wide gives 200 * 45 * 0.01 = 90. A negative
    // share is drawn as an empty bar, though the text below shows it unchanged.
    Tweens::Size(*currentExpPercent,
                 {std::max(0.f, share) * barBack->Width() * 0.01f, currentExpPercent->SizeDelta().y}, GrowSeconds);
    expText->SetText(Format("{0:N2}", double(share)));
  }
};

static const Registered<IngameExpGaugeUI> registered("IngameExpGaugeUI");
