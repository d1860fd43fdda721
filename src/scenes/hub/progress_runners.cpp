// What moves along the bar of a fight in stages or waves: a marker that stands where the party is, and a runner that
// trots up to it again and again. Each is a picture that changes ten times a second.
#include "battle/mode_faces.hpp"
#include "scenes/battle/afk_training_rules.hpp"

class ProgressPicture : public Component {
 public:
  Link<Image> image{this, "image"};
  Setting<std::vector<Ref<Sprite>>> animations{this, "animations"};
  Setting<float> speed{this, "speed", 5};                    // units in a second

 protected:
  void Start() override {
    auto scene = CurrentScene<IGameData>();
    if (!scene) return;
    scene->OnLoadingComplete.Subscribe(this, [=, this](bool) {
      training_ = dynamic_cast<AFKTrainingBattleInfo*>(scene->BattleInfo.get());
      waves_ = scene->BattleInfo.get();
      Every(Step, this, [this] { Move(); }, FirstTick::AtOnce);
    });
  }
  static constexpr float Step = 0.1f;
  virtual void Move() { ShowNext(); }
  void ShowNext() {
    auto& pictures = animations.value;
    if (pictures.empty()) return;
    image->sprite = pictures[index_++ % pictures.size()];
    image->SetNativeSize();
  }
  float Reached() const {                                    // in units along the bar
    float share = training_ ? float(training_->GetStagePercent()) * 0.01f : waves_ ? waves_->GetWavePercent() : 0;
    return share * Length();
  }
  float Length() const { return node().Parent()->rect()->Size().x; }
  void Place(float x) { image->rect().SetAnchoredPosition({x, 0}); }
  std::size_t index_ = 0;

 private:
  Handle<AFKTrainingBattleInfo> training_;
  Face<IWaveDungeonInfo> waves_;
};

class AFKProgressZubUI final : public ProgressPicture {
  void Update() override { Place(Reached()); }
};

class AFKProgressAnimationUI final : public ProgressPicture {
  void Update() override {
    constexpr float Room = 0.3f;           // before that the marker is too near
    image->SetEnabled(Reached() >= Room * Length());
  }
  void Move() override {
    ShowNext();
    float x = image->rect().AnchoredPosition().x + speed * Step;
    if (x > Reached()) x = 0, index_ = 0;
    Place(x);
  }
};

static const Registered<AFKProgressZubUI> marker("AFKProgressZubUI");
static const Registered<AFKProgressAnimationUI> runner("AFKProgressAnimationUI");
