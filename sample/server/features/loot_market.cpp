// The auction of a world boss's loot: the highest bid of each lot wins when the bidding ends.
#include "../answer.hpp"
#include "../mail.hpp"

namespace sample {
namespace {

using Lot = Ref<WorldBossTradeInfoData>;
constexpr auto Token = Extension::ToID(ItemCoinType::WorldBossTradeToken),
               Coin = Extension::ToID(ItemCoinType::WorldBossTradeCoin);

bool IsOpen(Visit& my) {
  return my.Season(SeasonType::WorldBossDungeon)->seasonState == int(WorldBossDungeonSeasonState::ResultAndTrade);
}
int Now(Visit& my) { return my.Season(SeasonType::WorldBossDungeon)->seasonCount; }

// The highest bid, whoever made it; 0: none yet
std::int64_t& Top(Visit& my, int season, int index) {
  // The reference leads into the world's own numbers, so what one bidder writes here is what
  // Decide reads for the others. The season is part of the name, which lets a new auction begin at
  // 0 without clearing the old one.
  return my.hub.players.world.Number(fmt::format("lot {} {}", season, index));
}

Ref<WorldBossTradeScript> RowOf(int index) {
  return Need(Tables().WorldBossTrade.Find(&WorldBossTradeScript::index, index));
}
Lot Mine(Visit& my, int season, int index) {
  return Find(my.All<WorldBossTradeInfoData>(), &WorldBossTradeInfoData::seasonCount, season,
              &WorldBossTradeInfoData::index, index);
}

// A bid goes back as it was paid.
std::int64_t& TokensIn(Visit& my, const WorldBossTradeInfoData& lot) {
  return my.Number(fmt::format("bidTokens {} {}", lot.seasonCount, lot.index));
}
// The coins are what the tokens did not cover: a bid of 120 with 50 tokens noted comes back as 50
// tokens and 70 coins. A part that is zero is left out.
Items Paid(Visit& my, const WorldBossTradeInfoData& lot) {
  Items paid;
  auto tokens = TokensIn(my, lot);
  if (tokens) paid.push_back(ItemOf(Token, tokens));
  if (lot.myPrice > tokens) paid.push_back(ItemOf(Coin, lot.myPrice - tokens));
  return paid;
}

// As it stands now: outbid at once, won when the bidding is over.
void Decide(Visit& my, WorldBossTradeInfoData& lot) {
  lot.topPrice = std::max(Top(my, lot.seasonCount, lot.index), lot.myPrice);
  // A lot that is Failed, Success or already fetched keeps its state. Without this a refund or a
  // prize could be decided, and handed out, a second time.
  if (lot.bidState != WorldBossTradeBid::Bidding) return;
  // The bidding is over when the season count has moved on, or when the present season has left
  // its trading state.
  bool over = lot.seasonCount != Now(my) || !IsOpen(my);
  if (lot.topPrice > lot.myPrice) lot.bidState = WorldBossTradeBid::Failed;
  else if (over) lot.bidState = WorldBossTradeBid::Success;
}

// For a lot without a bid this makes a passing record that is not in the player's list;
// WorldBossTradeBidding adds it once there is a bid to keep.
Lot Seen(Visit& my, int season, int index) {
  auto lot = Mine(my, season, index);
  if (lot) return Decide(my, *lot), lot;
  lot = New<WorldBossTradeInfoData>();
  lot->seasonCount = season;
  lot->index = index;
  auto top = Top(my, season, index);
  lot->topPrice = top ? top : RowOf(index)->startPrice;
  return lot;
}

ANSWER(GetWorldBossTradeData) {
  for (auto& row : Tables().WorldBossTrade) say.worldBossTradeInfoDatas.push_back(Seen(my, Now(my), row->index));
  for (auto& lot : my.All<WorldBossTradeInfoData>()) {
    Decide(my, *lot);
    bool waits = lot->bidState == WorldBossTradeBid::Failed || lot->bidState == WorldBossTradeBid::Success;
    // Lots of the present season are already in the list from the loop above. Older ones join them
    // as long as a prize or a refund is still to be fetched.
    if (waits && lot->seasonCount != Now(my)) say.worldBossTradeInfoDatas.push_back(lot);
    say.worldBossTradeMyInfoDatas.push_back(lot);
  }
}

ANSWER(WorldBossTradeBidding) {
  Need(IsOpen(my) && ask.tradeData && ask.tradeData->seasonCount == Now(my));
  auto row = RowOf(ask.tradeData->index);
  auto price = ask.tradeData->topPrice;
  auto lot = Seen(my, Now(my), row->index);
  say.worldBossTradeBidData = lot;
  // The first bid, too, must top the start price by the minimum. With 100 on the lot and a minimum
  // of 10, 109 is refused and 110 is taken. The lot is in the answer before this test.
  if (price < lot->topPrice + row->minimumBidPrice) return void(my.code = E_WorldBossTrade_BiddingFailed);
  // A standing bid cannot be raised by its owner, and a lost one must be fetched first: the lines
  // below overwrite myPrice and the token count, from which Paid works out the refund.
  Need(lot->bidState == WorldBossTradeBid::None || lot->bidState == WorldBossTradeBid::FailedGet);
  // Tokens go first and coins fill the gap. A price of 120 with 50 tokens held costs 50 tokens and
  // 70 coins.
  auto tokens = std::min(price, my.Held(Token));
  my.Pay({{Token, tokens}, {Coin, price - tokens}});
  TokensIn(my, *lot) = tokens;
  if (!Mine(my, Now(my), row->index)) my.All<WorldBossTradeInfoData>().push_back(lot);
  lot->myBid = true;
  lot->bidState = WorldBossTradeBid::Bidding;
  lot->bidTime = Clock::Utc();
  // Raising the world's top is what makes the last bidder's lot Failed, the next time Decide looks
  // at it.
  lot->myPrice = lot->topPrice = Top(my, Now(my), row->index) = price;
}

// What nobody fetched before the next auction comes by mail: the prize, or the bid.
AT(NewDay) {
  for (auto& lot : my.All<WorldBossTradeInfoData>()) {
    if (lot->seasonCount == Now(my)) continue;
    Decide(my, *lot);
    auto row = RowOf(lot->index);
    auto title = Said(my, {"From the auction", "De la vente aux enchères", "경매에서 온 소식"});
    if (lot->bidState == WorldBossTradeBid::Success) {
      // The state changes along with the letter, so the next day, or GetWorldBossTradeBid, finds
      // nothing left to give.
      lot->bidState = WorldBossTradeBid::SuccessGet;
      Send(my, *my.player,
           {title, Said(my, {"Your bid has won.", "Votre offre l'a emporté.", "입찰에 성공했습니다."}),
            {ItemOf(row->ItemType1, row->ItemCount1)}});
    } else if (lot->bidState == WorldBossTradeBid::Failed) {
      lot->bidState = WorldBossTradeBid::FailedGet;
      Send(my, *my.player,
           {title, Said(my, {"Somebody bid more.", "Quelqu'un a offert plus.", "더 높은 입찰이 있었습니다."}),
            Paid(my, *lot)});
    }
  }
}

ANSWER(GetWorldBossTradeBid) {
  for (auto& wanted : ask.selectTradeDatas) {
    auto lot = wanted ? Mine(my, wanted->seasonCount, wanted->index) : nullptr;
    // Unknown or empty entries are passed over, and a lot that is still Bidding or already fetched
    // goes back as it is, without a gain.
    if (!lot) continue;
    Decide(my, *lot);
    auto row = RowOf(lot->index);
    if (lot->bidState == WorldBossTradeBid::Success) {
      my.Gain(row->ItemType1, row->ItemCount1);
      lot->bidState = WorldBossTradeBid::SuccessGet;
    } else if (lot->bidState == WorldBossTradeBid::Failed) {
      my.Gain(Paid(my, *lot));
      lot->bidState = WorldBossTradeBid::FailedGet;
    }
    say.worldBossTradeBidDatas.push_back(lot);
  }
}

}  // namespace
}  // namespace sample
