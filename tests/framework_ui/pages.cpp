#include "tests/framework_ui/pages.h"

namespace Pellam {

COMPONENT(TestPopup)
COMPONENT(TestScreen)

}  // namespace Pellam
