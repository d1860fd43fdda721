#include "ui/widgets/reward_marks.hpp"

static const Registered<ResourceRewardCheckUI> resourceRewardCheckUI("ResourceRewardCheckUI");
static const Registered<RandomResourceRewardUI> randomResourceRewardUI("RandomResourceRewardUI");

static constexpr Color Dim{0.5f, 0.5f, 0.5f, 1};

void ResourceRewardCheckUI::UpdateUI(std::int64_t itemType, std::int64_t count) {
  resourceUI->Init(itemType, count);
  getedImage->node().SetActive(false);
  newImage->node().SetActive(false);
  if (getEffect) getEffect->SetActive(false);
}
void ResourceRewardCheckUI::Init(std::int64_t itemType, std::int64_t count, ERESOURCE_STATE state) {
  UpdateUI(itemType, count);
  if (state == ERESOURCE_STATE::NO_GET) NoGet();
  else if (state == ERESOURCE_STATE::NEW_GET) New();
  else Geted();
}
void ResourceRewardCheckUI::NoGet() {
  resourceUI->textCount->SetColor(Dim);
  resourceUI->defaultUI->SetGray();
  backImage->color = Dim;
}
void ResourceRewardCheckUI::New() {
  newImage->node().SetActive(true);
  playing_.End();
  if (auto* ani = node().Get<UIOpenAni>())
    playing_ = ani->OnPlay.Subscribe(this, [this](int) {
      if (getEffect) getEffect->SetActive(true);
    });
}
void ResourceRewardCheckUI::Geted() {
  getedImage->node().SetActive(true);
  resourceUI->textCount->SetColor({});
}

Task<> RandomResourceRewardUI::Turn(float seconds) {
  auto& card = resourceRewardUI->node();
  Tween::ScaleX(card, 0, seconds);
  co_await Seconds(seconds);
  backImage->node().SetActive(false);
  Tween::ScaleX(card, 1, seconds);
}
