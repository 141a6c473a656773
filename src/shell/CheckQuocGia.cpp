#include "shell/CheckQuocGia.h"
#include "base/Json.h"
#include "base/Text.h"
#include "device/Device.h"
#include "device/mobile/Mobile.h"

namespace shell {

namespace {
constexpr auto vietnam = "vn";
} // namespace

// A device without a card counts as one with a card from there.
CheckQuocGia::CheckQuocGia(const std::string& url, base::Call<bool> callBack, bool isCheckAnd)
    : url(url), callBack(std::move(callBack)), isCheckAnd(isCheckAnd),
      isSimVietNam(!device::kind().isPhone() || device::mobile().simCountry() == vietnam) {
    load();
}

void CheckQuocGia::load() {
    if (loaded || page) return;
    page = device::Http::current().send({.address = url}, {this, &CheckQuocGia::onPage});
}

void CheckQuocGia::onPage(const device::HttpAnswer& answer) {
    page.reset();
    if (!answer.isGood()) return; // it is asked for again with the next configuration
    loaded = true;
    auto country = base::text(base::parseJson(answer.body).value_or(base::Json()), "country");
    if (country.empty()) return;
    isQuocGiaVietNam = base::lower(country) == vietnam;
    callBack(isShow());
}

bool CheckQuocGia::isShow() const {
    return isCheckAnd ? isSimVietNam && isQuocGiaVietNam : isSimVietNam || isQuocGiaVietNam;
}

} // namespace shell
