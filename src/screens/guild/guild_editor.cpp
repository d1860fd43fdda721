/*
 * Edits a private copy of a guild's data and tells its owner when something changed; it sends no
 * request itself. Text fields, toggles, power buttons and the four mark lists lead to Edit, which
 * writes one field of the copy, calls Redraw and fires changed. Redraw sets widgets that may
 * report back to Edit, and the comparison there ends that circle. Init prepares the copy for a new
 * guild and SetInfo takes it from the player's own, while Close takes back only the mark.
 */
#include "screens/guild/guild_editor.hpp"

#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "model/operations.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/texts.hpp"
#include "state/guild/guild.hpp"
#include "tables/constants.hpp"

using namespace Defines;

namespace {

int Const(ConstDefType type) { return int(DataManager::GetConstValue(type)); }
// The tables hold colours without the leading #, which is added here for the parser.
Color Hex(const Text& color) { return Extension::GetHexarColor("#" + color.str()); }

// Ids start at 1 and are also the end of the sprite's name: a count of 3 gives guild_infoicon_1 to
// guild_infoicon_3. A count of 0 gives an empty list.
std::vector<GuildMarkChoice> Signs(int count, const char* sprite) {
  std::vector<GuildMarkChoice> signs;
  for (int id = 1; id <= count; ++id)
    signs.push_back({.id = id, .sign = Icons::Named("ui/scene/guild", "{}_{}", sprite, id)});
  return signs;
}

}  // namespace

void GuildMarkScrollViewItem::Init(const GuildMarkChoice& choice, int) {
  id = choice.id;
  // An empty sprite name marks a plain colour. Then the frame is shown in its second colour, while
  // a sign hides the frame and is loaded into the mark.
  bool sign = !choice.sign.sprite.empty();
  frame->node().SetActive(!sign);
  frame->color = choice.frame;
  mark->color = choice.color;
  if (sign) Run(Icons::Show(mark, choice.sign));
}
void GuildMarkScrollView::InitFirstItem(GuildMarkScrollViewItem& item) {
  // The id is read at the click, so an item that Init has since given another choice reports the
  // new one.
  item.node().GetOrAdd<Button>().clicked.Subscribe(&item, [this, &item] { chosen.Fire(item.id); });
}

// The value is converted to the field's type before comparing, so like is compared with like. An
// equal value returns at once: without that, Redraw setting a toggle would come back here, and
// changed would fire though nothing differs.
template <class F, class V>
void GuildChangeUI::Edit(F GuildInfo::*field, V value) {
  if ((*edited).*field == F(value)) return;
  (*edited).*field = F(value);
  Redraw();
  changed.Fire();
}

void GuildChangeUI::Start() {
  guildNameInputField->characterLimit = Const(ConstDefType::GuildNameLenthMax);
  guildDescInputField->characterLimit = Const(ConstDefType::GuildIntroLenthMax);
  for (auto* field : {&guildNameInputField, &guildDescInputField})
    (*field)->disabledTint = {1, 1, 1, 1};  // who may not write reads it
  guildNameInputField->text.Changed().Subscribe(this, [this](auto& name) { Edit(&GuildInfo::guildName, Text(name)); });
  guildDescInputField->text.Changed().Subscribe(this,
                                                [this](auto& intro) { Edit(&GuildInfo::guildIntro, Text(intro)); });
  auto type = [this](Toggle& toggle, GuildJoinType type) {
    toggle.isOn.Changed().Subscribe(this, [=, this](bool on) {
      // A switch makes both toggles report, one going off and one going on. Only the one going on
      // names the new type.
      if (on) Edit(&GuildInfo::joinType, type);
    });
  };
  type(*guildTypeOpenToggle, GuildJoinType::freeJoin);
  type(*guildTypeCloseToggle, GuildJoinType::Admission);
  // The steps are 1,000 and 10,000 unless set otherwise. AddPower stops at 0, so 3,000 less 10,000
  // gives 0, and a further step down changes nothing and fires nothing.
  downDownTotalPower->clicked.Subscribe(this, [this] { AddPower(-doublePower); });
  downTotalPower->clicked.Subscribe(this, [this] { AddPower(-power); });
  upTotalPower->clicked.Subscribe(this, [this] { AddPower(power); });
  upUpTotalPower->clicked.Subscribe(this, [this] { AddPower(doublePower); });

  // The lists must be filled before the Redraw at the end, because Select goes through the items
  // that are there.
  OfferMarks();
  markToggle->isOn.Set(true);
  markToggle->isOn.Watch(this, [this](bool emblem) {
    guildMarkChangeObj->SetActive(emblem);
    guildBackChangeObj->SetActive(!emblem);
  });
  changeOpenBtn->clicked.Subscribe(this, [this] { changeMarkOnOff.Set(true); });
  markConfirm->clicked.Subscribe(this, [this] { changeMarkOnOff.Set(false); });
  changeMarkOnOff.Watch(this, [this](bool open) {
    guildInfoChangeObj->SetActive(open);
    infoObj->SetActive(!open);
    // Allow hides this button from everybody but the master. Without the condition, closing the
    // panel would show it to the others.
    if (Guild().IsGuildMaster()) changeOpenBtn->node().SetActive(!open);
  });
  // Only shuts the panel. Close() would also copy the mark back from the guild, which is meant for
  // giving up a choice.
  Managers::Server().Events().OnChangeGuildEmblemAck.Subscribe(this, [this](Errors) { changeMarkOnOff.Set(false); });
  Redraw();
}

