#include "engine/basics/json.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "engine/basics/fmt.h"
#include "engine/basics/utf8.h"

namespace Engine {

namespace {

constexpr int MaxWrittenDepth = 25;
constexpr int MaxReadDepth = 200;

class Writer {
public:
    std::string text;

    void Write(const Value& value) {
        if (const auto* flag = value.If<bool>())
            text += *flag ? "true" : "false";
        else if (const auto* number = value.If<int>())
            text += std::to_string(*number);
        else if (const auto* large = value.If<int64_t>())
            WriteLarge(*large);
        else if (const auto* real = value.If<double>())
            text += std::isfinite(*real) ? ExactText(*real) : "null";
        else if (const auto* amount = value.If<Decimal>())
            WriteAmount(*amount);
        else if (const auto* string = value.If<std::string>())
            WriteText(*string);
        else if (const auto* time = value.If<DateTime>())
            WriteText(time->ToString());
        else if (const auto* list = value.If<ValueList>())
            WriteList(*list);
        else if (const auto* map = value.If<ValueMap>())
            WriteMap(*map);
        else
            text += "null";
    }

private:
    void WriteLarge(int64_t number) {
        constexpr int64_t exact = int64_t{1} << 53;
        const bool fits = -exact <= number && number <= exact;
        text += fits ? std::to_string(number) : '"' + std::to_string(number) + '"';
    }

    void WriteAmount(Decimal amount) {
        const bool fits = Decimal(amount.ToDouble()) == amount;
        text += fits ? amount.ToString() : '"' + amount.ToString() + '"';
    }

    void WriteText(std::string_view string) {
        text += '"';
        while (!string.empty()) {
            const char32_t c = TakeCodePoint(string);
            constexpr std::string_view escaped = "\"\\\b\f\n\r\t", letters = "\"\\bfnrt";
            const auto at = c < 0x7F ? escaped.find(static_cast<char>(c)) : escaped.npos;
            if (at != escaped.npos)
                text += {'\\', letters[at]};
            else if (c >= ' ' && c < 0x7F && c != '<')
                text += static_cast<char>(c);
            else if (c < 0x10000)
                WriteUnit(c);
            else
                WriteUnit(0xD800 + ((c - 0x10000) >> 10)), WriteUnit(0xDC00 + (c & 0x3FF));
        }
        text += '"';
    }

    void WriteUnit(unsigned unit) {
        char code[8];
        std::snprintf(code, sizeof code, "\\u%04X", unit & 0xFFFF);
        text += code;
    }

    void WriteList(const ValueList& list) {
        Open('[');
        for (const Value& value : list) Separate(), Write(value);
        Close(']');
    }

    void WriteMap(const ValueMap& map) {
        Open('{');
        for (const auto& [key, value] : map) {
            Separate();
            WriteText(key);
            text += ':';
            Write(value);
        }
        Close('}');
    }

    void Open(char bracket) {
        if (++depth > MaxWrittenDepth) throw JsonError("nested too deeply");
        text += bracket;
    }
    void Close(char bracket) {
        --depth;
        text += bracket;
    }
    void Separate() {
        if (text.back() != '[' && text.back() != '{') text += ',';
    }

    int depth = 0;
};

class Parser {
public:
    explicit Parser(std::string_view text) : text(text) {}

    Value ParseAll() {
        Value value = ParseValue();
        if (Peek() != '\0' || at < text.size()) Fail("unexpected text after the end");
        return value;
    }

private:
    Value ParseValue() {
        switch (Peek()) {
            case '{':
                return ParseMap();
            case '[':
                return ParseList();
            case '"':
                return ParseText();
            case 't':
                return ParseWord("true", true);
            case 'f':
                return ParseWord("false", false);
            case 'n':
                return ParseWord("null", nullptr);
            default:
                return ParseNumber();
        }
    }

    Value ParseMap() {
        ValueMap map;
        Enter('{');
        while (!Leave('}', map.empty())) {
            if (Peek() != '"') Fail("expected a name in quotation marks");
            const std::string key = ParseText();
            Expect(':');
            map[key] = ParseValue();
        }
        return map;
    }

    Value ParseList() {
        ValueList list;
        Enter('[');
        while (!Leave(']', list.empty())) list.push_back(ParseValue());
        return list;
    }

