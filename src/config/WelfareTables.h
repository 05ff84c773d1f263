/*
 * Declares the gift and welfare tables, each a TableBase with its record type. Three of them add a
 * search by a column of the record, handing an Is condition to First for one row or to All for
 * several.
 */
#pragma once
// Free gifts, packs for the holidays, and the welfare centre.

#include "config/TableBase.h"
#include "config/records/WelfareRecords.pb.h"

namespace KorvGame::PB::Table {

class NewPlayerGiftTable : public TableBase<NewPlayerGiftPB, NewPlayerGiftData, NewPlayerGiftTable> {};

class OnLineGiftTable : public TableBase<OnLineGiftPB, OnLineGiftData, OnLineGiftTable> {
 public:
  // Compares the level column, whatever the method's name says.
  Rows GetDataByState(int level) const {
    HOTFIX(this, level);
    return All(Is{&OnLineGiftPB::level, level});
  }
};

class SignInGiftTable : public TableBase<SignInGiftPB, SignInGiftData, SignInGiftTable> {};

class EventMallTable : public TableBase<EventMallPB, EventMallData, EventMallTable> {
 public:
  // Gives one row even if several share the type.
  Row GetDataByType(int type) const {
    HOTFIX(this, type);
    return First(Is{&EventMallPB::type, type, "Type"});
  }
};

class FestivalGiftTable : public TableBase<FestivalGiftPB, FestivalGiftData, FestivalGiftTable> {
 public:
  // The argument is matched with gifttype, and rows of other gift types are left out.
  Rows GetDataByState(int type) const {
    HOTFIX(this, type);
    return All(Is{&FestivalGiftPB::gifttype, type});
  }
};

class WelfareTable : public TableBase<WelfarePB, WelfareData, WelfareTable> {};

}  // namespace KorvGame::PB::Table

namespace KorvGame {
using PB::Table::NewPlayerGiftTable, PB::Table::NewPlayerGiftPB, PB::Table::OnLineGiftTable, PB::Table::OnLineGiftPB,
    PB::Table::SignInGiftTable, PB::Table::SignInGiftPB, PB::Table::EventMallTable, PB::Table::EventMallPB,
    PB::Table::FestivalGiftTable, PB::Table::FestivalGiftPB, PB::Table::WelfareTable, PB::Table::WelfarePB;
}  // namespace KorvGame
