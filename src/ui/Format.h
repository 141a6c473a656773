#pragma once
#include <ctime>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Texts as the program shows and sends them.
namespace ui {

struct Format {
    // "," between groups of three signs: 7654321 is 7,654,321.
    static std::string Coin(std::string_view digits);
    // The same for an amount as the club writes it: "10000" is 10,000, and "10.000" or "0.99" stays.
    static std::string amount(const std::string& text);
    // The full amount, without a fraction's noise; "0" for what is no number.
    static std::string MobileCoinFormat(double amount);
    // The digits of a shown amount.
    static std::string removeDot(std::string_view amount);
};

struct StringFormat {
    // Chat texts travel with "<", ">", ";" and quotes written otherwise.
    static std::string ConvertTags(std::string_view text);
    // Whatever looks like a web address becomes "xxx".
    static std::string removeLinkInString(const std::string& text);
    static std::string B2S(bool value) { return value ? "1" : "0"; }
};

// A caption in the program's language, with values in place of {0}, {1} …
std::string captioned(const std::string& key, const std::vector<std::string>& values = {});

struct StringUtils {
    // Puts the values in place of {0}, {1} …, as they are.
    static std::string formatString(std::string_view pattern, const std::vector<std::string>& values);
    // Whether any letter lies beyond Latin-1's signs: accounts and passwords can't hold such.
    static bool checkUnicode(std::string_view text);
    // The bytes in decimal, as the web API takes texts with any signs in them.
    static std::string encodeToByteString(std::string_view text);
    // The same for a picture's bytes; there a comma follows each.
    static std::string getByteStringFromByteArray(std::span<const unsigned char> bytes);
    static std::string trimName(std::string_view name, int longest = 12);
    static std::string formatDate(std::string_view text); // 2024-03-05 is 2024/03/05
    // In English, by a pattern of letters: "ddMMyyyy", "EEE, d MMM yyyy h:mm a".
    static std::string formatDateTimeStandard(const std::tm& date,
                                              std::string_view pattern = "yyyy-MM-dd hh:mm:ssa");
    // What another person wrote, to stand in a notice: it changes neither its markup nor its words.
    static std::string plainText(std::string_view text);
};

} // namespace ui
