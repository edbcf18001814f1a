/*
 * Turns pages into equal steps of the scroll view's normalized position and keeps the page text
 * and buttons matched to the current page. Buttons and wheel go through Paging, a released drag
 * through OnEndDrag, and both end in ChangePage, which moves the view and then has RenewPageText
 * store and report the page. An Initial overload must run first, since it sets the page count and
 * step that the others compute with.
 */
#include "framework/ui/controls/page_view.h"

#include <cmath>

#include "engine/layout/groups.h"
#include "framework/core/reports/log.h"

namespace Pellam {

COMPONENT(PageView)

void PageView::Init() {
    ScrollRect = GetNode().Get<ScrollView>();
    if (prePageButton) prePageButton->AddListener([this] { Paging(-1); });
    if (nextPageButton) nextPageButton->AddListener([this] { Paging(1); });
}

void PageView::Initial(int itemCount, std::function<void(int)> onPageChanged) {
    // Stored before the call below, so that the listener already hears of page 0.
    OnPageChanged = std::move(onPageChanged);
    Initial(itemCount, {1, 1}, false);
}

void PageView::Initial(int itemCount, Vec2 pageItemSize, bool isNeedChangeSize) {
    const int itemsPerPage = std::max(1, static_cast<int>(pageItemSize.x * pageItemSize.y));
    // Rounds up, so a partly filled page counts: 7 items at 2 by 2 give (7 + 3) / 4 = 2 pages.
    _PageCount = (itemCount + itemsPerPage - 1) / itemsPerPage;
    // The first page stands at 0 and the last at 1, so 5 pages are 0.25 apart. A single page has
    // no step, and the check keeps it from dividing by zero.
    m_pageAreaSize = _PageCount > 1 ? static_cast<float>(std::nearbyint(1e6 / (_PageCount - 1)) / 1e6) : 0;
    Log::Info("PageView", "总页数:{0},页大小:{1}", _PageCount, m_pageAreaSize);
    if (isNeedChangeSize) FitContent(pageItemSize);
    ChangePage(0, false);
}

void PageView::FitContent(Vec2 pageItemSize) {
    const GridGroup& grid = *ScrollRectContent().Get<GridGroup>();
    ScrollRectContent().SetSize(
        {pageItemSize.x * (grid.cellSize.x + grid.spacing.x) * static_cast<float>(_PageCount),
         grid.padding.top + grid.padding.bottom + pageItemSize.y * grid.cellSize.y +
             (pageItemSize.y - 1) * grid.spacing.y});
}

void PageView::ChangePage(int pageNum, bool isShowAnim) {
    const int page = Clamped(pageNum);
    const float target = m_pageAreaSize * static_cast<float>(page);
    if (isShowAnim)
        ScrollRect->MoveTo(Direction(), target, 0.2f);
    else
        ScrollRect->SetPosition(Direction(), target);
    RenewPageText(page);
}

void PageView::Paging(int num) {
    const int page = Clamped(_CurrentPageNum + (num < 0 ? -1 : 1));
    if (page != _CurrentPageNum) ChangePage(page, true);
}

void PageView::OnEndDrag(const PointerEvent&) {
    const float way = CurrentNormalizedPosition() - m_pageAreaSize * static_cast<float>(_CurrentPageNum);
    const bool farEnough = std::abs(way) >= m_pageAreaSize / 10;
    // A short drag passes the same page again, which slides the view back to its place.
    ChangePage(_CurrentPageNum + (!farEnough ? 0 : way < 0 ? -1 : 1), true);
}

void PageView::RenewPageText(int num) {
    // The page starts as -1, so the first call reports page 0 too; later calls with an unchanged
    // page report nothing.
    if (std::exchange(_CurrentPageNum, num) != num && OnPageChanged) OnPageChanged(num);
    const bool several = _PageCount > 1;
    if (pageText) {
        pageText->SetText(_PageCount > 0 ? Fmt("{0}/{1}", _CurrentPageNum + 1, _PageCount) : "");
        pageText->SetActive(several);
    }
    if (prePageButton) prePageButton->SetActive(several && _CurrentPageNum > 0, false);
    if (nextPageButton) nextPageButton->SetActive(several && _CurrentPageNum < _PageCount - 1, false);
}

}  // namespace Pellam
