#pragma once
// Reward cells that tell more: whether a reward is earned, or what chance has brought.
#include "ui/lists/copies.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/reward_cell.hpp"

// A touch on a reward tells what it is, or else claims it: that does the button below.
void Explain(RewardCell& reward, bool tells);

enum class ERESOURCE_STATE { NO_GET, NEW_GET, GETED };

class ResourceRewardCheckUI final : public Component {
 public:
  Link<ResourceRewardUI> resourceUI{this, "resourceUI"};
  Link<Node> getEffect{this, "getEffect"};
  Link<Image> newImage{this, "newImage"}, getedImage{this, "getedImage"}, backImage{this, "backImage"};

  void Init(std::int64_t itemType, std::int64_t count, ERESOURCE_STATE state);

  // From what was cleared before and now: one of the enumerations whose 0 is None and 1 Cleared
  template <class State>
  void Init(std::int64_t itemType, std::int64_t count, State before, State now) {
    Init(itemType, count,
         now == State()  ? ERESOURCE_STATE::NO_GET
         : now == before ? ERESOURCE_STATE::GETED
                         : ERESOURCE_STATE::NEW_GET);
  }
  void UpdateUI(std::int64_t itemType, std::int64_t count);
  void NoGet();
  void New();
  void Geted();

 private:
  Subscription playing_;
};

// Lies face down until it is turned.
class RandomResourceRewardUI final : public Component {
 public:
  Link<ResourceRewardUI> resourceRewardUI{this, "resourceRewardUI"};
  Link<Image> backImage{this, "backImage"};
  void Init(std::int64_t itemType, std::int64_t count) { resourceRewardUI->Init(itemType, count); }
  void Init(std::int64_t itemType, std::int64_t max, std::int64_t min) {
    resourceRewardUI->InitMaxMin(itemType, max, min);
  }
  void PlayOpenAni(float seconds) { Run(Turn(seconds)); }

 private:
  void Start() override { backImage->node().SetActive(true); }
  Task<> Turn(float seconds);
};

// A row with one cell for each kind of item.
class ResourceItemListDisplayUI final : public Component {
 public:
  Link<ResourceRewardUI> consumedItemOrigin{this, "consumedItemOrigin"};  // copied for each
  void Init(const List<Ref<ItemData>>& items);
  void UpdateUI(const List<Ref<ItemData>>& items);           // only the cells that are there

 private:
  Copies<ResourceRewardUI> cells_{consumedItemOrigin};
  std::map<std::int64_t, Handle<ResourceRewardUI>> itemInfo_;  // by item number
};
