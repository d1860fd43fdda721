/*
 * Supplies the memory and the counting behind shared records. Small sizes are rounded up to units
 * of 16 bytes and cut from larger blocks; a deleted piece goes on the list for its size, where
 * operator new looks first. Release deletes a record with its last holder and so brings its memory
 * back to such a list.
 */
#include "engine/shared.hpp"

namespace engine {

namespace {

constexpr std::size_t Unit = 16, Largest = 1024, BlockSize = 64 << 10;
struct Spare { Spare* next; };
struct Memory {
  Spare* spares[Largest / Unit + 1] = {};
  char *at = nullptr, *end = nullptr;  // of the block that is being cut up
};
// One for each thread, so no lock is needed; a piece joins the lists of the thread that deletes
// it.
thread_local Memory memory;

#if __has_feature(address_sanitizer) || defined(__SANITIZE_ADDRESS__)
constexpr bool KeepsMemory = false;    // the sanitizer wants to see who uses what is gone
#else
constexpr bool KeepsMemory = true;
#endif

}  // namespace

static std::string TypeIn(std::string_view signature) {  // "T *Ref<Party>::operator->() const [T = Party]"
  auto from = signature.rfind(" = ");
  // In "[T = Party]" the match starts at 2 of 11 characters, so 5 are taken from position 5,
  // without the closing bracket.
  return std::string(from == signature.npos ? signature : signature.substr(from + 3, signature.size() - from - 4));
}
Absent::Absent(const char* signature) : Absent(TypeIn(signature)) {}

Text::Text(std::string s) : body_(new Body(std::move(s))) {}

void* Shared::operator new(std::size_t size) {
  // operator delete makes the same test, so memory goes back the way it came.
  if (!KeepsMemory || size > Largest) return ::operator new(size);
  // A size of 40 takes 3 units, or 48 bytes, and uses list 3.
  auto units = (size + Unit - 1) / Unit;
  if (auto& spare = memory.spares[units]) return std::exchange(spare, spare->next);
  if (std::size_t(memory.end - memory.at) < units * Unit) {
    memory.at = static_cast<char*>(::operator new(BlockSize));
    memory.end = memory.at + BlockSize;
  }
  return std::exchange(memory.at, memory.at + units * Unit);
}

// The size must lead to the same list as in operator new. The virtual destructor ensures this when
// a derived record is deleted as a Shared.
void Shared::operator delete(void* gone, std::size_t size) {
  if (!KeepsMemory || size > Largest) return ::operator delete(gone);
  auto& spare = memory.spares[(size + Unit - 1) / Unit];
  // The link is stored in the dead piece itself, so the lists need no memory of their own.
  spare = new (gone) Spare{spare};
}

Shared::~Shared() = default;
void Retain(const Shared* s) noexcept { if (s) ++s->holders_; }
void Release(const Shared* s) noexcept { if (s && --s->holders_ == 0) delete s; }

const std::string& Text::None() {
  static const std::string none;
  return none;
}

}  // namespace engine
