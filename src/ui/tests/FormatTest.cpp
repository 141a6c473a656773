#include "ui/Format.h"
#include "kit/Kit.h"

using namespace ui;

TEST(FormatTest, WritesAmountsWithCommas) {
    for (auto& [digits, wanted] : std::vector<std::pair<const char*, const char*>>{{"7654321", "7,654,321"},
                                                                                   {"999", "999"},
                                                                                   {"-999", "-999"},
                                                                                   {"-1000", "-1,000"},
                                                                                   {"-100000", "-100,000"},
                                                                                   {"", ""}}) {
        EXPECT_EQ(Format::Coin(digits), wanted);
    }
    for (auto& [written, wanted] : {std::pair{"10000", "10,000"}, {"10.000", "10.000"}, {"0.99", "0.99"}})
        EXPECT_EQ(Format::amount(written), wanted);
    EXPECT_EQ(Format::MobileCoinFormat(std::nan("")), "0");
    EXPECT_EQ(Format::MobileCoinFormat(1e9 + 0.5), "1,000,000,000");
    EXPECT_EQ(Format::removeDot("7.654,321"), "7654321");
}

TEST(FormatTest, PutsValuesInAsTheyAre) {
    EXPECT_EQ(StringUtils::formatString("{0} và {1}, {0}{2}", {"$& {1}", "b"}), "$& {1} và b, $& {1}{2}");
    EXPECT_EQ(StringUtils::formatString("{x} {", {"a"}), "{x} {");
}

TEST(FormatTest, CleansAndEncodesTexts) {
    EXPECT_EQ(StringFormat::ConvertTags("<b>;\"a"), "&lt_b&gt_:,''a");
    for (auto& [text, wanted] :
         std::vector<std::pair<const char*, const char*>>{{"see abc.com now", "see xxx now"},
                                                          {"hello.world", "xxxd"},
                                                          {"3.5 coins", "3.5 coins"},
                                                          {"A.COM", "A.COM"},
                                                          {"http://www.a.com.vn/x/y.php:80 b", "xxx b"}}) {
        EXPECT_EQ(StringFormat::removeLinkInString(text), wanted);
    }
    EXPECT_EQ(StringUtils::encodeToByteString("aé"), "97,195,169");
    EXPECT_EQ(StringUtils::getByteStringFromByteArray(std::array<unsigned char, 3>{1, 2, 255}), "1,2,255,");
    EXPECT_FALSE(StringUtils::checkUnicode("a\u00BF"));
    EXPECT_TRUE(StringUtils::checkUnicode("À"));
    EXPECT_TRUE(StringUtils::checkUnicode("ế"));
    EXPECT_EQ(StringUtils::trimName("Nguyễn Văn An"), "Nguyễn Văn A...");
    EXPECT_EQ(StringUtils::trimName("Nguyễn Văn A"), "Nguyễn Văn A");
    EXPECT_EQ(StringUtils::plainText("Goldie <5G"), "&#71;oldie &#60;5&#71;");
}

TEST(FormatTest, WritesDatesByAPattern) {
    std::tm midnight{
        .tm_sec = 9, .tm_min = 5, .tm_hour = 0, .tm_mday = 5, .tm_mon = 2, .tm_year = 124, .tm_wday = 2},
        evening{.tm_hour = 23, .tm_mday = 31, .tm_mon = 11, .tm_year = 99, .tm_wday = 5};
    EXPECT_EQ(StringUtils::formatDateTimeStandard(midnight), "2024-03-05 12:05:09AM");
    for (auto& [pattern, wanted] :
         std::vector<std::pair<const char*, const char*>>{{"ddMMyyyy", "31121999"},
                                                          {"EEE, d MMM yy h:mm a", "Fri, 31 Dec 99 11:00 PM"},
                                                          {"EEEE/MMMM H", "Friday/December 23"},
                                                          {"", ""}}) {
        EXPECT_EQ(StringUtils::formatDateTimeStandard(evening, pattern), wanted);
    }
}
