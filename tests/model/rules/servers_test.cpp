/*
 * Checks how one server picks the address of another, and how folders are copied or cleared from a
 * list.
 */
#include "model/rules/servers.hpp"
#include "model/rules/folders.hpp"

using namespace ExtendedHelper;

TEST(Servers, AreReachedTheShortestWay) {
  ServerProcessData process;
  process.serverType = Defines::ServiceServerType::GameServer;
  process.serverInsidePort = 7000, process.serverOutsidePort = 7001;
  auto instance = [](std::int64_t id, int area) {
    auto data = New<ServerInstanceData>();
    data->serverInstanceID = id, data->areaGroup = Defines::AreaGroupType(area);
    data->hostProtocol = "https", data->serverPrivateIP = "10.0.0.2", data->hostName = "game.example";
    return data;
  };
  auto there = instance(2, 1);
  // The same instance is reached on localhost through the inside port. The same area group uses
  // the private address, and another area, or no known own instance, uses the host name; both go
  // through the outside port.
  EXPECT_EQ(ConvertHostData(process, instance(2, 1), *there), "http://localhost:7000/GameServer");
  EXPECT_EQ(ConvertHostData(process, instance(3, 1), *there), "https://10.0.0.2:7001/GameServer");
  EXPECT_EQ(ConvertHostData(process, instance(3, 2), *there), "https://game.example:7001/GameServer");
  EXPECT_EQ(ConvertHostData(process, {}, *there), "https://game.example:7001/GameServer");
}

TEST(Folders, ListsRemoveNothingOutside) {
  auto root = fs::temp_directory_path() / Random::NewGuid();
  for (auto file : {"target/a/1.txt", "target/keep.txt", "target/b~.txt", "outside.txt"}) {
    fs::create_directories((root / file).parent_path());
    WriteFile(root / file, "x");
  }
  // Only "a" is removed, its line ending in \r\n notwithstanding. The parent path, the dot and the
  // name with a tilde leave their files alone, and neither the blank line nor the missing entry
  // makes the call fail.
  WriteFile(root / "list", "a\r\n\n../outside.txt\n.\nb~.txt\nmissing\n");
  EXPECT_TRUE(RemoveFileFromList(root / "target", root / "list"));
  EXPECT_FALSE(RemoveFileFromList(root / "target", root / "nolist"));
  EXPECT_FALSE(fs::exists(root / "target/a"));
  for (auto file : {"target/keep.txt", "target/b~.txt", "outside.txt"}) EXPECT_TRUE(fs::exists(root / file)) << file;
  // A folder can't be copied into itself.
  EXPECT_THROW(CopyDirectory(root / "target", root / "target/copy"), fs::filesystem_error);
  CopyDirectory(root / "target", root / "copy");
  EXPECT_TRUE(fs::exists(root / "copy/keep.txt"));
  EXPECT_THROW(CopyDirectory(root / "target", root / "copy"),
               fs::filesystem_error);  // nothing is overwritten
  RemoveDirectory(root);
}
