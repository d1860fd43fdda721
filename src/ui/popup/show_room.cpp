#include "ui/popup/show_room.hpp"

#include "core/app_config.hpp"
#include "core/assets/asset.hpp"
#include "core/patch/patcher_state.hpp"
#include "model/codec.hpp"
#include "tables/load.hpp"
#include "ui/text/string_tables.hpp"

using Define::EPOPUP_TYPE;

namespace {

constexpr std::int64_t Coin = 1'002'000, Sword = 3'001'005;

template <class Arg>
Ref<PopupArg> Saying(const char* text) {
  auto arg = New<Arg>();
  arg->strDesc = text;
  return arg;
}
template <class Arg>
Ref<PopupArg> Rewards() {
  auto arg = New<Arg>();
  for (auto [type, count] : {std::pair(1'001'000, 12500), {1'002'000, 30}, {1'003'000, 4}, {1'006'000, 1}}) {
    auto item = New<ItemData>();
    item->ItemType = type;
    item->ItemCount = count;
    arg->resourceItemDataList.push_back(item);
  }
  return arg;
}
// Popups that show little without a record
Ref<PopupArg> Example(EPOPUP_TYPE type) {
  switch (type) {
    case EPOPUP_TYPE::PopupConfirm: return Saying<PBConfirm>("The lighthouse burns again.");
    case EPOPUP_TYPE::PopupYesNo: return Saying<PBYesNo>("Do you want to leave the harbour?");
    case EPOPUP_TYPE::PopupPush: return Saying<PBPush>("The party has been saved.");
    case EPOPUP_TYPE::PopupMiniPush: return Saying<PBMiniPush>("Only 12 places are left in your bag.");
    case EPOPUP_TYPE::PopupGreatePush: return Saying<PBGreatePush>("A new chapter begins");
    case EPOPUP_TYPE::PopupGetReward: return Rewards<PBGetReward>();
    case EPOPUP_TYPE::PopupPushGetReward: return Rewards<PBPushGetReward>();
    case EPOPUP_TYPE::PopupCostNo: {
      auto price = New<PBCostNo>();
      price->strDesc = "Do you want to hire her?";
      price->itemType = Coin;
      price->costCount = 2500;
      return price;
    }
    case EPOPUP_TYPE::PopupToolTipTouchOff: {
      auto item = New<PBToolTipTouchOff>();
      item->type = Define::ETOOLTIP_TYPE::PopupToolTipCommon;
      item->itemType = Coin;
      item->position = {400, 300, 0};
      return item;
    }
    case EPOPUP_TYPE::PopupDetailToolTipCommon: {
      auto item = New<PBDetailToolTipCommon>();
      item->itemType = Sword;
      item->enhance = 7;
      item->awake = 3;
      return item;
    }
    case EPOPUP_TYPE::PopupLevelUpResult: {
      auto levels = New<PBLevelUpResult>();
      levels->beforeLevel = 9;
      levels->afterLevel = 10;
      return levels;
    }
    default: return PopupArg::empty();
  }
}

}  // namespace

Task<> ShowRoom::Open() {
  ZKAsset::LoadDefaultAssetBundle();
  App().packageFolder = "build/content/network";  // as if everything had shipped with the program
  auto bundles = ReadFile(fs::path(App().packageFolder) / "asset_bundle_dependency.bson");
  if (!bundles) throw std::runtime_error("there is no packed content: build first");
  ZKPatcher::My().record = New<AssetDonwloadInfo>();
  ZKPatcher::My().dependencies = Decode<AssetBundleDependencyInfo>(*bundles);
  co_await Managers::Get<StringTables>().LoadStringInfo();
  co_await DataManager::LoadScript();
}

Task<> ShowRoom::Show(std::string popup) {
  EPOPUP_TYPE type;
  if (!EnumFromName(popup, type)) {
    LogError("there is no popup {}", popup);
    co_return Loop::Quit();
  }
  co_await Open();
  Managers::Popup().ShowPopupBox(type, Example(type));
}
