/*
 * Builds the list of sign-in days from the config table and marks each day as claimed, claimable
 * or still to come. Init and Clear both rebuild the list from the table, which also resets every
 * state, so what the server says has to be applied after them through UpdateSignState.
 */
#include "model/events/AccumulativeSignDataMgr.h"

#include <algorithm>

#include "config/ActivityTables.h"
#include "config/TableDataMgr.h"
#include "scenes/FromAbove.h"
#include "start/FromAbove.h"

namespace KorvGame {

void AccumulativeSignDataList::GeneSignDataLst() {
  HOTFIX(this);
  *this = {};
  for (auto& row : TableDataMgr::GetTable<AccumulativeSignTable>()->GetAllData()) {
    AccumulativeSignData& day = signDatas.emplace_back();
    // The new day is already in the list when it is counted, so the first row gets 0 and the
    // second 1.
    day.TotalTimes = Count() - 1;
    if (row->giftreward().items().empty())
      Debuger::LogWarning(Format("Signing in: row {0} has no reward", row->id()));
    else
      day.ItemAward = row->giftreward().items(0);
  }
}

void AccumulativeSignDataList::UpdateSignState(const AccumulativeSignVO& vo) {
  HOTFIX(this, vo);
  using enum AccumulativeSignState;
  CurrentSignTime = vo.CurrentDay;
  IsFetched = vo.IsFetched;
  for (auto& day : signDatas) {
    // With CurrentDay 2 and IsFetched false, days 0 and 1 become HasFetched, day 2 CanFetched and
    // the later ones CanNotFetched.
    if (day.TotalTimes == vo.CurrentDay)
      day.FetchedState = vo.IsFetched ? HasFetched : CanFetched;
    else
      day.FetchedState = day.TotalTimes < vo.CurrentDay ? HasFetched : CanNotFetched;
  }
}

int AccumulativeSignDataList::Count() const {
  HOTFIX(this);
  return int(signDatas.size());
}

AccumulativeSignData* AccumulativeSignDataList::Item(int index) {
  HOTFIX(this, index);
  return index >= 0 && index < Count() ? &signDatas[index] : nullptr;
}

int AccumulativeSignDataList::CountOfSigned() const {
  HOTFIX(this);
  return int(std::ranges::count(signDatas, AccumulativeSignState::HasFetched, &AccumulativeSignData::FetchedState));
}

KORV_FILLS(AccumulativeSignDataMgr, Init)
KORV_FILLS(AccumulativeSignDataMgr, Clear)

void AccumulativeSignDataMgr::Init() {
  HOTFIX(this);
  signDataList.GeneSignDataLst();
}

void AccumulativeSignDataMgr::Clear() {
  HOTFIX(this);
  signDataList.GeneSignDataLst();
}

}  // namespace KorvGame
