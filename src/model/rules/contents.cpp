#include "model/rules/contents.hpp"

#include "model/rules/one_of.hpp"

using enum Define::ECONTENT_TYPE;

bool ExtendedHelper::IsPvpContens(Define::ECONTENT_TYPE content) {
  return IsOneOf(content, RANKER_WAR, WORLD_RANKER_WAR);
}

bool ExtendedHelper::UseIngameExitBtn(Define::ECONTENT_TYPE content) {
  return IsOneOf(content, STORY, SEASON_EVENT_SCENARIO_DUNGEON, SEASON_EVENT_AFK_TRAINING,
                 SINGLE_REGION_FLOOR, HARD_STORY, SUB_STORY_DUNGEON, EVENT_REPEAT_DUNGEON);
}

bool Extension::CheckUnitUltimateSkillEffect(Define::ECONTENT_TYPE content) {
  return ExtendedHelper::UseIngameExitBtn(content) ||
         IsOneOf(content, RICEPOT, DAILY_DUNGEON_CROWN, DAILY_DUNGEON_PELINRA, DAILY_DUNGEON_DEFENSE,
                 CHALLENGE, TUTORIAL_BOSS_RAID, FIELD, AFK_TRAINING, REVOLUTION_DUNGEON, BOSS_SCORE_DUNGEON3,
                 SUMMER_EVENT_DUNGEON, MEMBER_REVOLUTION_DUNGEON);
}
