// The chat in the training field, with the sample world's server.
#include "../sample/visitor.hpp"
#include "../world.hpp"
#include "core/chat_connection.hpp"
#include "core/game_connection.hpp"
#include "engine/ui/input_field.hpp"
#include "net/chat/chat_server_manager.hpp"
#include "scenes/auth/guest_entry.hpp"
#include "screens/social/chat_window.hpp"
#include "state/guild/guild.hpp"
#include "state/user_info.hpp"
#include "ui/text/marquee_tmp_text.hpp"

using Defines::ChatType;

namespace {

// Enters the training field as a guest, waits for the chat's connection, and then compares the
// rows of the chat window with what was said. The player's lines go through Write, other people's
// and the system's through the server's Say, and both come back over the connection, so a test has
// to wait for them. Shows waits until the whole list equals the given lines, while Shown looks
// just once for a single one. Open must come before anything that is read from the window or
// pressed in it.
struct ChatWindow : testing::Test {
  World world;
  Handle<ChatWindowUI> chat;

  void SetUp() override {
    world.application->Boot();
    Start(EnterAsGuest());
    ASSERT_TRUE(Reaches("AFKTrainingScene"));
    chat = Seen<ChatWindowUI>();
    ASSERT_TRUE(chat && Happens([] { return Managers::Chat().IsConectedChatServer(); }));
  }
  void Open() {
    // Clicks at each check until the window is active, and looks the button up anew each time,
    // since it may not be there yet.
    ASSERT_TRUE(Happens([&] {
      if (auto* button = Scene::FindNode("IngameChatBtn")) button->Get<Button>()->Click();
      return chat->window->Active();
    }));
  }
  void Write(const std::string& text) {
    chat->inputField->text = text;
    chat->sendBtn->Click();
  }
  std::vector<std::string> Lines() {
    std::vector<std::string> texts;
    for (auto& item : chat->chatScrollView->GetItem()) texts.push_back(item->Shown()->chatText->text);
    return texts;
  }
  bool Shown(const std::string& line) { return std::ranges::count(Lines(), line); }
  bool Shows(std::vector<std::string> lines) { return Happens([&] { return Lines() == lines; }); }
  // Lasts for real seconds but keeps running frames, so that messages and timers go on meanwhile.
  void Wait(double seconds) { for (auto end = Clock::Real() + seconds; Clock::Real() < end;) Loop::Frame(0.05); }
};
using Texts = std::vector<std::string>;

}  // namespace

TEST_F(ChatWindow, WhatThePlayerWritesComesBackWithoutBannedWords) {
  EXPECT_FALSE(chat->window->Active());
  Open();
  EXPECT_TRUE(chat->emptyObj->node().Active());
  Write("You Idiot, hello");
  EXPECT_EQ(chat->inputField->text, "");
  ASSERT_TRUE(Shows({"You *****, hello"}));
  EXPECT_FALSE(chat->emptyObj->node().Active());
  world.server.chat.Say(ChatType::System, "The market opens");
  world.server.chat.Say(ChatType::Normal, "<size=90>Hi");   // somebody else's text is no markup
  // The system's line was said first but is missing here: this tab lists the channel's lines only.
  ASSERT_TRUE(Shows({"You *****, hello", "<size=90>Hi"}));
  auto& items = chat->chatScrollView->GetItem();
  EXPECT_NE(items[0]->Template(), items[1]->Template());
  // All 11 characters count, 9 for the tag and 2 for "Hi"; read as markup it would leave 2.
  EXPECT_EQ(items[1]->Shown()->chatText->CharacterCount(), 11);
  chat->systemToggle->Click();
  EXPECT_EQ(Lines(), Texts{"The market opens"});
  chat->closeBtn->Click();
  EXPECT_FALSE(chat->window->Active());
  Open();
  // The window was closed on the system tab and opens again on the channel's, with both of its
  // lines.
  EXPECT_TRUE(chat->channelToggle->isOn);
  EXPECT_EQ(Lines().size(), 2u);
}

TEST_F(ChatWindow, ANoticeThatIsTooLongRunsThroughItsBanner) {
  auto banner = Seen<MarqueeTMPText>();
  ASSERT_TRUE(banner);
  world.server.chat.Say(ChatType::System, "The market opens");
  EXPECT_TRUE(Happens([&] { return banner->marqueeText->text == "The market opens"; }));
  Wait(1);
  // A notice that fits needs no second text; copy is made only for one that has to run, as the
  // next one does.
  EXPECT_FALSE(banner->copy);
  world.server.chat.Say(ChatType::System, "The market opens again after the storm has passed, and whoever has lost a boat in "
                                          "it gets another one from the guild of carpenters");
  EXPECT_TRUE(Happens([&] { return banner->copy && banner->copy->node().Active(); }));
}

TEST_F(ChatWindow, AGuildTalksAmongItself) {
  Open();
  EXPECT_FALSE(chat->guildToggle->ActiveAndEnabled());
  chat->closeBtn->Click();
  Managers::Server().Send(CreateGuildReq(Defines::GuildJoinType::freeJoin, "Larks", "", 0, 1, 2, 3, 4));
  // The guild tab depends on the guild's UID, so the window is opened again only after the answer
  // has set it.
  ASSERT_TRUE(Happens([] { return ZKUserInfo::my.guildData->myGuilmemberInfo->guildUID > 0; }));
  Open();
  chat->guildToggle->Click();
  Write("Larks, to me");
  ASSERT_TRUE(Shows({"Larks, to me"}));
  chat->channelToggle->Click();
  EXPECT_FALSE(Shown("Larks, to me"));
}

