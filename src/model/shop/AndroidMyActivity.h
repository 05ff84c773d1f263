#pragma once
// The game's side of the phone's host activity: the channel it was installed from, and what only the host can do. The
// host calls back by the names of these operations.

#include <string>

#include "core/ChannelType.h"
#include "engine/SceneObject.h"

namespace KorvGame {

struct PayInfoData;

class AndroidMyActivity : public Component {
 public:
  static ChannelType Channel();  // Google until the host has said another
  static void AskChannel();      // and the country, where the way to pay depends on it
  static void BeginLoginInstagram();
  static void StartPayToSdk(const PayInfoData& payInfo);
  static void CafebazaarConsumeOrder(const std::string& orderId);
  static void StartQueryFinishedOrder();
  static void SetClipboard(const std::string& text, const std::string& toast);  // the host shows the toast
  static std::string GetClipboard();

  void Created() override;
  void Init();
  void NativeCallBack(const std::string& text);
  void NativePayCallBack(const std::string& text);
  void LoginResultReturn(const std::string& text);  // "1;user id", or "0;what went wrong"

 private:
  void OnCall(const std::string& method, const std::string& text);
};

}  // namespace KorvGame
