/*
 * Turns a Value into JSON text and back. Writer walks the value recursively and appends to one
 * string, with `depth` counting the open brackets. Builder is driven by the parser's callbacks and
 * keeps a stack of unfinished containers; each finished value goes into the innermost one, or
 * becomes the result when none is open. Errors leave as JsonError, so no half-built value is
 * returned.
 */
#include "engine/basics/json.h"

#include <cmath>
#include <cstdio>
#include <nlohmann/json.hpp>

#include "engine/basics/utf8.h"

namespace Engine {

namespace {

constexpr int MaxWrittenDepth = 25;
// Bounds the stack of open containers, so that deeply nested input can't make it grow without end.
constexpr size_t MaxReadDepth = 200;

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
        // Up to 2^53 a double holds every whole number, beyond it only some. 9007199254740993
        // would be read as ...992 by a reader that uses doubles, so it goes out in quotes.
        constexpr int64_t exact = int64_t{1} << 53;
        const bool fits = -exact <= number && number <= exact;
        text += fits ? std::to_string(number) : '"' + std::to_string(number) + '"';
    }

    void WriteAmount(Decimal amount) {
        // Tests whether the amount survives the way through a double and its 15 digits. The
        // comparison ignores closing zeros, so 4.90 passes and is still written as 4.90.
        const bool fits = Decimal(amount.ToDouble()) == amount;
        text += fits ? amount.ToString() : '"' + amount.ToString() + '"';
    }

    void WriteText(std::string_view string) {
        text += '"';
        while (!string.empty()) {
            const char32_t c = TakeCodePoint(string);
            // The two strings belong together position by position: the newline at 4 finds its 'n'
            // at 4.
            constexpr std::string_view escaped = "\"\\\b\f\n\r\t", letters = "\"\\bfnrt";
            // The range is checked before the cast, as U+010A cut down to a char would pass for a
            // newline.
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
        // Six characters and the closing zero fit, because the mask keeps the number to four
        // digits.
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
        // Only an opening bracket can leave '[' or '{' at the end, since texts end in a quote. So
        // the first entry gets no comma, and the string is never empty here.
        if (text.back() != '[' && text.back() != '{') text += ',';
    }

    int depth = 0;
};

// Puts a value together from the parts that the parser finds.
class Builder {
public:
    Value result;

    bool null() { return Add(nullptr); }
    bool boolean(bool flag) { return Add(flag); }
    bool number_integer(int64_t number) { return AddWhole(number); }
    bool number_unsigned(uint64_t number) { return AddWhole(number); }
    bool number_float(double number, const std::string&) { return Add(number); }
    bool string(std::string& text) { return Add(std::move(text)); }
    bool binary(nlohmann::json::binary_t&) { return false; }
    bool start_object(size_t) { return Open(ValueMap()); }
    bool start_array(size_t) { return Open(ValueList()); }
    bool end_object() { return Close(); }
    bool end_array() { return Close(); }
    bool key(std::string& name) {
        // The name waits in its own map while the value is read, even if that value is a container
        // with names of its own.
        open.back().member = std::move(name);
        return true;
    }
    [[noreturn]] bool parse_error(size_t, const std::string&, const std::exception& error) {
        // Keeps the message from its line number on; one without a line number only loses its
        // bracketed prefix.
        const std::string_view message = error.what();  // "[json.exception.…] parse error at line 1, …"
        const auto line = message.find("line ");
        throw JsonError(std::string(message.substr(line == message.npos ? message.find("] ") + 2 : line)));
    }

private:
    struct Container {
        Value value;
        std::string member;  // that comes next
    };

    template <class T>
    bool AddWhole(T number) {
        constexpr int64_t tooLong = 1'000'000'000'000'000'000;
        // The cmp functions compare by value. With plain operators the negative bound would turn
        // into a huge unsigned number, and no unsigned input would fit.
        const bool fits = std::cmp_less(number, tooLong) && std::cmp_greater(number, -tooLong);
        return fits ? Add(static_cast<int64_t>(number)) : Add(static_cast<double>(number));
    }

    bool Add(Value value) {
        if (open.empty())
            result = std::move(value);
        else if (auto* list = open.back().value.If<ValueList>())
            list->push_back(std::move(value));
        else
            (*open.back().value.If<ValueMap>())[open.back().member] = std::move(value);
        return true;
    }

    bool Open(Value container) {
        if (open.size() == MaxReadDepth) throw JsonError("nested too deeply");
        open.push_back({std::move(container), ""});
        return true;
    }

    bool Close() {
        // Moved out before pop_back destroys it, then added to the container around it. For
        // {"a":[1]} the list goes into the map under "a", and the map then becomes the result.
        Value closed = std::move(open.back().value);
        open.pop_back();
        return Add(std::move(closed));
    }

    std::vector<Container> open;  // the innermost last
};

}  // namespace

std::string WriteJson(const Value& value) {
    Writer writer;
    writer.Write(value);
    return std::move(writer.text);
}

Value ParseJson(std::string_view text) {
    Builder builder;
    // The answer can be ignored because parse_error throws.
    nlohmann::json::sax_parse(text, &builder);
    return std::move(builder.result);
}

}  // namespace Engine
