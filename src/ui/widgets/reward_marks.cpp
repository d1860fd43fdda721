/*
 * Draws rewards in three ways: a cell marked by how it was earned, a card that turns over, and a
 * row with a cell for each item number. The marked cell is filled and stripped of its marks first,
 * and then one method for its state adds what belongs to it. The row makes its cells once in Init
 * and finds them again by item number.
 */
#include "ui/widgets/reward_marks.hpp"

static const Registered<ResourceRewardCheckUI> resourceRewardCheckUI("ResourceRewardCheckUI");
static const Registered<RandomResourceRewardUI> randomResourceRewardUI("RandomResourceRewardUI");
static const Registered<ResourceItemListDisplayUI> resourceItemListDisplayUI("ResourceItemListDisplayUI");

void Explain(RewardCell& reward, bool tells) {
  reward.isToolTip = tells;
  reward.node().GetOrAdd<Button>().SetEnabled(tells);
}

static constexpr Color Dim{0.5f, 0.5f, 0.5f, 1};

void ResourceRewardCheckUI::UpdateUI(std::int64_t itemType, std::int64_t count) {
  resourceUI->Init(itemType, count);
  getedImage->node().SetActive(false);
  newImage->node().SetActive(false);
  if (getEffect) getEffect->SetActive(false);
}
void ResourceRewardCheckUI::Init(std::int64_t itemType, std::int64_t count, ERESOURCE_STATE state) {
  UpdateUI(itemType, count);
  if (state == ERESOURCE_STATE::NO_GET) NoGet();
  else if (state == ERESOURCE_STATE::NEW_GET) New();
  else Geted();
}
void ResourceRewardCheckUI::NoGet() {
  resourceUI->textCount->SetColor(Dim);
  resourceUI->defaultUI->SetGray();
  backImage->color = Dim;
}
// The effect waits until the opening animation reports that it plays; a node without one gets just
// the new mark.
void ResourceRewardCheckUI::New() {
  newImage->node().SetActive(true);
  // Ends the earlier subscription, so a cell that is set up again doesn't answer twice.
  playing_.End();
  if (auto* ani = node().Get<UIOpenAni>())
    playing_ = ani->OnPlay.Subscribe(this, [this](int) {
      if (getEffect) getEffect->SetActive(true);
    });
}
void ResourceRewardCheckUI::Geted() {
  getedImage->node().SetActive(true);
  resourceUI->textCount->SetColor({});
}

Task<> RandomResourceRewardUI::Turn(float seconds) {
  auto& card = resourceRewardUI->node();
  Tween::ScaleX(card, 0, seconds);
  // The back is taken away when the card has shrunk to no width, so the swap isn't seen. A turn
  // lasts twice the given time: 0.3 makes 0.6 seconds.
  co_await Seconds(seconds);
  backImage->node().SetActive(false);
  Tween::ScaleX(card, 1, seconds);
}

void ResourceItemListDisplayUI::Init(const List<Ref<ItemData>>& items) {
  cells_.Clear();
  itemInfo_.clear();
  for (auto& item : items) {
    // A number seen for the first time gives an empty handle, and so a new cell; a second record
    // of the same number shares it.
    auto& cell = itemInfo_[item->ItemType];
    if (!cell) cell = &cells_.Add();
  }
  UpdateUI(items);
}
void ResourceItemListDisplayUI::UpdateUI(const List<Ref<ItemData>>& items) {
  for (auto& item : items)
    if (auto found = itemInfo_.find(item->ItemType); found != itemInfo_.end() && found->second)
      found->second->Init(item->ItemType, item->ItemCount, item->enhance, item->awake);
}
