#pragma once
// All configuration tables, and their loading at start: four early ones before the login window, then every table,
// one a frame, behind the loading bar.
//
//   auto need = TableDataMgr::GetTable<BuildLvTable>()->GetDataByTypeAndLv(type, level);

#include <functional>
#include <string>

#include "config/TableBase.h"
#include "engine/Routine.h"
#include "util/OrderedMap.h"
#include "util/Singleton.h"
#include "util/TypeName.h"

namespace KorvGame {

// What the tables need of the layers built upon them, which fill it in when the game starts.
struct TableSource {
  bool release = false;      // later loads read the updated files on the device
  std::string assetsFolder;  // read only; folders end in "/"
  std::string deviceFolder;
  // Answers once, on the main thread and in a later frame, with the file's bytes or with none.
  std::function<void(const std::string& address, Delegate<void(const std::string* body)> reply)> get;
  // Whether an updated file is what the version manifest says; scripts that it doesn't list are not, other files are.
  std::function<bool(const std::string& file, const std::string& body)> isIntact;
  // Updated tables could not be loaded: the device's manifest must go, so that the next start fetches them again.
  std::function<void()> onDamaged;
};

class TableDataMgr : public Singleton<TableDataMgr> {
 public:
  static TableSource Source;

  TableDataMgr();  // registers every table; the order is the order of loading

  // The first table of a class keeps its place. Early ones are loaded before the login window as well.
  template <class U>
  void AddTable(std::shared_ptr<U> data, bool isPre) {
    AddTable(&kTypeTag<U>, std::move(data), isPre);
  }
  // The table of a class, never none. One that is not registered is always empty.
  template <class T>
  static T* GetTable() {
    HOTFIX();
    return static_cast<T*>(Find(&kTypeTag<T>));
  }

  // Both answer true once when all is there, or false for every table that failed. A new load takes the place of one
  // that still runs.
  void PreLoad(Delegate<void(bool)> loadCallback);
  void Load(Delegate<void(bool)> loadCallback, Delegate<void(int, int)> cbUpdateProgress);
  // For the local services and tools: all files of a folder at once. Says which could not be read.
  std::vector<std::string> LoadNow(const std::string& folder);
  std::vector<ITable*> All() const;  // in the order of loading

  bool TablePreLoadComplete() const {
    HOTFIX(this);
    return preLoadComplete_;
  }
  void SetTablePreLoadComplete(bool done) {
    HOTFIX(this, done);
    preLoadComplete_ = done;
  }

  void ClearAllTable();

  // A class of tables says how to make one, when the program starts.
  using Maker = std::shared_ptr<ITable> (*)();
  static void Offer(const TypeTag* tag, Maker make);

 private:
  using Tables = OrderedMap<const TypeTag*, std::shared_ptr<ITable>>;
  void AddTable(const TypeTag* tag, std::shared_ptr<ITable> data, bool isPre);
  static ITable* Find(const TypeTag* tag);
  static Routine LoadEach(Ref<TableDataMgr> mgr, int load, Delegate<void(bool)> reply);

  static Tables _loadDict, _loadPreDict;  // in the order of loading; they outlive the one instance
  bool preLoadComplete_ = false;
  int preLoads_ = 0, loads_ = 0;
};

}  // namespace KorvGame
