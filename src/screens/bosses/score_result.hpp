#pragma once
// After a fight for a score: who fought, the record to beat, and the score, which counts up and changes its
// colour once it passes that. Then what the day's best newly earns, and back to the lobby.
#include "screens/bosses/boss_result.hpp"
#include "ui/widgets/score_animation.hpp"

class ScoreResult : public FoughtParty {
 public:
  Link<ZWTMPro> bestScore{this, "bestScore"};
  Link<ScoreAnimationUI> curScore{this, "curScore"};
  Link<Node> bestScoreEffectObj{this, "bestScoreEffectObj"}, newRecordObj{this, "newRecordObj"};  // beside the best one
  Link<Button> closeBtn{this, "closeBtn"};
  Link<Node> lockObj{this, "lockObj"};  // as long as it shows what there is to see
  Setting<Color> newColor{this, "newColor", Color{1, 0.84f, 0.35f, 1}};
  Setting<float> leftMove{this, "leftMove", 0.5f};

  void PressBackButton() override;

 protected:
  struct Outcome {
    Defines::PartyType party{};
    std::int64_t score = 0, toBeat = 0;
    std::optional<std::int64_t> best;  // told as such; none: the one to beat
    std::optional<std::int64_t> from;  // where it begins to count
  };
  Task<> Show(Outcome run);  // ends when the rewards may be shown
  void Finish();             // the score stands
  virtual void Leave() = 0;
  Task<> BackTo(Define::EPOPUP_TYPE lobby, Ref<PopupArg> arg);

 private:
  std::int64_t score_ = 0;
};