void GuildChangeUI::OfferMarks() {
  std::vector<GuildMarkChoice> colors, backColors;
  for (auto& row : Tables().GuildEmblemColorList)
    colors.push_back({row->guildEmblemColorID, {}, Hex(row->mainColor), Hex(row->effectColor)});
  for (auto& row : Tables().GuildBackColorList)
    backColors.push_back({row->guildBackColorID, {}, Hex(row->btnColor1), Hex(row->btnColor2)});
  // The pointer to a member ties each list to its own field, so the four lists share one handler
  // and differ only in what they write.
  auto offer = [this](GuildMarkScrollView& list, const std::vector<GuildMarkChoice>& choices, int GuildInfo::*field) {
    list.SetItemList(choices);
    list.chosen.Subscribe(this, [=, this](int id) { Edit(field, id); });
  };
  offer(*guildMarkScrollView, Signs(Const(ConstDefType::GuildEmblemCount), "guild_infoicon"), &GuildInfo::logo);
  offer(*guildBackScrollView, Signs(Const(ConstDefType::GuildEmblemBackCount), "guild_patternicon"), &GuildInfo::back);
  offer(*colorScrollView, colors, &GuildInfo::color);
  offer(*colorBackScrollView, backColors, &GuildInfo::backColor);
}

// Brings the widgets in line with the copy. The two input fields are left out, only their counters
// are set, so whoever replaces the copy has to fill the fields, as SetInfo does.
void GuildChangeUI::Redraw() {
  mark->SetInfo(*edited);
  guildMarkScrollView->Select(edited->logo);
  guildBackScrollView->Select(edited->back);
  colorScrollView->Select(edited->color);
  colorBackScrollView->Select(edited->backColor);
  (edited->joinType == GuildJoinType::freeJoin ? guildTypeOpenToggle : guildTypeCloseToggle)->isOn.Set(true);
  guildTotalPowelLimitText->SetText(Extension::ValueToString(edited->joinLock));
  guildNameTextCount->SetText(Extension::CountDbString(edited->guildName), Const(ConstDefType::GuildNameLenthMax));
  guildDescTextCount->SetText(Extension::CountDbString(edited->guildIntro), Const(ConstDefType::GuildIntroLenthMax));
}

void GuildChangeUI::Init() {
  auto& guild = *edited;
  // The marks begin at 1 because that is the first id Signs gives out; with 0 no sign would be
  // selected.
  guild.logo = guild.back = guild.color = guild.backColor = 1;
  guild.joinType = GuildJoinType::freeJoin;
  guild.joinLock = 0;
  guild.guildIntro = "";
  Redraw();
}

void GuildChangeUI::SetInfo() {
  // A copy, so that typing does not alter the guild's data before it is saved. It is replaced
  // before the fields are set: their handlers then find equal text and return without firing
  // changed. Allow needs the new copy too, for its join type.
  edited = CopyInstance(*Guild().guildInfo);
  guildNameInputField->text.Set(edited->guildName);
  guildDescInputField->text.Set(edited->guildIntro);
  guildNameInputField->interactable = false;  // it keeps its name
  markConfirm->node().SetActive(false);       // the settings save a mark, or drop it on the way back
  Allow(Guild().IsGuildMaster());
  Redraw();
}
void GuildChangeUI::Allow(bool master) {
  guildDescInputField->interactable = master;
  // Who is not the master sees just the toggle of the rule in force, as a label rather than a
  // choice.
  guildTypeOpenToggle->node().SetActive(master || edited->joinType == GuildJoinType::freeJoin);
  guildTypeCloseToggle->node().SetActive(master || edited->joinType == GuildJoinType::Admission);
  for (auto* button : {&downDownTotalPower, &downTotalPower, &upTotalPower, &upUpTotalPower, &changeOpenBtn})
    (*button)->node().SetActive(master);
}

// Restores the four mark fields alone; an unsaved introduction, join type or power limit stays in
// the copy.
void GuildChangeUI::Close() {
  auto& guild = *Guild().guildInfo;
  edited->logo = guild.logo;
  edited->back = guild.back;
  edited->color = guild.color;
  edited->backColor = guild.backColor;
  Redraw();
  changeMarkOnOff.Set(false);
}

static const Registered<GuildMarkScrollViewItem> choice("GuildMarkScrollViewItem");
static const Registered<GuildMarkScrollView> choices("GuildMarkScrollView");
static const Registered<GuildChangeUI> editor("GuildChangeUI");
