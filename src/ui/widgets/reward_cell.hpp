#pragma once
// Cells that show one item of a reward, a price or a requirement: picture, name, rarity frame, amount,
// what equipment has grown to, and whom a pet jewel fits. A click opens the item's tooltip. Templates
// leave out what they don't want to show.
//
//   cell->Init(item);                                    a record; none empties the cell
//   cell->Init(itemType, count);
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/item_icon.hpp"

class RewardCell : public Component {
 public:
  RewardCell();
  Link<ZWTMPro> textName{this, "textName"};
  Link<ZWTMPro> textCount{this, "textCount"};
  Link<ZWTMPro> textCompareCount{this, "textCompareCount"};   // what is needed and what the player has
  Link<ZWTMPro> textCountMinMax{this, "textCountMinMax"};
  Link<Image> rarityImage{this, "rarityImage"};
  Link<Node> buffedFrame{this, "buffedFrame"};
  Link<Node> enhanceObj{this, "enhanceObj"};
  Link<ZWTMPro> enhanceText{this, "enhanceText"};
  Link<Image> awakeObj{this, "awakeObj"};                     // copied for each star of awakening
  Link<ResourceIconUI> defaultUI{this, "defaultUI"};
  Setting<bool> flipValue{this, "flipValue", true};           // the needed amount comes first
  Setting<bool> compareWarning{this, "compareWarning", false};  // the amount is red while the player has less
  Setting<bool> useDefaultColor{this, "useDefaultColor", false},
      useChangeCompareColor{this, "useChangeCompareColor", false};
  // Of amounts that suffice, else white.
  Setting<Color> defaultColor{this, "defaultColor"}, compareColor{this, "compareColor"};
  Setting<bool> useEnhance{this, "useEnhance", true};
  Setting<bool> isToolTip{this, "isToolTip", true};
  Setting<Vec2> PIECE_STRETCH_RATE{this, "PIECE_STRETCH_RATE", {1.119f, 0.8867f}};  // pieces are wider and lower
  Setting<int> rectwidth{this, "rectwidth", 84}, rectheight{this, "rectheight", 106};  // than the other pictures

  Link<Node> petaParent{this, "petaParent"}, unitIconObj{this, "unitIconObj"};            // whom a pet jewel fits
  Link<Image> regionImage{this, "regionImage"}, classImage{this, "classImage"}, unitImage{this, "unitImage"};

  std::int64_t itemType = 0, itemUID = 0;  // 0: the empty cell; 0 or less: not one of the player's own
  std::int64_t requireValue = 0, minValue = 0, maxValue = 0;
  int enhance = 0, awake = 0;
  bool petJewel = false;

  void Init(std::int64_t item, std::int64_t amount, int enhanced = 0, int awaken = 0, std::int64_t uid = -1);
  void Init(const Ref<ItemData>& item);
  void InitMaxMin(std::int64_t item, std::int64_t max, std::int64_t min, int enhanced = 0, int awaken = 0);
  virtual void InitCustomValue() = 0;                         // draws all anew
  void ClearUI();

  void SetColor(Color color);                                 // of the amounts
  void SetFrameActive(bool on) { if (buffedFrame) buffedFrame->SetActive(on); }
  void SetEnhance();

 protected:
  void Start() override;
  virtual void ClickButton() = 0;
  virtual void TakeAmount(std::int64_t amount) = 0;           // of the item that is shown now
  virtual void HideStars() = 0;

  bool ShowIcon();  // and the amounts; false for the empty cell, which hides them
  void ShowName(const Ref<ItemInfoScript>& row);
  void ShowRarity(const Ref<ItemInfoScript>& row);
  void ShowRange(std::string from, std::string to);
  void ShowCompared(std::int64_t held);
  void ShowJewelMarks();
  Color Warning(std::int64_t held, bool ownColor, Color color) const;  // red while it is less than needed
  static void SetShown(const Link<ZWTMPro>& text, bool shown) { if (text) text->node().SetActive(shown); }
  Image& AddStar();                                           // a copy of awakeObj, beside it

