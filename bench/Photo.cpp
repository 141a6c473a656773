#include "stage/Photo.h"
#include "Bench.h"
#include "app/tests/Start.h"
#include "club/Phone.h"
#include <fstream>

namespace {

// Somebody who chooses a photo of 12 megapixels for his picture.
class Photo : public StartTest {
public:
    Photo() {
        phone.app->isPresent = false;
        portal.promotes = false;
        storeSignIn("matkhau");
        startAtPortal();
        until([this] { return shows("menuGame") && !root->account().loginToken().empty(); });
        root->showMyProfile();
        advance(6s);
        stage::Pixels picture(4000, 3000);
        for (std::size_t i = 0; i < picture.data.size(); ++i)
            picture.data[i] = static_cast<std::uint8_t>(i % 4 == 3 ? 255 : (i / 64 * 2654435761u) >> 24);
        phone.pictures->chosen = home + "/photo.jpg";
        std::ofstream(phone.pictures->chosen) << stage::photo::jpeg(picture, 90);
    }
    void TestBody() override {}

    // Seconds that the slowest frame takes until the club has the picture.
    double worstFrame() {
        press("compoMyProfile/avatarPanel");
        double worst = 0;
        while (root->account().loginInfo->avatarPath.empty()) {
            double start = bench::processorTime();
            base::Loop::current().until([] { return true; });
            advance(1ms);
            worst = std::max(worst, bench::processorTime() - start);
        }
        return worst;
    }

private:
    club::Phone phone;
};

// 16 milliseconds, at the best of three times. To write out what goes to the club takes 1 to 4 of them;
// whoever waits for his picture notices when a frame is left out.
bench::Measure frame("photo-worst-frame", bench::atMost, 1.6, [] {
    double best = Photo().worstFrame();
    for (int i = 0; i < 2; ++i) best = std::min(best, Photo().worstFrame());
    return bench::inLaps(best);
});

} // namespace
