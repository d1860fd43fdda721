#pragma once
// A picture with words in it: shows the one drawn for the player's language.
#include "core/managers.hpp"
#include "engine/ui/graphic.hpp"

enum class ResourceUseType { CDN, APK, TutorialGuide };  // downloaded; listed here; of the tutorials
constexpr auto EnumNames(ResourceUseType) { return std::to_array<std::string_view>({"CDN", "APK", "TutorialGuide"}); }

class MultilanguegeImgHelper final : public Component {
 public:
  Setting<std::string> textureIconFileName{this, "textureIconFileName"};
  Setting<ResourceUseType> useType{this, "useType", ResourceUseType::CDN};
  Setting<bool> useLangaugeChange{this, "useLangaugeChange"};  // tutorials: whether it changes at all
  // A regular expression, whose group names the guide.
  Setting<std::string> tutorialGuidePattern{this, "tutorialGuidePattern", "tutorial_(.*?)_"};
  Setting<std::vector<Ref<Sprite>>> spritesForBuild{this, "spritesForBuild"};
  Setting<bool> useFade{this, "useFade"};
  Setting<float> duration{this, "duration", 0.2f};

  void UpdateImage();

 private:
  void Start() override { UpdateImage(); }
  Ref<Sprite> Listed(const std::string& language) const;
  Task<> Show(std::vector<std::string> bundles);          // from the first one that has it
};