  int toolTipPopupUid_ = -1;
};

class ResourceRewardUI : public RewardCell {
 public:
  ResourceRewardUI();
  Link<Node> resourceObj{this, "resourceObj"};                // emptied when another item is shown
  Link<Node> timeRewardObj{this, "timeRewardObj"};            // of rewards that are given at once, for so many hours
  Link<ZWTMPro> timeRewardText{this, "timeRewardText"};
  Link<Node> unitStatParent{this, "unitStatParent"};          // of equipment that strengthens one unit
  Link<Image> unitStatImage{this, "unitStatImage"};
  Setting<bool> convertedUnitK{this, "convertedUnitK", false};  // from a million on, in thousands
  Setting<bool> useCount{this, "useCount", true};
  std::int64_t itemCount = 0;

  void InitCustomValue() override;

  // The same item, grown or counted again
  void UpdateUI();
  void UpdateUI(const ItemData& item);
  bool SetCount(std::int64_t count);                          // false when it is the same as before
  bool SetEnhance(int level);
  bool SetAwake(int stars);
  void SetCount();
  using RewardCell::SetEnhance;
  void SetAwake() { if (awakeObj) Run(ShowStars(++starTurn_)); }

  void ClickButton() override;

 protected:
  virtual void ShowUnitStat(const Ref<ItemInfoScript>& row);

 private:
  void TakeAmount(std::int64_t amount) override { requireValue = amount; }
  void HideStars() override { ClearStars(); }
  void ShowTime();
  void ClearStars();
  Task<> ShowStars(int turn);
  std::vector<Handle<Node>> awakeList_;
  int starTurn_ = 0;
};

// In the rows of recycling lists: without the unit that a stat is for.
class ResourceRecycleRewardUI final : public ResourceRewardUI {
  void ShowUnitStat(const Ref<ItemInfoScript>&) override {}
};

// In rows of materials and requirements: amounts in a notation that suits the item, experience as a share of a level.
class ResourceRewardAdvanceUI final : public RewardCell {
 public:
  Setting<Define::Notation> notation{this, "notation", Define::Notation::Amount};
  Setting<Define::DECIMALROUND> decimalround{this, "decimalround", Define::DECIMALROUND::Round};
  Setting<int> demicalPlaces{this, "demicalPlaces", 2};
  Setting<std::int64_t> limitUnitOfNumber{this, "limitUnitOfNumber", 1};
  Setting<std::string> stringFormat{this, "stringFormat", "N2"};
  Setting<bool> advanceMode{this, "advanceMode", true};       // the item chooses the notation
  Links<Image> awakeList{this, "awakeList"};                  // stars that are there already
  std::int64_t count = 0;                                     // the reward's, or what the player has

  static constexpr std::int64_t ExpItemType = 2'001'000;

  void InitRequire(std::int64_t item, std::int64_t needed);
  void InitCustomValue() override;
  void UpdateUI();
  void UpdateUI(const Ref<ItemData>& item);
  void ActionContainor();                                     // what the player has changed: counts it again
  void AddAction(std::function<void()> action) { actions_.push_back(std::move(action)); }
  void SetCount();
  void SetAwake(bool changeGrade);
  void TurnOffAwakeGrade();

 private:
  void Start() override;
  void ClickButton() override;
  void TakeAmount(std::int64_t amount) override { count = Amount(itemType, amount); }
  void HideStars() override { TurnOffAwakeGrade(); }
  std::int64_t Amount(std::int64_t item, std::int64_t amount);  // as it is shown
  std::string Written(std::int64_t value) const;
  Task<> ShowGrades(int turn);
  Defines::ItemType itemClass_ = Defines::ItemType::Coin;
  Defines::ItemRarity itemRarity_{};
  std::vector<std::function<void()>> actions_;
  std::size_t maxAwake_ = 6;
  int starTurn_ = 0;
};
