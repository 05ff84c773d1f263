#pragma once
// Every file of tables makes its own: all of them made in one file took the compiler minutes and gigabytes.
//   template struct TablesOf<BuildTable, BuildLvTable>;

#include "config/TableBase.h"

namespace KorvGame::PB::Table {

template <class T>
std::shared_ptr<ITable> MakeTable() {
  return std::make_shared<T>();
}

template <class... T>
struct TablesOf {
  using Maker = std::shared_ptr<ITable> (*)();
  static const Maker* Makers() {
    static constexpr Maker kMakers[] = {&MakeTable<T>...};
    return kMakers;
  }
};

}  // namespace KorvGame::PB::Table
