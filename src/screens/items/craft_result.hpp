#pragma once
// What came of a craft: counted up one by one with a flash for each, unless the player skips that.
#include "engine/audio/clip.hpp"
#include "engine/world/particles.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/widgets/reward_cell.hpp"

class ItemCraftResultScrollViewItem final : public BaseScrollViewItem<Ref<ItemCraftResult>> {
 public:
  Link<ResourceRewardUI> rewardUI{this, "rewardUI"};
  Link<ZWTMPro> itemname{this, "itemname"};
  Link<Node> great{this, "great"}, fail{this, "fail"},
      SeaFishSuccess{this, "SeaFishSuccess"};  // words for what is special
  void Init(const Ref<ItemCraftResult>& result, int index) override;
};
class ItemCraftResultScrollView final : public BaseScrollView<ItemCraftResultScrollViewItem, Ref<ItemCraftResult>> {};

class ItemCraftResultUI final : public Component {
 public:
  Link<ZWTMPro> resultTitleText{this, "resultTitleText"};
  Link<ResourceIconUI> successIconUI{this, "successIconUI"}, failIconUI{this, "failIconUI"};
  Link<ZWTMPro> successCountText{this, "successCountText"}, failCountText{this, "failCountText"};
  Link<Node> failObj{this, "failObj"};  // for recipes that can go wrong
  Link<Image> successUI{this, "successUI"}, failUI{this, "failUI"},
      seaFishRestoreImg{this, "seaFishRestoreImg"};  // the flashes
  Link<ZWTMPro> seaFishRestoreText{this, "seaFishRestoreText"};
  Link<Particles> successParticle{this, "successParticle", Optional},
      failParticle{this, "failParticle", Optional};
  Link<ItemCraftResultScrollView> resultScrollView{this,
                                                   "resultScrollView"};  // each by itself, the newest first
  Link<Button> skipBtn{this, "skipBtn"};
  Setting<Ref<AudioClip>> sfx_success{this, "sfx_success"}, sfx_success_many{this, "sfx_success_many"};
  Setting<float> craftSpeed{this, "craftSpeed", 0.25f};

  std::function<void()> OnClose;  // the popup with the totals was closed

  void Init(const List<Ref<ItemCraftResult>>& results, const Ref<ItemCraftScript>& recipe);
  void Skip() { isSkip = true; }
  bool isSkip = false;

 private:
  void Start() override {
    skipBtn->clicked.Subscribe(this, [this] { Skip(); });
  }
  void InitializeUI();
  Task<> ItemSequence();
  void Flash(Defines::CraftResult result);
  void UpdateResultUI();

  List<Ref<ItemCraftResult>> results_, shown_;
  Ref<ItemCraftScript> recipe_;
};
