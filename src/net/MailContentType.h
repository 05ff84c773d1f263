/*
 * Names the numbers that tell one kind of mail from another. They are plain constants in a
 * namespace of their own, so short names such as Message and System don't clash with others, and
 * they compare directly with an int.
 */
#pragma once
// What a mail is about (MailContent.type): 1xx players, 2xx the alliance, 3xx reports and shop, 4xx the game, 5xx mines and
// alliance buildings, 6xx gathering together, 8xx stages. The server may know others.

namespace KorvGame::MailContentType {

// The fixed underlying type lets a Type hold any int, also a number without a name here, so a
// switch over it needs a default. The numbers are shared with the server: a new kind gets a new
// one, and the existing ones stay, as do the names' spellings.
enum Type : int {
  Message = 101,
  System = 201, UnionInvatation = 202, UnionResAidSuccess = 203, UnionResAidFail = 204, UnionDonateRankReward = 205,
  SystemAid = 206, UnionJoinMassFail = 207, UnionJoinMassCancel = 208, UnionMemberLvUp = 209, UnionMemberLvDown = 210,
  UnionGradeGet = 211, UnionGradeCancel = 212, UnionJionReward = 213, UnionQuit = 214, UnionLeaderChange = 215,
  UnionTransferInvatation = 216, UnionGift = 217, UnionNameChange = 218, UnionShortNameChange = 219,
  // AllySuperGiftsNew and AllySuperGifts, 333 below, are two separate kinds; code that treats them
  // alike must name both.
  AllySuperGiftsNew = 220, AllyGiftsFirstRecharge = 221, UnionBossAutoAbdicate = 222, UnionBossBeDepose = 223,
  DeposeUnionBoss = 224, GroupGoMonsterNumNotEnough = 225, GroupGoMonsterDisappear = 226,
  GroupGoMonsterNotArriveOnTime = 227, GroupGoNumNotEnough = 228, GroupGoTargetDisappear = 229,
  GroupGoNotArriveOnTime = 230,
  // The outcomes follow no fixed pattern, so don't reckon one from another: the total loss is 305,
  // before win and loss, for a city, but 312, after them, for a plain attack.
  BeSeeSuccess = 301, BeSeeFail = 302, SeeSuccess = 303, SeeFail = 304, AttackCityTotalLose = 305,
  AttackCityWin = 306, AttackCityLose = 307, DefenseCityWin = 308, DefenseCityLose = 309, AttackWin = 310,
  AttackLose = 311, AttackTotalLose = 312, DefenseWin = 313, DefenseLose = 314, AttackMonsterWin = 315,
  AttackMonsterLose = 316, Collection = 317, FirstKill = 318, ActivityCoinPersonRankReward = 319,
  ActivityCoinAllianceRankReward = 320, BuyMonthCard = 321, MonthCardEndRemind = 322, BuyWeekCard = 323,
  WeekCardEndRemind = 324, FirstPay = 325, SuperGifts = 326, CoinCharge = 327, DailyGifts = 328, PVELevelRank = 329,
  PVEScoreRank = 330, ActCoinPersonRankFail = 331, ActCoinAllianceRankFail = 332, AllySuperGifts = 333,
  ResTowerTrade = 334, ResTowerAllot = 335, ResTowerOccupyLimit = 336, MagicOreReady = 337, MagicOreInvest = 338,
  MagicOreProfit = 339, MagicOreQuitUnion = 340, MagicOreNoInvest = 341, MysteriousGift = 342, LoopResExchange = 343,
  LoopTrainExchange = 344, LoopMonsterExchange = 345, LoopCityResExchange = 346, FestivalSupergift = 347,
  FestivalKeyGift = 348,
  InvincibleStart = 401, InvinciblePreEnd = 402, AttackMineReward = 403, AccountBind = 404, VersionUpdateReward = 405,
  CDKeyReward = 406, GoldMineUpgrade = 407, GoldMineHarvest = 408, PveUnlock = 409, LionUnlock = 410,
  SoldiersHoleUnlock = 411, RobMagicOre = 412, RobMagicOreNoItem = 413, MagicOreBeRobbed = 414,
  MagicOreBeRobbedNoGarrison = 415, TwoFirstPay = 416, GloryUnlockMail = 417, WorkerExplainMail = 418,
  GoldMineExplainMail = 419, SoldiersGroupExplainMail = 420, TechTreeUnlockMail = 421, BattleDamageMail = 422,
  SpyAllianceBuildSuccess = 501, SpyMineBuildSuccess = 502, SpyMineBuildFail = 503, SpyResTower = 504,
  // The numbering has gaps: 504 is followed by 510, and 513 by 515. A range check alone doesn't
  // prove that a number has a name.
  AttackAllFail = 510, AttackMineWin = 511, AttackMineLose = 512, DefenceMineBattleWin = 513,
  DefenceMineBattleLose = 515,
  GatherInAlliance = 602,
  PVE_LevelWin = 801, PVE_LevelLose = 802,
};

}  // namespace KorvGame::MailContentType
