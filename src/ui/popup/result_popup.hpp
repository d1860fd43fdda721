#pragma once
// A popup that celebrates what the player has achieved. It can be closed once it was seen for a moment.
//
//   class PopupUnitAwakeSuccess final : public ResultPopup<PBUnitAwakeSuccess> {
//     PopupUnitAwakeSuccess() : ResultPopup(3) {}
//     void Fill() override { ... }
//   };
#include "engine/ui/controls.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"

template <class Arg>
class ResultPopup : public PopupOf<Arg> {
 public:
  Link<Button> OkBtn{this, "OkBtn"};
  Setting<float> delaytime{this, "delaytime", 3};  // seconds until it can be closed

 protected:
  explicit ResultPopup(float delay) { delaytime.value = delay; }
  virtual void Fill() = 0;

  void Start() override {
    OkBtn->node().SetActive(false);
    OkBtn->clicked.Subscribe(this, [this] { this->Close(); });
    Fill();
    this->Run(OfferOk());
  }
  void PressBackButton() override {
    if (OkBtn->node().ActiveSelf()) this->Close();
  }

 private:
  Task<> OfferOk() {
    co_await Seconds(delaytime);
    OkBtn->node().SetActive(true);
  }
};
