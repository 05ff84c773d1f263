// The alliance's notice in full, and below it the log of what has happened.

#include <unicode/smpdtfmt.h>

#include "alliance/UnionWindow.h"
#include "config/TableDataMgr.h"
#include "model/alliance/UnionDataMgr.h"
#include "model/alliance/UnionProxy.h"
#include "ui/LoopTool.h"
#include "util/DataUtil.h"
#include "util/StrUtil.h"
#include "util/TimeDataMgr.h"
#include "widgets/Nodes.h"

namespace KorvGame {

class UnionAnnouncementItem : public LoopItem {
 public:
  // Rows count from 1 and the stored notices from 0, hence the index less one.
  void InitView(int index) override {
    HOTFIX(this, index);
    // In the order of the notice types from Left to War. The type less Left is the index, so the
    // two orders have to change together.
    constexpr const char* kSigns[] = {"TY_TuiChu", "TY_JiaRu", "TY_LianMengduizhan", "TY_LianMengWar"};
    const auto notice = UnionDataMgr::Instance()->GetUnionNoticePack(index - 1);
    if (!notice) return;
    const int type = notice->type();
    // Keeps a type from outside the range away from the table and from the array of signs.
    const bool isKnown = type >= UnionNoticeType::Left && type <= UnionNoticeType::War;
    const auto row = isKnown ? TableDataMgr::GetTable<UnionAoonuncementTable>()->GetData(type) : nullptr;
    Trans()["timeLbl"].SetText(msgTime(notice->time()));
    Trans()["timeLbl/signBgSpr"].SetActiveSelf(row != nullptr);
    // Cleared before the early return, so that a reused row does not keep the message of another
    // notice. An unknown type then shows its time alone.
    Trans()["msgLbl"].SetText("");
    if (!row) return;
    // A notice may carry fewer texts than its sentence asks for; the missing ones become empty.
    const auto text = [&](int i) { return i < notice->strs_size() ? EscapeMarkup(notice->strs(i)) : ""; };
    Trans()["timeLbl/signBgSpr"].SetSpriteName(kSigns[type - UnionNoticeType::Left]);
    // The brackets belong to the fourth text and vanish with it: "Oaks" gives "(Oaks)", nothing
    // gives nothing.
    const std::string enemies = text(3).empty() ? "" : Format("({0})", text(3));
    Trans()["msgLbl"].SetText(type == UnionNoticeType::Battle
                                  ? StrUtil::FormatSafe(UIUtil::XLAT(row->key()), text(0), text(1), enemies)
                                  : StrUtil::FormatSafe(UIUtil::XLAT(row->key()), text(0)));
  }
  // As long ago by the device's clock as it is by the server's.
  static std::string msgTime(int time) {
    HOTFIX(time);
    return InLanguage(DateTime::FromUnixLocal(DataUtil::ConvertDateTime(DateTime::Now()) -
                                              (TimeDataMgr::Instance()->ServerTime() - int64_t(time))));
  }

