/*
 * Checks how single values are written by a format and how texts with numbered places are filled,
 * including what becomes of formats and places that make no sense.
 */
#include "engine/format.hpp"

#include <gtest/gtest.h>

using namespace engine;

namespace letters {
enum class Letter { A, B };
// B has no name, so Format must fall back to its number, 1.
std::string_view EnumName(Letter letter) { return letter == Letter::A ? "A" : ""; }
}  // namespace letters

// Halves round up in decimal: 1.005 gives 1.01 although the double lies just below it. A comma at
// the end divides by a thousand, so 1234567 becomes 1,235. Sections parted by semicolons stand for
// positive, negative and zero, and the negative one brings its own sign. An unknown form such as
// Q7 leaves the number plain.
TEST(Format, WritesNumbersInEveryWay) {
  struct {
    std::string how;
    FormatArg value;
    std::string text;
  } cases[] = {{"#,##0", 1234567, "1,234,567"},
               {"#,##0", -5, "-5"},
               {"#,##0", 0, "0"},
               {"#,##0", INT64_MIN, "-9,223,372,036,854,775,808"},
               {"#,##0", UINT64_MAX, "18,446,744,073,709,551,615"},
               {"#,##0", 999.5, "1,000"},
               {"#,#0.###", 1234.5, "1,234.5"},
               {"#,#0.###", 5.0, "5"},
               {"0.##", 12.5, "12.5"},
               {"0.##", 1.005, "1.01"},
               {"0.##", 0.004, "0"},
               {"0.##", -0.004, "0"},
               {"0.##", 100, "100"},
               {"0.#", 0.96, "1"},
               {"00", 7, "07"},
               {"00", 123, "123"},
               {"#.#", 0, ""},
               {".00", 12.5, "12.50"},
               {"0.00%", 0.1234, "12.34%"},
               {"#,##0,", 1234567, "1,235"},
               {"+#;-#;none", 0, "none"},
               {"+#;-#;none", 4, "+4"},
               {"+#;(#)", -4, "(4)"},
               {"0'00'", 3, "300"},
               {"000-0000", 1234567, "123-4567"},
               {"N0", 1234567, "1,234,567"},
               {"N2", 45.5f, "45.50"},
               {"N2", 1234.565, "1,234.57"},
               {"N2", 0, "0.00"},
               {"F1", 100, "100.0"},
               {"F1", 1.2345f, "1.2"},
               {"F2", 99.999, "100.00"},
               {"F0", 0.5, "1"},
               {"D2", 7, "07"},
               {"D2", -123, "-123"},
               {"", 0.1f, "0.1"},
               {"", 1e15, "1E+15"},
               {"", 123456.0, "123456"},
               {"", 0.00001234, "1.234E-05"},
               {"", 0.5, "0.5"},
               {"Q7", 3, "3"}};
  for (auto& c : cases) EXPECT_EQ(FormatValue(c.value, c.how), c.text) << c.how;
}

TEST(Format, FillsPlacesAndLeavesWrongOnesAlone) {
  using letters::Letter;
  EXPECT_EQ(Format("{1}: {0:#,##0}/{2:0.##}%", 1200, "Gold", 2.5f), "Gold: 1,200/2.5%");
  EXPECT_EQ(Format("{0}{1}{2}{3}", Letter::A, Letter::B, true, Text()), "A1True");
  // The width counts characters: é is two bytes in UTF-8 but gets three spaces, before it for 4
  // and after it for -4.
  EXPECT_EQ(Format("[{0,4}|{0,-4}|{1:yyyy.MM.dd}]", "é", DateTime::Of(2024, 2, 3)), "[   é|é   |2024.02.03]");
  EXPECT_EQ(Format("{{0}} {0}", 1), "{0} 1");
  // Only place 0 has a value, and D2 suits whole numbers, not 1.5. Such a place stays in the text
  // as written.
  for (auto text :
       {"{1}", "{x}", "{0:Q}", "{0", "}", "{", "{}", "{-1}", "{99999999999999999999}", "{0,99999}", "{0:D2}"})
    EXPECT_EQ(Format(text, 1.5), text);
  EXPECT_EQ(Format("a { {0} }", 1), "a { 1 }");
}
