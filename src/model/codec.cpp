/*
 * Turns records into MessagePack bytes and back, led by the field table of each RecordType, so
 * that a record type needs no code of its own here. VisitField hands over a field in its C++ type,
 * which picks the matching Put or Get. A Writer fills a buffer that belongs to the thread and
 * starts at its beginning, so two of them must not be at work in one thread at once. A Reader
 * moves a cursor over bytes that it doesn't own, and throws CodecError where they don't fit the
 * type.
 */
#include "model/codec.hpp"

#include <algorithm>
#include <bit>
#include <cstring>
#include <limits>

#include "model/field_value.hpp"
#include "model/table_file.hpp"
#include "model/text_forms.hpp"

namespace {

// The first byte of a value. The order counts: each 32-bit form of a text, list or map follows its
// 16-bit form, and the distance from FixExt1 is the power of two of the size. 0xc1 is left out, as
// it starts no value.
enum Form : std::uint8_t {
  FixMap = 0x80,
  FixArray = 0x90,
  FixStr = 0xa0,
  Nil = 0xc0,
  False = 0xc2,
  True,
  Bin8,
  Bin16,
  Bin32,
  Ext8,
  Ext16,
  Ext32,
  Float32,
  Float64,
  UInt8,
  UInt16,
  UInt32,
  UInt64,
  Int8,
  Int16,
  Int32,
  Int64,
  FixExt1,
  FixExt2,
  FixExt4,
  FixExt8,
  FixExt16,
  Str8,
  Str16,
  Str32,
  Array16,
  Array32,
  Map16,
  Map32,
  NegativeFix
};
constexpr std::int8_t Timestamp = -1;
constexpr std::int64_t FirstSecond = -62'135'596'800;  // of the year 1, counted from 1970

class Writer {
 public:
  // Names are not written, only values in the order of the table, so a change to that order
  // changes the format.
  void Put(const Record* record) {
    if (!record) return Byte(Nil);
    auto& type = record->Type();
    Header(type.fields.size(), FixArray, Array16);
    for (auto& field : type.fields) {
      Room();
      VisitField(*record, field, [this](auto& value) { this->Put(value); });
    }
  }
  // Wraps the rows in a list of one element, 0x91, which Reader::Table takes off again.
  void Table(const List<AnyRecord>& rows) {
    Header(1, FixArray, Array16);
    Put(rows);
  }
  std::string Take() const { return {out_.data(), at_}; }

 private:
  // Before each value there is room for so many bytes, which is all that one takes unless it is a text.
  static constexpr std::ptrdiff_t Largest = 16;
  // Byte and Big check nothing, so this must come before each value. The longest one without text
  // is a time before 1970, with 1 + 1 + 1 + 4 + 8 = 15 bytes.
  void Room(std::size_t text = 0) { if (end_ - at_ < Largest + std::ptrdiff_t(text)) Grow(text); }
  // Resizing can move the buffer, so the position is kept as an offset and both pointers are set
  // anew. With 4090 of 4096 bytes used and a text of 10000, the new size is 4090 + 16 + 10000 =
  // 14106, since doubling wouldn't do.
  [[gnu::noinline]] void Grow(std::size_t text) {
    auto used = std::size_t(at_ - out_.data());
    out_.resize(std::max(out_.size() * 2, used + Largest + text));
    at_ = out_.data() + used;
    end_ = out_.data() + out_.size();
  }
  void Byte(std::uint8_t byte) { *at_++ = char(byte); }
  template <class T>
  void Big(T value) {
    // MessagePack puts the highest byte first, so the bytes are swapped; a single byte needs none
    // of this.
    if constexpr (sizeof value == 2) value = T(__builtin_bswap16(value));
    if constexpr (sizeof value == 4) value = __builtin_bswap32(value);
    if constexpr (sizeof value == 8) value = __builtin_bswap64(value);
    std::memcpy(at_, &value, sizeof value);
    at_ += sizeof value;
  }
  template <class T>
  void Big(std::uint8_t form, T value) {
    Byte(form);
    Big(value);
  }

