/*
 * Tells a conversation as chat bubbles copied into a scrolled list and closes it with a button to
 * the fight or with a final line. PocketTalkChatBox::Init drops what was still playing and then
 * takes one of two ways: ShowAll puts up everything at once if the fight is cleared, otherwise the
 * coroutine ChatStart adds bubbles with pauses. Both report what was read through Read. The
 * buttons and the coroutine share bSkip and msgCount, while playing_ tells an outdated run to
 * stop.
 */
#include "core/game_connection.hpp"
#include "core/missions.hpp"
#include "engine/utf16.hpp"
#include "model/popups/dungeons.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/story/pocket_talk.hpp"
#include "state/story/event_story.hpp"
#include "state/units/revolution_road.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"

using Define::EPOPUP_TYPE;
using Defines::MemberRevolutionClearState;

// A line --------------------------------------------------------------------------------------------

void PocketTalkChatScrollViewItem::Init(const PocketTalkInfoScript& line, int nameID, float delayTime, bool isSkip) {
  if (characterNameText) characterNameText->SetStringID(nameID);
  if (profileIcon) profileIcon->Init(ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, line.unitID));
  if (auto* sound = node().Get<UIOpenSound>()) sound->Play();
  Run(ShowChat(line.dialogStrID, delayTime, isSkip));
}
Task<> PocketTalkChatScrollViewItem::ShowChat(int dialogStrID, float delayTime, bool isSkip) {
  // The dots stand for typing until the delay is over; with a delay of 0 the words replace them
  // without a wait.
  dialogText->SetPlain("...");
  if (delayTime > 0) co_await Seconds(delayTime);
  if (!isSkip) Tween::PunchScale(*chatTransform, {0.1f, 0.1f, 0}, 0.2f, 10, 1);
  dialogText->SetStringID(dialogStrID);
  // The words can be taller than the dots, so the box uses this to scroll down again.
  if (onShown) onShown();
}

// The conversation ----------------------------------------------------------------------------------

void PocketTalkChatBox::Start() {
  constexpr int FewLines = 6;
  constexpr float ScrolledUp = 0.35f;
  // The two bubbles, dungeonBtnObj and readLine are patterns: AddCopy shows copies and the
  // originals stay hidden. skipBtn and lastBtn are shown themselves when needed.
  for (auto* original : {&mainCharacterChatItem->node(), &subCharacterChatItem->node(), &dungeonBtnObj->node(),
                         readLine.get(), &skipBtn->node(), &lastBtn->node()})
    original->SetActive(false);
  // Only sets a flag. ChatStart looks at it between its waits, so the pauses of the current line
  // still run out.
  skipBtn->clicked.SubscribeFirst(1, this, [this] { bSkip = true; });
  lastBtn->clicked.SubscribeFirst(1, this, [this] {
    ScrollDown();
    lastBtn->node().SetActive(false);
  });
  scrollRect->valueChanged.Subscribe(this, [this](Vec2 at) {
    // ScrollDown aims at y = 0, so a larger y means that the player has scrolled up. With 7
    // messages, y = 0.5 shows the button and y = 0.2 hides it.
    if (pocketTalkScript && msgCount > FewLines) lastBtn->node().SetActive(at.y > ScrolledUp);
  });
}

void PocketTalkChatBox::Init(Ref<PocketTalkScript> talk) {
  auto cancelled = playing_.Renew();         // another one may still be told
  for (auto* way : {&skipBtn, &lastBtn}) (*way)->node().SetActive(false);
  bSkip = false;
  msgCount = 0;
  pocketTalkScript = talk;
  auto record = talk ? ZKUserInfo::my.memberRevolutionRoadData->GetUnitData(talk->unitID) : nullptr;
  if (!record) return;
  auto rows = Tables().PocketTalkInfo.All(&PocketTalkInfoScript::dialogGroupID, talk->dialogGroupID);
  std::vector<Line> lines(rows.begin(), rows.end());
  if (lines.empty()) return;
  // Lines with the same stringIdx keep the order they have in the table.
  std::ranges::stable_sort(lines, {}, [](auto& line) { return line->stringIdx; });
  talkTitleText->SetStringID(talk->titleStrID);
  if (record->dungeonClear != MemberRevolutionClearState::None) return ShowAll(lines);
  // The highest readMissionID stands for the whole conversation. Taking the maximum needs at least
  // one line, which the return above ensures.
  int lastRead = std::ranges::max(lines, {}, [](auto& line) { return line->readMissionID; })->readMissionID;
  Run(ChatStart(lines, Managers::Mission().IsClearMission(lastRead)));
}

