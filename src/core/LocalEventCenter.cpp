/*
 * The part of the event table that needs no listener types: which names outlast a cleanup, a dump
 * to the log, and the reports of a signature mismatch.
 */
#include "core/LocalEventCenter.h"

#include "engine/Log.h"

namespace KorvGame {

// The mark is kept apart from the table, so it may come before the first listener and stays after
// the last one is removed; a repeated mark changes nothing.
void LocalEventCenter::MarkAsPermanent(std::string_view eventType) {
  HOTFIX(this, eventType);
  permanentMessages_.emplace_back(eventType);
}

// Dropping an entry also forgets its callback types, so the next AddListener under that name
// settles them anew. A Broadcast under way goes on with its own copy of the list.
void LocalEventCenter::Cleanup() {
  HOTFIX(this);
  std::erase_if(eventTable_, [&](auto& entry) {
    return std::ranges::find(permanentMessages_, entry.first) == permanentMessages_.end();
  });
}

void LocalEventCenter::PrintEventTable() const {
  HOTFIX(this);
  Engine::Log::Info("\t\t\t=== MESSENGER PrintEventTable ===");
  for (auto& [name, listeners] : eventTable_)
    Engine::Log::Info("\t\t\t" + name + "\t\t" + std::string(listeners->type->name));
  Engine::Log::Info("\n");
}

// Only builds the exception; throwing it is left to the caller.
LocalEventCenter::BroadcastException LocalEventCenter::CreateBroadcastSignatureException(std::string_view eventType) {
  HOTFIX(eventType);
  return BroadcastException("Broadcasting message \"" + std::string(eventType) +
                            "\" but listeners have a different signature than the broadcaster.");
}

// Only logs; the refusal itself is the null that Fitting returns afterwards, which AddListener and
// RemoveListener turn into false.
void LocalEventCenter::Refuse(std::string_view eventType, const TypeTag& has, const TypeTag& given) {
  Engine::Log::Error("Event \"" + std::string(eventType) + "\" has listeners of " + std::string(has.name) + ", not " +
                     std::string(given.name));
}

}  // namespace KorvGame
