#include "shell/Features.h"
#include "device/Device.h"
#include "shell/Settings.h"

namespace shell {

void Features::apply(const WebserviceInfo& configuration, const Json& answer) {
    base::Time period = TimerFetchBroadCastMessage;
    *this = {};
    // The text "0" counts as set here.
    auto flag = [&](const char* key) {
        const Json& value = base::member(answer, key);
        return value.is_string() ? !value.get_ref<const std::string&>().empty() : base::flag(value);
    };
    isOpenNapGold = configuration.flag("IsOpenNapGold");
    isOpenNapGoldInWeb = flag("IsOpenNapGoldWeb");
    isOpenExchange = flag("IsOpenExchange");
    isCloseNapGoldWeb = !flag("IsOnOrOffNapGoldWeb");
    isCloseDoiThuongWeb = !flag("IsOnOrOffDoiThuongWeb");
    isCloseNapGold = configuration.getIsCloseNapGold(Settings::VERSION);
    isOpenHopThuBangHoi = configuration.flag("IsOpenHopThuBangHoi");
    isActiveScrollListGame = configuration.flag("IsActiveScrollListGame");
    isActiveGiftAds = configuration.flag("IsActiveGiftAds");
    isShowPopUpEvent = configuration.flag("IsShowPopUpEvents");
    IsActiveRegCapcha = configuration.flag("IsActiveRegCapcha");
    if (auto link = base::text(answer, "WebLinkKey"); !link.empty()) linkDoiThuongWeb = link;
    tyGiaText = base::text(answer, "TyGiaText");
    tyGiaAppStoreText = base::text(answer, "TyGiaAppStoreText");
    messageRepeat = base::integer(answer, "MessageRepeat");
    int wanted = base::integer(answer, "TimerFetchBroadCastMessage");
    TimerFetchBroadCastMessage = wanted > 0 ? std::chrono::milliseconds(wanted) : period;
    const Json& others = configuration.get("ArrayGame");
    if (others.is_array()) ArrayGameKhac = others;
    if (isCloseNapGold) closeExchange();
    // Only some countries have what costs money, and nobody has checked yet where this player is.
    if (configuration.flag("IsActiveCheckLocation")) {
        closeExchange();
        isCloseNapGold = true;
        isOpenNapGold = isOpenHopThuBangHoi = false;
    }
}

bool Features::IsCloseNapGoldForAndroid() const {
    return isCloseNapGold && device::kind().system == device::Kind::android;
}

void Features::closeExchange() {
    isOpenExchange = false;
    isCloseNapGoldWeb = isCloseDoiThuongWeb = true;
    ArrayGameKhac = Json::array();
}

} // namespace shell
