#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// An exact base-10 number for amounts of money: a whole number of up to 96 bits and 0 to 28 decimal places,
// which its text shows as they are ("4.90"). Results too large throw std::overflow_error.
class Decimal {
public:
    constexpr Decimal() = default;
    constexpr Decimal(int value) : units(value) {}
    constexpr Decimal(int64_t value) : units(value) {}
    explicit Decimal(double value);                              // to 15 significant digits
    static std::optional<Decimal> Parse(std::string_view text);  // 1,234.50

    double ToDouble() const;
    std::string ToString() const;
    // Shortens only; ties go to the even neighbour.
    Decimal Round(int places) const;

    friend Decimal operator+(Decimal a, Decimal b);
    friend Decimal operator-(Decimal a, Decimal b) { return a + -b; }
    friend Decimal operator*(Decimal a, Decimal b);
    friend Decimal operator/(Decimal a, Decimal b);
    Decimal operator-() const { return Decimal(-units, scale); }
    Decimal& operator+=(Decimal b) { return *this = *this + b; }
    Decimal& operator-=(Decimal b) { return *this = *this - b; }
    friend std::strong_ordering operator<=>(Decimal a, Decimal b);
    friend bool operator==(Decimal a, Decimal b) { return a <=> b == 0; }

private:
    __extension__ using Units = __int128;

    constexpr Decimal(Units units, int scale) : units(units), scale(scale) {}
    static Decimal Checked(Units units, int scale);
    static void Align(Decimal& a, Decimal& b);

    Units units = 0;
    int scale = 0;
};

}  // namespace Engine
