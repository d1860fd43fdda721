#pragma once
// Adverts that a player watches for a reward: by the mailbox, for a free summon, on the rice pot's floors and for
// some goods of the shop. Two of the stores have none.
#include "core/managers.hpp"

// Where adverts come from and whether they may be shown to this person.
class AdvertService {
 public:
  enum class End { Rewarded, Closed, Failed };
  enum Failure { NoADtoShow = 1, NoFill = 3 };
  struct Showing {
    End end = End::Closed;
    int failure = 0;
  };
  virtual Task<bool> Consent() = 0;                          // false: not given, or it can't be asked for
  virtual bool Asked() const { return false; }               // this person gave it himself, and may take it back
  virtual void ForgetConsent() {}                            // the next start asks again
  virtual Task<> Start() = 0;
  virtual Task<Showing> Show(Defines::AdvertisingType type) = 0;  // until it is closed

 protected:
  ~AdvertService() = default;
};

// There is no advert network for this program: a black moment pays as much.
class LocalAdverts final : public AdvertService {
 public:
  Task<bool> Consent() override { co_await NextFrame(); co_return true; }
  Task<> Start() override { co_await NextFrame(); }
  Task<Showing> Show(Defines::AdvertisingType) override {
    co_await RealSeconds(1);
    co_return Showing{End::Rewarded, 0};
  }
};

// How many adverts of a kind the player may still watch today, and of how many; nothing where that kind isn't offered
struct AdvertViews {
  int left = 0, most = 0;
  static AdvertViews Of(Defines::AdvertisingType type);
};

class MobileAdsManager {
 public:
  explicit MobileAdsManager(AdvertService& service) : service_(service) {}

  bool isReady = false;                      // the consent is settled
  bool isComplete = false;                   // adverts can be asked for
  bool isPlayAds = false;                    // one is being shown
  Event<> OnBegin, OnOver;                   // an advert comes; it was closed, or couldn't be shown

  void Init() { engine::Start(AskConsent()); }
  void InitAds() { engine::Start(StartService()); }
  bool HasConsentToTakeBack() const { return consent_ && service_.Asked(); }
  void TakeBackConsent() {
    consent_ = false;
    service_.ForgetConsent();
  }
  void SetADFailString(std::string text) { if (!text.empty()) adFailStr_ = std::move(text); }

  // Whether one may still be watched today
  static bool CheckActiveAdFreeForSummon() { return CanWatch(Defines::AdvertisingType::Gacha); }
  static bool CheckActiveAdFreeForPost() { return CanWatch(Defines::AdvertisingType::Post); }
  static bool CheckActiveAdFreeForRicePot() { return CanWatch(Defines::AdvertisingType::RicePot); }
  static bool CheckActiveAdFreeForShop();    // as many as the goods allow
  static bool isClientAdLockEvent();         // adverts are switched off for a time

  // The server pays for those of the mailbox and the summon; what others bring, `reward` does.
  void AdsShow(Defines::AdvertisingType type, std::function<void()> reward = {});

 private:
  static bool CanWatch(Defines::AdvertisingType type);
  Task<> AskConsent();
  Task<> StartService();
  Task<> Show(Defines::AdvertisingType type, std::function<void()> reward);

  AdvertService& service_;
  bool consent_ = false;
  std::string adFailStr_;
};

namespace Managers {
inline MobileAdsManager& MobileAds() { return Get<MobileAdsManager>(); }
}
