/*
 * Lays drawings out in rows under the names of their folders and has the result converted to one
 * picture. DrawSheet moves a position along the row and down the page and collects the SVG text
 * that Cell makes for each drawing. The sheet links to the PNG files in the cache, so they must
 * have been rendered before.
 */
#include "tools/pictures/sheet.h"

#include <algorithm>
#include <sstream>

#include "tools/common/fingerprint.h"

namespace Tools {
namespace {

// `labelHeight` has to hold the two lines that Cell writes 14 and 28 below the picture.
constexpr int sheetWidth = 1600, gap = 16, labelHeight = 34, largest = 500;

// On light and dark ground, which shows fringes at the edges.
constexpr const char* ground =
    R"(<defs><pattern id="ground" width="64" height="64" patternUnits="userSpaceOnUse">)"
    R"(<rect width="64" height="64" fill="#3c6e57"/><rect width="32" height="32" fill="#4d8069"/>)"
    R"(<rect x="32" y="32" width="32" height="32" fill="#4d8069"/></pattern></defs>)"
    R"(<rect width="100%" height="100%" fill='url(#ground)'/>)";

// The second line gives the real size of the drawing, not the one it is shown at.
std::string Cell(const Drawing& drawing, float width, float height, float x, float y,
                 const std::filesystem::path& cache) {
    std::ostringstream svg;
    const std::string file = std::filesystem::relative(drawing.png, cache).generic_string();
    svg << "<image href='" << file << "' x='" << x << "' y='" << y << "' width='" << width << "' height='"
        << height << "'/><text font-family='Noto Sans' font-size='13' fill='#fff'><tspan x='" << x << "' y='"
        << y + height + 14 << "'>" << drawing.name.substr(drawing.name.rfind('/') + 1) << "</tspan><tspan x='"
        << x << "' y='" << y + height + 28 << "' fill='#cde5d8'>" << drawing.width << " x " << drawing.height
        << "</tspan></text>\n";
    return svg.str();
}

}  // namespace

void DrawSheet(const std::vector<Drawing>& drawings, const std::filesystem::path& cache,
               const std::filesystem::path& output) {
    std::ostringstream cells;
    float x = gap, y = gap, rowHeight = 0;
    std::string folder;
    for (const Drawing& drawing : drawings) {
        // Shrinks but never enlarges: 1000 x 400 is shown as 500 x 200, 100 x 100 stays.
        const float shrink = std::min(1.0f, float(largest) / std::max(drawing.width, drawing.height));
        const float width = drawing.width * shrink, height = drawing.height * shrink;
        // A rough guess of 8 per character, slash included: "cards/ace" gives 32. It keeps long
        // names under narrow pictures from running into the next cell.
        const float nameWidth = 8.0f * (drawing.name.size() - drawing.name.rfind('/'));
        const std::string itsFolder = drawing.name.substr(0, drawing.name.rfind('/'));
        const float cellWidth = std::max(width, nameWidth);
        // For the first drawing `rowHeight` is still 0, so this leaves the position where it is.
        if (itsFolder != folder || x + cellWidth > sheetWidth - gap) {
            x = gap;
            y += rowHeight;
            rowHeight = 0;
        }
        // Compares with the previous drawing only, so drawings of a folder must be neighbours or
        // its heading appears again.
        if (itsFolder != folder) {
            cells << "<text font-family='Noto Sans' font-weight='700' font-size='20' fill='#ffe9a8' x='"
                  << gap << "' y='" << y + 22 << "'>" << itsFolder << "</text>\n";
            y += 34;
            folder = itsFolder;
        }
        cells << Cell(drawing, width, height, x, y, cache);
        x += cellWidth + gap;
        rowHeight = std::max(rowHeight, height + labelHeight + gap);
    }
    // The converter only follows references to files beside or below the drawing.
    const std::filesystem::path svg = cache / "_sheet.svg";
    // The height is known only now, which is why the cells were collected first. The unnamed
    // stream closes at the end of this statement, so the file is complete when Convert reads it.
    std::ofstream(svg) << "<svg xmlns='http://www.w3.org/2000/svg' width='" << sheetWidth << "' height='"
                       << y + rowHeight << "'>" << ground << cells.str() << "</svg>";
    Convert(svg, output);
}

}  // namespace Tools
