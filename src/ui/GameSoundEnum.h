/*
 * Gives the game's sounds fixed numbers and lists many of the sound file names as constants.
 * AudioManager turns an enumerator into an int, fetches the table row with that id and plays the
 * file named in the row. The name therefore comes from the table there, not from the constants
 * below.
 */
#pragma once
// The game's sounds, by their ids in the sounds table.

namespace KorvGame {

// The values are written out because they are row ids. A new sound takes the id of its row, and
// renumbering an existing one would make it play another row's file, or log an error and stay
// silent where there is no such row.
enum class GameSoundEnum {
  // Ids 1 to 3 are the ones that AudioManager.cpp lists in MusicIds, so they share one source and
  // replace one another. A further piece of music has to be entered there too, or it is played as
  // an effect.
  MUSIC_LOADING = 1, MUSIC_CITY = 2, MUSIC_WORLDMAP = 3, UI_CLOSE = 4, UI_OPEN = 5, CITY_BUILD_BEGIN = 6,
  CITY_BUILD_COMPLETE = 7, UI_LEVELUP = 8, HERO_LEVEL_UP = 9, UI_TRAIN_BEGIN = 10, UI_TRAIN_COMPLETE = 11,
  // The ids have gaps: 16 is left out here, so code that counts through the numbers must expect
  // some without an enumerator.
  UI_CHANGESCENE = 12, UI_WARN = 13, ITEM_GET = 14, CITY_DAILY_ACTIVITY_REWARD = 15, ITEM_CLICK = 17, ITEM_USE = 18,
  // After 22 the next id is 27.
  RECEIVE_NEW_MAIL = 19, WORLD_ATTACK = 20, WORLD_MARCH_GATHER = 21, WORLD_MARCH = 22, WORLD_MARCH_RETURN = 27,
  CITY_CASTLE = 28, CITY_WALLS = 29, CITY_WAREHOUSE = 30, CITY_PRISON = 31, CITY_LIONHOUSE = 32, CITY_EMBASSY = 33,
  CITY_BLACKSMITH = 34, CITY_FORTRESS = 35, CITY_STABLE = 36, CITY_BARRACK = 37, CITY_BOWMAN = 38, CITY_CHARIOT = 39,
  CITY_HALL = 40, CITY_RESEARCH = 41, CITY_WATCHTOWER = 42, CITY_MARKET = 43, CITY_HOSPITAL = 44, CITY_TROOPS = 45,
  CITY_FARM = 46, CITY_WOOD = 47, CITY_STONE = 48, CITY_IRON = 49, CITY_DRILL = 50, CITY_MATERIALFACTORY = 51,
  // 54 and 58 have no enumerator.
  CITY_ACTIVITYCENTER = 52, CITY_MONTHGIFT = 53, CITY_WISH = 55, CITY_TAVERN = 56, CITY_FAM = 57, HARVEST_FARM = 59,
  HARVEST_WOOD = 60, HARVEST_STONE = 61, HARVEST_IRON = 62, HARVEST_HEAL = 63, HARVEST_EQUIPMENT = 64,
  HARVEST_INFANTRY = 65, HARVEST_BOWMAN = 66, HARVEST_CAVALRYMAN = 67, HARVEST_CHARIOT = 68, HARVEST_WALLS = 69,
  // Here 70, 71, 73 and 78 to 81 are left out.
  WORLD_MARCH_SCOUT = 72, WORLD_SPACE = 74, WORLD_WATER = 75, WORLD_MONSTER = 76, WORLD_CITY = 77, WORLD_CAMP = 82,
  // From LION_ROAR on, the enumerators have no constant in MusicNamePublic.
  WORLD_WONDER = 83, LION_ROAR = 84, BEGINCG_01ICE = 85, BEGINCG_02LIGHT = 86, BEGINCG_03MAN = 87,
  BEGINCG_04LION = 88, BEGINCG_05WAR = 89, CITY_LION_SKILL_ASSIGN = 90, CITY_LION_SKILL_RESET_ALL = 91,
  CITY_LION_SKILL_UPGRADE = 92, CITY_WISH_FOOD = 93, CITY_WISH_ORE = 94, CITY_WISH_SILVER = 95, CITY_WISH_WOOD = 96,
  CITY_WISHING_WELL = 97, CITY_RESOURCE_BOOST = 98, CITY_CLICK = 99, WORLD_CITY_NEW = 100, WORLD_FIGHT = 101,
  // The highest id is 102, but there are only 88 enumerators, so neither number can stand in for
  // the other.
  ITEM_BUY = 102,
};

// Names of sound files that code looks rows up by.
struct MusicNamePublic {
  // Each text is the enumerator's name in lower case. A misspelt one still compiles and shows only
  // when the lookup finds no row.
  static constexpr const char* MUSIC_LOADING = "music_loading";
  static constexpr const char* MUSIC_CITY = "music_city";
  static constexpr const char* MUSIC_WORLDMAP = "music_worldmap";
  static constexpr const char* UI_CLOSE = "ui_close";
  static constexpr const char* UI_OPEN = "ui_open";
  static constexpr const char* CITY_BUILD_BEGIN = "city_build_begin";
  static constexpr const char* CITY_BUILD_COMPLETE = "city_build_complete";
  static constexpr const char* UI_LEVELUP = "ui_levelup";
  // HERO_LEVEL_UP, id 9, has no constant between this one and the one before.
  static constexpr const char* UI_TRAIN_BEGIN = "ui_train_begin";
  static constexpr const char* UI_TRAIN_COMPLETE = "ui_train_complete";
  static constexpr const char* UI_CHANGESCENE = "ui_changescene";
  static constexpr const char* UI_WARN = "ui_warn";
  static constexpr const char* ITEM_GET = "item_get";
  // CITY_DAILY_ACTIVITY_REWARD, id 15, is likewise without a constant.
  static constexpr const char* ITEM_CLICK = "item_click";
  static constexpr const char* ITEM_USE = "item_use";
  // RECEIVE_NEW_MAIL, id 19, has none either.
  static constexpr const char* WORLD_ATTACK = "world_attack";
  static constexpr const char* WORLD_MARCH_GATHER = "world_march_gather";
  static constexpr const char* WORLD_MARCH = "world_march";
  static constexpr const char* WORLD_MARCH_RETURN = "world_march_return";
  static constexpr const char* WORLD_MARCH_SCOUT = "world_march_scout";
  static constexpr const char* WORLD_SPACE = "world_space";
  static constexpr const char* WORLD_WATER = "world_water";
  static constexpr const char* WORLD_MONSTER = "world_monster";
  static constexpr const char* WORLD_CITY = "world_city";
  static constexpr const char* WORLD_CAMP = "world_camp";
  static constexpr const char* WORLD_WONDER = "world_wonder";
  // The order differs from the enum: the city names follow all the world names here, although
  // CITY_CASTLE is 28 and WORLD_MARCH_SCOUT 72. A position in this list says nothing about an id.
  static constexpr const char* CITY_CASTLE = "city_castle";
  static constexpr const char* CITY_WALLS = "city_walls";
  static constexpr const char* CITY_WAREHOUSE = "city_warehouse";
  static constexpr const char* CITY_PRISON = "city_prison";
  static constexpr const char* CITY_LIONHOUSE = "city_lionhouse";
  static constexpr const char* CITY_EMBASSY = "city_embassy";
  static constexpr const char* CITY_BLACKSMITH = "city_blacksmith";
  static constexpr const char* CITY_FORTRESS = "city_fortress";
  static constexpr const char* CITY_STABLE = "city_stable";
  static constexpr const char* CITY_BARRACK = "city_barrack";
  static constexpr const char* CITY_BOWMAN = "city_bowman";
  static constexpr const char* CITY_CHARIOT = "city_chariot";
  static constexpr const char* CITY_HALL = "city_hall";
  static constexpr const char* CITY_RESEARCH = "city_research";
  static constexpr const char* CITY_WATCHTOWER = "city_watchtower";
  static constexpr const char* CITY_MARKET = "city_market";
  static constexpr const char* CITY_HOSPITAL = "city_hospital";
  static constexpr const char* CITY_TROOPS = "city_troops";
  static constexpr const char* CITY_FARM = "city_farm";
  static constexpr const char* CITY_WOOD = "city_wood";
  static constexpr const char* CITY_STONE = "city_stone";
  static constexpr const char* CITY_IRON = "city_iron";
  static constexpr const char* CITY_DRILL = "city_drill";
  static constexpr const char* CITY_MATERIALFACTORY = "city_materialfactory";
  static constexpr const char* CITY_ACTIVITYCENTER = "city_activitycenter";
  static constexpr const char* CITY_MONTHGIFT = "city_monthgift";
  static constexpr const char* CITY_WISH = "city_wish";
  static constexpr const char* CITY_TAVERN = "city_tavern";
  // One letter apart from city_farm, but a sound of its own: CITY_FAM is 57 and CITY_FARM 46.
  static constexpr const char* CITY_FAM = "city_fam";
  // Separate from city_farm as well, with the id 59.
  static constexpr const char* HARVEST_FARM = "harvest_farm";
  static constexpr const char* HARVEST_WOOD = "harvest_wood";
  static constexpr const char* HARVEST_STONE = "harvest_stone";
  static constexpr const char* HARVEST_IRON = "harvest_iron";
  static constexpr const char* HARVEST_HEAL = "harvest_heal";
  static constexpr const char* HARVEST_EQUIPMENT = "harvest_equipment";
  static constexpr const char* HARVEST_INFANTRY = "harvest_infantry";
  static constexpr const char* HARVEST_BOWMAN = "harvest_bowman";
  static constexpr const char* HARVEST_CAVALRYMAN = "harvest_cavalryman";
  static constexpr const char* HARVEST_CHARIOT = "harvest_chariot";
  static constexpr const char* HARVEST_WALLS = "harvest_walls";
};

}  // namespace KorvGame
