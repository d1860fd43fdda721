/*
 * Picks the movie that fits a kind and rarity, shows only that player and waits until it is over.
 * target_ links the two methods: PlayMedia sets it, and the skip button stops it.
 */
#include "screens/summon/summon_movies.hpp"

#include "ui/extension/movies.hpp"

using Defines::ItemRarity;

void GachaMediaPlayerGroup::Start() {
  if (actionBtn) actionBtn->clicked.Subscribe(this, [this] { if (target_) target_->mediaPlayer->Stop(); });
}

Task<> GachaMediaPlayerGroup::PlayMedia(ZKUserInfo::SummonMovie movie) {
  // Rare is looked up as Normal, while Hero and better keep their own rarity. None stays None, so
  // that the opening movie is found.
  if (movie.rarity != ItemRarity::None)
    movie.rarity = movie.rarity < ItemRarity::Hero ? ItemRarity::Normal : movie.rarity;
  auto found = std::ranges::find_if(
      medias, [&](auto& media) { return media->itemType == movie.kind && media->rarity == movie.rarity; });
  target_ = found == medias.end() ? nullptr : found->get();
  for (auto& media : medias) media->node().SetActive(media == target_);
  if (!target_) co_return;
  node().SetActive(true);
  if (ExtendedHelper::PlayMovie(*target_->mediaPlayer, target_->mediaPlayer->file))
    co_await ExtendedHelper::PlaysOut(target_->mediaPlayer);
  node().SetActive(false);
}

static const Registered<GachaMediaPlayer> player("GachaMediaPlayer");
static const Registered<GachaMediaPlayerGroup> group("GachaMediaPlayerGroup");
