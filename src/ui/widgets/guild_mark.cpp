/*
 * Draws a guild's mark by choosing sprites by number and tinting them from the colour tables. Each
 * component's Start watches its index values, and SetInfo of the component sets them, so a new
 * number reloads or recolours the layers that depend on it. The GuildMark functions take the
 * layers as a list, which lets the full mark and the small ones share the same naming and colour
 * lookup.
 */
#include "ui/widgets/guild_mark.hpp"

#include "engine/event.hpp"
#include "model/rules/texts.hpp"
#include "state/icons.hpp"

using Images = std::initializer_list<Handle<Image>>;

static void ShowLayers(Component* owner, Images layers, std::string_view name, int number) {
  if (number <= 0) return;
  // Layers are numbered from 1 in list order, so emblem 7 on two images loads
  // guild_titleicon_m_7_1 and guild_titleicon_m_7_2.
  for (int layer = 1; auto& image : layers)
    owner->Run(Icons::Show(image, Icons::Named("ui/scene/guild", "{}_{}_{}", name, number, layer++)));
}
static void Tint(Images layers, std::initializer_list<Text> colors) {
  // Colours are taken in step with the layers and without a check of the end, so the list must
  // hold at least as many colours as there are layers.
  for (auto color = colors.begin(); auto& image : layers)
    image->color = Extension::GetHexarColor("#" + (color++)->str());
}

void GuildMark::ShowEmblem(Component* owner, Images layers, int logo) {
  ShowLayers(owner, layers, "guild_titleicon_m", logo);
}
void GuildMark::ShowPattern(Component* owner, Images layers, int back) {
  ShowLayers(owner, layers, "guild_titlepattern_L", back);
}
void GuildMark::TintEmblem(Images layers, int color) {
  if (auto row = Tables().GuildEmblemColorList.Find(&GuildEmblemColorListScript::guildEmblemColorID, color))
    Tint(layers, {row->mainColor, row->effectColor});
}
void GuildMark::TintPattern(Images layers, int backColor) {
  if (auto row = Tables().GuildBackColorList.Find(&GuildBackColorListScript::guildBackColorID, backColor))
    Tint(layers, {row->mainColor1, row->mainColor2, row->mainColor3});
}

void GuildMarkUI::Start() {
  logo.Watch(this, [this](int now) { GuildMark::ShowEmblem(this, {guildMark, guildMarkEffect}, now); });
  back.Watch(this, [this](int now) {
    GuildMark::ShowPattern(this, {guildMarkBack, guildMarkBack_2, guildMarkBack_3}, now);
  });
  color.Watch(this, [this](int now) { GuildMark::TintEmblem({guildMark, guildMarkEffect}, now); });
  backColor.Watch(this, [this](int now) {
    GuildMark::TintPattern({guildMarkBack, guildMarkBack_2, guildMarkBack_3}, now);
  });
}
void GuildSmallMarkUI::Start() {
  // With a single image, just the emblem's first layer is loaded.
  guildMarkIndex.Watch(this, [this](int logo) { GuildMark::ShowEmblem(this, {guildMarkImage}, logo); });
  guildBackColorIndex.Watch(this, [this](int color) {
    if (auto row = Tables().GuildBackColorList.Find(&GuildBackColorListScript::guildBackColorID, color))
      Tint({guildMarkBack}, {row->smallColor});
  });
}
void GuildSmallMarkUIVer2::Start() {
  // Here guildMarkBack is the emblem's second layer, so it takes effectColor and not a plate
  // colour.
  guildMarkIndex.Watch(this, [this](int logo) { GuildMark::ShowEmblem(this, {guildMarkImage, guildMarkBack}, logo); });
  guildColorIndex.Watch(this, [this](int color) { GuildMark::TintEmblem({guildMarkImage, guildMarkBack}, color); });
}

static const Registered<GuildMarkUI> whole("GuildMarkUI");
static const Registered<GuildSmallMarkUI> onPlate("GuildSmallMarkUI");
static const Registered<GuildSmallMarkUIVer2> coloured("GuildSmallMarkUIVer2");
