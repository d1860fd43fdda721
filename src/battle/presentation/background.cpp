#include "battle/presentation/background.hpp"

#include "core/resource_manager.hpp"

Task<> LoadBackground::LoadBg(std::string folder) {
  while (loading) co_await NextFrame();
  if (backgroundObj) backgroundObj->DestroyNow();
  loading = true;
  auto back = co_await Managers::Resource().LoadAsyncGameObject(folderRoot + folder, "back.prefab");
  if (back) backgroundObj = &back->Create(&node());
  loading = false;
}

static const Registered<LoadBackground> registered("LoadBackground");
