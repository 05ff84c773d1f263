#pragma once
// A building's glory as its popup shows it.

#include <string>
#include <vector>

#include "model/city/CityEntityVO.h"

namespace KorvGame {

struct GloryData {
  std::string Name, CurrAttribute, NextAttribute;
};

class GloryVO {
 public:
  explicit GloryVO(const CityEntityVO& vo);  // of a building that can have glory

  int ServerID = 0;
  int NextGloryID = 0;
  std::string BuildName;  // language key
  int CurrLevel = 0, NextLevel = 0;
  int OwnGlory = 0, SpendGlory = 0;  // flags
  int CurrBuildLevel = 0;
  int NeedBuildLevel = 0;  // -1: any
  std::vector<GloryData> Attributes;
  bool IsMaxLevel = false;

  void Update(const CityEntityVO& vo);

 private:
  void AddAttributes(const PB::Table::BuildGloryPB& now, const PB::Table::BuildGloryPB* next);
};

}  // namespace KorvGame
