/*
 * Names record types for error messages, such as the one thrown when a page is given the wrong
 * record.
 */
#include "framework/ui/pages/page_data.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <stdexcept>

namespace Pellam {

namespace {

std::string ReadableName(const std::type_info& type) {
    // An empty std::any reports the type void.
    if (type == typeid(void)) return "nothing";
    // The demangled name is allocated with malloc, hence free; on failure it is null and the raw
    // name serves.
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
    return name ? name.get() : type.name();
}

}  // namespace

std::string PageData::TypeName() const {
    return ReadableName(record.type());
}

void PageData::Refuse(const std::type_info& wanted) const {
    throw std::invalid_argument(ReadableName(wanted) + " was expected of a page, not " + TypeName());
}

}  // namespace Pellam
