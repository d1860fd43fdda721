#pragma once
// Where a line of text may end.

namespace engine {

// Of Chinese and Japanese: a line may end before any of them, and else only at a space.
bool IsIdeograph(char32_t character);

}  // namespace engine
