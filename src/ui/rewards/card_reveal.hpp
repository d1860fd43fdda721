#pragma once
// Results that lie face down: the player turns them one by one, all in turn or all at once, and leaves when he has seen
// them all. A popup of its own tells how a result becomes a card:
//
//   class PopupIgnitionFusionResult final : public CardReveal<PBIgnitionFusionResult, WeaponCard> {
//     void Deal() override {
//       for (auto& result : arg->fusionResultList) AddCard().Init(*result->resultItem, arg->rarity);
//     }
//   };
#include "engine/audio/clip.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/popup_base.hpp"

class TurnedCard : public Component {
 public:
  Link<Button> resultBtn{this, "resultBtn"};
  Link<Node> itemObj{this, "itemObj"};                       // its face
  Link<Node> normalEffect{this, "normalEffect", Optional}, gradeUpEffect{this, "gradeUpEffect", Optional};
  Setting<Ref<AudioClip>> sfx_Open{this, "sfx_Open"};

  bool isOpen = false;
  Event<> opened;
  void OpenItem();
  void SkipOpen();                                           // without the turn

 protected:
  bool bGradeUp = false;                                     // better than what went in
  void Start() override;

 private:
  Task<> Turn();
  void Reveal();
  bool turns_ = false;
};

template <class Arg, class Card>
class CardReveal : public PopupOf<Arg> {
 public:
  Link<Button> resultAllBtn{this, "resultAllBtn"}, resultSkip{this, "resultSkip"}, confirmBtn{this, "confirmBtn"};
  Link<Card> origin{this, "origin"};                         // copied for each result

 protected:
  virtual void Deal() = 0;
  Card& AddCard() {
    auto& card = copies_.Add();
    card.opened.Subscribe(this, [this] { ShowButtons(); });
    cards_.push_back(&card);
    return card;
  }

  void Start() override {
    copies_.Clear();
    resultAllBtn->clicked.Subscribe(this, [this] {
      resultAllBtn->interactable = false;
      this->Run(OpenAll());
    });
    resultSkip->clicked.Subscribe(this, [this] { for (auto& card : cards_) card->SkipOpen(); });
    confirmBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    Deal();
    ShowButtons();
  }
  void PressBackButton() override { if (AllOpen()) this->Close(); }

 private:
  Task<> OpenAll() {
    for (auto& card : cards_) {
      if (card->isOpen) continue;
      card->OpenItem();
      co_await Seconds(0.5);
    }
  }
  bool AllOpen() const { return std::ranges::all_of(cards_, [](auto& card) { return card->isOpen; }); }
  void ShowButtons() {
    bool all = AllOpen();
    for (auto* button : {&resultAllBtn, &resultSkip}) (*button)->node().SetActive(!all);
    confirmBtn->node().SetActive(all);
  }
  Copies<Card> copies_{origin};
  std::vector<Handle<Card>> cards_;
};
