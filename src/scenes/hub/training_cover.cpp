// Covers the fight while it begins anew, and tells why: a defeat, another party, or the boss.
#include "scenes/battle/afk_training_rules.hpp"
#include "ui/text/multilanguege_img_helper.hpp"

// A restart picks the picture by its cause and fades it in; the end of the restart fades it out.
class AFKTrainingDieCover final : public Component {
 public:
  Link<Image> cover{this, "cover"};
  Link<MultilanguegeImgHelper> multiLanguageHelper{this, "multiLanguageHelper"};

 private:
  void Start() override {
    cover->color = cover->color->WithAlpha(0);
    cover->touchable = false;
    AFKTrainingBattleInfo::OnRestartPlay.Subscribe(this, [this](Define::AFK_COVER_TYPE why) {
      multiLanguageHelper->textureIconFileName = fmt::format("afk_refresh_cover_{}", int(why));
      multiLanguageHelper->UpdateImage();
      Turn(true);
    });
    // touchable also tells whether the cover is up, so an end without a beginning starts no fade.
    AFKTrainingBattleInfo::OnRestartEnd.Subscribe(this, [this] { if (cover->touchable) Turn(false); });
  }
  void Turn(bool on) {
    constexpr float FadeSeconds = 0.5f;
    // Touches are caught from the start of the fade-in and let through from the start of the
    // fade-out.
    cover->touchable = on;
    Tween::Kill(*cover);
    Tweens::Fade(*cover, on, FadeSeconds);
  }
};

static const Registered<AFKTrainingDieCover> registered("AFKTrainingDieCover");