    Value ParseWord(std::string_view word, Value value) {
        if (text.substr(at, word.size()) != word) Fail("unknown word");
        at += word.size();
        return value;
    }

    Value ParseNumber() {
        const size_t start = at;
        if (Peek() == '-') ++at;
        const size_t digits = at;
        SkipDigits();
        const size_t digitCount = at - digits;
        if (digitCount > 1 && text[digits] == '0') Fail("a number starts with 0");
        bool whole = true;
        if (at < text.size() && text[at] == '.') whole = false, ++at, SkipDigits();
        if (at < text.size() && (text[at] == 'e' || text[at] == 'E')) {
            whole = false;
            if (++at < text.size() && (text[at] == '+' || text[at] == '-')) ++at;
            SkipDigits();
        }
        const std::string_view number = text.substr(start, at - start);
        if (whole && digitCount < 19) return ParseInt64(number).value();
        const auto value = ParseFloat(number);
        if (!value) Fail("number out of range");
        return *value;
    }

    void SkipDigits() {
        const size_t start = at;
        while (at < text.size() && text[at] >= '0' && text[at] <= '9') ++at;
        if (at == start) Fail("expected a value");
    }

    std::string ParseText() {
        Expect('"');
        std::string result;
        for (;;) {
            const size_t end = text.find_first_of("\"\\", at);
            if (end == text.npos) Fail("text without an end");
            result += text.substr(at, end - at);
            at = end + 1;
            if (text[end] == '"') return result;
            ParseEscape(result);
        }
    }

    void ParseEscape(std::string& result) {
        if (at == text.size()) Fail("text without an end");
        const char letter = text[at++];
        constexpr std::string_view letters = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
        if (const auto found = letters.find(letter); found != letters.npos)
            result += meanings[found];
        else if (letter == 'u')
            AppendCodePoint(result, ParseEscapedCodePoint());
        else
            Fail("unknown escape");
    }

    char32_t ParseEscapedCodePoint() {
        const char32_t high = ParseUnit();
        if (high < 0xD800 || high > 0xDBFF || text.substr(at, 2) != "\\u") return high;
        const size_t before = at;
        at += 2;
        const char32_t low = ParseUnit();
        if (low >= 0xDC00 && low <= 0xDFFF) return 0x10000 + ((high - 0xD800) << 10) + (low - 0xDC00);
        at = before;
        return high;
    }

    char32_t ParseUnit() {
        char32_t unit = 0;
        for (int i = 0; i < 4; ++i, ++at) {
            const char c = at < text.size() ? text[at] : '\0';
            const auto digit = std::string_view("0123456789abcdef").find(static_cast<char>(c | 0x20));
            if (c == '\0' || digit == std::string_view::npos) Fail("expected four hexadecimal digits");
            unit = unit * 16 + static_cast<char32_t>(digit);
        }
        return unit;
    }

    void Enter(char bracket) {
        Expect(bracket);
        if (++depth > MaxReadDepth) Fail("nested too deeply");
    }

    // True at the closing bracket, else the next element follows.
    bool Leave(char bracket, bool first) {
        if (Peek() == bracket) {
            ++at;
            --depth;
            return true;
        }
        if (!first) Expect(',');
        return false;
    }

    char Peek() {
        while (at < text.size() && std::string_view(" \t\r\n").find(text[at]) != std::string_view::npos) ++at;
        return at < text.size() ? text[at] : '\0';
    }

    void Expect(char c) {
        if (Peek() != c) Fail(Fmt("expected '{0}'", c));
        ++at;
    }

    [[noreturn]] void Fail(const std::string& reason) const {
        const std::string_view before = text.substr(0, at);
        const auto line = std::count(before.begin(), before.end(), '\n') + 1;
        const auto lineStart = before.rfind('\n') == before.npos ? 0 : before.rfind('\n') + 1;
        throw JsonError(Fmt("line {0}, column {1}: {2}", line, at - lineStart + 1, reason));
    }

    std::string_view text;
    size_t at = 0;
    int depth = 0;
};

}  // namespace

std::string WriteJson(const Value& value) {
    Writer writer;
    writer.Write(value);
    return std::move(writer.text);
}

Value ParseJson(std::string_view text) {
    return Parser(text).ParseAll();
}

}  // namespace Engine
