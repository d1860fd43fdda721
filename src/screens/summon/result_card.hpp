#pragma once
// A card for what was drawn. Legends and ancients lie covered until the player turns them; a ticket then lets him
// choose one of his picks, and becomes that.
#include "engine/audio/clip.hpp"
#include "engine/ui/controls.hpp"
#include "ui/lists/copies.hpp"
#include "ui/widgets/reward_cell.hpp"

// A thing that came with what was drawn. It shines once the card is open.
class GachaRewardUI final : public Component {
 public:
  Link<ResourceRewardUI> rewardUI{this, "rewardUI"};
  Link<Node> rewardEffect{this, "rewardEffect"};
};

class GachaResultUI final : public Component {
 public:
  Link<Image> image{this, "image"}, rarityCover{this, "rarityCover"};
  Link<Image> rarityWeaponCover{this, "rarityWeaponCover"};  // a second frame, which only weapons have
  Link<Image> regionIcon{this, "regionIcon"}, classIcon{this, "classIcon"};  // of a unit; or whom the weapon serves
  Link<ZWTMPro> nameText{this, "nameText"}, rarityText{this, "rarityText"};
  Link<GachaRewardUI> reward{this, "reward"};                // copied for each thing that came with it
  Link<Node> newObj{this, "newObj"};
  Link<Image> legendCover{this, "legendCover"}, ancientCover{this, "ancientCover"};
  Link<Node> effNormal{this, "effNormal"}, effHero{this, "effHero"}, effLegend{this, "effLegend"},
      effAncient{this, "effAncient"}, effAncientUpgradeOpen{this, "effAncientUpgradeOpen"};
  Setting<Ref<AudioClip>> SFXAncientUpgradeOpen{this, "SFXAncientUpgradeOpen"};

  Event<Ref<GachaItemInfo>> onOpenItem;                      // the player sees now what it is

  void Set(const Ref<GachaItemInfo>& drawn, const Ref<GachaInfoScript>& banner);
  Task<> Enter();                                            // taps count from then on
  void Open();                                               // tickets only by a tap
  bool IsOpen() const { return isOpen_; }
  bool IsTicket() const;

 private:
  void Start() override;
  void Tap();
  void ShowFace();
  void Uncover();
  Task<> Reveal();
  Task<> Choose();
  Task<> Flash();
  void StartRewardEffect();
  int BannerOfTicket() const;

  Ref<GachaItemInfo> drawn_, chosen_;
  Defines::ItemRarity rarity_{};
  Ref<GachaInfoScript> banner_;
  Copies<GachaRewardUI> rewards_{reward};
  bool isOpen_ = true, disguised_ = false, chooses_ = false, entered_ = false;
  int tooltip_ = -1;
};
