/*
 * Finds a constant's first row through the table's index.
 */
#include "tables/constants.hpp"

std::int64_t DataManager::GetConstValue(Defines::ConstDefType type) {
  auto row = Tables().ConstValue.Find(&ConstValueScript::type, type);
  return row ? row->value : 0;
}
