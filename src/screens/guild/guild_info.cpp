/*
 * Shows a guild as a panel, lists what its levels bring, and closes screens that have lost their
 * guild. SetInfo is the way into the panel: it keeps the guild, fills the plain fields and hands
 * the member count to ShowLevel, which derives level and bar from the total experience. The level
 * popup does not depend on the panel and reads the player's own guild and the level table when it
 * starts.
 */
#include "screens/guild/guild_info.hpp"

#include "model/lists.hpp"
#include "model/rules/numbers.hpp"
#include "state/guild/guild.hpp"
#include "state/guild/guild_levels.hpp"
#include "state/user_info.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/text/game_texts.hpp"

using Defines::GuildJoinType, Defines::GuildMemberType;

void GuildInfoUI::Start() {
  guildLevelEffectInfoBtn->clicked.SubscribeFirst(
      1, this, [] { Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupGuildLevelEffect); });
}

void GuildInfoUI::SetInfo(const Ref<GuildInfo>& guild, const List<Ref<GuildMemberAccountInfo>>& members) {
  guildinfo = guild;
  // The master is looked up among the given members. If he is not in the list, his profile is
  // hidden instead of showing somebody from an earlier call.
  auto master = Find(members, &GuildMemberAccountInfo::AccountID, guild->masterUID);
  masterProfile->node().SetActive(bool(master));
  if (master) masterProfile->Init(*master);
  mark->SetInfo(*guild);
  GuildName->text = guild->guildName.str();
  GuildDesc->text = guild->guildIntro.str();
  GuildDesc->node().SetActive(!guild->guildIntro.empty());
  guildOpenTypeOpen->SetActive(guild->joinType == GuildJoinType::freeJoin);
  guildOpenTypeClose->SetActive(guild->joinType == GuildJoinType::Admission);
  guildRequirePowerText->SetText(Extension::ValueToString(guild->joinLock));
  // Entries of type None do not count as members, so the number can be lower than the size of the
  // list.
  ShowLevel(CountOf(members, [](auto& member) { return member.memberType != GuildMemberType::None; }));
}
// Experience is a total over all levels, so the start of the current level is taken off both
// sides. With 1,200 in a level from 1,000 to 1,500 that is 200 of 500, 40 percent, and a bar of
// 0.4. Without a next level the bar stays full.
void GuildInfoUI::ShowLevel(int members) {
  auto level = DataManager::GetGuildLevelInfo(guildinfo->guildExp);
  auto next = DataManager::GetNextGuildLevelInfoScript(*level);
  guildLevelText->SetText(level->guildLevel);
  guildMemberCountText->SetText(members, level->guildMemberMax);
  guildExpText->node().SetActive(bool(next));  // nothing is missing at the top
  std::int64_t percent = 100;
  if (next) {
    auto has = guildinfo->guildExp - level->guildExp, needs = next->guildExp - level->guildExp;
    // Two levels that start at the same experience would divide by zero; they show 0. The 100 is
    // multiplied in first, as 200 / 500 in whole numbers would be 0.
    percent = needs ? has * 100 / needs : 0;
    guildExpText->SetText(Extension::ValueToString(has), Extension::ValueToString(needs), percent);
  }
  guildexpRect->fillAmount = float(std::max<std::int64_t>(0, percent)) / 100;
}

void CloseWithGuild(PopupBase& screen) {
  auto guild = [] { return Guild().myGuilmemberInfo->guildUID; };
  // The guild's id is remembered at the time of the call and compared after each change to the
  // user's data. Leaving or moving to another guild both differ from it and close the screen, so
  // call this while the right guild is set.
  ZKUserInfo::my.OnChangeResult.Subscribe(&screen, [=, &screen, shown = guild()] {
    if (guild() != shown) Managers::Get<PopupStack>().End(screen);
  });
}

// What each level brings ------------------------------------------------------------------------

namespace {

class GuildLevelEffectItem final : public Component {
 public:
  Link<ZWTMPro> guildLevelText{this, "guildLevelText"}, guildMemeberMaxText{this, "guildMemeberMaxText"},
      guildLevelEffectText{this, "guildLevelEffectText"};
  Link<Node> myGuildLevelObj{this, "myGuildLevelObj"};

  void Init(const GuildLevelInfoScript& level, bool mine) {
    guildLevelText->SetText(level.guildLevel);
    guildMemeberMaxText->SetText(level.guildMemberMax);
    myGuildLevelObj->SetActive(mine);
    std::string effects;
    // Joins the effects with commas, each as name, plus sign and value. A level without effects
    // gets a text of its own, so the line is not left blank.
    for (auto& effect : DataManager::GetGuildLevelEffectList(level.guildLevel))
      effects += (effects.empty() ? "" : ", ") + GameTexts::GetStatTypeString(effect->statType) + " + " +
                 GameTexts::GetStatValueToString(effect->statType, effect->value);
    constexpr int None = 25422;
    guildLevelEffectText->SetPlain(effects.empty() ? Managers::String().GetString(None) : effects);
  }
};

class PopupGuildLevelEffect final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<ScrollView> levels{this, "levels"};
  Link<GuildLevelEffectItem> origin{this, "origin"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    auto& guild = *ZKUserInfo::my.guildData->guildInfo;
    // An id of 0 means no guild. Then mine is null, no row is marked and the list does not scroll.
    auto mine = guild.guildUID ? DataManager::GetGuildLevelInfo(guild.guildExp) : nullptr;
    rows_.Clear();
    for (auto& level : Tables().GuildLevelInfo) {
      auto& row = rows_.Add();
      row.Init(*level, level == mine);
      // Started inside the loop but waits for the end of the frame, so the remaining rows are
      // added before it scrolls.
      if (level == mine) Run(ScrollTo(&row));
    }
  }
  // The handle is passed by value, so the coroutine keeps it across the wait.
  Task<> ScrollTo(Handle<GuildLevelEffectItem> row) {
    co_await EndOfFrame();  // the rows have their places
    levels->ScrollTo(*row->node().rect());
  }
  Copies<GuildLevelEffectItem> rows_{origin};
};

}  // namespace
static const Registered<GuildInfoUI> panel("GuildInfoUI");
static const Registered<GuildLevelEffectItem> row("GuildLevelEffectItem");
static const RegisteredPopup<PopupGuildLevelEffect> popup("PopupGuildLevelEffect");
