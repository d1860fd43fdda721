#pragma once
// Speech bubbles: they pop up, write their text, stay a while and shrink away. What is said next takes the place of the
// present text at once.
#include "engine/ui/controls.hpp"
#include "ui/text/zw_tmpro.hpp"

class Bubble : public Component {
 public:
  Bubble();
  Link<ZWTMPro> desc{this, "desc"};
  Link<RectTransform> rect{this, "rect"};                    // grows and shrinks
  Link<Node> aniObject{this, "aniObject"};                   // hidden while nothing is said
  Setting<float> viewTimer{this, "viewTimer", 5}, duration{this, "duration", 0.3f},
      typingDuration{this, "typingDuration", 1};

  void Say(int stringID) { Say(stringID, viewTimer); }
  void Say(int stringID, float seconds);
  void OffUI();                                              // before its time
  bool CheckPlaying() const { return speaks_; }

 protected:
  void Awake() override { if (!speaks_) aniObject->SetActive(false); }
  void Silence();

 private:
  Task<> Speak(int stringID, float seconds, CancelToken turn);
  Task<> Shrink(CancelToken turn);
  CancelSource turn_;
  bool speaks_ = false;
};

// What a unit says. Whoever calls it plays the sound.
class UnitVoiceUI final : public Bubble {
 public:
  static int GetVoiceString(int unitID, Define::GameVoiceType line);  // -1: it has no text for that
  void AddNotice(int unitID, Define::GameVoiceType line);
  void AddNotice(int stringID) { Say(stringID); }
};

// Beside it: goes through a list of lines, one after a while and one with each tap.
class UnitVoiceUIHelper final : public Component {
 public:
  Setting<std::vector<int>> lisStringID{this, "lisStringID"};
  Setting<float> maxDelayTime{this, "maxDelayTime", 10};
  Link<Button> touchButton{this, "touchButton", Optional};
  void Init(std::vector<int> lines);

 private:
  void Start() override;
  void Update() override;
  void Next();
  std::size_t crtIndex_ = 0;
  float waited_ = 0;
};
