/*
 * Does base-ten arithmetic on whole numbers: a value is `units` divided by ten to the power of
 * `scale`, so 4.90 is 490 with scale 2. Sums and comparisons first bring both operands to one
 * scale, while products and quotients work out a scale of their own. Sums, products and quotients
 * then pass through Checked, which brings them back to 96 bits and 28 places or throws. A double
 * comes in by way of its decimal text and Parse.
 */
#include "engine/basics/decimal.h"

#include <charconv>
#include <cmath>
#include <cstdlib>
#include <stdexcept>

#include "engine/basics/numbers.h"

namespace Engine {

namespace {

__extension__ using Int128 = __int128;
// Units below 2^96 leave room in 128 bits to add two of them or multiply one by ten without
// overflow.
constexpr Int128 Limit = Int128{1} << 96;
constexpr int MaxScale = 28;

bool Fits(Int128 units) {
    return -Limit < units && units < Limit;
}

// The quotient of `dividend` ÷ `divisor`, ties to even.
Int128 DivideHalfEven(Int128 dividend, Int128 divisor) {
    const Int128 quotient = dividend / divisor;
    const Int128 rest = dividend % divisor;
    const Int128 twice = 2 * (rest < 0 ? -rest : rest), whole = divisor < 0 ? -divisor : divisor;
    const bool away = twice > whole || (twice == whole && quotient % 2 != 0);
    // The sign comes from the operands because a quotient of 0 has none: -7 ÷ 10 gives 0, rest -7,
    // and has to become -1.
    const int direction = (dividend < 0) == (divisor < 0) ? 1 : -1;
    return away ? quotient + direction : quotient;
}

}  // namespace

Decimal Decimal::Checked(Units units, int scale) {
    // At scale 0 there are no places left to give up, so a number that is still too large throws.
    for (; scale > MaxScale || (!Fits(units) && scale > 0); --scale) units = DivideHalfEven(units, 10);
    if (!Fits(units)) throw std::overflow_error("decimal too large");
    return Decimal(units, scale);
}

Decimal::Decimal(double value) {
    // Put as a negation so that NaN, which is not less than anything, is refused too.
    if (!(std::abs(value) < 7.9e28)) throw std::overflow_error("decimal too large");
    char text[64];
    const auto end = std::to_chars(text, std::end(text), value, std::chars_format::scientific, 14).ptr;
    const std::string_view number(text, end - text);
    const auto e = number.find('e');
    *this = Parse(number.substr(0, e)).value();
    // 1500 is written 1.50000000000000e+03 and parsed with scale 14. Less the exponent that is 11,
    // and dropping zeros ends at 1500 with scale 0.
    scale -= ParseInt(number.substr(e + 1)).value();
    for (; scale < 0; ++scale) units *= 10;
    while (scale > 0 && units % 10 == 0) units /= 10, --scale;
    *this = Checked(units, scale);
}

std::optional<Decimal> Decimal::Parse(std::string_view text) {
    if (!ParseNumber(text)) return std::nullopt;
    Decimal result;
    bool fraction = false, negative = false;
    for (const char c : text) {
        if (c == '-') negative = true;
        if (c == '.') fraction = true;
        // Commas and signs are skipped here, since ParseNumber has already checked the form.
        // Fraction digits after the 28th are cut off, not rounded.
        if (c < '0' || c > '9' || (fraction && result.scale == MaxScale)) continue;
        result.units = result.units * 10 + (c - '0');
        if (fraction) ++result.scale;
        if (!Fits(result.units)) return std::nullopt;
    }
    return negative ? -result : result;
}

double Decimal::ToDouble() const {
    return std::strtod(ToString().c_str(), nullptr);
}

std::string Decimal::ToString() const {
    std::string text;
    // Goes on until there are more digits than places: 5 with scale 2 becomes 005 and then 0.05,
    // and zero still shows a digit.
    for (Units rest = units < 0 ? -units : units; rest != 0 || static_cast<int>(text.size()) <= scale;
         rest /= 10)
        text.insert(text.begin(), static_cast<char>('0' + static_cast<int>(rest % 10)));
    if (scale > 0) text.insert(text.size() - scale, ".");
    return units < 0 ? "-" + text : text;
}

Decimal Decimal::Round(int places) const {
    if (places >= scale) return *this;
    Units divisor = 1;
    for (int i = places; i < scale; ++i) divisor *= 10;
    return Decimal(DivideHalfEven(units, divisor), places);
}

void Decimal::Align(Decimal& a, Decimal& b) {
    Decimal& coarse = a.scale < b.scale ? a : b;
    Decimal& fine = a.scale < b.scale ? b : a;
    // Where the coarse number has no room for more places, the fine one is rounded to meet it.
    for (; coarse.scale < fine.scale && Fits(coarse.units * 10); ++coarse.scale) coarse.units *= 10;
    fine = fine.Round(coarse.scale);
}

Decimal operator+(Decimal a, Decimal b) {
    Decimal::Align(a, b);
    return Decimal::Checked(a.units + b.units, a.scale);
}

Decimal operator*(Decimal a, Decimal b) {
    Int128 product;
    // The product of two 96-bit numbers can need 192 bits, and plain signed overflow would be
    // undefined.
    if (__builtin_mul_overflow(a.units, b.units, &product)) throw std::overflow_error("decimal too large");
    return Decimal::Checked(product, a.scale + b.scale);
}

Decimal operator/(Decimal a, Decimal b) {
    if (b.units == 0) throw std::domain_error("division by zero");
    Int128 quotient = a.units / b.units, rest = a.units % b.units;
    int scale = a.scale - b.scale;
    // Long division, one more digit each time round: 1 ÷ 8 goes through 1, 12 and 125 until
    // nothing is left, which gives 0.125. A negative scale has to be brought up to 0 even when
    // there is no rest.
    while (scale < 0 || (rest != 0 && scale < MaxScale && Fits(quotient * 10))) {
        rest *= 10;
        quotient = quotient * 10 + rest / b.units;
        rest %= b.units;
        ++scale;
    }
    return Decimal::Checked(quotient + DivideHalfEven(rest, b.units), scale);
}

std::strong_ordering operator<=>(Decimal a, Decimal b) {
    Decimal::Align(a, b);
    return a.units <=> b.units;
}

}  // namespace Engine
