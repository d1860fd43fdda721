// A character who speaks a few lines in a step of a tutorial: a portrait, a name, and words that type
// themselves out. A tap or a time leads to the next line, once the words are complete.
#include "engine/ui/input.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "state/icons.hpp"
#include "ui/text/zw_tmpro.hpp"

namespace {

struct TutorialSpeechInfo {
  int profileID = 0;                       // the item whose icon is the speaker's portrait
  int nameID = 0, descID = 0;              // texts
  float delayTime = 4;
  bool autoSpeech = false;                 // ends after that time
  template <class V>
  void Fields(V& v) {
    v("profileID", profileID), v("nameID", nameID), v("descID", descID), v("delayTime", delayTime),
        v("autoSpeech", autoSpeech);
  }
};

// What is shown or hidden while a line is spoken: to point at a button, say.
struct TutorialSpeechUIInfo {
  std::string uiObject;                    // the path below the speech box
  int index = 0;                           // the line, counted from 1
  bool activation = false;
  bool keep = false;                       // stays so after the line
  template <class V>
  void Fields(V& v) {
    v("uiObject", uiObject), v("index", index), v("activation", activation), v("keep", keep);
  }
};

class TutorialSpeechTextNoticeUI final : public Component {  // one line
 public:
  Link<ZWTMPro> nameText{this, "nameText"}, descText{this, "descText"};
  Link<Image> profile{this, "profile"};
  bool IsComplete() const { return isComplete; }

  void Init(const TutorialSpeechInfo& info) {
    Run(Icons::LoadResourceIconAsync(profile, info.profileID, Icons::Scale::Medium));
    nameText->SetStringID(info.nameID);
    auto& words = *descText->text();
    words.text = "";
    Tweens::Type(words, Managers::String().GetString(info.descID), 0.5f)
        .OnStart([this] { node().SetActive(true), descText->node().SetActive(true); })
        .OnComplete([this] { isComplete = true; });
  }

 private:
  bool isComplete = false;
};

class TutorialSpeechBox : public Component {
 public:
  Setting<std::vector<TutorialSpeechInfo>> listSpeech{this, "listSpeech", {{}}};
  Setting<bool> completeEvent{this, "completeEvent"};        // the last line ends the step
  Link<TutorialSpeechTextNoticeUI> obj{this, "obj"};         // copied for each line
  Link<Node> contents{this, "contents"};                     // where the copies go

 protected:
  virtual void Speaks(int /*line*/) {}
  virtual void Spoken(int /*line*/) {}

 private:
  void Start() override {
    EachFrame(this, [this] { if (Input::PointerDown()) checkNextTime = true; });
    RunWhileActive(SpeecAction());
  }
  Task<> SpeecAction() {
    for (int line = 1; auto& info : listSpeech.value) {
      checkNextTime = false;
      auto& copy = obj->node().Copy(contents.get());
      copy.position = {}, copy.rotation = {}, copy.scale = {1, 1, 1};
      copy.SetActive(false);
      Handle<TutorialSpeechTextNoticeUI> notice = copy.Get<TutorialSpeechTextNoticeUI>();
      notice->Init(info);
      Speaks(line);
      double due = info.autoSpeech ? Clock::Game() + info.delayTime : INFINITY;
      co_await Until([&] { return notice->IsComplete() && (checkNextTime || Clock::Game() >= due); });
      Spoken(line++);
      notice->node().Destroy();
    }
    if (completeEvent) Managers::Tutorial().SendEvent(TutorialEventType::NextStep);
  }
  bool checkNextTime = false;
};

class TutorialSpeechBoxWithUIOnOff final : public TutorialSpeechBox {
 public:
  Setting<std::vector<TutorialSpeechUIInfo>> listUI{this, "listUI"};

 private:
  void Speaks(int line) override {
    for (auto& entry : listUI.value)
      if (entry.index == line) Switch(entry, entry.activation);
  }
  void Spoken(int line) override {
    for (auto& entry : listUI.value)
      if (entry.index == line && !entry.keep) Switch(entry, !entry.activation);
  }
  void Switch(const TutorialSpeechUIInfo& entry, bool shown) {
    if (auto* object = node().Child(entry.uiObject)) object->SetActive(shown);
  }
};

const Registered<TutorialSpeechTextNoticeUI> notice("TutorialSpeechTextNoticeUI");
const Registered<TutorialSpeechBox> box("TutorialSpeechBox");
const Registered<TutorialSpeechBoxWithUIOnOff> boxWithUI("TutorialSpeechBoxWithUIOnOff");

}  // namespace
