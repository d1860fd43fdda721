// What moves along the bar of a floor's stages: a marker that stands where the party is, and a runner that trots up to
// it again and again. Each is a picture that changes ten times a second.
#include "scenes/battle/afk_training_rules.hpp"

class ProgressPicture : public Component {
 public:
  Link<Image> image{this, "image"};
  Setting<std::vector<Ref<Sprite>>> animations{this, "animations"};
  Setting<float> width{this, "width", 100}, speed{this, "speed", 5};  // of the whole bar; units in a second

 protected:
  void Start() override {
    auto scene = CurrentScene<IGameData>();
    if (!scene) return;
    scene->OnLoadingComplete.Subscribe(this, [=, this](bool) {
      rules_ = dynamic_cast<AFKTrainingBattleInfo*>(scene->BattleInfo.get());
      Every(Step, this, [this] { if (rules_) Move(); }, FirstTick::AtOnce);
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
  float Progress() const { return rules_ ? float(rules_->GetStagePercent()) * 0.01f : 0; }
  void Place(float x) { image->rect().SetAnchoredPosition({x, 0}); }

  Handle<AFKTrainingBattleInfo> rules_;
  std::size_t index_ = 0;
};

class AFKProgressZubUI final : public ProgressPicture {
  void Update() override { if (rules_) Place(Progress() * width); }
};

class AFKProgressAnimationUI final : public ProgressPicture {
  void Update() override {
    constexpr float Room = 0.3f;           // before that the marker is too near
    image->SetEnabled(Progress() >= Room);
  }
  void Move() override {
    ShowNext();
    float x = image->rect().AnchoredPosition().x + speed * Step;
    if (x > Progress() * width) x = 0, index_ = 0;
    Place(x);
  }
};

static const Registered<AFKProgressZubUI> marker("AFKProgressZubUI");
static const Registered<AFKProgressAnimationUI> runner("AFKProgressAnimationUI");
