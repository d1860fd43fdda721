#pragma once
// The log of a cutscene: every line and subtitle so far, which the player may have translated.
#include "ui/lists/base_scroll_view.hpp"
#include "ui/text/zw_tmpro.hpp"

enum class SpeechColorIndex { None, Color1, Color2, DefaultColor };

struct ScenarioSpeechInfo : Shared {
  int nameId = 0;                          // none for a subtitle
  int descId = 0;
  SpeechColorIndex color{};                // of the name
  bool translated = false;                 // the player asked for it
};

class ScenarioScriptScrollViewItem final : public BaseScrollViewItem<Ref<ScenarioSpeechInfo>> {
 public:
  Link<ZWTMPro> nameText{this, "nameText"}, descText{this, "descText"};
  Link<Button> translateBtn{this, "translateBtn"};
  Link<Node> translateSuccessObj{this, "translateSuccessObj"};
  Setting<float> originHeight{this, "originHeight"};  // without the line
  void Init(const Ref<ScenarioSpeechInfo>& info, int index) override;
  void Translate(std::function<void()> shown = {});
  float TextHeight() const { return descText->text()->PreferredSize().y; }

 private:
  void ShowLine(const std::string& text);
  void Mark(bool translated);
  Ref<ScenarioSpeechInfo> info_;
};

class ScenarioScriptScrollView final : public BaseScrollView<ScenarioScriptScrollViewItem, Ref<ScenarioSpeechInfo>> {
 public:
  Link<Node> scriptLogObj{this, "scriptLogObj"};      // the whole panel
  Link<ZWTMPro> chapterText{this, "chapterText"};
  Link<Button> exitBtn{this, "exitBtn"};
  Setting<int> eventLogTitleString{this, "eventLogTitleString"};  // the title where no story is played

  void Clear() { scripts_.clear(); }
  void AddSpeech(int nameId, int descId);             // the first two speakers have colours of their own
  void AddSubTitle(int textId);
  void SetInitScrollView();                           // shows it, with the last line in view
  bool IsOpen() const { return scriptLogObj->ActiveSelf(); }

 private:
  void Start() override;
  void InitTitle();
  void InitFirstItem(ScenarioScriptScrollViewItem& item) override;
  std::vector<Ref<ScenarioSpeechInfo>> scripts_;
};
