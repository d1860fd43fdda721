// Event dungeons, and those that are fought in waves.
#include "model/popups/dungeons.hpp"
#include "model/popups/events.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/one_of.hpp"
#include "net/game/replies/reply.hpp"
#include "state/dungeons/waves.hpp"
#include "state/events/event_records.hpp"
#include "state/events/events.hpp"
#include "state/story/event_story.hpp"

using Define::EPOPUP_TYPE;

namespace {

// Hands out a reference, so EventDungeonStartAck can write the dungeon's number through it, and
// the end of the fight reads won and content from the same record.
EventStoryFight& Fought() { return EnsureChosen<EventStoryFight>(); }

// The screen from which the dungeon was entered waits at home.
void GoHome(std::int64_t dungeonID, bool gotReward) {
  using enum Defines::ItemTicketType;
  // A dungeon without a row, or with a ticket type other than the two named below, leads to the
  // AFK scene; those two go back to the event itself.
  auto story = DataManager::GetEventDungeonInfoByStoryUID(dungeonID);
  if (!story || !IsOneOf(story->ticketType, Extension::ToID(EventDeungeonTicket), Extension::ToID(AncientEventDungeon)))
    return Managers::Scene().ReturnAfkScene();
  // A lost fight passes 0 for the dungeon: after dungeon 7, a win passes 7 and a loss 0. The
  // result is read when the effect closes, so the fight record must stay untouched until then.
  ZKUserInfo::ReturnToEvent(*story, Fought().won ? dungeonID : 0, gotReward);
}

// Both kinds of reward popup get the same closing step, since closing the effect popup beneath is
// what runs GoHome.
void ShowDungeonReward(std::int64_t dungeonID, const List<Ref<ChangeItemData>>& items) {
  auto leave = [] { Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupAniEffectStop); };  // which leads home
  // Repeat dungeons have a popup of their own that also needs the dungeon's number; other content
  // uses the common one.
  if (Fought().content != Define::ECONTENT_TYPE::EVENT_REPEAT_DUNGEON) return ShowRewards(items, leave);
  auto arg = New<PBEventRepeatDungeonGetReward>();
  arg->eventDungeonID = dungeonID;
  arg->resourceList = items;
  arg->onClose = leave;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEventRepeatDungeonGetReward, arg);
}

}  // namespace

void GameServerClient::EventDungeonStartAck(Errors error, std::int64_t dungeonID, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // Sets the number alone. The content already in the record stays, and ShowDungeonReward later
  // picks its popup by it.
  Fought().dungeonID = dungeonID;
  Managers::Scene().LoadScene(Define::Scene::EventDungeon);
}
void GameServerClient::EventDungeonEndAck(Errors error, bool, std::int64_t dungeonID, const List<Ref<ItemData>>&,
                                          const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  auto items = ItemsOf(changes);
  bool won = Fought().won;
  auto effect = New<PBAniEffect>();
  effect->effectAddress = "ui_effect/spine/ingame/content_alert/mission_alert";
  effect->effectName = won ? "mission_complet_Alert" : "mission_fail_Alert";
  effect->btnDelaytime = 2;
  effect->endDelaytime = 0;
  // Captures plain copies, because this runs when the popup ends, long after the reply has been
  // handled.
  effect->subjectEnd = [dungeonID, gotReward = !items.empty()] { GoHome(dungeonID, gotReward); };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAniEffectStop, effect);
  // Rewards wait until the effect popup is open, because closing them closes that popup in turn.
  // After a loss, or a win without items, the effect ends by itself.
  if (won && !items.empty())
    WhenOpen(EPOPUP_TYPE::PopupAniEffectStop, [dungeonID, items] { ShowDungeonReward(dungeonID, items); });
  OnEventDungeonEndAck.Fire();
}

void GameServerClient::EventWaveDungeonStartAck(Errors error, std::int64_t dungeonID) {
  if (Failed(error)) return;
  // Replaces the whole record, so no result of an earlier fight is carried into this one.
  Chosen<EventStoryFight> = {Define::ECONTENT_TYPE::SEASON_EVENT_AFK_TRAINING, dungeonID};
  Chosen<SeasonWaves>.reset();               // the first run has no record to compare with
  Managers::Scene().LoadScene(Define::Scene::SeasonAfkTraining);
}
void GameServerClient::EventWaveDungeonEndAck(Errors error, std::int32_t wave, std::int64_t dungeonID,
                                              const List<Ref<ItemData>>&, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // Taken before Apply, which may bring in the newer record that is read as now below.
  auto before = ZKUserInfo::GetEventWaveDungeonDataByDungeon(dungeonID);
  Apply(changes);
  // Holds even without an earlier record; with one, the assignment below replaces all three
  // values.
  EnsureChosen<SeasonWaves>().reached = wave;
  if (before) {
    auto now = ZKUserInfo::GetEventWaveDungeonDataByDungeon(dungeonID);
    // With rewardWaveCount 8 held from day count 12, a reply still on 12 keeps the 8, while one on
    // 13 starts from 0. The best wave is carried over in both cases.
    bool sameDay = now && now->daySeasonCount == before->daySeasonCount;  // each pays anew
    Chosen<SeasonWaves> = {{wave, sameDay ? before->rewardWaveCount : 0, before->bestWaveCount}};
  }
  OnEventWaveDungeonEndAck.Fire(changes);
  // Takes the dungeon's number alone; the wave counts are in SeasonWaves, which is filled before
  // the event and the popup.
  auto arg = New<PBWaveDungeonResult>();
  arg->dungeonID = dungeonID;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupWaveDungeonResult, arg);
}