TEST_F(ChatWindow, WhoIsHeardAgainIsAskedForOnce) {
  Visitor una(world.server);
  Managers::Server().Send(ChatBlockAddReq(una.SignIn("Una")->AccountID));
  Open();
  chat->blockToggle->Click();
  ASSERT_TRUE(Happens([&] { return chat->blockScrollView->GetItemCount() == 1; }));
  // Answers now take a second and the loop below presses every 0.3 seconds, so the button is
  // pressed several times before the row disappears.
  world.server.game.delay = 1;
  auto& again = *chat->blockScrollView->GetFirstItem()->removeBtn;
  while (chat->blockScrollView->GetItemCount()) again.Click(), Wait(0.3);
  // Long enough for the answer to any surplus request to arrive and show its popup.
  Wait(3);
  EXPECT_FALSE(Managers::Popup().IsPopupActive(Define::EPOPUP_TYPE::PopupConfirm));  // that he isn't blocked
}

TEST_F(ChatWindow, ALongTalkKeepsItsPlaceWhileThePlayerReadsBack) {
  Open();
  auto& list = *chat->chatScrollView;
  const int limit = 100;
  // Says the numbers from "from" up to but not including "to", and waits until the last of them is
  // the bottom row: say(0, 100) ends with "99".
  auto say = [&](int from, int to) {
    for (int i = from; i < to; ++i) world.server.chat.Say(ChatType::Normal, std::to_string(i));
    return Happens([&] { return !Lines().empty() && Lines().back() == std::to_string(to - 1); });
  };
  ASSERT_TRUE(say(0, limit));
  Loop::Frames(2, 0.05);
  EXPECT_TRUE(list.AtEnd());
  // The list is full now. One more line must not make it longer: the row that showed "0" moves to
  // the end and shows "100".
  auto* oldest = list.GetFirstItem();
  ASSERT_TRUE(say(limit, limit + 1));
  EXPECT_EQ(list.GetItemCount(), limit);
  EXPECT_EQ(list.GetItem().back().get(), oldest);            // shows the new line now
  Loop::Frames(2, 0.05);
  EXPECT_TRUE(list.AtEnd());

  list.scrollRect->SetVerticalPosition(0.5f);
  Loop::Frames(2, 0.05);
  // Row 50 stands for what the player is reading. Two more lines push two old ones out at the top,
  // yet this row may not move by more than 1 on the screen.
  auto read = list.GetItem()[50];
  auto place = read->node().WorldPosition().y;
  ASSERT_TRUE(say(limit + 1, limit + 3));
  Loop::Frames(2, 0.05);
  EXPECT_NEAR(read->node().WorldPosition().y, place, 1);
  EXPECT_TRUE(chat->lastChatBtn->ActiveAndEnabled());
  chat->lastChatBtn->Click();
  EXPECT_TRUE(Happens([&] { return list.AtEnd() && !chat->lastChatBtn->ActiveAndEnabled(); }));
}

TEST_F(ChatWindow, WhoWritesTooFastHasToWait) {
  Open();
  // 80 characters are the most that is taken; with 81 the text stays in the field.
  std::string longest(80, 'a');
  Write(longest + "a");
  EXPECT_EQ(chat->inputField->text->size(), 81u);            // refused
  // Returns whether the text was taken, which shows in the field being emptied.
  auto submit = [&](const std::string& text) {               // Enter and the button are two ways to send
    chat->inputField->text = text;
    chat->inputField->submitted.Fire(text);
    return chat->inputField->text->empty();
  };
  EXPECT_TRUE(submit("/!dance"));                            // is swallowed
  Wait(2.1);
  Write(longest);
  Wait(1);
  EXPECT_TRUE(Shown(longest));
  // Only a second after the last line, so it is refused.
  EXPECT_FALSE(submit("too fast"));
  // Before, a pause of 2.1 seconds was enough to write again. After a line that came too fast it
  // no longer is.
  Wait(2.1);
  EXPECT_FALSE(submit("still muted"));
}

TEST_F(ChatWindow, TheServerTakesOnlyThePlayerHimself) {
  constexpr auto Refusal = Define::EPOPUP_TYPE::PopupConfirm;
  auto own = ZKUserInfo::my.accountInfo->UserUID;
  auto registerAs = [](auto uid) {              // each answer of the game server may bring the record anew
    ZKUserInfo::my.accountInfo->UserUID = uid;
    Managers::ChatServer().Regist();
  };
  // A UID that isn't the player's own must be refused with a popup; his own, registered
  // afterwards, must bring none.
  registerAs(own + 1);
  ASSERT_TRUE(Happens([] { return Managers::Popup().IsPopupActive(Refusal); }));
  Managers::Popup().ClosePopupBox(Refusal);
  registerAs(own);
  Wait(1);
  EXPECT_FALSE(Managers::Popup().IsPopupActive(Refusal));
}
