/*
 * Turns a text into another language over HTTP, trying two clients in turn. TranslateText hands
 * the text to Gt, whose request ends in TranslatorAnswer; that reads the reply with the client's
 * own ReadReply and passes on a result or an error. An empty result sends the same text to Mt,
 * whose answer reaches the caller as it is. Both clients take language codes from the dictionary
 * they inherit and pass MayAskTranslator before anything is sent.
 */
#include "model/social/TranslateMgr.h"

#include <re2/re2.h>

#include <nlohmann/json.hpp>

#include "net/NetUWRMgr.h"
#include "net/TrustedAddress.h"
#include "util/Debuger.h"
#include "util/Settings.h"

namespace KorvGame {
namespace {

// Works byte by byte on UTF-8, so one letter may become several escapes: "a b&é" gives
// "a+b%26%C3%A9". The bytes must be unsigned: a negative char is no valid argument for isalnum and
// would widen to eight hex digits.
std::string FormEscaped(const std::string& text) {
  std::string out;
  for (const unsigned char c : text) {
    const bool plain = c < 0x80 && (std::isalnum(c) || c == '-' || c == '_' || c == '.' || c == '*');
    out += plain ? std::string(1, char(c)) : c == ' ' ? "+" : Format("%{0:X2}", unsigned(c));
  }
  return out;
}

// False, and the response has run, when the host is not set or must not get players' texts.
bool MayAskTranslator(const std::string& host, const TranslateResponse& response) {
  // The response runs right here, before Translate returns, so a first service without a host
  // leads straight on to the second.
  if (!host.empty() && Net::IsTrustedAddress(host)) return true;
  const char* failure = host.empty() ? "no host" : "untrusted host";
  if (!host.empty()) Debuger::LogError("HttpSendRequest Exception=>{0}", failure);
  response("", failure);
  return false;
}

// A failure of the first service is an everyday matter, which the second one mends: hence only a warning.
NetUWRMgr::Callback TranslatorAnswer(const char* service, std::string (*read)(const std::string&),
                                     TranslateResponse response) {
  // Everything is captured by copy, since the answer comes when the caller's arguments may be
  // gone. Service is kept as a bare pointer and must therefore be a literal.
  return [=](const WebRequest& request) {
    if (request.Failed()) {
      // A failure without a text of its own is told by its status code, so the error is not empty.
      const std::string error = request.Error().empty() ? std::to_string(request.Code()) : request.Error();
      Debuger::LogWarning(Format("{0} Error=>{1}", service, error));
      return response("", error);
    }
    const std::string result = read(request.Text());
    Debuger::Log("{0}=>{1} bytes", service, result.size());
    // The result may still be empty here, with an empty error, when the reply held no translation.
    // Callers must test the result, not the error.
    response(result, "");
  };
}

}  // namespace

// Holds only the codes that both services share. Each client adds its own for Chinese, because
// these differ: zh-CN for one, zh-Hans for the other.
Translate::Translate()
    : LanguageDict{{"English", "en"}, {"German", "de"},  {"French", "fr"},     {"Turkish", "tr"}, {"Indonesian", "id"},
                   {"Spanish", "es"}, {"Italian", "it"}, {"Portuguese", "pt"}, {"Korean", "ko"},  {"Arabic", "ar"},
                   {"Polish", "pl"},  {"Czech", "cs"},   {"Russian", "ru"},    {"Persian", "fa"}, {"Japanese", "ja"}} {
  HOTFIX_CONSTRUCTED(this);
}

std::string Translate::GetLanguage(const std::string& name) const {
  HOTFIX(this, name);
  const auto found = LanguageDict.find(name);
  return found == LanguageDict.end() ? "" : found->second;
}

// ---- the first service ----

GoogleTranslator::GoogleTranslator() {
  LanguageDict.insert({{"Chinese", "zh-CN"}, {"TraditionChinese", "zh-TW"}, {"Auto", "auto"}});
  HOTFIX_CONSTRUCTED(this);
}

void GoogleTranslator::Translate(const std::string& sourceText, const std::string& sourceLanguage,
                                 const std::string& targetLanguage, const TranslateResponse& response) const {
  HOTFIX(this, sourceText, sourceLanguage, targetLanguage, response);
  // Matches both "Chinese" and "TraditionChinese". Only the target language decides the host, not
  // the source.
  const bool chinese = targetLanguage.find("Chinese") != std::string::npos;
  const std::string host = Settings::Text(chinese ? "Translate.ChineseHost" : "Translate.Host");
  if (!MayAskTranslator(host, response)) return;
  static const WebHeaders headers{
      {"Accept", "UTF-8"},
      {"Content-Type", "application/json; charset=UTF-8"},
      {"User-Agent",
       "Mozilla/5.0 (Windows NT 6.1) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/41.0.2228.0 Safari/537.36"}};
  // "Hi there" into French with no source gives sl=auto, tl=fr and q=Hi+there. Only the text is
  // escaped; the codes come from the dictionary.
  const std::string url = host + Format("/translate_a/single?client=gtx&sl={0}&tl={1}&dt=t&q={2}",
                                        GetLanguage(sourceLanguage.empty() ? "Auto" : sourceLanguage),
                                        GetLanguage(targetLanguage), FormEscaped(sourceText));
  NetUWRMgr::Instance()->Get(url, headers, TranslatorAnswer("GoogleTranslator", ReadReply, response));
}

// [[["first sentence", ...], ["second", ...]], ...]; what is no JSON is searched for such beginnings.
std::string GoogleTranslator::ReadReply(const std::string& body) {
  HOTFIX(body);
  std::string result;
  const auto root = nlohmann::json::parse(body, nullptr, /*allow_exceptions=*/false);
  // Joins the first string of each sentence: [[["Salut. ","Hi. "],["Ça va?","How are you?"]]]
  // gives "Salut. Ça va?". Entries of another shape are passed over.
  if (root.is_array() && !root.empty() && root[0].is_array())
    for (auto& sentence : root[0])
      if (sentence.is_array() && !sentence.empty() && sentence[0].is_string()) result += sentence[0].get<std::string>();
  if (!result.empty()) return result;

  // Latin1 makes the pattern work on single bytes, so UTF-8 comes out as it went in and malformed
  // bytes don't stop the search. Each match ends at the first quote followed by a comma.
  static const RE2 beginning(R"re(\["(.*?)",)re", RE2::Latin1);
  re2::StringPiece rest(body);
  for (std::string sentence; RE2::FindAndConsume(&rest, beginning, &sentence);) result += sentence;
  // On this path no JSON parser has undone the escapes, so these two are turned back by hand;
  // others stay as they are.
  RE2::GlobalReplace(&result, R"(\\u003c)", "<");
  RE2::GlobalReplace(&result, R"(\\u003e)", ">");
  return result;
}

// ---- the second ----

MicrosoftTranslate::MicrosoftTranslate() {
  LanguageDict.insert({{"Chinese", "zh-Hans"}, {"TraditionChinese", "zh-Hant"}});
  HOTFIX_CONSTRUCTED(this);
}

void MicrosoftTranslate::Translate(const std::string& sourceText, const std::string& sourceLanguage,
                                   const std::string& targetLanguage, const TranslateResponse& response) const {
  HOTFIX(this, sourceText, sourceLanguage, targetLanguage, response);
  const std::string host = Settings::Text("Translate.FallbackHost");
  if (!MayAskTranslator(host, response)) return;
  // This dictionary has no "Auto": the parameter is left out instead when the source is unknown.
  const std::string from = sourceLanguage.empty() ? "" : "&from=" + GetLanguage(sourceLanguage);
  auto body = nlohmann::json::array();
  // Indexing the empty array makes its first element, and the key makes that an object: [{"Text":
  // "..."}].
  body[0]["Text"] = sourceText;
  NetUWRMgr::Instance()->PostJson(
      host + "/translate?api-version=3.0" + from + "&to=" + GetLanguage(targetLanguage),
      body.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace),
      {{"Ocp-Apim-Subscription-Key", Settings::Text("TranslateKey")}, {"Content-Type", "application/json"}},
      TranslatorAnswer("MicrosoftTranslate", ReadReply, response));
}

