#pragma once
// Settings and marks of this device, each under its own name with the kind of its value:
//
//   LocalData::Set(LocalData::KeyType::RicePotRepeat, true);   stores {"_code":3,"_value":"True"}
//   bool repeat = LocalData::Get(LocalData::KeyType::RicePotRepeat);
//
// They outlive logins and are shared by all accounts. An entry that cannot be read as its key's kind
// throws std::invalid_argument and stays as it is, so the application forgets such ones before anybody asks.
#include "client.hpp"

namespace LocalData {

struct KeyName {
  const char* const name;  // none: no key, neither read nor written
  const KeyName* const next;
  explicit KeyName(const char* name) : name(name), next(std::exchange(first, this)) {}
  KeyName(const KeyName&) = delete;
  virtual ~KeyName() = default;
  virtual void Check() const = 0;  // throws as reading it does
  static inline const KeyName* first = nullptr;
};
template <class T>
struct Key final : KeyName {
  using KeyName::KeyName;
  void Check() const override { Get(*this); }
};

// An identity token or authorisation code is never kept, so there is no key for one.
namespace KeyType {
inline const Key<Defines::AuthType> Auth{"Auth"};  // the saved sign-in's provider
inline const Key<std::string> GuestID{"GuestID"};  // a guest's only way back: DeleteAll keeps it
inline const Key<std::string> AppleID{"AppleID"};
inline const Key<std::string> UserID{"UserID"};
inline const Key<bool> RicePotRepeat{"RicePotRepeat"};
inline const Key<bool> RicePotAutoDecomposition{"RicePotAutoDecomposition"};
inline const Key<bool> RicePotAutoNextStage{"RicePotAutoNextStage"};
inline const Key<bool> RPADNormal{"RPADNormal"};  // automatic decomposition takes normal equipment
inline const Key<bool> RPADHigher{"RPADHigher"};  // and better one
inline const Key<bool> RPADGodInvenCheck{"RPADGodInvenCheck"};  // but nothing that a collection still needs
inline const Key<bool> AfkBossDirect{"AfkBossDirect"};
inline const Key<List<Ref<::MetamorphosisData>>> MetamorphosisData{"MetamorphosisData"};
inline const Key<bool> ScenarioSpeed{"ScenarioSpeed"};  // fast
inline const Key<bool> RicePotHardRepeat{"RicePotHardRepeat"};
inline const Key<int> AncientMovie{"AncientMovie"};  // the ancient whose movie was shown last
inline const Key<int> levelEventSubID{"levelEventSubID"};
inline const Key<int> ViewModeIllustIndex{"ViewModeIllustIndex"};
inline const Key<std::vector<bool>> ViewModeIllustList{"ViewModeIllustList"};
inline const Key<std::vector<bool>> ViewModeIllustEffectList{"ViewModeIllustEffectList"};
inline const Key<bool> FirstPaymentSpecial{"FirstPaymentSpecial"};            // was opened
inline const Key<bool> FirstPaymentSpecial_Once{"FirstPaymentSpecial_Once"};  // the shop looked for the offer
inline const Key<bool> SummonEventMission{"SummonEventMission"};              // was opened
inline const Key<bool> Free1001Gacha{"Free1001Gacha"};                        // was opened
inline const Key<int> AttendanceToday{"AttendanceToday"};  // the day on which attendance stays hidden
inline const Key<int> Attendance_10dayShowInitPopup{"Attendance_10dayShowInitPopup"};
inline const Key<int> PopupEventWishMissionRedDot{"PopupEventWishMissionRedDot"};
inline const Key<int> PopupNewbieStoryEnterCheck{
    "PopupNewbieStoryEnterCheck"};  // the highest chapter entered
inline const Key<int> ShowNewbieIntro{"ShowNewbieIntro"};
inline const Key<bool> StoryAutoBattle{"StoryAutoBattle"};
inline const Key<bool> RicePotAuto{"RicePotAuto"};
inline const Key<bool> UnitBookmark{"UnitBookmark"};  // don't ask again
}  // namespace KeyType

// How a value is stored: the code of its kind, and its text.
struct Data {
  int code = 0;
  std::string value;
};
std::optional<Data> Read(const KeyName& key);  // none when there is no entry
void Write(const KeyName& key, const Data& data);

Data ToData(bool value);
Data ToData(int value);
Data ToData(const std::string& value);
Data ToData(const std::vector<bool>& value);
Data ToData(const List<Ref<::MetamorphosisData>>& value);
void FromData(const Data& data, bool& value);
void FromData(const Data& data, int& value);
void FromData(const Data& data, std::string& value);
void FromData(const Data& data, std::vector<bool>& value);
void FromData(const Data& data, List<Ref<::MetamorphosisData>>& value);
Data EnumToData(std::string_view name, int value);
bool EnumFromData(const Data& data, int& value);  // false: the text is a name
template <class E>
requires std::is_enum_v<E> Data ToData(E value) { return EnumToData(EnumName(value), int(value)); }
template <class E>
requires std::is_enum_v<E>
void FromData(const Data& data, E& value) {
  if (int number; EnumFromData(data, number)) value = E(number);
  else if (!EnumFromName(data.value, value)) throw std::invalid_argument("a stored name that is not known any more");
}

template <class T>
T Get(const Key<T>& key, std::type_identity_t<T> fallback = {}) {
  if (auto data = Read(key)) FromData(*data, fallback);
  return fallback;
}
template <class T>
void Set(const Key<T>& key, const std::type_identity_t<T>& value) {
  Write(key, ToData(value));
}

bool HasKey(const KeyName& key);
void DeleteKey(const KeyName& key);
void DeleteAll();         // all of the keys above but GuestID
void ForgetUnreadable();  // somebody may have edited the file

}  // namespace LocalData
