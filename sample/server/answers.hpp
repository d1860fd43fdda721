#pragma once
// What the game server's own answers share.
#include "game_hub.hpp"
#include "model/lists.hpp"
#include "model/rules/records.hpp"

namespace sample {

using Visit = GameHub::Visit;
using Answers = std::map<std::string, GameHub::Answer, std::less<>>;
using Items = List<Ref<ItemData>>;
using ExtendedHelper::ItemOf;

inline Items Give(Visit& visit, Items rewards) {
  for (auto& item : rewards) visit.player->Gain(*visit.changes, item->ItemType, item->ItemCount);
  return rewards;
}

// An answer as the list has it, under its request's name.
template <class Request, class Reply>
std::pair<const std::string, GameHub::Answer> Own(Errors (*answer)(Visit&, const Request&, Reply&)) {
  return {Request::Layout.name, [answer](Visit& visit, const Record& request, Record& reply) {
            return answer(visit, static_cast<const Request&>(request), static_cast<Reply&>(reply));
          }};
}

Answers ShopAnswers();

}  // namespace sample
