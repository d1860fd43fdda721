#pragma once
// The list of banners: for each the picture of what it features, or of what the player chose for it.
#include "engine/ui/controls.hpp"
#include "state/icons.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/text/zw_tmpro.hpp"

class GachaListScrollViewItem final : public BaseScrollViewItem<Ref<GachaInfoScript>> {
 public:
  Link<Image> icon{this, "icon"};
  Link<ZWTMPro> titleText{this, "titleText"};
  Link<Node> noneObj{this, "noneObj"}, specialObj{this, "specialObj"};  // nothing is chosen yet; the player may choose
  Link<Node> ancientObj{this, "ancientObj"};
  Link<Node> selectObj{this, "selectObj"};
  Setting<float> delayTime{this, "delayTime", 1.5f};         // seconds that each of several picks is seen
  Ref<GachaInfoScript> gachaInfo;

  void Init(const Ref<GachaInfoScript>& banner, int index) override;
  void ShowPictures();                                       // after another choice

 private:
  void OnDisable() override { pictures_.Cancel(); }
  void OnEnable() override { if (gachaInfo) ShowPictures(); }
  void ShowPicture(std::int64_t item);
  Task<> TakeTurns(std::vector<std::int64_t> items, CancelToken cancel);
  CancelSource pictures_;
};

class GachaListScrollView final : public BaseScrollView<GachaListScrollViewItem, Ref<GachaInfoScript>> {
 public:
  Value<int> selectGacha = -1;                               // the banner's gachaType

 private:
  void Start() override;
  void InitFirstItem(GachaListScrollViewItem& item) override;
  void InitItem(GachaListScrollViewItem& item, const Ref<GachaInfoScript>& banner, int index) override;
};