  void Unsigned(std::uint64_t value) {
    // Takes the shortest form that holds the value: 127 is 7f, 200 is cc c8 and 300 is cd 01 2c.
    if (value < 0x80) return Byte(std::uint8_t(value));
    if (value <= UINT8_MAX) Big(UInt8, std::uint8_t(value));
    else if (value <= UINT16_MAX) Big(UInt16, std::uint16_t(value));
    else if (value <= UINT32_MAX) Big(UInt32, std::uint32_t(value));
    else Big(UInt64, value);
  }
  // From 0 up the unsigned forms serve, so a number looks the same whatever the type of its field.
  // Below 0, -32 still fits one byte, e0, while -33 becomes d0 df.
  void Signed(std::int64_t value) {
    if (value >= 0) Unsigned(std::uint64_t(value));
    else if (value >= -32) Byte(std::uint8_t(value));
    else if (value >= INT8_MIN) Big(Int8, std::uint8_t(value));
    else if (value >= INT16_MIN) Big(Int16, std::uint16_t(value));
    else if (value >= INT32_MIN) Big(Int32, std::uint32_t(value));
    else Big(Int64, std::uint64_t(value));
  }
  // Up to 15 elements the count sits in the first byte: a list of 15 starts with 9f, one of 16
  // with dc 00 10.
  void Header(std::size_t count, Form fix, std::uint8_t form16) {
    if (count < 16) Byte(std::uint8_t(fix + count));
    else if (count <= UINT16_MAX) Big(form16, std::uint16_t(count));
    else Big(std::uint8_t(form16 + 1), std::uint32_t(count));
  }
  void String(std::string_view text) {
    if (text.size() < 32) Byte(std::uint8_t(FixStr + text.size()));
    else if (text.size() <= UINT8_MAX) Big(Str8, std::uint8_t(text.size()));
    else if (text.size() <= UINT16_MAX) Big(Str16, std::uint16_t(text.size()));
    else Big(Str32, std::uint32_t(text.size()));
    // The caller's Room covers the length bytes above but not the text, so its size is asked for
    // here before copying.
    Room(text.size());
    std::memcpy(at_, text.data(), text.size());
    at_ += text.size();
  }

  void Put(const bool& value) { Byte(value ? True : False); }
  void Put(const std::int32_t& value) { Signed(value); }
  void Put(const std::int64_t& value) { Signed(value); }
  void Put(const std::uint32_t& value) { Unsigned(value); }
  void Put(const std::uint64_t& value) { Unsigned(value); }
  void Put(const float& value) { Big(Float32, std::bit_cast<std::uint32_t>(value)); }
  void Put(const double& value) { Big(Float64, std::bit_cast<std::uint64_t>(value)); }
  // An absent text becomes nil and an empty one a0, so that the reader can tell them apart.
  void Put(const Text& value) { value.Present() ? String(value.str()) : Byte(Nil); }
  void Put(const Guid& value) { String(GuidText(value)); }
  void Put(const DateTime& time) {
    // Ticks count from the year 1 in steps of 100 nanoseconds, the format's seconds from 1970,
    // hence the shift and the factor 100 below.
    auto seconds = time.ticks / TimeSpan::PerSecond + FirstSecond;
    auto nanoseconds = std::uint64_t(time.ticks % TimeSpan::PerSecond * 100);
    if (seconds >= 0 && seconds >> 34 == 0) {
      // The upper 30 bits hold the nanoseconds, the lower 34 the seconds. One second after 1970
      // gives the word 1, which fits 4 bytes: d6 ff 00 00 00 01. Any fraction of a second sets
      // higher bits and takes the 8-byte form.
      auto word = nanoseconds << 34 | std::uint64_t(seconds);
      Byte(word >> 32 ? FixExt8 : FixExt4);
      Byte(std::uint8_t(Timestamp));
      word >> 32 ? Big(word) : Big(std::uint32_t(word));
    } else {
      // For times before 1970 or past 34 bits of seconds: 12 bytes, with the nanoseconds first and
      // then the seconds with their sign.
      Byte(Ext8);
      Byte(12);
      Byte(std::uint8_t(Timestamp));
      Big(std::uint32_t(nanoseconds));
      Big(std::uint64_t(seconds));
    }
  }
  void Put(const AnyRecord& record) { Put(record.get()); }
  template <class T>
  void Put(const List<T>& list) {
    // Nil stands for an absent list; one that is present but empty is written as 90.
    if (!list.Present()) return Byte(Nil);
    Header(list.size(), FixArray, Array16);
    for (auto& element : list) {
      Room();
      Put(element);
    }
  }
  void Put(const Map<AnyRecord>& map) {
    if (!map.Present()) return Byte(Nil);
    Header(map.size(), FixMap, Map16);
    for (auto& [key, value] : map) {
      Room();
      String(key);
      Room();
      Put(value);
    }
  }

