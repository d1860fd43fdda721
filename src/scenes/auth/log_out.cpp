/*
 * Takes the player out of the account and back to the sign-in scene. Follow starts Leave on a
 * sign-out or withdrawal outside that scene; Leave closes the connections, clears data and popups,
 * and loads the scene. The sign-in scene shares only SetDeleteLocalData.
 */
#include "scenes/auth/log_out.hpp"

#include "core/resource_manager.hpp"
#include "core/scene/failure_panel.hpp"
#include "core/screen_covers.hpp"
#include "net/chat/chat_server_manager.hpp"
#include "net/game/game_server_manager.hpp"
#include "scenes/change/scene_switch.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "state/local_data.hpp"
#include "state/shop/shop.hpp"
#include "state/user_info.hpp"
#include "ui/popup/popup_stack.hpp"

namespace {

bool InSignInScene() { return Scene::Active().name == SceneSwitch::GetSceneName(Define::Scene::Auth); }

Task<> Leave() {
  auto& popups = Managers::Get<PopupStack>();
  std::optional<WaitSign> sign(std::in_place);
  InputBlock still;
  co_await RealSeconds(1);  // the game may stand still
  Managers::GameServer().StartClose();
  Managers::ChatServer().StartClose();
  co_await EndOfFrame();
  // Must come before ZKUserInfo::Clear, because the starter packages whose keys are deleted are
  // read from the player's data.
  LogOut::SetDeleteLocalData(LogOut::Sound::Keep);
  ZKUserInfo::Clear();
  sign.reset();
  co_await EndOfFrame();
  popups.CloseAllPopupBox();
  popups.ReservationPopupClear();
  if (Managers::TutorialPlays()) Managers::Tutorial().CompleteTutorial();
  Managers::Tutorial().ClearCanvas();
  Clock::SetScale(1);
  co_await EndOfFrame();
  while (!co_await Managers::Resource().LoadAssetBundle(SceneSwitch::GetSceneAssetBundleName(Define::Scene::Auth))) {
    // A player who declines the retry stays in the present scene, with the connections closed and
    // the data cleared.
    if (!co_await FailurePanel::AskRetry(FailurePanel::What::SignIn)) co_return;
    ZKAsset::Clear();  // what could not be had is asked for again
  }
  co_await Scene::Load(SceneSwitch::GetSceneName(Define::Scene::Auth));
}

}  // namespace

void LogOut::SetDeleteLocalData(Sound sound) {
  for (auto* name : {"hlv_option_data_InGame", "hlv_option_data_Graphic", "hlv_option_data_Push",
                     "GodWarterEnhanceType", "newfirstitemshow", "USER_ID", "GachaMovieSkip"})
    Prefs::Delete(name);
  for (auto& goods : ZKUserInfo::my.shopData->GetLevelStarterPackageList())
    Prefs::Delete(ShopData::ConvertShopUIDtoKey(goods->ShopUID));
  // The withdrawal popup sets this mark. Left on, it would make ListAccounts take the next
  // account's empty list for a deletion.
  Managers::GameServer().withdraws = false;
  if (sound == Sound::Forget) Prefs::Delete("hlv_option_data_Sound");
  LocalData::DeleteAll();
}

void LogOut::Follow() {
  auto leave = [] { if (!InSignInScene()) Start(Leave()); };  // that scene sees to it itself
  Managers::Auth().OnSignOut.Subscribe(leave);
  Managers::Auth().OnWithdrawal.Subscribe(leave);
}
