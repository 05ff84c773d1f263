/*
 * Loads each table from a file whose name comes from the message type of its first field: rows of
 * type SoldierPB are sought in soldierpb.data, in the folder that was set before.
 */
#include "services/Tables.h"

#include <google/protobuf/descriptor.h>

#include <fstream>

#include "engine/Log.h"

namespace KorvGame::Services {
namespace {
std::string tableFolder;
}

void SetTableFolder(const std::string& folder) {
  tableFolder = folder + "/";
}

std::string ReadBesideTables(const std::string& name) {
  std::ifstream file(tableFolder + "../" + name, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

void ReadTable(google::protobuf::Message* table) {
  // A file is named after its rows, in small letters.
  std::string name = table->GetDescriptor()->field(0)->message_type()->name() + ".data";
  std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return char(tolower(c)); });
  std::ifstream file(tableFolder + name, std::ios::binary);
  // The partial parse doesn't insist on required fields. A failure is only logged, and the caller
  // goes on with what the table holds by then.
  if (!file || !table->ParsePartialFromIstream(&file))
    Engine::Log::Error("The services can't read the table " + tableFolder + name);
}

}  // namespace KorvGame::Services