  static thread_local std::string out_;  // kept for the next message
  char* at_ = out_.data();
  char* end_ = out_.data() + out_.size();
};

// It must never be empty: the first header of a message is written without asking for room.
thread_local std::string Writer::out_(4096, '\0');

// No number of a server may keep a screen at drawing stars for ever.
constexpr std::int32_t MostStars = 100;

[[noreturn]] void Fail(const char* what) { throw CodecError(what); }

class Reader {
 public:
  // The bytes are not copied, so they must outlive the Reader. The last member limits how many
  // fields the whole input may leave out: 100 bytes allow 100 * 16 + 4096 = 5696.
  explicit Reader(std::string_view bytes)
      : at_(reinterpret_cast<const std::uint8_t*>(bytes.data())),
        end_(at_ + bytes.size()),
        mayMiss_(bytes.size() * 16 + 4096) {}

  // Record types nest in no circle, so the depth is that of the types whatever the input says.
  AnyRecord One(const RecordType& type) {
    if (IsNil()) return {};
    auto record = type.make();
    if (type.fields.empty()) {  // any single value will do
      Skip();
      return record;
    }
    auto count = Count(FixArray, Array16);
    // Fields past the end of a shorter list keep what make gave them, but they are charged to the
    // limit.
    if (count < type.fields.size()) Missing(type.fields.size() - count);
    for (auto& field : type.fields) {
      if (count == 0) return record;
      VisitField(*record, field, [&]<class T>(T& value) {
        Get(value, field.type.record);
        // Only a text of the kind Words that holds a < goes through PlainText; other texts stay as
        // they came.
        if constexpr (std::is_same_v<T, Text>)
          if (field.type.kind == FieldKind::Words && value.str().find('<') != std::string::npos)
            value = PlainText(value);
        // A count of stars is held within the limit on both sides: 5000 becomes 100 and -5000
        // becomes -100.
        if constexpr (std::is_same_v<T, std::int32_t>)
          if (field.type.kind == FieldKind::Stars) value = std::clamp(value, -MostStars, MostStars);
      });
      --count;
    }
    // Elements beyond the known fields must still be walked over, or the next value would be read
    // from the middle of this record.
    for (; count; --count) Skip();
    return record;
  }

  // A table's file holds a record whose one field is the list of rows.
  List<AnyRecord> Table(const RecordType& row) {
    List<AnyRecord> rows;
    // Nil or an empty outer list gives no rows. Further elements of the outer list are not looked
    // at.
    if (!IsNil() && Count(FixArray, Array16)) Get(rows, &row);
    return rows;
  }
  bool HoldsTable(const RecordType& row) {  // the same walk, row by row
    if (IsNil() || !Count(FixArray, Array16) || IsNil()) return false;
    // Each row is dropped once it has been read, so the table is never in memory as a whole. A
    // broken row throws, and a list without rows still counts as a table.
    for (auto count = Count(FixArray, Array16); count; --count) One(row);
    return true;
  }

 private:
  std::size_t Left() const { return std::size_t(end_ - at_); }
  // The check compares sizes before the pointer moves, so the cursor can't pass the end. It
  // returns where the bytes begin.
  const std::uint8_t* Take(std::size_t count) {
    if (Left() < count) Fail("the input ends inside a value");
    return std::exchange(at_, at_ + count);
  }
  template <class T>
  T Big() {
    T value;
    std::memcpy(&value, Take(sizeof value), sizeof value);
    if constexpr (sizeof value == 2) value = T(__builtin_bswap16(value));
    if constexpr (sizeof value == 4) value = __builtin_bswap32(value);
    if constexpr (sizeof value == 8) value = __builtin_bswap64(value);
    return value;
  }
  // Steps over the byte only if it is nil. At the end of the input it says no, and the read that
  // follows then fails.
  bool IsNil() { return Left() && *at_ == Nil && ++at_; }

