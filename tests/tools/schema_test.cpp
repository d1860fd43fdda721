// Mistakes in the data model are told with their file and line, before any C++ is written.
#include <gtest/gtest.h>

#include <filesystem>

namespace {

// Writes the text as a.model, runs the schema program that lies beside this test, and returns what
// it said without the path of the folder.
std::string Compile(const std::string& text) {
  auto folder = fs::temp_directory_path() / ("schema" + Random::NewGuid());
  fs::create_directories(folder / "in");
  WriteFile(folder / "in/a.model", text);
  auto compiler = fs::read_symlink("/proc/self/exe").parent_path() / "schema";
  auto command = fmt::format("'{0}' '{1}/in' '{1}/out' 2>&1", compiler.string(), folder.string());
  std::string said;
  auto* run = popen(command.c_str(), "r");
  for (char part[256]; fgets(part, sizeof part, run);) said += part;
  bool failed = pclose(run) != 0;
  EXPECT_EQ(failed, !said.empty());
  // The out folder may exist only after a success, which shows that a mistake stops the program
  // before it writes anything.
  EXPECT_EQ(fs::exists(folder / "out"), !failed);
  fs::remove_all(folder);
  // Keeps what follows the last slash: ".../in/a.model:3: error" becomes "a.model:3: error". A
  // message must therefore contain no slash itself. Without a slash rfind gives npos, and npos + 1
  // is 0, so the whole text stays.
  return said.substr(said.rfind('/') + 1);
}

TEST(Schema, TellsWhereAMistakeIs) {
  const std::pair<const char*, const char*> mistakes[] = {
      {"record A\n  a  int32\n  b  [Bee]\n", "a.model:3: error: there is no type Bee"},
      {"record A\n  a  [float32]\n", "a.model:2: error: only the argument of a popup can hold this type"},
      {"record A\n  a  [int32\n", "a.model:2: error: expected ']' in the type [int32"},
      {"record A\n  a  int32\n  a  int64\n", "a.model:3: error: A has the field a twice"},
      {"record A\n  @key b\n  a  int32\n", "a.model:2: error: A has no field b"},
      {"record A\n\nrecord A\n", "a.model:3: error: A is declared twice"},
      {"record A : B\n", "a.model:1: error: there is no record B"},
      {"enum E\n  One 1, Two x\n", "a.model:2: error: x is no number"},
      {"enum E\n  One 1\nlocal A\n  a  E = Two\n", "a.model:4: error: E has no member Two"},
      {"hub GameServer\n  messages *\nreply A = 0\nreply B = 2\n",
       "a.model:4: error: the numbers of replies and pushes have no gap and none twice: here 1 is next"},
      {"reply A\n", "a.model:1: error: a reply or push has a number: \"= 0\""},
      {"table A\n", "a.model:1: error: A is missing in the load order"},
      {"recrod A\n", "a.model:1: error: \"recrod\" declares nothing known"},
  };
  for (auto& [text, message] : mistakes) EXPECT_EQ(Compile(text), std::string(message) + "\n") << text;
  // The counterpart to the mistakes: a right model with a comment in it passes silently.
  EXPECT_EQ(Compile("enum E\n  One 1\nrecord A  # fine\n  a  E\n"), "");
}

}  // namespace
