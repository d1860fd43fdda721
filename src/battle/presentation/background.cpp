#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/presentation/background.hpp"

Task<> LoadBackground::LoadBg(std::string folder) { NotBuiltYet(); }
