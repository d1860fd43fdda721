/*
 * Fills the panel for one god inventory category: the stats its collection gives, its group level,
 * its enhancement level and what the next enhancement would add. Show is the way in. It counts the
 * full groups, works out both levels, stores them in seen_ and hands the earlier pair to
 * Celebrate, which opens a popup for a level that rose. The event category has no levels, so Show
 * stops early for it and leaves seen_ alone.
 */
#include "screens/gods/category_panel.hpp"

#include "core/managers.hpp"
#include "core/zelv_setting.hpp"
#include "model/popups/gods.hpp"
#include "state/gods/god_inventory.hpp"
#include "state/gods/god_levels.hpp"
#include "state/gods/god_lists.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

void GodInventoryCollectionInfoUI::Start() {
  statInfoBtn->clicked.SubscribeFirst(1, this, [this] {
    auto info = New<PBGodInventoryGroupStatInfo>();
    info->type = category_;
    // Reads the level that Show stored. Show hides this button for events, which get no entry
    // there.
    info->level = seen_[category_].group;
    info->titleStringID = GameTexts::GetGodInventoryGroupTitleName(category_);
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGodInventoryGroupStatInfo, info);
  });
}
bool GodInventoryCollectionInfoUI::IsLowCollectionLevel() const {
  // A category without an entry in seen_ counts as low, so Show must have run for it first. The
  // event category is low for the same reason. find is used because operator[] would insert an
  // entry, which a const method may not do.
  auto levels = seen_.find(category_);
  return levels == seen_.end() ||
         levels->second.group < DataManager::GetConstValue(ConstDefType::MinGodInventoryEnhanceLevel);
}

void GodInventoryCollectionInfoUI::Show(GodInventoryCategory category) {
  category_ = category;
  CompleteEffect->SetActive(false);
  bool isEvent = category == GodInventoryCategory::Event;
  titleText->SetStringID(GameTexts::GetGodInventoryGroupTitleName(category));
  collectionStats->UpdateUI(AccountStatType::GodInventory, category);
  collectionEffectObj->SetActive(!collectionStats->IsEmpty());
  // For events this is the last word; other categories set noneObj again once the two further
  // lists of stats are filled.
  noneObj->SetActive(collectionStats->IsEmpty());
  for (auto* node : {levelsObj.get(), &groupLevelText->node(), &statInfoBtn->node()}) node->SetActive(!isEvent);
  if (isEvent) return;

  int full = 0;
  for (auto& group : Tables().GodInventoryInfo)
    full += group->godInventoryCategory == category && ZKUserInfo::IsGodGroupFull(*group);
  auto enhanced = ZKUserInfo::my.godInventoryInfo->GetGodInventoryEnhanceData(category);
  // The new levels go in and the old ones come out in one step. When a category is seen for the
  // first time, operator[] makes an entry of zeros, so before is {0, 0}.
  auto before = std::exchange(
      seen_[category], {DataManager::GetGodInventoryGroupLevel(category, full), enhanced ? enhanced->enhanceLevel : 0});
  auto& levels = seen_[category];
  Run(Icons::LoadGodInventoryGroupImage(collectionGroupImage, int(category)));
  groupLevelText->SetText(levels.group);
  auto progress = DataManager::GetGodInventoryGroupLevelUpProgressCount(category, levels.group, full);
  progressGroupClearCount->SetPlain(progress.text);
  groupExpBar->fillAmount = std::clamp(progress.percent, 0.f, 1.f);
  levelStats->UpdateUI(AccountStatType::GodInventoryGroup, category);
  levelEffectObj->SetActive(!levelStats->IsEmpty());
  ShowEnhancement();
  // Has to follow ShowEnhancement, which fills enhanceStats.
  noneObj->SetActive(collectionStats->IsEmpty() && levelStats->IsEmpty() && enhanceStats->IsEmpty());
  Celebrate(before);
}
void GodInventoryCollectionInfoUI::ShowEnhancement() {
  int level = seen_[category_].enhance;
  enhanceGroupLevelText->SetText(level);
  // The button is only dimmed here and not switched off, so that the popup can answer a click with
  // a notice.
  enhanceBtnText->SetColor(IsLowCollectionLevel() ? ZelvSetting::Instance().GRAY : Color{1, 1, 1, 1});
  enhanceBtn->node().GetOrAdd<CanvasGroup>().alpha = IsLowCollectionLevel() ? 0.6f : 1;
  enhanceStats->UpdateUI(AccountStatType::GodInventoryEnhance, category_);
  // Without a row for level + 1 there is nothing further to reach, and the block for the next
  // stats is hidden.
  auto next = DataManager::GetGodInventoryEnhanceInfo(category_, level + 1);
  nextObj->SetActive(bool(next));
  if (next)
    nextStats->Show({{next->reward1statType, next->reward1statVal},
                     {next->reward2statType, next->reward2statVal},
                     {next->reward3statType, next->reward3statVal}});
}
void GodInventoryCollectionInfoUI::Shine() {
  CompleteEffect->SetActive(false);          // it begins anew
  CompleteEffect->SetActive(true);
}
void GodInventoryCollectionInfoUI::Celebrate(Levels before) {
  auto& now = seen_[category_];
  auto tell = [&](auto arg, auto& closed, EPOPUP_TYPE popup, int level) {
    arg->type = category_;
    arg->level = level;
    // closed refers to a field of arg, so the event must be in place before the popup receives
    // arg.
    closed = std::make_shared<Event<int>>();
    closed->Subscribe(this, [this](int) { Shine(); });
    Managers::Popup().ShowPopupBox(popup, arg);
  };
  // A level of 0 may just mean that the category was not seen before, so it is no ground for a
  // popup: from {0, 0} to {3, 2} nothing opens, from {3, 2} to {4, 2} only the group popup does.
  if (before.enhance > 0 && before.enhance < now.enhance) {
    auto reached = New<PBGodInventoryEnhanceLevelUp>();
    tell(reached, reached->OnGodInventoryEnhanceLevelUpClose, EPOPUP_TYPE::PopupGodInventoryEnhanceLevelUp,
         now.enhance);
  }
  if (before.group > 0 && before.group < now.group) {
    // A new group level shines at once and again when its popup closes; a new enhancement level
    // shines only on closing.
    Shine();
    auto reached = New<PBGodInventoryGroupLevelUp>();
    tell(reached, reached->OnGodInventoryGroupLevelUpClose, EPOPUP_TYPE::PopupGodInventoryGroupLevelUp, now.group);
  }
}

static const Registered<GodInventoryCollectionInfoUI> registered("GodInventoryCollectionInfoUI");
