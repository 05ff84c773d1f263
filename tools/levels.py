#!/usr/bin/env python3
"""Rows that follow a formula: levels.py OUT writes them as tables for MakeTables.

The numbers that make the game's pace stand here; what is named or told stands in content/tables/."""

import math
import re
import sys
from pathlib import Path

LEVELS = range(0, 31)
FOOD, WOOD, IRON, SILVER, GOLD = range(1100001, 1100006)


# ---- writing ----
class Message:
    """A record inside a row; its fields come as keywords."""

    def __init__(self, **fields):
        self.fields = fields

    def __str__(self):
        parts = []
        for name, value in self.fields.items():
            for one in value if isinstance(value, (list, tuple)) else [value]:
                if isinstance(one, Message):
                    parts.append(f"{name} {{ {one} }}")
                elif isinstance(one, str):
                    parts.append(f'{name}: "{one}"')
                elif one is not None:
                    parts.append(f"{name}: {one}")
        return " ".join(parts)


def items(*pairs):
    """(item, count), (item, count)... without those of which there are none."""
    return Message(Items=[Message(ItemID=item, Count=count) for item, count in pairs if count])


def pairs(*list_):
    return Message(Kv=[Message(Key=key, Value=value) for key, value in list_])


def bonus(name, value):
    return Message(Name=name, Value=value)


def bonuses(*pairs_):
    return Message(Attributes=[bonus(*pair) for pair in pairs_])


def table(name, rows):
    (OUT / f"{name}.levels.txt").write_text("".join(f"row {{ {row} }}\n" for row in rows))


def neat(number):
    """Two figures and zeros: 1234 becomes 1200."""
    number = int(round(number))
    digits = max(len(str(abs(number))) - 2, 0)
    return int(round(number, -digits))


def grow(first, early, late=1.24, turn=10):
    """A value by level: it grows quickly up to a level, and slowly after it."""
    return lambda lv: 0 if lv < 1 else neat(first * early ** (min(lv, turn) - 1) * late ** max(lv - turn, 0))


def steps(first, each):
    return lambda lv: 0 if lv < 1 else first + each * (lv - 1)


# ---- the city ----
class Kind:
    """A kind of building: what its levels cost in parts of the castle's, and what they give."""

    def __init__(self, id, icon, part, gives, shown=None, needs=(), top=30, amount=1, staff=None):
        self.id, self.icon, self.part, self.gives = id, icon, part, gives
        self.shown = [name for name, _ in gives if name != "BuildPower"] if shown is None else shown
        self.needs, self.top, self.amount, self.staff = needs, top, amount, staff


# Seconds from one castle level to the next, by the fewest workers it takes. With all of them at work, the fourth is the
# last that ends within the free five minutes.
SECONDS = [0, 60, 90, 240, 1200, 3600, 5400, 7200, 9000, 11400, 14400]
WORKER_SPEED = 100

