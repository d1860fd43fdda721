#pragma once
// The chat of every scene with a fight: what the channel, the game and the guild say, in tabs, and a line to
// answer. It opens and closes with the scene's switch for it.
#include "core/request_guard.hpp"
#include "screens/social/chat_line.hpp"
#include "ui/widgets/reward_list.hpp"

// Follows its end while the player stands there; elsewhere new lines leave the view where it is.
class ChatScrollView final : public BaseScrollView<ChatScrollViewItem, ChatLine> {
 public:
  Setting<float> offset{this, "offset", 15};                 // so near to the end counts as there

  void SetItemNew(const ChatLine& line);                     // beyond the longest list, the oldest line goes
  void ScrollToEnd(float seconds = 0);
  bool AtEnd();

 private:
  ChatScrollViewItem* RecycleItem(Items& items, const ChatLine& line) override;
  void LateUpdate() override;
  float height_ = 0;
  bool atEnd_ = true;
};

class ChatBlockScrollViewItem final : public BaseScrollViewItem<Ref<ChatBlockUserInfo>> {
 public:
  Link<ResourceSmallProfileUI> profile{this, "profile"};
  Link<Label> level{this, "level"}, nickName{this, "nickName"};
  Link<Button> infoBtn{this, "infoBtn"}, removeBtn{this, "removeBtn"};
  void Init(const Ref<ChatBlockUserInfo>& user, int index) override;

 private:
  void Start() override;
  Task<> Unblock();
  std::int64_t accountID_ = 0;
  RequestGuard asked_{removeBtn};
};
class ChatBlockScrollView final : public BaseScrollView<ChatBlockScrollViewItem, Ref<ChatBlockUserInfo>> {};

class ChatWindowUI final : public Component {
 public:
  Link<Node> window{this, "window"};
  Link<CanvasGroup> canvasGroup{this, "canvasGroup"};
  Link<Slider> alphaSlider{this, "alphaSlider"};
  Link<Button> closeBtn{this, "closeBtn"};
  Link<Toggle> channelToggle{this, "channelToggle"}, systemToggle{this, "systemToggle"},
      guildToggle{this, "guildToggle"}, blockToggle{this, "blockToggle"};
  Link<ChatScrollView> chatScrollView{this, "chatScrollView"};
  Link<EmptyScrollViewUI> emptyObj{this, "emptyObj"};
  Link<Button> lastChatBtn{this, "lastChatBtn"};             // something new was said below
  Link<Label> lastChatText{this, "lastChatText"};
  Link<InputField> inputField{this, "inputField"};
  Link<Button> sendBtn{this, "sendBtn"};
  Link<Node> banObj{this, "banObj"};
  Link<Label> banText{this, "banText"};
  Link<Node> blockObj{this, "blockObj"}, blockEmptyObj{this, "blockEmptyObj"};
  Link<ChatBlockScrollView> blockScrollView{this, "blockScrollView"};
  Link<ZWTMPro> blockCount{this, "blockCount"};
  Setting<float> chatSendDelay{this, "chatSendDelay", 2}, showBanTime{this, "showBanTime", 5};  // seconds
  Setting<std::string> commandPrefix{this, "commandPrefix", "/!"};  // what begins so is never sent

 private:
  void Start() override;
  void FollowServers();
  void Open(bool open);
  void ShowTab(Defines::ChatType tab);
  void ShowInput(bool shown);                                // where nobody listens there is none
  void ShowBlocked();
  void Hear(const ChatMessageAccountInfo& message);
  void Send();
  bool CheckChatSpam();
  void SendChat();
  void Update() override;

  Value<Defines::ChatType> tabState_;
  std::vector<double> userLastChatTime_;                     // of what was sent lately
  Tween banNotice_;
  double bannedTime_ = 0;                                    // until then nothing is sent
  bool isSendChat_ = false;                                  // the player's own line is on its way
};
