/*
 * Shows one line of the chat and picks the template for it. A list item gets its line in
 * ChatScrollViewItem::Init, which keeps or makes a copy of the fitting template and hands the line
 * on; ChatUI::Init then fills in sender, text and age. The buttons and the repeated ShowTime work
 * on line_, which is shared: a translation is written into the line itself, so it is still there
 * when the line is shown again.
 */
#include "screens/social/chat_line.hpp"

#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "core/translation.hpp"
#include "engine/ui/input.hpp"
#include "model/rules/one_of.hpp"
#include "state/clock.hpp"
#include "state/story/tutorials.hpp"
#include "state/time_texts.hpp"
#include "state/user_info.hpp"
#include "ui/text/game_texts.hpp"

using enum Defines::ChatType;

constexpr int ThatIsYou = 12205, SeeHomeFirst = 68916, NameCopied = 52078;

namespace {

constexpr int MainTutorial = 154;

// Init skips the sender for these kinds and TemplateFor gives them the system template, so both
// have to ask here.
bool FromGame(const ChatMessageAccountInfo& line) {
  return IsOneOf(line.chatType, System, OtherWorldBossAll, OtherWorldBossGuild, OtherWorldBossFriend);
}

}  // namespace

void LookAtPlayer(std::int64_t accountID) {
  if (accountID == ZKUserInfo::GetAccountID()) return ShowPush(ThatIsYou);
  Managers::Server().Send(GetUserPlayDataReq(accountID, Defines::PartyType::AFKTraning));
}

void ChatUI::Start() {
  // Each button is wired only where the template has it. The handlers read line_ when pressed, so
  // they follow a later Init.
  if (profileBtn)
    profileBtn->clicked.SubscribeFirst(0.5, this, [this] {
      if (!ZKUserInfo::CheckTutorialClearList(MainTutorial)) return ShowPush(SeeHomeFirst, PushState::DOWN);
      LookAtPlayer(line_->sendAccountID);
    });
  if (nickNameBtn)
    nickNameBtn->clicked.SubscribeFirst(0.5, this, [this] {
      Input::SetClipboard(line_->NickName);
      ShowPush(NameCopied, PushState::NORMAL);
    });
  if (translateBtn)
    translateBtn->clicked.SubscribeFirst(1, this, [this] {
      translateBtn->interactable = false;
      Translate();
    });
  if (timeText) Every(30, this, [this] { ShowTime(); });
}

void ChatUI::Init(ChatLine line) {
  line_ = std::move(line);
  if (!FromGame(*line_)) ShowSender();
  ShowText();
  ShowTime();
}

void ChatUI::ShowSender() {
  chatText->color = line_->chatType == Guild                        ? guildcolor.value
                    : line_->chatType == WorldRankerArenaWinnerJoin ? joincolor.value
                                                                    : normalcolor.value;
  if (nickName) nickName->text = line_->NickName.str();
  if (profile) profile->Init(line_->profileUnit, line_->profileBorder);
  if (rankObj) ShowRank();
}
void ChatUI::ShowRank() {
  // Counts down with the loop: ricepot is 3, battle points 2, unit level 1. With places 0, 1 and 3
  // the second wins, giving pvp_icon_1 and ranking_icon_2. Places outside 1 to 3 don't count.
  int kind = 3;                                              // of the rankings, the first that he stands out in
  for (int place : {line_->ricepotRanking, line_->mainBattlePointRanking, line_->unitLevelExpRanking}) {
    if (place >= 1 && place <= 3) {
      rankObj->SetActive(true);
      rankText->text = std::to_string(place);
      Run(Icons::Show(rankImage, {"ui/scene/pvp", fmt::format("pvp_icon_{}", place)}));
      Run(Icons::Show(rankType, {"ui/scene/ranking", fmt::format("ranking_icon_{}", kind)}));
      return;
    }
    --kind;
  }
  rankObj->SetActive(false);
}

void ChatUI::ShowText() {
  chatText->text = GameTexts::GetUserNoticeMsgRiceve(*line_);
  bool translated = line_->isTranslation;
  if (translateText) {
    translateText->text = line_->transMessage.str();
    translateText->node().SetActive(translated && !translateText->text->empty());
  }
  if (translateBtn) {
    translateBtn->node().SetActive(!translated && Managers::Has<TranslationManager>());
    translateBtn->interactable = true;
  }
  if (translateSuccess) translateSuccess->SetActive(translated && !line_->transMessage.str().empty());
  // Measured after the texts are set, and the translation counts only while it is shown. With a
  // maxWidth of 450, a width of 600 is held to 450, while 300 gives -1, which fixes no width.
  float width = chatText->PreferredWidth();
  if (translateText && translateText->node().ActiveSelf()) width = std::max(width, translateText->PreferredWidth());
  textBox->preferredWidth = width > maxWidth ? maxWidth : -1;
}
void ChatUI::ShowTime() {
  if (timeText && line_)
    timeText->text = ZKUserInfo::GetTimeOverString(ZKUserInfo::GetTime(Define::TimeType::UTC) - line_->chatTime);
}

// The translation stays with the line, wherever that is shown by then.
void ChatUI::Translate() {
  // The answer may come when this ChatUI is gone or shows another line, hence the Handle and the
  // comparison; the captured line keeps the text either way.
  Managers::Get<TranslationManager>().HandleTranslate(
      chatText->text, [self = Handle<ChatUI>(this), line = line_](const std::string& translation) {
        line->transMessage = translation;
        line->isTranslation = !translation.empty();          // else it can be asked for again
        if (self && self->line_ == line) self->ShowText();
      }, Define::TranslationType::GoogleAPIFree, Define::TranslationOrderType::Chat);
}

ChatUI* ChatScrollViewItem::TemplateFor(const CustomChatMessageAccountInfo& line) const {
  if (FromGame(line)) return systemTemplate.get();
  // The player's own news of an arena win is shown like another player's, not as something he
  // wrote.
  bool mine = line.sendAccountID == ZKUserInfo::GetAccountID() && line.chatType != WorldRankerArenaWinnerJoin;
  return mine ? mineTemplate.get() : userTemplate.get();
}
void ChatScrollViewItem::Init(const ChatLine& line, int) {
  // A copy that already fits is kept and only gets the new line. Otherwise the old one goes before
  // the new one comes, so that the two never share the node.
  if (auto* wanted = TemplateFor(*line); !shown_ || template_.get() != wanted) {
    if (shown_) shown_->node().DestroyNow();
    template_ = wanted;
    shown_ = wanted->node().Copy(&node()).Get<ChatUI>();
    shown_->node().SetActive(true);
  }
  shown_->Init(line);
}

static const Registered<ChatUI> line("ChatUI");
static const Registered<ChatScrollViewItem> item("ChatScrollViewItem");
