#pragma once
// The numbers that the messages of alliances carry.

namespace KorvGame {

// A higher number is a higher grade; R5 is the leader.
namespace UnionRGrade {
enum Type : int { R1 = 101, R2 = 102, R3 = 103, R4 = 104, R5 = 105 };
}

// The titles that single members hold beside their grade.
namespace UnionOfficerErrorCode {
enum Type : int { None = 0, Mars = 201, Diplomatis = 202, Tutor = 203, Recruit = 204 };
}

namespace Permission {
enum Type : int {
  ModifyFlag = 101,
  ModifyUnionName = 102,
  ModifyTitle = 103,
  DismissMembers = 104,
  InvitedMembers = 105,
  ApprovedMember = 106,
  RevisionUnionDeclaration = 107,
  AmendmentUnionNotice = 108,
  UpdateLanguage = 109,
  BuyUnionGoods = 110,
  ResearchUnionTechnology = 111,
  ModifyUnionSettings = 112,
  QuitAlliance = 113,
  StartBuilding = 114,
  BuildingUnionBuildings = 115,
  DismantleUnionBuildings = 116,
  DissolutionUnion = 117,
  ModifyUnionAbbreviation = 118,
  ModifyUnionState = 119,  // the permissions themselves
  ActiveMagicMine = 120,
  BuildSuperMine = 121,
  DismantleSuperMine = 122,
  RepatriateGarrision = 123,
};
}

namespace UnionCreateErrorCode {
enum Type : int { Qualified = 0, ShortNameRepeated = 1401, NameRepeated = 1402, DescRepeated = 1403 };
}

namespace UnionAttrType {
enum Type : int { BUGLE = 1, ANNOUNCEMENT = 2, FLAG = 3, NAME = 4, SHORTNAME = 5, LANG = 6 };
}

// Rows of EventPromptPB. A battle has four texts, of which the third is not shown; the others have one.
namespace UnionNoticeType {
enum Type : int { Left = 1, Joined = 2, Battle = 3, War = 4 };
}

namespace UnionHelpType {
enum Type : int { Upgrade = 1, Dismantle = 2, Heal = 3, Research = 4 };
}

enum class UnionTechState { NotOpen = 0, Normal = 1, ToUpgrade = 2, InUpgrade = 3, FullLevel = 4 };

enum class UnionDonateRankType { None = 0, Daily = 1, Weekly = 2, History = 3 };

}  // namespace KorvGame
