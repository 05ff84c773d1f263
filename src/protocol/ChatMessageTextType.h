#pragma once
// How a chat message is to be read (ChatPack.type). The server may know others.

namespace KorvGame::ChatMessageTextType {

enum Type : int {
  NoticeText = 99,
  NoticeKeyText = 100,  // a language key, filled with notice_info.param
  Text = 101,
  KeyText = 102,     // format.content, filled with format.paras
  AllyWar = 103,     // the same with the first of two
  ShareEquip = 104,  // paras: the piece's row, and a number
  AllyGreet = 105,   // a language key
  SharePos = 110,
  ShareMail = 111,     // a Mail in Base64
  ShareNewPos = 112,   // "x:y,word"
  GroupMonster = 113,  // a language key; paras: the monster's row, who began the hunt, and which
  AllyMsg = 114,       // a letter to all members
  Aidresource = 115,   // paras: kind, row, amount, item, who asks
  WorldShareFightReport = 116,
  Battle_Damage = 117,  // a language key; paras: who needs help
};

constexpr bool IsNotice(int type) {
  return type == NoticeText || type == NoticeKeyText;
}
constexpr bool IsTyped(int type) {
  return type == Text || type == AllyMsg;
}
constexpr bool IsReport(int type) {
  return type == ShareMail || type == WorldShareFightReport;
}

}  // namespace KorvGame::ChatMessageTextType
