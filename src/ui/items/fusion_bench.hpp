#pragma once
// Four things of one rarity make a new one. What the player lays down goes to four places in turn; each shows
// the last thing in it and gives that back at a touch.
//
//   class IgnitionFusionUI final : public FusionPanel {
//     IgnitionFusionUI() : FusionPanel({.most = ConstDefType::ignitionWeaponFusionMaxCount}) {}
//     Things Offered() override { return pieces_; }
//     Task<> Fuse() override { auto answer = co_await asked_.Send(FusionIgnitionWeaponReq(bench.Fours()));
//     ... }
//   };
#include "core/request_guard.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/item_icon.hpp"

class FusionBench {
 public:
  using Things = std::vector<Ref<ItemData>>;
  struct Rules {
    Defines::ConstDefType most;             // fusions at once
    Defines::ConstDefType highestRarity{};  // of what may be fused; none: any
    int tooRare = 0;                        // what to tell who tries more
  };
  explicit FusionBench(Rules rules) : rules_(rules) {}

  // Each tells the player why, when it changes nothing.
  bool Lay(const Ref<ItemData>& thing);
  bool Fill(const Things& offered,
            Defines::ItemRarity rarity = {});  // whole fours of it, or of the lowest that has four
  bool TakeBack(int place);
  bool TakeBack(const ItemData& thing);
  void Clear() { laid_.clear(); }

  bool Holds(const ItemData& thing) const;
  bool Fits(const ItemData& thing) const;          // of the same rarity as what lies here
  std::int64_t Left(const ItemData& stack) const;  // of which each piece is laid down by itself
  Defines::ItemRarity Rarity() const;              // None while it is empty
  int Fusions() const { return int(laid_.size()) / 4; }
  List<Ref<ItemData>> Fours() const;  // what the server is sent, one entry for each thing

  const Things& Laid() const { return laid_; }

 private:
  bool MayBeFused(Defines::ItemRarity rarity) const;
  std::size_t Room() const;
  Rules rules_;
  Things laid_;
};

// One of four: the n-th thing lies at place n % 4.
class FusionPlace final : public Component {
 public:
  using Things = FusionBench::Things;
  static int Count(const Things& laid, int place) { return (int(laid.size()) + 3 - place) / 4; }
  static Ref<ItemData> Top(const Things& laid, int place);  // the last one there, if any

  Link<Button> materialBtn{this, "materialBtn"};
  Link<Node> itemObj{this, "itemObj"};
  Link<ResourceIconUI> pieceImage{this, "pieceImage"};
  Link<ZWTMPro> materialCountText{this, "materialCountText"};
  void Show(const Things& laid, int place);
};

class FusionPanel : public Component {
 public:
  Links<FusionPlace> materialSlotList{this, "materialSlotList"};  // four
  Link<ZWTMPro> fusionCountText{this, "fusionCountText"};
  Link<Button> fusionBtn{this, "fusionBtn"}, autoSelectBtn{this, "autoSelectBtn"};

  void Clear();

 protected:
  using Things = FusionBench::Things;
  explicit FusionPanel(FusionBench::Rules rules) : bench(rules) {}
  virtual Things Offered() = 0;  // what it can be filled with
  virtual Defines::ItemRarity FillsWith() {
    return {};
  }  // when nothing lies there yet; None: the lowest that has four
  virtual Task<> Fuse() = 0;
  virtual void Redraw();  // after each change
  void Start() override;

  FusionBench bench;
  RequestGuard asked_{fusionBtn, autoSelectBtn};
};
