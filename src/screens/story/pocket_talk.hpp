#pragma once
// Conversations with units that walk their road: they write, the player reads, and each ends with a fight.
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/item_icon.hpp"

class PocketTalkChatScrollViewItem final : public Component {  // what somebody says
 public:
  Link<ResourceIconUI> profileIcon{this, "profileIcon", Optional};
  Link<ZWTMPro> characterNameText{this, "characterNameText", Optional};
  Link<ZWTMPro> dialogText{this, "dialogText"};
  Link<Node> chatTransform{this, "chatTransform"};           // jumps as the words come

  void Init(const PocketTalkInfoScript& line, int nameID, float delayTime, bool isSkip);
  std::function<void()> onShown;             // the words are there

 private:
  Task<> ShowChat(int dialogStrID, float delayTime, bool isSkip);
};

class PocketTalkChatBox final : public Component {
 public:
  Link<PocketTalkChatScrollViewItem> mainCharacterChatItem{this, "mainCharacterChatItem"},
      subCharacterChatItem{this, "subCharacterChatItem"};
  Link<Node> chatContentObj{this, "chatContentObj"};         // holds what was said
  Link<ZWTMPro> talkTitleText{this, "talkTitleText"};
  // Lead to the end of the conversation, or only to the end of what was said until now.
  Link<Button> skipBtn{this, "skipBtn"}, lastBtn{this, "lastBtn"};
  Link<Button> dungeonBtnObj{this, "dungeonBtnObj"};         // ends it as long as the fight is still to come
  Link<Node> readLine{this, "readLine"};                     // ends it afterwards
  Link<ScrollView> scrollRect{this, "scrollRect"};
  // Seconds that a message is typed for: for each letter, and in any case
  Setting<float> typingTime{this, "typingTime", 0.02f}, baseTypingTime{this, "baseTypingTime", 0.5f};
  Setting<float> readingTime{this, "readingTime", 0.02f}, baseReadingTime{this, "baseReadingTime", 0.8f};

  Event<const PocketTalkScript&, const PocketTalkInfoScript&> told;  // a line was said: lists show it
  void Init(Ref<PocketTalkScript> talk);

 private:
  using Line = Ref<PocketTalkInfoScript>;
  void Start() override;
  Task<> ChatStart(std::vector<Line> lines, bool didRead);
  void ShowAll(const std::vector<Line>& lines);
  void AddBubble(const PocketTalkInfoScript& line, float delay, bool isSkip);
  Node& AddCopy(const Node& original);
  void OfferDungeon();
  void Clear();
  void ScrollDown(float seconds = 0.05f);
  static void Read(int missionID);

  Ref<PocketTalkScript> pocketTalkScript;
  CancelSource playing_;
  bool bSkip = false;
  int msgCount = 0;
};
