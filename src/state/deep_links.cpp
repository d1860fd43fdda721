/*
 * Splits the opening link into a scene and a screen and holds it until TriggerDeeplink is called
 * with that scene. pending_ marks a link still to be served; it is cleared once a popup was asked
 * for or when the link names no known screen.
 */
#include "state/deep_links.hpp"

#include "model/popups/events.hpp"
#include "state/user_info.hpp"

using Define::DeepLinkTrigger, Define::EPOPUP_TYPE;

void AdjustDeeplinkManager::Init(const std::string& openedBy) {
  pending_ = !openedBy.empty();
  if (pending_) OnDeepLinkActivated(openedBy);
}

// anything?afkscene?gacha
void AdjustDeeplinkManager::OnDeepLinkActivated(const std::string& url) {
  std::vector<std::string> pieces;
  std::stringstream rest(url);
  // The example gives three pieces: the first is ignored, the second names the scene, the third
  // the screen.
  for (std::string piece; std::getline(rest, piece, '?');) pieces.push_back(piece);
  if (pieces.size() < 3) return;
  if (pieces[1] == "afkscene") scene_ = Define::Scene::AFKTrainingScene;
  trigger_ = pieces[2] == "gacha"   ? DeepLinkTrigger::OpenGacha
             : pieces[2] == "event" ? DeepLinkTrigger::OpenEvent
                                    : DeepLinkTrigger::Unknown;
  if (trigger_ == DeepLinkTrigger::Unknown) pending_ = false;
}

bool AdjustDeeplinkManager::TriggerDeeplink(Define::Scene scene) {
  if (!pending_ || scene != scene_) return false;
  if (trigger_ == DeepLinkTrigger::OpenGacha) {
    // A player who isn't far enough gets false with pending_ still set, so a later call tries
    // again. Without a lock row the popup opens at once.
    auto lock = Tables().LockContents.Find(&LockContentsScript::lockContentsType, Defines::ContentsStoryLimit(1));
    // The link waits until the player has come so far in the story.
    if (lock && ZKUserInfo::my.gameProgressInfo->completeStoryUID < lock->openStoryType) return false;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGacha);
  } else if (trigger_ == DeepLinkTrigger::OpenEvent) {
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEvent, New<PBEvent>());
  } else return false;
  pending_ = false;
  return true;
}
