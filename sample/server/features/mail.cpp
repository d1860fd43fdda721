// The mailbox: letters come, are opened once and are thrown away in time. Coupons send some.
#include "../mail.hpp"

#include "../answer.hpp"
#include "model/rules/numbered.hpp"

namespace sample {

// The five tables run side by side: the same slot number, counted from 1, leads to the type,
// count, awake, enhance and bind of one item. Send fills them and Open reads them.
static constexpr auto types = NUMBERED(PostData, itemType, 5);
static constexpr auto counts = NUMBERED(PostData, count, 5);
static constexpr auto awakes = NUMBERED(PostData, awake, 5);
static constexpr auto enhances = NUMBERED(PostData, enhance, 5);
static constexpr auto binds = NUMBERED(PostData, bindType, 5);

std::string Said(Player& to, const Words& words) {
  // The language is that of the player who is passed in. A number that is neither French nor
  // Korean, such as one not set yet, ends in English.
  switch (SystemLanguage(to.beside.Number("language"))) {
    case SystemLanguage::French: return words.french;
    case SystemLanguage::Korean: return words.korean;
    default: return words.english;
  }
}
std::string Said(const Visit& my, const Words& words) { return Said(*my.player, words); }

// Puts a letter into the mailbox of the player and tells him of it. More items than there are
// slots make further letters; the first of them is returned.
Ref<PostData> Send(Visit& my, Player& to, const Letter& letter) {
  auto post = New<PostData>();
  // The counter belongs to the world, so two players' letters do not share a number. It is raised
  // before use, and the first letter gets 1.
  post->PostUID = ++my.hub.players.world.Number("lastPost");
  post->AccountID = to.Id();
  post->postType = letter.type;
  post->titleData = letter.title;
  post->descData = letter.text;
  post->delTime = Clock::Utc() + TimeSpan::Days(letter.days);
  for (int slot = 1; auto& item : letter.items) {
    if (slot > types.size()) break;
    *types.Find(*post, slot) = item->ItemType;
    *counts.Find(*post, slot) = item->ItemCount;
    *awakes.Find(*post, slot) = item->awake;
    *enhances.Find(*post, slot) = item->enhance;
    *binds.Find(*post, slot++) = item->bindType;
  }
  // Twelve items make three letters of 5, 5 and 2. The copy keeps title, text, type and days, and
  // loses the items that went into this letter. It shrinks with each call, which ends the
  // recursion.
  if (auto full = std::size_t(types.size()); letter.items.size() > full) {  // the rest comes in another one
    auto rest = letter;
    rest.items.Make().erase(rest.items.Make().begin(), rest.items.Make().begin() + std::ptrdiff_t(full));
    // This runs before the letter itself is stored, so the later parts stand ahead of it in the
    // mailbox although their numbers are higher.
    Send(my, to, rest);
  }
  to.All<PostData>().push_back(post);
  // The one whose visit this is hears of it through the visit. Somebody else gets a notice of his
  // own through the hub.
  if (&to == my.player) my.Tell(post);
  else {
    PChangeUserPostDataNot news;
    news.changePostDatas = {post};
    my.hub.Tell(to.Id(), news);
  }
  return post;
}
void SendRankReward(Visit& my, Player& to, const Words& ranking, const Items& items) {
  // Both texts are chosen by the receiver's language and not by that of the visit, for the two may
  // be different players.
  auto text = Said(to, {"The week has ended. This is for your rank.", "La semaine est finie. Ceci est pour votre rang.",
                        "한 주가 끝났습니다. 순위 보상입니다."});
  Send(my, to, {Said(to, ranking), text, items});
}

namespace {

constexpr auto Cash = Extension::ToID(ItemCashType::EventCash);

// Three letters greet a newcomer. The smith's is kept for three days and the harbour's for one;
// the first takes the days that a letter has when none are given.
AT(NewPlayer) {
  auto bundle = ItemOf(ExtendedHelper::GetItemTypeNum(ItemType::PackageBox, 1, 1), 1),
       surprises = ItemOf(ExtendedHelper::GetItemTypeNum(ItemType::RandomBox, 1, 1), 3);
  Send(my, *my.player,
       {Said(my, {"Welcome", "Bienvenue", "환영합니다"}),
        Said(my, {"The road is long. This will help you on the first miles.",
                  "La route est longue. Ceci vous aidera à faire les premiers pas.",
                  "갈 길이 멉니다. 첫걸음에 보탬이 되기를 바랍니다."}),
        {ItemOf(Gold, 5000), ItemOf(Cash, 300), bundle, surprises}});
  Items blade = {ItemOf(Extension::ToID(ItemEquipType::Weapon, 3), 1),
                 ItemOf(Extension::ToID(ItemMaterialType::WeaponEnhanceStone, 1), 30),
                 ItemOf(Extension::ToID(ItemMaterialType::WeaponAwakeStone), 10),
                 ItemOf(Extension::ToID(ItemMaterialType::WeaponForgeStone), 20)};
  Send(
      my, *my.player,
      {Said(my, {"From the smith", "De la part du forgeron", "대장장이가 보냅니다"}),
       Said(my, {"A blade that nobody fetched, and what it takes to better it. Take it before I sell it.",
                 "Une lame que personne n'est venu chercher, et de quoi la renforcer. Prenez-la avant que je la vende.",
                 "아무도 찾아가지 않은 검과 강화 재료입니다. 팔아 버리기 전에 가져가세요."}),
       blade, UserPostType::Attendance, 3});
  Send(my, *my.player,
       {Said(my, {"Harbour news", "Nouvelles du port", "항구 소식"}),
        Said(my, {"The market has opened. Here is a little gold to begin with.",
                  "Le marché est ouvert. Voici un peu d'or pour commencer.",
                  "시장이 열렸습니다. 첫걸음에 쓸 골드를 조금 보냅니다."}),
        {ItemOf(Gold, 1000)},
        UserPostType::Normal,
        1});
}

ANSWER(PostList) {
  for (auto& post : my.All<PostData>()) {
    // The numbers of expired letters are reported here, before the letters are erased below;
    // afterwards there would be nothing to read them from.
    if (post->delTime > Clock::Utc()) my.Tell(post);
    else my.changes->removePost.push_back(post->PostUID);
  }
  RemoveAll(my.All<PostData>(), [](auto& post) { return post.delTime <= Clock::Utc(); });
}

// Hands out the contents of one letter. False means that it is unknown, already opened or expired,
// and that nothing was given.
bool Open(Visit& my, std::int64_t uid) {
  auto post = Find(my.All<PostData>(), &PostData::PostUID, uid);
  if (!post || post->recv == UserPostRecvType::Reward || post->delTime <= Clock::Utc()) return false;
  for (int slot = 1; slot <= types.size(); ++slot) {
    // An empty slot is skipped and does not end the loop, so items behind a gap are still found.
    if (types.Get(*post, slot) == 0 || counts.Get(*post, slot) <= 0) continue;
    auto item = ItemOf(types.Get(*post, slot), counts.Get(*post, slot));
    item->awake = awakes.Get(*post, slot);
    item->enhance = enhances.Get(*post, slot);
    item->bindType = binds.Get(*post, slot);
    my.Gain(*item);
  }
  // This mark is what refuses a second opening. The letter itself stays in the mailbox until its
  // time runs out and PostList clears it.
  post->recv = UserPostRecvType::Reward;
  post->recvTime = Clock::Utc();
  my.Tell(post);
  return true;
}
// A single letter that cannot be opened fails the request. In a list such letters are passed over,
// and a number that stands there twice pays once.
ANSWER(PostReward) { Need(Open(my, ask.post)); }
ANSWER(PostRewardAll) {
  for (auto uid : ask.postList) Open(my, uid);
}

// Coupons ----------------------------------------------------------------------------------------

struct Coupon { std::string_view code; std::int64_t itemType, count; bool over = false; };
// The last one stays in the table although it is over, so that its code is answered with "not now"
// instead of "unknown".
constexpr Coupon coupons[] = {{"WELCOME", Cash, 500}, {"HARBOUR", Gold, 20'000}, {"WINTER", Gold, 1, true}};

ANSWER(CouponCode) {
  // The code must match to the letter: "welcome" does not find WELCOME.
  auto coupon = std::ranges::find(coupons, std::string_view(ask.coupon), &Coupon::code);
  Need(coupon != std::end(coupons), E_CouponCode_NoneCoupon);
  Need(!coupon->over, E_CouponCode_NotUseTime);
  // Reads the old mark and sets the new one in a single step: 0 comes back the first time and
  // passes, 1 comes back later and fails. It stands after the other two tests, so a refused code
  // leaves no mark.
  Need(!std::exchange(my.Number(fmt::format("coupon {}", coupon->code)), 1), E_CouponCode_UseCoupon);
  Send(my, *my.player,
       {Said(my, {"Your coupon", "Votre coupon", "쿠폰 선물"}),
        Said(my, {"Thank you. Here is what it was for.", "Merci. Voici ce qu'il vous apporte.",
                  "감사합니다. 쿠폰의 보상을 보내 드립니다."}),
        {ItemOf(coupon->itemType, coupon->count)}});
}

}  // namespace
}  // namespace sample
