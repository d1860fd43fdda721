/*
 * Chooses a localised sprite for the Image on its node. UpdateImage builds the name from the
 * player's language and textureIconFileName, then takes the sprite at once from spritesForBuild or
 * waits for a bundle in Show. Except for tutorial guides, a language that depends on the build
 * stands in where the player's own has none.
 */
#include "ui/text/multilanguege_img_helper.hpp"

#include <regex>

#include "core/device_manager.hpp"
#include "core/resource_manager.hpp"
#include "core/service_info.hpp"
#include "engine/ui/widget_tweens.hpp"

namespace {
const std::string Folder = "ui/multilanguege/";

std::string FallbackLanguage() {
  return Managers::Device().CheckKoreanBuild() ? "Korean" : Managers::Device().CheckGlobalBuild() ? "English" : "";
}
}  // namespace

void MultilanguegeImgHelper::UpdateImage() {
  auto* image = node().Get<Image>();
  if (!image || (useType == ResourceUseType::TutorialGuide && !useLangaugeChange)) return;
  if (useFade) {
    image->color = image->color->WithAlpha(0);
    Tweens::Fade(*image, 1, duration);
  }
  std::string language(EnumName(Managers::ServiceInfo().Language()));
  switch (useType) {
    case ResourceUseType::APK: {
      auto sprite = Listed(language);
      image->sprite = sprite ? sprite : Listed(FallbackLanguage());
      return image->SetNativeSize();
    }
    case ResourceUseType::CDN: return Run(Show({Folder + language, Folder + FallbackLanguage()}));
    case ResourceUseType::TutorialGuide: {
      std::smatch guide;
      // With the default pattern, tutorial_boss_1 yields boss, the shortest run before the next
      // underscore; without a match the sprite stays.
      if (!std::regex_search(textureIconFileName.value, guide, std::regex(tutorialGuidePattern.value))) return;
      Run(Show({Folder + language + "/tutorialguide/" + guide.str(1)}));
      return image->SetNativeSize();
    }
  }
}
// For the language English and the file name title this seeks ml_English_title; null entries are
// skipped and the first match wins.
Ref<Sprite> MultilanguegeImgHelper::Listed(const std::string& language) const {
  auto name = "ml_" + language + "_" + textureIconFileName.value;
  for (auto& sprite : spritesForBuild.value)
    if (sprite && sprite->name == name) return sprite;
  return {};
}
Task<> MultilanguegeImgHelper::Show(std::vector<std::string> bundles) {
  Ref<Sprite> sprite;
  for (auto& bundle : bundles)
    if (!sprite) sprite = co_await Managers::Resource().LoadSpriteAsync(bundle, "ml_" + textureIconFileName.value);
  // The Image is looked up again, for it may have gone during the load.
  if (auto* image = node().Get<Image>()) image->sprite = sprite;
}

static const Registered<MultilanguegeImgHelper> registered("MultilanguegeImgHelper");
