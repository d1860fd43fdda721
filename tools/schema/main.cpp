// schema FOLDER OUTPUT: writes the data model's C++ from its schema files.
#include <cstdio>

#include "schema.hpp"

int main(int count, char** arguments) {
  if (count != 3) { std::fputs("usage: schema FOLDER OUTPUT\n", stderr); return 2; }
  auto schema = ReadSchema(arguments[1]);
  Resolve(schema);
  WriteModel(schema, arguments[2]);
  WriteTables(schema, arguments[2]);
  WriteMessages(schema, arguments[2]);
}
