#pragma once
// The movies around a draw: one that begins it, and one for the best of what came.
#include "engine/audio/movie.hpp"
#include "engine/ui/controls.hpp"
#include "state/summon/banners.hpp"

class GachaMediaPlayer final : public Component {
 public:
  Setting<Defines::ItemType> itemType{this, "itemType"};  // what it announces; nothing for the one that begins a draw
  Setting<Defines::ItemRarity> rarity{this, "rarity"};       // Normal stands for all that are not better than Rare
  Link<MoviePlayer> mediaPlayer{this, "mediaPlayer"};
};

class GachaMediaPlayerGroup final : public Component {
 public:
  Links<GachaMediaPlayer> medias{this, "medias"};
  Link<Button> actionBtn{this, "actionBtn", Optional};       // skips what plays

  // Ends with the movie, when it is skipped, and at once if there is none or it can't be played.
  Task<> PlayMedia(ZKUserInfo::SummonMovie movie = {});

 private:
  void Start() override;
  Handle<GachaMediaPlayer> target_;
};
