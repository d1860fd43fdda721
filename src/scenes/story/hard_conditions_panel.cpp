// Over a stage of the hard story: what earns its stars, and how it stands with that. A tap lets the party go on by
// itself, or no longer.
#include "battle/hud/sides.hpp"
#include "core/zelv_setting.hpp"
#include "model/popups/story.hpp"
#include "scenes/story/hard_story_rules.hpp"
#include "state/story/chapters.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/text/zw_tmpro.hpp"

namespace {

// Takes its rules from the scene when loading is complete, fills in the fixed texts once, then
// asks the rules on every frame how each condition stands. It holds no progress of its own.
class HardStoryMissionConditionUI final : public Component {
 public:
  Link<Node> autoBtn{this, "autoBtn"};                       // seen while the party goes on by itself
  Link<Button> storyMoveBtn{this, "storyMoveBtn"};           // to the stories
  Link<ZWTMPro> titleText{this, "titleText"};
  Link<ZWTMPro> condition1Title{this, "condition1Title"}, condition1Desc{this, "condition1Desc"};
  Link<ZWTMPro> condition2Title{this, "condition2Title"}, condition2Desc{this, "condition2Desc"};
  Link<ZWTMPro> condition3Title{this, "condition3Title"}, condition3Desc{this, "condition3Desc"};
  // Lit as long as the condition beside it holds
  Link<Node> missionIcon1{this, "missionIcon1"}, missionIcon2{this, "missionIcon2"}, missionIcon3{this, "missionIcon3"};

 private:
  // Holds references to the links above, so that the loops can treat the three rows alike without
  // binding anything twice.
  struct Line {
    Link<ZWTMPro>&title, &progress;
    Link<Node>& holds;
  };
  Line lines_[3]{{condition1Title, condition1Desc, missionIcon1},
                 {condition2Title, condition2Desc, missionIcon2},
                 {condition3Title, condition3Desc, missionIcon3}};

  void Start() override {
    auto scene = CurrentScene<IGameData>();
    // The rules are made during loading, so reading BattleInfo here in Start would be too early.
    if (scene) scene->OnLoadingComplete.Subscribe(this, [this, scene](bool) { Init(*scene); });
  }
  void Init(IGameData& scene) {
    rules_ = dynamic_cast<HardStoryDungeonBattleInfo*>(scene.BattleInfo.get());
    // Under other rules the cast gives null and the panel hides itself. The null test must stay
    // first, because Conditions reads through rules_.
    if (!rules_ || Conditions().empty()) return node().SetActive(false);
    // The conditions all belong to one stage, so the first is enough to find it; the test above
    // ensures that there is one.
    auto stage = DataManager::GetStoryHardStageInfo(Conditions()[0]->Chapter, Conditions()[0]->Stage);
    if (stage) titleText->SetStringID(stage->title);
    storyMoveBtn->clicked.SubscribeFirst(0.5, this, [stage] {
      auto place = New<PBScenarioUI>();
      // Without a stage row the popup still opens, only with no chapter or stage chosen.
      if (stage) place->chapter = stage->Chapter, place->stage = stage->Stage;
      Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupScenarioUI, place);
    });
    if (auto* button = node().Get<Button>())
      button->clicked.Subscribe(this, [this] { ToggleAuto(rules_ ? rules_->GetLocalPlayer() : nullptr); });
    for (std::size_t i = 0; i < std::size(lines_); ++i) {
      // With two conditions the third row loses its title, progress and icon. Conditions beyond
      // the third get no row, though the rules still count them for the stars.
      bool used = i < Conditions().size();
      for (auto* part : {&lines_[i].title->node(), &lines_[i].progress->node(), lines_[i].holds.get()})
        part->SetActive(used);
      if (used) lines_[i].title->SetPlain(GameTexts::GetTitleString(*Conditions()[i]));
    }
    EachFrame(this, [this] { Show(); });
  }
  // Call it only while rules_ is set; it returns the rules' own list, not a copy.
  const List<Ref<HardStoryClearConditionScript>>& Conditions() const {
    return rules_->GetHardStoryClearConditionScript();
  }

  void Show() {
    if (!rules_) return;
    auto* side = rules_->GetLocalPlayer();
    autoBtn->SetActive(side && side->autoData.isAutoMoveAndUltimateSkill);
    auto& colors = ZelvSetting::Instance();
    for (std::size_t i = 0; i < std::min(std::size(lines_), Conditions().size()); ++i) {
      auto& [title, progress, holds] = lines_[i];
      auto [current, target] = rules_->GetClearCondition(*Conditions()[i]);
      // Whether a condition is met can't be read from the two numbers alone: 2 of 3 meets a limit
      // on the party's size but not a demand for at least 3. The rules decide by the condition's
      // type.
      bool met = rules_->IsClearCondition(*Conditions()[i]);
      holds->SetActive(met);
      progress->SetText(current, target);
      for (auto* text : {&title, &progress}) (*text)->SetColor(met ? colors.CREAM : colors.GRAY);
    }
  }

  Handle<HardStoryDungeonBattleInfo> rules_;
};

const Registered<HardStoryMissionConditionUI> registered("HardStoryMissionConditionUI");

}  // namespace
