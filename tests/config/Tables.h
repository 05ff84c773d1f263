#pragma once
// Tables filled from text, and what they log.

#include <gmock/gmock.h>
#include <google/protobuf/text_format.h>

#include "config/TableDataMgr.h"

namespace KorvGame {

// The bytes of a file whose rows are written as in content/tables/, required columns left out at will.
template <class TableData>
std::string FileOf(const std::string& rows) {
  TableData file;
  google::protobuf::TextFormat::Parser parser;
  parser.AllowPartialMessage(true);
  EXPECT_TRUE(parser.ParseFromString(rows, &file)) << rows;
  return file.SerializePartialAsString();
}

// A table with these rows. Field 1 has another name in each file; here it is always "row".
template <class T>
std::shared_ptr<T> Filled(std::string rows) {
  auto table = std::make_shared<T>();
  Refill(*table, std::move(rows));
  return table;
}

template <class T>
void Refill(T& table, std::string rows) {
  using TableData = typename T::File::element_type;
  const std::string& name = TableData::descriptor()->FindFieldByNumber(1)->name();
  for (size_t at = 0; (at = rows.find("row{", at)) != rows.npos; at += name.size()) rows.replace(at, 3, name);
  EXPECT_TRUE(table.Decode(FileOf<TableData>(rows)));
}

// Fills the game's own table.
template <class T>
void Rows(std::string rows) {
  TableDataMgr::Instance();
  Refill(*TableDataMgr::GetTable<T>(), std::move(rows));
}

struct LogLines {
  LogLines() : id(Engine::Log::Listen([this](auto, const std::string& text) { lines.push_back(text); })) {
    Debuger::EnableLog = true;
  }
  ~LogLines() { Engine::Log::Unlisten(id); }
  std::vector<std::string> Take() { return std::exchange(lines, {}); }
  std::vector<std::string> lines;
  int id;
};

}  // namespace KorvGame