  // The bits of an integer of any form, and whether it is below 0.
  std::pair<std::uint64_t, bool> Integer() {
    auto form = *Take(1);
    if (form < 0x80) return {form, false};
    // Widens to 64 bits with the sign kept: the byte fb is -5, so all upper bits are set and the
    // flag is true. A signed form that holds 5 gives false.
    auto negative = [](std::int64_t value) { return std::pair(std::uint64_t(value), value < 0); };
    if (form >= NegativeFix) return negative(std::int8_t(form));
    switch (form) {
      case UInt8: return {Big<std::uint8_t>(), false};
      case UInt16: return {Big<std::uint16_t>(), false};
      case UInt32: return {Big<std::uint32_t>(), false};
      case UInt64: return {Big<std::uint64_t>(), false};
      case Int8: return negative(std::int8_t(Big<std::uint8_t>()));
      case Int16: return negative(std::int16_t(Big<std::uint16_t>()));
      case Int32: return negative(std::int32_t(Big<std::uint32_t>()));
      case Int64: return negative(std::int64_t(Big<std::uint64_t>()));
      default: Fail("there is no integer where one belongs");
    }
  }
  template <class T>
  T Number() {
    if (at_ != end_ && *at_ < 0x80) return *at_++;  // most are small
    auto [bits, negative] = Integer();
    using Limits = std::numeric_limits<T>;
    // The sign decides which limit counts, as the same bits can mean -1 or the largest unsigned
    // value. 3000000000 fits an unsigned 32-bit field but no signed one, and -1 fits no unsigned
    // field. How wide the number was written doesn't matter.
    bool fits = negative ? std::is_signed_v<T> && std::int64_t(bits) >= std::int64_t(Limits::min())
                         : bits <= std::uint64_t(Limits::max());
    if (!fits) Fail("a number doesn't fit its field");
    return T(bits);
  }
  template <class T>
  T Real() {
    // Either width is taken for either type, and integers too, so that a 2 sent as 02 is read as
    // 2.0.
    if (Left() && *at_ == Float32) return ++at_, T(std::bit_cast<float>(Big<std::uint32_t>()));
    if (Left() && *at_ == Float64) return ++at_, T(std::bit_cast<double>(Big<std::uint64_t>()));
    auto [bits, negative] = Integer();
    return negative ? T(std::int64_t(bits)) : T(bits);
  }
  bool Bool() {
    auto form = *Take(1);
    if (form != True && form != False) Fail("there is no truth value where one belongs");
    return form == True;
  }
  std::string_view String() {
    auto form = *Take(1);
    // From a0 to bf the size is in the first byte: a3 means 3 bytes. Nil is refused here, so
    // whoever allows it must ask IsNil first. The result points into the input.
    std::size_t size = form >= FixStr && form < Nil ? form - FixStr
                       : form == Str8               ? Big<std::uint8_t>()
                       : form == Str16              ? Big<std::uint16_t>()
                       : form == Str32              ? Big<std::uint32_t>()
                                                    : throw CodecError("there is no text where one belongs");
    return {reinterpret_cast<const char*>(Take(size)), size};
  }
  std::size_t Count(Form fix, std::uint8_t form16) {
    auto form = *Take(1);
    std::size_t count = form >= fix && form < fix + 16 ? form - fix
                        : form == form16               ? Big<std::uint16_t>()
                        : form == form16 + 1           ? Big<std::uint32_t>()
                                             : throw CodecError("there is no record, list or map where one belongs");
    // Each element takes at least one byte, so a larger count can't be true. This has to be known
    // before a list is resized to it, or five bytes could ask for billions of elements.
    if (count > Left()) Fail("a list announces more elements than the input can hold");
    return count;
  }
  DateTime Time() {
    auto form = *Take(1);
    // With Ext8 the size stands before the type byte, so it is taken first. Other forms give 0 and
    // fail below.
    auto size = form == FixExt4 ? 4 : form == FixExt8 ? 8 : form == Ext8 ? *Take(1) : 0;
    if (std::int8_t(*Take(1)) != Timestamp || (size != 4 && size != 8 && size != 12))
      Fail("there is no time where one belongs");
    std::int64_t seconds, nanoseconds = 0;
    if (size == 4) seconds = Big<std::uint32_t>();
    else if (size == 8) {
      auto word = Big<std::uint64_t>();
      seconds = std::int64_t(word & ((1ull << 34) - 1));
      nanoseconds = std::int64_t(word >> 34);
    } else {
      nanoseconds = Big<std::uint32_t>();
      seconds = std::int64_t(Big<std::uint64_t>());
    }
    constexpr auto LastSecond = DateTime::Last / TimeSpan::PerSecond + FirstSecond;
    // Checked before the multiplication below, which would overflow with seconds far outside of
    // the calendar.
    if (seconds < FirstSecond || seconds > LastSecond || nanoseconds >= 1'000'000'000)
      Fail("a time lies outside of the calendar");
    // Less than 100 nanoseconds is cut off: 199 become one tick.
    return {(seconds - FirstSecond) * TimeSpan::PerSecond + nanoseconds / 100};
  }

  // The last argument is the type of a record, or of those that a list or map holds.
  void Get(bool& value, const RecordType*) { value = Bool(); }
  void Get(std::int32_t& value, const RecordType*) { value = Number<std::int32_t>(); }
  void Get(std::int64_t& value, const RecordType*) { value = Number<std::int64_t>(); }
  void Get(std::uint32_t& value, const RecordType*) { value = Number<std::uint32_t>(); }
  void Get(std::uint64_t& value, const RecordType*) { value = Number<std::uint64_t>(); }
  void Get(float& value, const RecordType*) { value = Real<float>(); }
  void Get(double& value, const RecordType*) { value = Real<double>(); }
  void Get(Text& value, const RecordType*) { value = IsNil() ? Text() : Text(ValidUtf8(String())); }
  void Get(DateTime& value, const RecordType*) { value = Time(); }
  void Get(Guid& value, const RecordType*) {
    if (!GuidFromText(String(), value)) Fail("there is no identifier where one belongs");
  }
  void Get(AnyRecord& value, const RecordType* type) { value = One(*type); }
  template <class T>
  void Get(List<T>& list, const RecordType* type) {
    list = {};
    if (IsNil()) return;
    auto count = Count(FixArray, Array16);
    auto& elements = list.Make();
    elements.resize(count);
    for (auto& element : elements) Get(element, type);
  }
  void Get(Map<AnyRecord>& map, const RecordType* type) {
    map = {};
    if (IsNil()) return;
    auto& entries = map.Make();
    // The key is read in a step of its own ahead of One, because the order in which arguments are
    // evaluated is not fixed and the key comes first in the input.
    for (auto count = Count(FixMap, Map16); count; --count)
      if (auto key = ValidUtf8(String()); !entries.emplace(std::move(key), One(*type)).second)
        Fail("a map has a key twice");
  }

  // Fields that are left out cost the sender nothing, but us their memory: a few MB must not become a few GB.
  void Missing(std::size_t fields) {
    // One limit serves the whole input. A record of 50 fields sent as the single byte 90 takes 50
    // from it.
    if (fields > mayMiss_) Fail("the input leaves out more than its size allows");
    mayMiss_ -= fields;
  }

  // One value of any form with all that it holds, however deep.
  void Skip() {
    // Counts the values still to be read instead of calling itself, so deep nesting costs no
    // stack. For 92 01 91 02 it goes from 1 to 2, 1, 1 and 0 after each byte.
    for (std::size_t open = 1; open; --open) {
      // Each value that is still open needs a byte, so a false count ends here at once.
      if (open > Left()) Fail("the input ends inside a value");
      auto form = *Take(1);
      if (form < FixMap || form >= NegativeFix) continue;
      if (form < FixArray) open += 2 * (form - FixMap);
      else if (form < FixStr) open += form - FixArray;
      else if (form < Nil) Take(form - FixStr);
      else switch (form) {
        case Nil: case False: case True: break;
        case UInt8: case Int8: Take(1); break;
        case UInt16: case Int16: Take(2); break;
        case UInt32: case Int32: case Float32: Take(4); break;
        case UInt64: case Int64: case Float64: Take(8); break;
        case Str8: case Bin8: Take(Big<std::uint8_t>()); break;
        case Str16: case Bin16: Take(Big<std::uint16_t>()); break;
        case Str32: case Bin32: Take(Big<std::uint32_t>()); break;
        // The size of an extension leaves out its type byte, hence the 1 more.
        case Ext8: Take(Big<std::uint8_t>() + 1u); break;
        case Ext16: Take(Big<std::uint16_t>() + 1u); break;
        case Ext32: Take(Big<std::uint32_t>() + std::size_t(1)); break;
        case FixExt1:
        case FixExt2:
        case FixExt4:
        case FixExt8:
        // FixExt4 is two past FixExt1, so it takes 1 + 4 = 5 bytes.
        case FixExt16: Take(1 + (std::size_t(1) << (form - FixExt1))); break;
        case Array16: open += Big<std::uint16_t>(); break;
        case Array32: open += Big<std::uint32_t>(); break;
        case Map16: open += 2 * Big<std::uint16_t>(); break;
        // Widened before doubling, since twice a 32-bit count may not fit 32 bits.
        case Map32: open += 2 * std::size_t(Big<std::uint32_t>()); break;
        default: Fail("the input holds a byte that starts no value");
      }
    }
  }

  const std::uint8_t* at_;
  const std::uint8_t* end_;
  std::size_t mayMiss_;
};

}  // namespace

std::string Encode(const Record* record) {
  Writer writer;
  writer.Put(record);
  return writer.Take();
}

Ref<Record> Decode(const RecordType& type, std::string_view bytes) { return Reader(bytes).One(type); }

List<Ref<Record>> ReadTable(const RecordType& row, std::string_view bytes) { return Reader(bytes).Table(row); }
bool HoldsTable(const RecordType& row, std::string_view bytes) { return Reader(bytes).HoldsTable(row); }

std::string WriteTable(const List<Ref<Record>>& rows) {
  Writer writer;
  // An absent list of rows still gets its wrapper and becomes 91 c0, which ReadTable turns back
  // into an absent list.
  writer.Table(rows);
  return writer.Take();
}
