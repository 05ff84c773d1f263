#pragma once
// Two translation services on the web: the second is asked when the first yields nothing. Their hosts are the settings
// Translate.Host, Translate.ChineseHost and Translate.FallbackHost; the second one's key is KORV_TRANSLATE_KEY in the
// environment. What players write is private: it goes only to trusted addresses, and into no log.

#include <map>
#include <string>

#include "util/Singleton.h"

namespace KorvGame {

// Runs once, with an empty result when there is none.
using TranslateResponse = Delegate<void(const std::string& result, const std::string& error)>;

// What both services' clients know: the codes of languages, by the names of LanguageType.
class Translate {
 public:
  Translate();
  std::string GetLanguage(const std::string& name) const;  // empty for an unknown one

 protected:
  std::map<std::string, std::string> LanguageDict;
};

class GoogleTranslator : public Translate {
 public:
  GoogleTranslator();
  void Translate(const std::string& sourceText, const std::string& sourceLanguage, const std::string& targetLanguage,
                 const TranslateResponse& response) const;
  static std::string ReadReply(const std::string& body);
};

class MicrosoftTranslate : public Translate {
 public:
  MicrosoftTranslate();
  void Translate(const std::string& sourceText, const std::string& sourceLanguage, const std::string& targetLanguage,
                 const TranslateResponse& response) const;
  static std::string ReadReply(const std::string& body);
};

class TranslateMgr : public Singleton<TranslateMgr> {
 public:
  static bool HasHosts();
  void TranslateText(const std::string& text, const std::string& targetLanguage, TranslateResponse callback);
  // Without a source language the services find it out.
  void TranslateText(const std::string& text, const std::string& sourceLanguage, const std::string& targetLanguage,
                     TranslateResponse callback);

 private:
  GoogleTranslator Gt;
  MicrosoftTranslate Mt;
};

}  // namespace KorvGame
