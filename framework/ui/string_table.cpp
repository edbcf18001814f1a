/*
 * Feeds a language's XML through Expat in one pass and hands named strings to the caller's
 * callback as their elements close. The parser carries a pointer to one Reader, whose depth
 * counters tell the handlers whether a piece of text belongs to an entry. The result is empty on
 * success, otherwise a wrong root or Expat's own error with its line.
 */
#include "framework/ui/string_table.h"

#include <expat.h>

#include <memory>

#include "engine/basics/fmt.h"

namespace Pellam {

namespace {

struct Reader {
    const std::function<void(const std::string&, const std::string&)>& entry;
    int depth = 0;
    int entryDepth = 0;  // of the entry being read; 0 outside
    std::string key{}, text{};
    std::string fault{};

    void Begin(const std::string& element, const char** attributes) {
        if (++depth == 1 && element != "Resources") fault = "the root is " + element + ", not Resources";
        // The root is never an entry. A string element inside an open entry starts none of its
        // own, but its text is added to the outer one.
        if (element != "string" || entryDepth != 0 || depth == 1) return;
        // Expat passes names and values in turn, ended by a null. Without a name attribute
        // entryDepth stays 0 and the text is dropped.
        for (; attributes[0]; attributes += 2) {
            if (std::string(attributes[0]) != "name") continue;
            key = attributes[1];
            text.clear();
            entryDepth = depth;
        }
    }
    void End() {
        // Compares the depth before the decrement: a string directly below the root closes with 2
        // == 2 and is reported, the root then with 1 against 0.
        if (depth-- != entryDepth) return;
        entryDepth = 0;
        // Under a wrong root nothing is handed over, yet parsing goes on, so a later syntax error
        // is returned in place of this fault.
        if (fault.empty()) entry(key, text);
    }
};

Reader& Of(void* data) {
    return *static_cast<Reader*>(data);
}

}  // namespace

std::string ReadStringTable(const std::string& xml,
                            const std::function<void(const std::string&, const std::string&)>& entry) {
    Reader reader{entry};
    const std::unique_ptr<XML_ParserStruct, decltype(&XML_ParserFree)> parser(XML_ParserCreate("UTF-8"),
                                                                              XML_ParserFree);
    XML_SetUserData(parser.get(), &reader);
    XML_SetElementHandler(
        parser.get(),
        [](void* data, const char* name, const char** attributes) { Of(data).Begin(name, attributes); },
        [](void* data, const char*) { Of(data).End(); });
    XML_SetCharacterDataHandler(parser.get(), [](void* data, const char* text, int length) {
        // Expat may deliver one text in several pieces, so they are joined here.
        if (Of(data).entryDepth) Of(data).text.append(text, length);
    });
    // Entries that closed before a syntax error have already reached the callback.
    if (XML_Parse(parser.get(), xml.data(), static_cast<int>(xml.size()), true) == XML_STATUS_OK)
        return reader.fault;
    return Engine::Fmt("line {0}: {1}", static_cast<int64_t>(XML_GetCurrentLineNumber(parser.get())),
                       XML_ErrorString(XML_GetErrorCode(parser.get())));
}

}  // namespace Pellam
