#pragma once
// Every file of tables offers its own to the registry: all of them made in one file would take the compiler minutes.
//   const TablesOf<BuildTable, BuildLvTable> kTables;

#include "config/TableDataMgr.h"

namespace KorvGame::PB::Table {

template <class... T>
struct TablesOf {
  TablesOf() {
    (TableDataMgr::Offer(&kTypeTag<T>, [] { return std::shared_ptr<ITable>(std::make_shared<T>()); }), ...);
  }
};

}  // namespace KorvGame::PB::Table