// The lines are taken by value because the coroutine outlives the vector in Init.
Task<> PocketTalkChatBox::ChatStart(std::vector<Line> lines, bool didRead) {
  auto turn = playing_.Token();
  skipBtn->node().SetActive(true);
  Clear();
  for (std::size_t i = 0; i < lines.size(); ++i) {
    auto& line = *lines[i];
    auto letters = float(Utf16Length(Managers::String().GetString(line.dialogStrID)));
    bool quick = bSkip || didRead;
    // With the default settings, 50 letters are typed for 0.5 + 0.02 * 50 = 1.5 seconds and left
    // to read for 0.8 + 1 = 1.8 seconds.
    float typing = quick ? 0 : baseTypingTime + typingTime * letters,
          reading = quick ? 0 : baseReadingTime + readingTime * letters;
    AddBubble(line, typing, false);
    if (lines.size() == 1) break;
    Read(line.readMissionID);
    co_await Seconds(typing);
    // Init may have switched to another conversation during the wait, so nothing of the box may be
    // touched before this check.
    if (turn.Cancelled()) co_return;
    told.Fire(*pocketTalkScript, line);
    co_await Seconds(reading);
    if (turn.Cancelled()) co_return;
    ++msgCount;
    if (!bSkip && !didRead) continue;
    for (auto rest = i + 1; rest < lines.size(); ++rest) {
      AddBubble(*lines[rest], 0, bSkip);
      ++msgCount;
    }
    // One report with the highest mission stands for all the lines that were added together.
    auto& last = **std::ranges::max_element(lines, {}, [](auto& one) { return one->readMissionID; });
    told.Fire(*pocketTalkScript, last);
    Read(last.readMissionID);
    break;
  }
  skipBtn->node().SetActive(false);
  bSkip = false;
  OfferDungeon();
}

// Its fight is won: nothing is left to wait for.
void PocketTalkChatBox::ShowAll(const std::vector<Line>& lines) {
  Clear();
  // Read takes -1 to mean that there is nothing to report.
  int lastRead = -1;
  for (auto& line : lines) {
    AddBubble(*line, 0, true);
    lastRead = std::max(lastRead, line->readMissionID);
  }
  msgCount = int(lines.size());
  Read(lastRead);
  AddCopy(*readLine);
  ScrollDown();
}

void PocketTalkChatBox::Clear() {
  Tween::Kill(*scrollRect);
  auto& content = *chatContentObj;
  // Counts down, so that removing a child doesn't shift those still to be removed.
  for (std::size_t i = content.ChildCount(); i-- > 0;) content.ChildAt(i).DestroyNow();
}
Node& PocketTalkChatBox::AddCopy(const Node& original) {
  auto& copy = original.Copy(chatContentObj.get());
  copy.SetActive(true);
  return copy;
}
void PocketTalkChatBox::AddBubble(const PocketTalkInfoScript& line, float delay, bool isSkip) {
  auto& original = line.unitID == pocketTalkScript->unitID ? mainCharacterChatItem : subCharacterChatItem;
  auto* bubble = AddCopy(original->node()).Get<PocketTalkChatScrollViewItem>();
  // Set before Init, since with no delay the words can be shown while Init is still running.
  bubble->onShown = [this] { ScrollDown(); };
  auto speaker = DataManager::GetUnitInfo(line.unitID);
  bubble->Init(line, speaker ? speaker->nameID : 0, delay, isSkip);
  ScrollDown();
}
void PocketTalkChatBox::ScrollDown(float seconds) {
  // The lambda captures nothing on purpose: the coroutine keeps its parameters, but captures would
  // be gone with the lambda at the end of this statement.
  Run([](PocketTalkChatBox& box, float seconds) -> Task<> {
    co_await EndOfFrame();                   // the new line has its height
    Tweens::Scroll(*box.scrollRect, {0, 0}, seconds);
  }(*this, seconds));
}
void PocketTalkChatBox::Read(int missionID) {
  // A mission that is already cleared is not sent again.
  if (missionID != -1 && !Managers::Mission().IsClearMission(missionID))
    Managers::Server().Send(ClearMissionReq(missionID));
}

void PocketTalkChatBox::OfferDungeon() {
  auto record = ZKUserInfo::my.memberRevolutionRoadData->GetUnitData(pocketTalkScript->unitID);
  ScrollDown();
  // The record is looked up anew, and a fight that is no longer open gets no button.
  if (!record || record->dungeonClear != MemberRevolutionClearState::None) return;
  AddCopy(dungeonBtnObj->node()).Get<Button>()->clicked.SubscribeFirst(1, this, [talk = pocketTalkScript] {
    auto entrance = New<PBDungeonEntryUI>();
    entrance->partyType = Defines::PartyType::MemberRevolutionDungeon;
    entrance->dungeonID = talk->dungeonID;
    // Runs when the entry popup calls it. It holds its own talk, so the fight belongs to the
    // conversation that offered it, even if the box shows another by then.
    entrance->bossEnter = [talk] {
      Chosen<EventStoryFight> = {Define::ECONTENT_TYPE::MEMBER_REVOLUTION_DUNGEON, talk->dungeonID,
                                 talk->revolutionRoadStep};
      Managers::Server().Send(StartMemberRevolutionRoadDungeonReq(talk->revolutionRoadStep, talk->dungeonID));
    };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDungeonEntryUI, entrance);
  });
}

static const Registered<PocketTalkChatScrollViewItem> item("PocketTalkChatScrollViewItem");
static const Registered<PocketTalkChatBox> box("PocketTalkChatBox");
