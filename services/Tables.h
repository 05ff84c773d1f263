#pragma once
// The configuration tables as the server reads them, from the same files as the client:
//   for (auto& level : Table<BuildLvData>().buildlvpb()) ...
// A table whose file isn't there is empty.

#include <google/protobuf/message.h>

#include <string>

namespace KorvGame::Services {

// The folder of the .data files; set before the first table is read.
void SetTableFolder(const std::string& folder);
// A file in the folder above that one; empty when it isn't there.
std::string ReadBesideTables(const std::string& name);
void ReadTable(google::protobuf::Message* table);

template <class Data>
const Data& Table() {
  static const Data data = [] {
    Data d;
    ReadTable(&d);
    return d;
  }();
  return data;
}

}  // namespace KorvGame::Services
