#pragma once
// Every file of tables offers its own to the registry: all of them made in one file would take the compiler minutes.
//   const TablesOf<BuildTable, BuildLvTable> kTables;

#include "config/TableDataMgr.h"
#include "util/BaseCalls.h"

namespace KorvGame::PB::Table {

template <class... T>
struct TablesOf {
  TablesOf() {
    (TableDataMgr::Offer(&kTypeTag<T>, [] { return std::shared_ptr<ITable>(std::make_shared<T>()); }), ...);
  }
};

}  // namespace KorvGame::PB::Table

// For tables that do more than the others when they are loaded or emptied: scripts find what all do at
// base["TableBase<ItemPB>"].
#define KORV_TABLE_BASE_CALLS(Table)     \
  using Table##Base = Table::TableBase;  \
  KORV_BASE_CALL(Table##Base, LoadTable) \
  KORV_BASE_CALL(Table##Base, Destroy)
