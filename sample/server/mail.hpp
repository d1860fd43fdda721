#pragma once
// Letters in the players' mailboxes, with up to five things in each.
#include "visit.hpp"

namespace sample {

struct Words { const char *english, *french, *korean; };
std::string Said(Player& to, const Words& words);  // in the language that he has signed in with
std::string Said(const Visit& my, const Words& words);

struct Letter {
  std::string title, text;
  List<Ref<ItemData>> items{};
  Defines::UserPostType type = Defines::UserPostType::Normal;
  double days = 30;                              // until it is thrown away
};
Ref<PostData> Send(Visit& my, Player& to, const Letter& letter);  // who is there sees it at once
// For a week's rank, to who didn't come to fetch it.
void SendRankReward(Visit& my, Player& to, const Words& ranking, const List<Ref<ItemData>>& items);

}  // namespace sample
