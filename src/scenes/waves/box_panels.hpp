#pragma once
// Boxes between waves as the player sees them: the choice, for which the fight stands still, and those that he has
// taken. Row is the table's, as in box_offer.hpp; WordsOf tells how its boxes are described.
#include "battle/mode_faces.hpp"
#include "battle/rules.hpp"
#include "core/notices.hpp"
#include "engine/ui/controls.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/text/zw_tmpro.hpp"

struct BoxWords {
  std::string title, desc;
  int icon = 0, grade = 0;                                   // its rarity, from 1
};
BoxWords WordsOf(const RegionFloorRandomBoxScript& box);
BoxWords WordsOf(const SummerWaveRandomBoxScript& box);      // put together from its effect, value and time

class BoxView : public Component {
 public:
  Link<Image> icon{this, "icon"};
  Link<ZWTMPro> title{this, "title"}, desc{this, "desc", Optional};
  void Show(const BoxWords& box);
};
class BoxSlot final : public BoxView {                       // one of the offer
 public:
  Link<Button> btn{this, "btn"};
  Link<Node> selectObj{this, "selectObj"};
};

class TakenBoxItem final : public BaseScrollViewItem<BoxWords> {
 public:
  Link<BoxView> box{this, "box"};
  Link<Node> selectObj{this, "selectObj"};
  Link<Button> btn{this, "btn"};
  BoxWords words;
  void Init(const BoxWords& info, int) override {
    words = info;
    box->Show(info);
    selectObj->SetActive(false);
  }
};
class TakenBoxList final : public BaseScrollView<TakenBoxItem, BoxWords> {
  void InitFirstItem(TakenBoxItem& item) override {
    item.btn->clicked.SubscribeFirst(1, this, [this, &item] { OnItemClick.Fire(&item); });
  }
};

// The parts that don't depend on the row
class BoxOfferPanel : public Component {
 public:
  Link<ZWTMPro> timerUI{this, "timerUI"}, buffCount{this, "buffCount"};
  Link<BoxSlot> slot1{this, "slot1"}, slot2{this, "slot2"}, slot3{this, "slot3"};
  Link<Button> selectBtn{this, "selectBtn"};
  Link<Button> autoBtn{this, "autoBtn"};                     // takes all that a save point owes
  Link<Node> buffSelectIngObj{this, "buffSelectIngObj"};     // while that goes on

 protected:
  void Start() override;
  void ShowBoxes(const std::vector<BoxWords>& boxes);        // the first one is chosen
  int chosen = 0;

 private:
  std::array<BoxSlot*, 3> Slots() const { return {slot1.get(), slot2.get(), slot3.get()}; }
  void Choose(int place);
};
class TakenBoxesPanel : public Component {
 public:
  Link<TakenBoxList> scrollView{this, "scrollView"};
  Link<Button> closeBtn{this, "closeBtn"};
  Link<BoxView> buffInfoObj{this, "buffInfoObj"};            // more about the one that was pressed
  Link<Node> selectEmptyObj{this, "selectEmptyObj"}, emptyObj{this, "emptyObj"};  // none was; there are none

 protected:
  void Start() override;
  void ShowBoxes(const std::vector<BoxWords>& boxes);
};

template <class Row>
Face<IBoxOffer<Row>> BoxesOfFight() {
  auto scene = CurrentScene<IGameData>();
  return scene ? Face<IBoxOffer<Row>>(scene->BattleInfo.get()) : Face<IBoxOffer<Row>>();
}
template <class Row>
std::vector<BoxWords> WordsOf(const List<Ref<Row>>& boxes) {
  std::vector<BoxWords> words;
  for (auto& box : boxes) words.push_back(WordsOf(*box));
  return words;
}

// Seen while the fight stands still for it.
template <class Row>
class BoxOfferUI : public BoxOfferPanel {
 public:
  void Follow(DungeonBattleInfo& rules) {
    rules.battleStat.Watch(this, [this](EBATTLE_STATE state) {
      node().SetActive(state == EBATTLE_STATE::STOP);
      if (state == EBATTLE_STATE::STOP) ShowOffer();
    });
  }

 private:
  void Start() override {
    BoxOfferPanel::Start();
    selectBtn->clicked.Subscribe(this, [this] { if (auto boxes = BoxesOfFight<Row>()) boxes->SelectBuff(chosen); });
    autoBtn->clicked.Subscribe(this, [this] { Run(TakeAll()); });
    EachActiveFrame(this, [this] {
      auto boxes = BoxesOfFight<Row>();
      if (!boxes) return;
      timerUI->SetText(int(std::ceil(boxes->RemainBuffTimer())));
      buffSelectIngObj->SetActive(boxes->GetSelectAutoBuff());
      if (boxes->GetSelectAutoBuff()) boxes->SelectBuff(0);
    });
  }
  void ShowOffer() {
    auto boxes = BoxesOfFight<Row>();
    bool owed = boxes->CheckSavePointStart();
    autoBtn->node().SetActive(owed);
    buffCount->node().SetActive(owed);
    buffCount->SetText(std::int64_t(boxes->GetRandomBoxHistory().size()), boxes->GetStartApplyBuffCount());
    ShowBoxes(WordsOf(boxes->GetRandomBox()));
  }
  Task<> TakeAll() {
    constexpr int Question = 41630;
    if (co_await Ask(Question) != Answer::Yes) co_return;
    if (auto boxes = BoxesOfFight<Row>()) boxes->SetSelectAutoBuff(true);
  }
};

template <class Row>
class TakenBoxesUI : public TakenBoxesPanel {
 public:
  void ShowBuffList() {
    auto boxes = BoxesOfFight<Row>();
    if (!boxes) return;
    node().SetActive(true);
    ShowBoxes(WordsOf(boxes->GetRandomBoxHistory()));
  }
};

class RegionFloorBuffEventUI final : public BoxOfferUI<RegionFloorRandomBoxScript> {};
class RegionFloorBuffListUI final : public TakenBoxesUI<RegionFloorRandomBoxScript> {};
class SummerEventBuffEventUI final : public BoxOfferUI<SummerWaveRandomBoxScript> {};
class SummerEventBuffListUI final : public TakenBoxesUI<SummerWaveRandomBoxScript> {};