// [{"translations": [{"text": "..."}]}], or {"error": ...}.
std::string MicrosoftTranslate::ReadReply(const std::string& body) {
  HOTFIX(body);
  const auto root = nlohmann::json::parse(body, nullptr, /*allow_exceptions=*/false);
  if (root.is_object() && root.contains("error")) Debuger::LogError(root["error"].dump());
  const nlohmann::json::json_pointer text("/0/translations/0/text");
  // The path is checked before it is read, because reading a missing key of a constant value is
  // undefined. An error object thus ends as an empty result.
  return root.is_array() && root.contains(text) && root[text].is_string() ? root[text].get<std::string>() : "";
}

// ---- one after the other ----

bool TranslateMgr::HasHosts() {
  // One host is enough, even if only that for Chinese is set. Whether its address is allowed shows
  // only when a text is sent.
  HOTFIX();
  for (const char* name : {"Translate.Host", "Translate.ChineseHost", "Translate.FallbackHost"})
    if (!Settings::Text(name).empty()) return true;
  return false;
}

void TranslateMgr::TranslateText(const std::string& text, const std::string& targetLanguage,
                                 TranslateResponse callback) {
  HOTFIX(this, text, targetLanguage, callback);
  TranslateText(text, "", targetLanguage, std::move(callback));
}

void TranslateMgr::TranslateText(const std::string& text, const std::string& sourceLanguage,
                                 const std::string& targetLanguage, TranslateResponse callback) {
  HOTFIX(this, text, sourceLanguage, targetLanguage, callback);
  // The texts and languages are copied into the lambda, because the parameters are references and
  // the second request may start long after this call. The first service's error is dropped here;
  // the caller hears only that of the second.
  Gt.Translate(text, sourceLanguage, targetLanguage,
               {this, [=, this](const std::string& result, const std::string& error) {
                  if (!result.empty()) return callback(result, error);
                  Mt.Translate(text, sourceLanguage, targetLanguage, callback);
                }});
}

}  // namespace KorvGame
