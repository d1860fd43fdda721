#pragma once
// Somebody on the map speaks to the player, line by line, in a bubble with a face. Whoever lets him speak places the
// bubble over the display; it goes with its last line.
#include "engine/ui/controls.hpp"
#include "ui/text/zw_tmpro.hpp"

struct SpeechTriggerInfo {                   // a line: the face is an item's picture
  int profileID = 0, nameID = 0, descID = 0;
  template <class V> void Fields(V& v) { v("profileID", profileID), v("nameID", nameID), v("descID", descID); }
};
struct SpeechTimeTriggerInfo {               // one with its own pace; a quick one shakes the bubble
  int profileID = 0, descID = 0;
  float textSpeed = 0.5f, durationTime = 3;  // seconds
  template <class V>
  void Fields(V& v) {
    v("profileID", profileID), v("descID", descID), v("textSpeed", textSpeed), v("durationTime", durationTime);
  }
};

class SpeechTextNoticeUI final : public Component {
 public:
  Link<ZWTMPro> nameText{this, "nameText"}, descText{this, "descText"};
  Link<Image> profile{this, "profile"};
  std::function<void()> onComplete;          // once, however it ends

  void Init(std::vector<SpeechTriggerInfo> lines, float delayTime = 3) { Run(Speak(std::move(lines), delayTime)); }
  void Init(std::vector<SpeechTimeTriggerInfo> lines) { Run(Speak(std::move(lines))); }

 private:
  void OnDestroy() override { if (auto end = std::exchange(onComplete, {})) end(); }
  Task<> Speak(std::vector<SpeechTriggerInfo> lines, float seconds);
  Task<> Speak(std::vector<SpeechTimeTriggerInfo> lines);
  Task<> Say(int profileID, int descID, float typing, float seconds);
};
