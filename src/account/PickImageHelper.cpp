#include "account/PickImageHelper.h"
#include "base/Loop.h"
#include "device/Device.h"
#include "device/Files.h"
#include "device/mobile/Mobile.h"
#include "stage/Clip.h"
#include "stage/Photo.h"
#include <ctime>

namespace account {

using device::PicturePicker;
using stage::Clip;
namespace photo = stage::photo;
using stage::Pixels;

namespace {

constexpr float smallWidth = 145, smallHeight = 140;

// "255,216," of two bytes.
std::string numbersOf(const std::string& bytes) {
    std::string text;
    text.reserve(bytes.size() * 4);
    for (char each : bytes) {
        text += std::to_string(static_cast<unsigned char>(each));
        text += ',';
    }
    return text;
}

// A_DAYMONTHYEARHOURMINUTEMILLISECOND_.jpg, with the month counted from 0.
std::string newName() {
    auto now = std::chrono::system_clock::now();
    std::time_t seconds = std::chrono::system_clock::to_time_t(now);
    std::tm day = *std::localtime(&seconds);
    auto milliseconds = std::chrono::duration_cast<std::chrono::milliseconds>(now.time_since_epoch()).count();
    std::string name = "A_";
    for (int part : {day.tm_mday, day.tm_mon, day.tm_year + 1900, day.tm_hour, day.tm_min,
                     static_cast<int>(milliseconds % 1000)})
        name += std::to_string(part);
    return name + "_.jpg";
}

} // namespace

std::string shrunk(const std::string& file, int maxFileSize) {
    bool isPicture = file.starts_with("\xFF\xD8\xFF") || file.starts_with("\x89PNG");
    Pixels pixels = isPicture ? photo::upright(photo::decode(file), file) : Pixels();
    if (pixels.isEmpty()) return "";
    auto fits = [&](const std::string& bytes) {
        return bytes.size() < static_cast<std::size_t>(maxFileSize);
    };
    std::string whole = photo::jpeg(pixels, 100);
    if (fits(whole)) return whole;
    float scale = std::max(smallWidth / static_cast<float>(pixels.width),
                           smallHeight / static_cast<float>(pixels.height));
    Pixels small = photo::scaled(pixels, static_cast<int>(static_cast<float>(pixels.width) * scale),
                                 static_cast<int>(static_cast<float>(pixels.height) * scale));
    for (int quality : {100, 70}) {
        if (std::string bytes = photo::jpeg(small, quality); fits(bytes)) return bytes;
    }
    return "";
}

void PickImageHelper::showCamera() { host.say(Clip::caption("no-camera")); }

void PickImageHelper::browseCamera(base::Call<const Picture&> done, int limit) {
    callBack = std::move(done);
    maxFileSize = limit;
    auto& pictures = *device::mobile().pictures;
    if (!pictures.isSupported()) return host.say(Clip::caption("no-pictures"));
    auto permission = pictures.permission();
    if (permission == PicturePicker::granted) return choose();
    // There a player who has refused once is not asked again by the system.
    if (permission == PicturePicker::denied && device::kind().system == device::Kind::ios)
        return pictures.openSettings();
    pictures.askPermission({this, [this](PicturePicker::Permission answer) {
                                answer == PicturePicker::granted ? choose()
                                                                 : host.say(Clip::caption("need-permission"));
                            }});
}

void PickImageHelper::choose() {
    device::mobile().pictures->choose(Clip::caption("choose-picture"), {this, &PickImageHelper::read});
}

// A phone's photo has many millions of pixels: another thread reads it and makes it small.
void PickImageHelper::read(const std::string& path) {
    auto result = std::make_shared<std::string>();
    base::Loop::current().work(
        [result, path, limit = maxFileSize] {
            if (auto file = device::readFile(path, photo::largestFile))
                *result = numbersOf(shrunk(*file, limit));
        },
        {this, [this, result, wanted = callBack] {
             if (result->empty()) return host.say(Clip::caption("wrong-picture"));
             wanted({std::move(*result), newName()});
         }});
}

} // namespace account
