/*
 * Applies COMPONENT once to each page type that pages.h declares.
 */
#include "tests/framework_ui/pages.h"

namespace Pellam {

COMPONENT(TestPopup)
COMPONENT(GiftPopup)
COMPONENT(GreetingScreen)
COMPONENT(TestScreen)

}  // namespace Pellam