 private:
  // ICU picks the order of date and time for the language. The added tag asks for the Gregorian
  // calendar and Latin digits, even where the locale prefers others.
  static std::string InLanguage(DateTime time) {
    HOTFIX(time);
    UErrorCode error = U_ZERO_ERROR;
    const auto locale = icu::Locale::forLanguageTag(LanguageTag::CurrCultureInfo() + "-u-ca-gregory-nu-latn", error);
    const std::unique_ptr<icu::DateFormat> form(icu::DateFormat::createInstanceForSkeleton("yMdjms", locale, error));
    // ICU gives no format when the locale or the skeleton fails; the plain form is used then.
    if (!form) return time.Text();
    form->setTimeZone(*icu::TimeZone::getGMT());  // it is a wall's reading already
    icu::UnicodeString written;
    // ICU counts milliseconds from 1970, and 10,000 ticks make one, so 10,000,000 ticks after 1970
    // become 1000.
    form->format(UDate((time.Ticks - DateTime::kTicks1970) / 10'000), written);
    std::string text;
    written.findAndReplace(u"\u202F", u"\u00A0").toUTF8String(text);  // few fonts have the narrow blank
    return LocalizationMgr::IsArabicLanguage() ? ShapeRightToLeft(text) : text;
  }
};
KORV_COMPONENT(UnionAnnouncementItem)

class UnionAnnouncementWnd : public UnionFullScreen {
 public:
  void OnInit() override {
    HOTFIX(this);
    InitTitleBar("bgTex/Top", "Announcement");
    Trans()["bgTex/announcementSpr/translateBtn"].SetOnClick({this, &UnionAnnouncementWnd::Translate});
    UpdateView(UnionDataMgr::Instance()->Info());
  }
  void UpdateView(const UnionInfo& info) {
    HOTFIX(this, info);
    _notice.Show(Trans()["bgTex/announcementSpr/announceItem/Scroll View/msgLbl"], info.announce());
    for (const char* part : {"announceItem/bgSpr", "translateBtn"})
      Trans()["bgTex/announcementSpr"][part].SetActiveSelf(!info.announce().empty());
    // Measures the label, so it has to follow Show, which sets the text.
    FitNotice();
    const UITransform &area = Trans()["bgTex/announcementSpr"], &log = area["scrollView"];
    // The clip is set in the log's own coordinates, so its offset is undone. With the log at y
    // -150 in an area 600 high, the clip is centred at 150 and is 600 high; its width stays.
    if (Panel* view = info.announce().empty() ? log.panel() : nullptr)  // the log has the place for itself
      view->SetClip({0, -log.transform()->LocalPosition().y}, {view->ClipSize().x, float(area.widget()->Height())});
  }
  void Refresh(int count) {
    HOTFIX(this, count);
    if (LoopTool* list = Trans()["bgTex/announcementSpr/scrollView/loopTool"].loopTool()) list->Init(count);
  }

 private:
  void Translate() {
    HOTFIX(this);
    // The translation may be longer or shorter than the original, so the plate is fitted again
    // after each switch, also when the answer comes later.
    _notice.Switch({this, &UnionAnnouncementWnd::FitNotice});
  }
  // The plate is as high as the text, up to what the view can show.
  void FitNotice() {
    HOTFIX(this);
    constexpr int kMargin = 32;
    const UITransform& item = Trans()["bgTex/announcementSpr/announceItem"];
    const Label* text = item["Scroll View/msgLbl"].label();
    // In an item 300 high, a text of 100 gives a plate of 132, while one of 290 stops at 300
    // instead of 322.
    if (Widget* plate = item["bgSpr"].widget(); plate && text)
      plate->SetSize(plate->Width(), std::min(text->Height() + kMargin, item.widget()->Height()));
    Nodes::ScrollToStart(item["Scroll View"]);
  }

  UnionTranslation _notice;
};
KORV_COMPONENT(UnionAnnouncementWnd)

class UnionAnnouncementMediator : public WindowMediator<UnionAnnouncementMediator, UnionAnnouncementWnd> {
 public:
  UnionAnnouncementMediator() {
    On(UnionNotifyPublic::SHOW_UNION_ANNOUNCEMENT_WND, &UnionAnnouncementMediator::ShowUnionAnnouncementWnd);
    On(UnionNotifyPublic::UNION_ANNOUNCEMENT_RESP, &UnionAnnouncementMediator::dataResp);
  }

 private:
  // Only asks for the log; the window opens in dataResp.
  void ShowUnionAnnouncementWnd() {
    HOTFIX(this);
    UnionProxy::Instance()->SendHistoryAnnounceReq();
  }
  void dataResp(const UnionNoticeList& notices) {
    HOTFIX(this, notices);
    OpenOnce(GameDefine::UIPathDefine::UnionAnnouncementPanel, UIMgr::Layer::UI);
    if (!View()) return;
    // Stored before Refresh, because the rows take their notices from the data manager and Refresh
    // passes only their number.
    UnionDataMgr::Instance()->SetUnionAnnouncePack(notices);
    View()->Refresh(int(notices.size()));
  }
};
KORV_MEDIATOR(UnionAnnouncementMediator)

}  // namespace KorvGame