seconds = lambda lv: SECONDS[lv] if lv <= 10 else neat(14400 * 1.22 ** (lv - 10))
price = lambda lv: 0 if lv < 1 else neat(120 * 1.8 ** min(lv, 10) * 1.3 ** max(lv - 10, 0))
workers = lambda lv: 1 + lv // 4
fields = lambda lv: 2 + lv // 3  # fields of one kind
unlock = lambda lv: 0 if lv < 1 else min(1 + lv // 3, 10)  # the best troop that a barracks trains
barracks = lambda limit, level, speed: [
    (limit, steps(20, 15)), (level, unlock), (speed, steps(0, 100)), ("BuildPower", grow(40, 1.5))]
field = lambda speed, volume, first: [
    (speed, grow(first, 1.3, 1.09)), (volume, grow(first * 4, 1.33, 1.1)), ("BuildPower", grow(20, 1.5))]

KINDS = [
    Kind(1, "Castle", 1, [("PopulationLimit", steps(10, 4)), ("ExpedQueueLimit", grow(200, 1.45, 1.12)),
                          ("BuildFreeTime", steps(300, 0)), ("BuildPower", grow(100, 1.6))], needs=(2,)),
    Kind(2, "Walls", .7, [("CityDefense", grow(1000, 1.25, 1.1)), ("BuildPower", grow(60, 1.5))], needs=(1,)),
    Kind(3, "Depot", .3, [("WarehouseProtectStore", grow(3000, 1.6, 1.2)), ("BuildPower", grow(30, 1.5))], needs=(1,)),
    Kind(4, "Prison", .5, [("BuildPower", grow(50, 1.5))], needs=(1,), top=1),
    Kind(5, "LionThrone", .5, [("BuildPower", grow(50, 1.5)), ("LionSkillCostDown", lambda lv: 1500)], needs=(1,), top=1),
    Kind(6, "Embassy", .4, [("AidNumLimit", grow(200, 1.45, 1.12)), ("HelpNum", steps(5, 1)),
                            ("BuildPower", grow(40, 1.5))], needs=(1,)),
    Kind(7, "Smithy", .5, [("ForgeSpeedup", steps(0, 150)), ("BuildPower", grow(50, 1.5))], needs=(1,)),
    Kind(8, "HallOfWar", .5,
         [("TrapLimit", grow(200, 1.35, 1.1))] + barracks("TrapTrainLimit", "UnlockTrapLv", "TrapTrainSpeedup"),
         needs=(2,), staff=steps(2, 1)),
    Kind(9, "Cavalry", .6, barracks("CavalryTrainLimit", "UnlockCavalryLv", "QiBingTrainSpeedup"), needs=(1,),
         staff=steps(2, 1)),
    Kind(10, "Infantry", .5, barracks("InfantryTrainLimit", "UnlockInfantryLv", "BuBingTrainSpeedup"), needs=(1,),
         staff=steps(2, 1)),
    Kind(11, "Range", .5, barracks("BowmanTrainLimit", "UnlockBowmanLv", "GongBingTrainSpeedup"), needs=(1,),
         staff=steps(2, 1)),
    Kind(12, "Chariot", .7, barracks("VehicleTrainLimit", "UnlockVehicleLv", "CheBingTrainSpeedup"), needs=(1,),
         staff=steps(2, 1)),
    Kind(13, "WarLobby", .6, [("MassTroopNum", grow(1000, 1.5, 1.12)), ("BuildPower", grow(50, 1.5))], needs=(1, 6)),
    Kind(14, "University", .6, [("ResearchSpeedup", steps(0, 100)), ("BuildPower", grow(60, 1.5))], needs=(1,),
         staff=steps(2, 1)),
    Kind(15, "WatchTower", .3, [("BuildPower", grow(30, 1.5))], needs=(2,)),
    Kind(16, "Market", .4,
         [("TransportVol", grow(1000, 1.5, 1.15)), ("TransportTax", lambda lv: max(5000 - 150 * lv, 500) if lv else 0),
          ("BuildPower", grow(40, 1.5))], needs=(1,)),
    Kind(17, "MedicalTent", .3, [("CureLimit", grow(100, 1.4, 1.1)), ("BuildPower", grow(25, 1.5))], needs=(1,)),
    Kind(18, "MilitaryTent", .3, [("TroopTrainSpeedup", steps(100, 40)), ("TrainNumLimit", steps(10, 6)),
                                  ("BuildPower", grow(25, 1.5))], needs=(1,), amount=fields),
    Kind(19, "Farm", .25, field("FoodSpeed", "FoodVol", 2000), needs=(1,), amount=fields, staff=steps(1, 1)),
    Kind(20, "Sawmill", .25, field("WoodSpeed", "WoodVol", 2400), needs=(1,), amount=fields, staff=steps(1, 1)),
    Kind(21, "IronMine", .3, field("StoneSpeed", "StoneVol", 700), needs=(1,), amount=fields, staff=steps(1, 1)),
    Kind(22, "SilverMine", .35, field("IronSpeed", "IronVol", 260), needs=(1,), amount=fields, staff=steps(1, 1)),
    Kind(23, "Hospital", .4, [("CureLimit", grow(200, 1.45, 1.1)), ("WoundedSoldierCureSpeedup", steps(0, 100)),
                              ("BuildPower", grow(40, 1.5))], needs=(1,)),
    Kind(25, "EventCenter", .1, [], needs=(), top=1),
    Kind(27, "TroopDetails", .1, [], needs=(), top=1),
    Kind(28, "WishingTree", .3, [("BuildPower", grow(20, 1.5))], needs=(1,)),
    Kind(31, "Tavern", .1, [], needs=(), top=1),
    Kind(32, "WonderLand", .5, [("BuildPower", grow(50, 1.5))], needs=(1,), top=1),
    Kind(33, "HelpBar", .1, [], needs=(), top=1),
    Kind(34, "Merchant", .1, [], needs=(), top=1),
    Kind(35, "GoldMine", .4, [("GoldSpeed", steps(3, 1)), ("GoldVol", steps(36, 12)), ("BuildPower", grow(60, 1.5))],
         needs=(), top=9, amount=3),
]
GOLD_CORE = 1103071


def castle_look(lv):  # another one every six levels, in the city and on the map
    return f"Castle{1 + min(lv, 29) // 6}"


def building(kind, lv):
    """The row of a level. Levels above a kind's last one only say how many of it a castle of that level allows."""
    there = 1 <= lv <= kind.top
    gives = [(name, value(lv if there else 0)) for name, value in kind.gives]
    cost = price(lv) * kind.part
    castle = kind.id == 1
    needs = []
    if there and lv > 1:
        needs = [100 * other + min(lv - 1 if castle or other == 6 else lv, 30) for other in kind.needs]
    if castle and lv > 3:  # one more building that keeps up, another one each time
        needs.append(100 * (3, 14, 10, 11, 23, 9, 6)[lv % 7] + lv - 1)
    # What the next level leaves as it is isn't listed; a building that is still to be built shows all that it gives.
    growing = [name for name, value in kind.gives if value(lv + 1) != value(lv)]
    promised = [name for name in kind.shown if name in growing or lv <= 1 and not castle]
    named = "|".join(kind.shown)
    if kind.id == 35:
        price_ = items((GOLD_CORE, lv)) if there and lv > 1 else None
    else:
        price_ = items((FOOD, neat(cost)), (WOOD, neat(cost * 1.2)), (IRON, neat(cost / 3) if lv > 6 else 0),
                       (SILVER, neat(cost / 8) if lv > 9 else 0)) if there else None
    return Message(
        ID=100 * kind.id + lv, BuildType=kind.id, lv=lv, BuildIcon=f"Build_{kind.icon}",
        BuildModel=f"Walls{1 + min(lv, 29) // 10}" if kind.id == 2 else
        castle_look(lv) if castle else kind.icon,
        ConItem=price_, NeedBuild=needs, NextID=100 * kind.id + lv + 1 if lv < kind.top else 0,
        BuildValue=int(max(seconds(lv) * kind.part, 40)) * WORKER_SPEED * workers(lv) if there else 0,
        BuildValueAssist=1, Workder=workers(lv) if there else 0,
        ProduceWorkerVol=kind.staff(lv) if kind.staff and there else 0, AddAttribute=bonuses(*gives) if gives else None,
        BaseBuildInfor=named, MoreBuildInfor=named, BuildingUpgradingAttributes=promised,
        CanBuildNum=0 if lv < 1 else kind.amount(lv) if callable(kind.amount) else kind.amount,
        ReTime=0, ClearSodTxt="", ShowAttribute=0, CompleteReward="")


def city():
    table("BuildLvPB", [building(kind, lv) for kind in KINDS for lv in LEVELS])

    # Glory, for buildings that have reached the last level: five steps of each kind with a bonus worth raising.
    glorious = {1: "ExpedQueueLimitUp", 2: "CityDefenseUp", 8: "TrapTrainSpeedup", 9: "QiBingTrainSpeedup",
                10: "BuBingTrainSpeedup", 11: "GongBingTrainSpeedup", 12: "CheBingTrainSpeedup", 14: "ResearchSpeedup",
                23: "WoundedSoldierCureSpeedup"}
    table("BuildGloryPB", [Message(
        ID=100 * kind + step, Type=kind, Lv=step, NeedBuild=100 * kind + 30,
        ConItem=items((1104060, 10 * step)) if step else None, AddAttribute=bonuses((name, 500 * step)),
        Info=[name]) for kind, name in glorious.items() for step in range(6)] + [
        # The others have none to raise, but are asked for it like all.
        Message(ID=100 * kind.id + step, Type=kind.id, Lv=step, NeedBuild=100 * kind.id + 1)
        for kind in KINDS if kind.id not in glorious for step in (0, 1)])

    # Plots: the kind of plot x 100 + a number. Fields (3) lie outside the walls, mostly on land that has to be cleared.
    plots = [(about, 1, 0) for about in SINGLE] + [(2, n, 0) for n in (1, 2, 3)] + [(3, n, 0) for n in range(1, 13)]
    plots += [(3, 12 + 4 * (group - 1) + n, group) for group in range(1, 13) for n in range(1, 5)]
    table("BuildPositionPB", [Message(ID=100 * about + n, About=about, Group=group) for about, n, group in plots])

    land = [Message(ID=group, OpenLv=2 + 2 * group if group > 1 else 2, AreaId=0, PayType=0, OpenNeed=items(
        (FOOD, neat(1500 * 2 ** group)), (WOOD, neat(1500 * 2 ** group)),
        (IRON, neat(250 * 2 ** group) if group > 2 else 0),
        (SILVER, neat(50 * 2 ** group) if group > 4 else 0)).fields["Items"]) for group in range(1, 10)]
    land += [Message(ID=group, OpenLv=10, AreaId=1, PayType=1,
                     OpenNeed=[Message(ItemID=1103072, Count=n) for n in (1, 2, 4)])
             for group in range(10, 13)]
    table("BuildPositionGroupPB", land)


# Kinds that stand once have a plot of their own. Walls and depot would be 2 and 3, which are the plots for many.
SINGLE = [1, 42, 43, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 23, 25, 27, 28, 31, 32, 33, 34]


# ---- soldiers ----
# Kind, its name, attack, defence, health, range, seconds a tile, load.
ARMS = [(1, "Cavalry", 12, 8, 20, 1, 3.0, 6), (2, "Infantry", 9, 12, 26, 1, 5.0, 8),
        (3, "Archer", 13, 6, 16, 6, 4.5, 7), (4, "Chariot", 15, 7, 22, 8, 7.0, 20),
        (5, "Trap", 18, 10, 12, 4, 0.0, 0)]


def fight_power(lv):
    """What one soldier adds to the power of an army, and about what he is worth in a battle."""
    return round(2 * 1.28 ** (lv - 1), 1)


def soldiers():
    rows = []
    for kind, name, atk, dee, hp, reach, pace, load in ARMS:
        for lv in range(1, 11):
            strength = 1.28 ** (lv - 1)
            cost = items((FOOD, neat(30 * strength)), (WOOD, neat(25 * strength)),
                         (IRON, neat(8 * strength) if lv > 3 else 0), (SILVER, neat(3 * strength) if lv > 6 else 0))
            rows.append(Message(
                ID=2000000 + 10000 * kind + lv, Name=f"Soldier_{name}_{lv:02}", Model=name,
                Icon=f"Soldier_{name}{lv}", Picture=f"Picture_{name}{lv}", Type=kind, Lv=lv,
                Atk=neat(atk * strength), Dee=neat(dee * strength), Hp=neat(hp * strength), AtkRange=reach,
                SpeedSer=pace, Speed=int(60 / pace) if pace else 0, Load=load + lv // 2 if load else 0,
                ConFood=0, Fight=fight_power(lv), DrillNeedItem=cost,
                DrillConTime=neat(15 * 1.22 ** (lv - 1)), Skill1=100 * kind + 1, Skill2=100 * kind + 2 if lv > 3 else 0,
                Skill3=100 * kind + 3 if lv > 6 else 0,
                CureNeedItem=items((FOOD, neat(10 * strength)), (WOOD, neat(8 * strength))) if kind < 5 else None,
                CureConTime=neat(5 * 1.22 ** (lv - 1)), Sort=kind, AttackSort=kind, DefendSort=kind,
                Unlockedlv="Soldier_Locked", CanMarch=int(kind < 5), KillSoldierPoints=lv, SortType=kind,
                Desc=Message(Key=f"Soldier_{name}", Value=f"Soldier_{name}_Desc"), BuildAllySpeed=lv,
                DefaultSort=100 * lv + kind))
    table("SoldierPB", rows)


# ---- research, talents, the lord ----
# Tree, technology, its name, highest level, place, those below it, what it needs, attribute and step. Rows of a tree
# lie 160 apart.
TECH = [
    (3, 301, "Farming", 10, (0, 0), [303], [], "FoodSpeedUp", 200),
    (3, 302, "Forestry", 10, (240, 0), [303], [], "WoodSpeedUp", 200),
    (3, 303, "Mining", 10, (120, -160), [304, 305], [30103, 30203], "StoneSpeedUp", 200),
    (3, 304, "Minting", 10, (0, -320), [], [30305], "IronSpeedUp", 200),
    (3, 305, "Foraging", 10, (240, -320), [], [30305], "ResouceGatherSpeedup", 150),
    (2, 201, "Carpentry", 10, (120, 0), [202, 203], [], "BuildSpeed", 2),
    (2, 202, "Scholarship", 10, (0, -160), [204], [20103], "ResearchSpeedup", 150),
    (2, 203, "Packing", 10, (240, -160), [204], [20103], "WeightUp", 200),
    (2, 204, "Storehouses", 10, (120, -320), [], [20205, 20305], "WarehouseProtectStore", 5000),
    (4, 401, "Masonry", 10, (120, 0), [402, 403], [], "CityDefenseUp", 300),
    (4, 402, "Pitfalls", 10, (0, -160), [], [40103], "TrapAtkUp", 200),
    (4, 403, "Snares", 10, (240, -160), [], [40103], "TrapTrainSpeedup", 300),
    (5, 501, "Swordsmanship", 10, (0, 0), [503], [], "InfantryAtkUp", 150),
    (5, 502, "Horsemanship", 10, (240, 0), [503], [], "CavalryAtkUp", 150),
    (5, 503, "Logistics", 10, (120, -160), [504, 505], [50103, 50203], "TroopMarchSpeedup", 150),
    (5, 504, "Archery", 10, (0, -320), [], [50305], "BowmanAtkUp", 150),
    (5, 505, "Siegecraft", 10, (240, -320), [], [50305], "VehicleAtkUp", 150),
    (6, 601, "Herbalism", 10, (120, 0), [602], [], "WoundedSoldierCureSpeedup", 300),
    (6, 602, "Surgery", 10, (120, -160), [], [60105], "CureExpendDown", -100),
]
# Tree, talent, its name, highest level, place, below, above, attribute and step. Those with one level are skills.
TALENT = [
    (1, 101, "Vigour", 10, (0, 0), [102, 103], [], "TroopAtkUp", 50),
    (1, 102, "Resolve", 10, (-190, -250), [104], [101], "TroopDefUp", 50),
    (1, 103, "Endurance", 10, (190, -250), [104], [101], "TroopHpUp", 50),
    (1, 104, "BattleCry", 1, (0, -500), [], [102, 103], "TroopAtkUp", 1000),
    (2, 201, "Husbandry", 10, (0, 0), [202, 203], [], "FoodSpeedUp", 100),
    (2, 202, "Thrift", 10, (-190, -250), [204], [201], "TrainExpendDown", -50),
    (2, 203, "Diligence", 10, (190, -250), [205], [201], "BuildSpeed", 1),
    (2, 204, "RichHarvest", 1, (-190, -500), [], [202], "ResouceGatherSpeedup", 2000),
    (2, 205, "HarvestHome", 1, (190, -500), [], [203], "FoodSpeedUp", 0),
    (3, 301, "Hospitality", 10, (0, 0), [302, 305], [], "AidNumLimit", 200),
    (3, 302, "Healing", 10, (-190, -250), [303], [301], "WoundedSoldierCureSpeedup", 200),
    (3, 305, "Haste", 10, (190, -250), [304], [301], "TroopMarchSpeedup", 50),
    (3, 303, "SecondWind", 1, (-190, -500), [], [302], "StrengthRestoreLimit", 0),
    (3, 304, "SwiftReturn", 1, (190, -500), [], [305], "TroopMarchSpeedup", 3000),
]


def lord():
    table("TechTypePB", [Message(Tree=tree, TechID=id, NameKey=f"Tech_{name}", DescKey=f"Tech_{name}_Desc",
                                 Icon=f"Tech_{name}", MaxLv=top, ChildNode=below, OpenTech=needs,
                                 Pos=Message(X=(at[0] - 120) * 3 // 2, Y=at[1] * 2))
                         for tree, id, name, top, at, below, needs, _, _ in TECH])
    table("TechLevelPB", [Message(
        ID=100 * id + lv, NeedOtherConditions=1400 + min(lv + (id % 100 - 1), 30), OpenDesc="",
        UpCD=neat(60 * 1.9 ** (lv - 1)), Attr=bonus(name, step * lv),
        NeedResources=items((FOOD, neat(400 * 1.7 ** lv)), (WOOD, neat(400 * 1.7 ** lv)),
                            (IRON, neat(60 * 1.7 ** lv) if lv > 4 else 0)),
        Power=bonus("ResearchPower", neat(20 * 1.4 ** lv)))
        for _, id, _, top, _, _, _, name, step in TECH for lv in range(1, top + 1)])
    table("techtreePB", [Message(ID=stage, UpgradePoint=need, IncreaseAttributes=bonuses(
        ("ResearchSpeedup", 200 * stage), ("TroopAtkUp", 100 * stage), ("FoodSpeedUp", 200 * stage)))
        for stage, need in enumerate((10, 25, 45, 65, 90, 115, 140, 170), 1)])
    table("TalentTechTypePB", [Message(
        ID=id, Tree=tree, NameKey=f"Talent_{name}", DescKey=f"Talent_{name}_Desc", Icon=f"Talent_{name}", MaxLv=top,
        Pos=f"{at[0]},{at[1]}", ChildNode="|".join(map(str, below)), FatherNode="|".join(map(str, above)), OpenTech="",
        Initiative=int(top == 1))
        for tree, id, name, top, at, below, above, _, _ in TALENT])
    table("TalentTechLevelPB", [Message(ID=100 * id + lv, NeedPlayerLv=lv, OpenDesc="", NeedExp=0,
                                        Attr=f"{name},{step * lv}")
                                for _, id, _, top, _, _, _, name, step in TALENT for lv in range(1, top + 1)])
    table("HeroExpPB", [Message(ID=lv, Lv=lv, Exp=neat(200 * 1.15 ** lv), AddAttribute=bonus("Power", 100 * lv),
                                Reward=pairs((0, 1 + lv // 10), (GOLD, 10 + lv), (1101101, lv), (1101102, lv)))
                        for lv in range(1, 51)])


# ---- the lion ----
# A skill, what it raises and by how much a level, and the points that it is learnt with.
ATTACK_POINTS, DEFENCE_POINTS = 1100016, 1100017
LION_SKILLS = [
    (1, "TroopAtkUp", 100, ATTACK_POINTS), (2, "TroopDefUp", 100, DEFENCE_POINTS),
    (3, "TroopMarchSpeedup", 100, ATTACK_POINTS), (4, "ResouceGatherSpeedup", 200, DEFENCE_POINTS),
    (5, "WeightUp", 200, DEFENCE_POINTS), (6, "AtkMonsterMarchSpeedup", 300, ATTACK_POINTS)]


def lion():
    table("LionLvPB", [Message(ID=lv, Lv=lv, Exp=neat(200 * 1.22 ** lv), UnlockSkillTxt="", ModelProportion=100 + lv,
                               Power=bonus("LionPower", 60 * lv),
                               UnlockSkillID=lv // 5 if lv % 5 == 0 and lv // 5 <= 6 else 0,
                               Reward=pairs(
                                   (0, 0), (ATTACK_POINTS, 4 + lv), (DEFENCE_POINTS, 4 + lv), (1101112, 2), (GOLD, 10)),
                               FreeExp=neat(80 * 1.12 ** lv))
                       for lv in range(1, 31)])
    table("LionSkillLvPB", [Message(ID=100 * id + lv, Type=id, Lv=lv, LvUpNeed=items((points, 2 * lv)),
                                    AddAttribute=bonuses((name, step * lv)), LionPower=bonus("LionPower", 20 * lv),
                                    LionLvNeed=min(5 * id + lv - 1, 30))
                            for id, name, step, points in LION_SKILLS for lv in range(1, 11)])
    table("LionCharacterLvPB", [Message(ID=10 * temper + band, Type=temper, MinLv=10 * band + 1, MaxLv=10 * band + 10,
                                        ExtraAdd=200 * band, Power=bonus("LionPower", 100 * band))
                                for temper in (201, 202, 203) for band in range(3)])


# ---- the map ----
GOLD_PURSE = 1101041
MAP_FIELDS = [(1, "Food", FOOD, 1), (2, "Wood", WOOD, 1), (3, "Iron", IRON, 5), (4, "Silver", SILVER, 8)]


def alliance_buttons(kind, is_ours, occupy, state):
    """What the menu of an alliance building offers; the numbers are those of WorldButtonPB."""
    (garrison, gather, scout, attack, rally, sleeping, look, recall, tear_down, build, invest, repair, charge, activate,
     about, mine, area, prospect) = 2, 3, 4, 5, 6, 12, 15, 16, 19, 23, 24, 25, 27, 28, 29, 30, 35, 36
    is_magic, is_super, is_there = kind == 3, kind > 3, occupy in (1, 3)
    if not is_ours:
        if is_magic:
            return [about, prospect, scout, attack] if state == 4 else [about, prospect]
        return [about] if is_super else [about, look, recall] if is_there else [about, look, scout, tear_down, rally]
    if state == 0:
        return [look, recall if is_there else build]
    if is_super:
        return [mine, recall if is_there else gather]
    if not is_magic:
        return [area, look, recall if is_there else repair if state == 6 else garrison]
    work = {1: [sleeping, charge], 3: [sleeping, activate], 4: [look, invest], 8: [look, invest]}.get(state, [look])
    return [*work, prospect] + ([recall] if is_there else [garrison] if state == 4 else [])


def world():
    rows = [Message(ID=20000 + lv, Name="Castle", Model=castle_look(lv), Range=2, Icon=castle_look(lv),
                    Type=2, lv=lv, Child=0)
            for lv in LEVELS[1:]]
    stocks, monsters = [], []
    for kind, name, item, from_castle in MAP_FIELDS:
        for lv in range(1, 11):
            id = 10000 + 100 * kind + lv
            rows.append(Message(ID=id, Name=f"Field_{name}", Model=f"Field_{name}", Icon=f"Field_{name}", Range=1,
                                Type=1, lv=lv, Child=kind))
            stocks.append(Message(ID=id, Type=item, Yield=neat((9000, 9000, 2500, 900)[kind - 1] * 1.45 ** (lv - 1)),
                                  GatherSpeed="", DropID=0, LevelLimit=max(from_castle, lv // 2), DeathLife=0,
                                  RecoveryLife=0))
    for child, name in ((2, "Wolves"), (1, "Camp")):
        for lv in range(1, 31):
            id = 30000 + 100 * child + lv
            strength = neat((20 if child == 2 else 60) * 1.35 ** min(lv, 15) * 1.12 ** max(lv - 15, 0))
            soldiers_lv = min(1 + lv // 4, 10)
            rows.append(Message(ID=id, Name=f"Monster_{name}", Model=f"Monster_{name}", Icon=f"Monster_{name}", Range=1,
                                Type=3, lv=lv, Child=child))
            monsters.append(Message(
                ID=id, Type=child, LeaderIcon=[f"Monster_{name}"], Dic=[f"Monster_{name}_Say{n}" for n in (1, 2, 3)],
                Troops=[Message(SoldierID=2000000 + 10000 * arm + soldiers_lv, Count=neat(strength / 2))
                        for arm in (2, 3)],
                FirstDrop=GOLD_PURSE, LoseDrop=0, KillDrop=0, ExtraReward=0, UnionIntegral=lv,
                RecommendPower=neat(1.5 * strength * fight_power(soldiers_lv)), Frequency=0,
                ViewDrop=[1101101, 1101102, 1101301] + ([1103048] if child == 1 else []),
                Enargy=5 if child == 2 else 15))
    table("WorldPB", rows)
    # 1 castle, 2 tower, 3 magic mine, 4 to 7 super mines. A magic mine has states of its own.
    cases = [(kind, belong, occupy, state) for kind in range(1, 8) for belong in (4, 5) for occupy in range(5)
             for state in (range(9) if kind == 3 else (0, 1, 6))]
    table("WorldAllianceFuncData", [
        Message(ID=1000 * kind + 500 * (belong == 5) + 10 * occupy + state, ObjectID=kind, Belong=belong, Occupy=occupy,
                BiuldFinish=state, Button=alliance_buttons(kind, belong == 4, occupy, 0 if state == 5 else state))
        for kind, belong, occupy, state in cases])
    table("WorldResPB", stocks)
    table("MonsterPB", monsters)
    table("SearchGradePB", [Message(ID=lv, MonsterMaxLv=lv, CampsiteMaxLv=max(lv - 5, 2 * lv - 30, 1),
                                    FarmMaxLv=min(1 + lv // 2, 10), WoodMaxLv=min(1 + lv // 2, 10),
                                    IronMaxLv=min(1 + lv // 3, 10),
                                    SilverMaxLv=min(1 + lv // 4, 10)) for lv in LEVELS[1:]])

    # Ground: 0 is bare, the others carry something; trees, rocks and water are not for building.
    table("WorldIndividaulFuncPB", [Message(ID=id, Name=f"Ground{id}", canClick=int(id == 0), Type=0,
                                            CanMake=int(id == 0), MoveTime=1.0, OccupyPos=0)
                                    for id in range(51)])

    # The watch tower learns to tell more with every few levels: first that something is there, then about how much.
    tells = lambda lv, first, exact: 0 if lv < first else 1 if lv < exact else 2
    table("ReconCostPB", [Message(ID=lv, Level=lv, Cost=Message(ItemID=FOOD, Count=200 * lv)) for lv in LEVELS[1:]])
    table("ReconItemPB", [Message(
        ID=lv, Lv=lv, WallHp=1, ResourceNum=tells(lv, 1, 6), TrapNum=tells(lv, 3, 12), TrapInfo=tells(lv, 5, 16),
        SoldierNum=tells(lv, 2, 10), SoldierInfo=tells(lv, 4, 14), PlayerLv=1, PetLv=int(lv > 7), Aids=tells(lv, 6, 15),
        AidsInfo=tells(lv, 8, 18), HeroAttr=int(lv > 19), ScieAttr=int(lv > 21), EquipAttr=int(lv > 23),
        PetAttr=int(lv > 25)) for lv in LEVELS[1:]])
    table("WarningItemPB", [Message(
        ID=lv, Lv=lv, BasicInfo=1, Countdown=int(lv > 1), SoldierNum=tells(lv, 4, 11), SoldierInfo=tells(lv, 7, 16),
        AllyInfo=int(lv > 8), PlayerLv=int(lv > 2), PetLv=int(lv > 9), PetAttr=0, HeroAttr=tells(lv, 18, 22),
        ScieAttr=tells(lv, 20, 24), EquipAttr=tells(lv, 22, 26)) for lv in LEVELS[1:]])
    # Kingdoms lie in a spiral around the first one.
    cells, x, y, dx, dy = [], 0, 0, 1, 0
    for leg in range(1, 22):
        for _ in range((leg + 1) // 2):
            cells.append((x, y))
            x, y = x + dx, y + dy
        dx, dy = -dy, dx
    first = {cell: n for n, cell in enumerate(cells, 1)}
    border = lambda cell: max(first[cell], 1)
    table("GlobalWorldMapPB", [Message(ID=n, Kingdom=n, Xvalue=cell[0], Yvalue=cell[1], KingdomTop=border(cell),
                                       KingdomBottom=border(cell), KingdomLeft=border(cell), KingdomRight=border(cell),
                                       KingdomPicID=1, KingdomRes=1 + (n - 1) % 4)
                               for cell, n in first.items()])


# ---- equipment ----
PARTS = ["Helmet", "Armour", "Shoes", "Weapon", "Gloves", "Necklace"]
# Family, its name, what its pieces raise and what the whole set does.
FAMILIES = [(1, "Lionheart", "TroopAtkUp", "TroopDefUp"), (2, "Harvester", "ResouceGatherSpeedup", "WeightUp")]


def equipment():
    things, pieces, sets = [], [], []
    for family, name, raised, crown in FAMILIES:
        for rank, lv in enumerate((1, 10, 15, 20, 25, 30), 1):  # a whole set of these levels glows on the lord's page
            grade = min((rank - 1) // 2, 2)  # of the materials
            for part, what in enumerate(PARTS, 1):
                id = 1110000 + 1000 * part + 100 * family + 5 * rank
                things.append(Message(
                    ID=id, Name=f"Equip_{name}_{what}", Txt=f"Equip_{name}", Icon=f"Equip_{name}_{what}", ArtFont="",
                    Quality=2 + rank // 2, Type=3, Subtypes=3000 + part, StoreNum=0, Sort=100 * part + lv, PosType=2,
                    PkgType=0, ItemVal=0, ShopID=0, AutoUse=0))
                pieces.append(Message(
                    ID=id, PartType=200 + part, SubType=family, Lv=lv, NeedEquip=f"{id - 5},1" if rank > 1 else "",
                    NeedItems="|".join(f"{1105001 + 10 * kind + grade},{rank + 1}" for kind in range(3)),
                    NeedTime=neat(60 * 2.2 ** rank), Attrs=f"{raised},{100 * rank}|Power,{150 * rank}",
                    EquipPower=bonus("Power", 150 * rank)))
            sets.append(Message(
                ID=1000 * family + lv, AttributeType=1, Lv=lv,
                EquipId=[str(1110000 + 1000 * part + 100 * family + 5 * rank) for part in range(1, 7)],
                Buff=[Message(num=count, attr_name=crown, attr_value=50 * rank * count) for count in (2, 4, 6)],
                Key1=f"Equip_{name}", Key2="Equip_SetBonus", Miniactivity=4))
    table("ItemPB", things)
    table("EquipLvPB", pieces)
    table("EquipGroupPB", sets)


# ---- the campaign ----
ENEMIES = [("Bandits", 2), ("Raiders", 1), ("Deserters", 3), ("Besiegers", 4)]


# From the camp to a chapter's eighth stage, in units of the scene.
WAY = [(-0.45, -3.6), (1.8, -2.9), (2.2, -0.9), (0, -1.4), (-2.2, -0.9), (-2, 1.1), (0.1, 0.8), (2.2, 1.3), (-0.4, 2.9)]


def campaign():
    stages, stars, road = [], [], []
    for stage in range(1, 33):  # eight to a chapter: their names are made like that
        chapter, place = 1 + (stage - 1) // 8, (stage - 1) % 8
        name, arm = ENEMIES[(stage - 1) % 4]
        soldier = 2000000 + 10000 * arm + min(1 + stage // 4, 10)
        stages.append(Message(
            ID=stage, Group=chapter, Base=0, Time=20, BattleName=f"PVE_{name}", Mode=str(soldier),
            Monster=f"{soldier},{neat(6 * 1.25 ** stage)}|{(2010001 if arm == 2 else 2020001) + min(stage // 4, 9)},{neat(3 * 1.25 ** stage)}",
            RecLevel=1 + stage // 3, UseEnergy=1, BatchEnergy=10, Postion="%g,%g" % WAY[place + 1],
            MonsterAtrb=bonuses(("TroopAtkUp", 50 * stage))))
        stars += [Message(ID=10 * stage + star, Section=stage, Star=star, Drops=0, ConditionNote="",
                          ConditionValue=(30, 60, 90)[star - 1],
                          Reward=[1101101, 1101102, 1101301, 1101112][:star + 1]) for star in (1, 2, 3)]
        (x0, y0), (x1, y1) = WAY[place], WAY[place + 1]
        road += [Message(ID=10 * stage + step, Group=chapter, X=f"{x0 + (x1 - x0) * part:.2f}",
                         Y=f"{y0 + (y1 - y0) * part - 0.3:.2f}",
                         Rotation=f"{math.degrees(math.atan2(y1 - y0, x1 - x0)):.0f}")
                 for step, part in enumerate((0.42, 0.58))]
    table("PveStagePB", stages)
    table("PveStageRewardPB", stars)
    table("PveStageRoadPB", road)


# ---- every day ----
def daily():
    table("DailyTaskRewardPB", [Message(
        ID=10 * lv + box, Level=lv, Points=20 * box, BoxID=box,
        Reward="|".join(f"{item},{count}" for item, count in ((1101101, box + lv // 3), (1101102, box + lv // 3),
                                                              (1101301, box), (GOLD, 5 * box))))
        for lv in LEVELS[1:] for box in range(1, 6)])
    table("WishTreePB", [Message(
        ID=lv, Lv=lv, ResStart="|".join(f"{item},{neat(amount * 1.25 ** lv)}"
                                        for item, amount in ((FOOD, 800), (WOOD, 800), (IRON, 200), (SILVER, 60))),
        ResIncrease="|".join(str(neat(amount * 1.25 ** lv)) for amount in (80, 80, 20, 6)), Resnum1="", Resnum2="",
        Resnum5="", Resnum10="", Incrementgold=5, Freetimes=3 + lv // 5, Totaltimes=20 + lv) for lv in LEVELS[1:]])
    table("VipPB", [Message(
        ID=lv, Level=lv, UpgradeExp=(0, 100, 300, 700, 1500, 3000, 6000, 12000, 25000, 50000, 100000)[lv - 1],
        DayExp=10 + 5 * lv, IncreaseAttributes=bonuses(("BuildFreeTime", 60 * lv), ("FoodSpeedUp", 300 * lv),
                                                       ("WoodSpeedUp", 300 * lv), ("TroopAtkUp", 100 * (lv - 1)),
                                                       ("StrengthRestoreLimit", 5 * lv)),
        UpgradeReward=items((GOLD, 50 * lv))) for lv in range(1, 11)])


# ---- alliances ----
UNION_TECH = [(1, 11, "Harvest", (-170, 0), [12], "ResouceGatherSpeedup", 100),
              (1, 12, "Building", (-170, -300), [13], "BuildSpeed", 1),
              (1, 13, "Learning", (-170, -600), [], "ResearchSpeedup", 100),
              (1, 21, "Weapons", (170, 0), [22], "TroopAtkUp", 50),
              (1, 22, "Shields", (170, -300), [23], "TroopDefUp", 50),
              (1, 23, "Marching", (170, -600), [], "TroopMarchSpeedup", 100)]


def alliance():
    table("UnionTechTypePB", [Message(Tree=tree, TechID=id, NameKey=f"UnionTech_{name}",
                                      DescKey=f"UnionTech_{name}_Desc", Icon=f"UnionTech_{name}", MaxLv=10,
                                      Pos=Message(X=at[0], Y=at[1]), ChildNode=below, OpenTech=0)
                              for tree, id, name, at, below, _, _ in UNION_TECH])
    gift = lambda percent, item, count, score: Message(Percent=percent, ItemID=item, Count=count, Self_score=score,
                                                       TechExp=10, UnionExp=5)
    table("UnionTechLevelPB", [Message(
        ID=100 * id + lv, NeedUnionLv=lv, OpenDesc=f"UnionTech_{name}_Desc", SingleCD=600, MaxCD=7200,
        Donate1=gift(70, FOOD, 500 * lv, 5 * lv + 1), Donate2=gift(25, WOOD, 500 * lv, 5 * lv + 1),
        Donate3=gift(5, GOLD, 10, 10 * lv + 10),
        NeedExp=neat(200 * 1.6 ** lv), NeedTime=300 * lv, Attr=bonus(attribute, step * lv))
        for _, id, name, _, _, attribute, step in UNION_TECH for lv in range(1, 11)])
    table("UnionExpPB", [Message(
        ID=lv, Lv=lv, Exp=neat(1000 * 1.8 ** lv),
        UnionTerritoryBuff=bonuses(("ResouceGatherSpeedup", 300 * lv), ("TroopMarchSpeedup", 200 * lv)),
        EnemyBuff=bonus("TroopDefUp", 100 * lv),
        UnionTerritoryKey=[Message(Key=f"Territory_{name}", Value=f"Territory_{name}_Desc")
                           for name in ("Gather", "March", "Defence")],
        Icon=["Map_Gather", "Map_Hourglass", "Map_Garrison"]) for lv in range(1, 11)])
    table("UnionGradeNumPB", [Message(
        ID=lv, UnionLevel=lv, Num=pairs((101, 30 + 5 * lv), (102, 20 + 2 * lv), (103, 10 + lv), (104, 5 + lv // 3)),
        BaseNum=30 + 5 * lv) for lv in range(1, 11)])


# ---- packs for money ----
# By level: the price, the gold in a pack, and the gold that the same money buys (RechargeGoldPB).
PACK_LEVELS = [(4.99, 600, 500), (9.99, 1300, 1050), (19.99, 2800, 2200), (49.99, 7500, 5800), (99.99, 16000, 12000)]
# Kind, name, highest level, and what is in the first one; the second one has four times as much, the third nine times.
PACKS = [(1, "Supplies", 5, [(1101105, 4), (1101106, 4), (1101302, 4)]),
         (2, "Boosts", 5, [(1102001, 1), (1102003, 1), (1102023, 1), (1102035, 1)]),
         (3, "Lion", 5, [(1101112, 10), (1103048, 10)]), (9, "Arms", 5, [(1102011, 1), (1102017, 1), (1101321, 8)]),
         (10, "Mine", 3, [(1103071, 5), (1101312, 5)]), (17, "Glory", 3, [(1104060, 5), (1101312, 5)])]


def packs():
    """What a pack claims to be worth is what it would cost in the shop. What isn't sold there counts for nothing."""
    offers = (Path(__file__).parents[1] / "content/tables/ShopPB.txt").read_text()
    prices = {int(item): int(price) / int(count) for item, count, price in re.findall(
        rf"PropID {{ ItemID:(\d+) Count:(\d+) }} NeedItem {{ ItemID:{GOLD} Count:(\d+) }}", offers)}
    rows = []
    for kind, name, top, things in PACKS:
        for lv, (price, gold, usual) in enumerate(PACK_LEVELS[:top], 1):
            held = [(item, count * lv * lv) for item, count in things]
            worth = int(100 * (gold + sum(prices.get(item, 0) * count for item, count in held)) / usual)
            rows.append(Message(
                ID=10400000 + 100 * kind + lv, Type=kind, Lv=lv, GiftName=f"Gift_{name}", GiftNote=f"Gift_{name}_Desc",
                RewardGoldShow=gold, OriginalPrice=f"{price * worth / 100:.2f}", CurrentPrice=str(price),
                Bonus=f"{worth}%", GiftReward=items((GOLD, gold), *held), AllyGiftOption=1, AllyGiftID=1))
    table("SuperGiftPB", rows)


if __name__ == "__main__":
    OUT = Path(sys.argv[1])
    OUT.mkdir(parents=True, exist_ok=True)
    for part in (city, soldiers, lord, lion, equipment, world, campaign, daily, alliance, packs):
        part()
