/*
 * Brings in the keeper's figure, runs its animations and picks at random what she says. Start only
 * connects the touch button and the idle timer; the greeting waits until Enter is called, which
 * runs Appear and ends in Say(ENTER). Lines are chosen by unit and state, and one without a voice
 * file is still shown as text.
 */
#include "ui/shop/shop_keeper.hpp"

#include "core/resource_manager.hpp"
#include "core/sound_manager.hpp"
#include "state/icons.hpp"

using enum Define::RandomShopNpcState;

static Task<> PlayVoice(std::string name) {
  if (auto clip = co_await Managers::Resource().LoadAudioClipAsync("ui_sfx/shop/randomShop", name + ".wav"))
    Managers::Sound().Play(clip, Define::Sound::Effect);
}

void ShopKeeper::Start() {
  // Touch and timer stay silent while a voice is playing; Say itself makes no such check.
  auto speak = [this] { if (!voiceBox->CheckPlaying()) Say(IDLE); };
  touchVoiceBtn->clicked.SubscribeFirst(1, this, speak);
  Every(idleVoiceTime, this, speak, FirstTick::AfterInterval, Ticks::Real);
}
void ShopKeeper::Enter() { Run(Appear()); }
Task<> ShopKeeper::Appear() {
  if (auto figure = skeleton ? co_await Icons::GetUnitDetailData(unitID) : nullptr) skeleton->SetData(figure);
  auto settle = [this] {
    if (skeleton) skeleton->Play(idleAniString.value, true);
    Say(ENTER);
  };
  // The greeting comes after the entry animation when one starts. Without a figure or an animation
  // name, or if Play fails, settle runs at once.
  if (!skeleton || enterAniString.value.empty() || !skeleton->Play(enterAniString.value, false, 1, settle)) settle();
}
void ShopKeeper::Say(Define::RandomShopNpcState state) {
  auto lines = Tables().RandomShopNpcVoice.All(&RandomShopNpcVoiceScript::unitID, unitID.value,
                                               [=](auto& row) { return row.state == int(state); });
  if (lines.empty()) return;
  auto& line = lines[std::size_t(Random::Range(0, int(lines.size())))];
  voiceBox->AddNotice(line->stringID);
  if (!line->voicePath.empty() && line->voicePath != "none") Run(PlayVoice(line->voicePath));
}

static const Registered<ShopKeeper> registered("ShopKeeper");
