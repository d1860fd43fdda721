#pragma once
// The mark of a guild: an emblem of two layers in the emblem's colours, and a pattern of three behind it. A part or a
// colour that isn't chosen (0) leaves what the template shows.
#include "core/managers.hpp"
#include "engine/ui/graphic.hpp"

namespace GuildMark {

void ShowEmblem(Component* owner, std::initializer_list<Handle<Image>> layers, int logo);
void ShowPattern(Component* owner, std::initializer_list<Handle<Image>> layers, int back);
void TintEmblem(std::initializer_list<Handle<Image>> layers, int color);
void TintPattern(std::initializer_list<Handle<Image>> layers, int backColor);

}  // namespace GuildMark

// The whole mark. Only what has changed is loaded again.
class GuildMarkUI final : public Component {
 public:
  Link<Image> guildMarkBack{this, "guildMarkBack"}, guildMarkBack_2{this, "guildMarkBack_2"},
      guildMarkBack_3{this, "guildMarkBack_3"};
  Link<Image> guildMark{this, "guildMark"}, guildMarkEffect{this, "guildMarkEffect"};
  Value<int> logo, back, color, backColor;

  void SetInfo(const auto& guild) {
    logo.Set(guild.logo);
    back.Set(guild.back);
    color.Set(guild.color);
    backColor.Set(guild.backColor);
  }

 private:
  void Start() override;
};

// The emblem on a plate in the colour of the pattern
class GuildSmallMarkUI final : public Component {
 public:
  Link<Image> guildMarkBack{this, "guildMarkBack"}, guildMarkImage{this, "guildMarkImage"};
  Value<int> guildMarkIndex = 1, guildBackColorIndex = 1;
  void SetInfo(int mark, int backColor) { guildMarkIndex.Set(mark); guildBackColorIndex.Set(backColor); }

 private:
  void Start() override;
};

// The emblem in its own colours
class GuildSmallMarkUIVer2 final : public Component {
 public:
  Link<Image> guildMarkImage{this, "guildMarkImage"}, guildMarkBack{this, "guildMarkBack"};
  Value<int> guildMarkIndex, guildColorIndex;
  void SetInfo(int mark, int color) { guildMarkIndex.Set(mark); guildColorIndex.Set(color); }

 private:
  void Start() override;
};
