#pragma once
// A line of the chat: who said it, what, and how long ago.
#include "ui/lists/base_scroll_view.hpp"
#include "ui/widgets/unit_profile.hpp"

using ChatLine = Ref<CustomChatMessageAccountInfo>;

class ChatUI final : public Component {
 public:
  Link<ResourceSmallProfileUI> profile{this, "profile"};
  Link<Node> rankObj{this, "rankObj"};                       // the sender is one of the first three in a ranking
  Link<Image> rankType{this, "rankType"}, rankImage{this, "rankImage"};
  Link<Label> rankText{this, "rankText"};
  Link<Label> nickName{this, "nickName"}, timeText{this, "timeText"}, chatText{this, "chatText"},
      translateText{this, "translateText"};
  Link<LayoutElement> textBox{this, "textBox"};
  Link<Button> profileBtn{this, "profileBtn"}, nickNameBtn{this, "nickNameBtn"}, translateBtn{this, "translateBtn"};
  Link<Node> translateSuccess{this, "translateSuccess"};
  Setting<Color> normalcolor{this, "normalcolor"}, guildcolor{this, "guildcolor"}, joincolor{this, "joincolor"};
  Setting<float> maxWidth{this, "maxWidth", 450};

  void Init(ChatLine line);
  const ChatLine& Line() const { return line_; }

 private:
  void Start() override;
  void ShowSender();
  void ShowRank();
  void ShowText();
  void ShowTime();
  void Translate();
  ChatLine line_;
};

// Shows its line with the template that fits: the player's own, another player's, or the game's.
class ChatScrollViewItem final : public BaseScrollViewItem<ChatLine> {
 public:
  Link<ChatUI> userTemplate{this, "userTemplate"}, mineTemplate{this, "mineTemplate"},
      systemTemplate{this, "systemTemplate"};

  void Init(const ChatLine& line, int index) override;
  ChatUI* TemplateFor(const CustomChatMessageAccountInfo& line) const;
  ChatUI* Template() const { return template_.get(); }
  ChatUI* Shown() const { return shown_.get(); }

 private:
  Handle<ChatUI> template_, shown_;
};

void LookAtPlayer(std::int64_t accountID);                   // opens his profile; the player's own is no news to him
