#pragma once

#include <functional>

#include "engine/widgets/scroll_view.h"
#include "framework/ui/yq_button.h"

namespace Pellam {

// Turns the scroll view on its node, which stands before it in the template, into pages: by button, by wheel,
// or by a drag of at least a tenth of a page.
class PageView final : public UIBaseBehaviour, public DragListener, public WheelListener {
public:
    std::function<void(int)> OnPageChanged;

    // One item a page; they are in the content by then.
    void Initial(int itemCount, std::function<void(int)> onPageChanged);
    // `pageItemSize` columns and rows of items a page.
    void Initial(int itemCount, Vec2 pageItemSize, bool isNeedChangeSize);
    void ChangePage(int pageNum, bool isShowAnim);
    void Paging(int num);  // back when negative, else forward

    float CurrentNormalizedPosition() const { return ScrollRect->Position(Direction()); }
    Node& ScrollRectNode() const { return ScrollRect->GetNode(); }
    Node& ScrollRectContent() const { return *ScrollRect->content; }
    Handle<ScrollView> ScrollRect;

    void OnDrag(const PointerEvent&) override {}
    void OnEndDrag(const PointerEvent&) override;
    void OnWheel(const PointerEvent&, float notches) override { Paging(notches > 0 ? -1 : 1); }

protected:
    void Init() override;

private:
    Axis Direction() const { return ScrollRect->horizontal ? Axis::X : Axis::Y; }
    int Clamped(int page) const { return std::clamp(page, 0, std::max(0, _PageCount - 1)); }
    void RenewPageText(int num);
    void FitContent(Vec2 pageItemSize);

    OptionalHandle<YQButton> prePageButton, nextPageButton;
    OptionalHandle<YQText> pageText;
    int _CurrentPageNum = -1, _PageCount = 0;
    float m_pageAreaSize = 0;
    TEMPLATE_FIELDS(PageView, UIBaseBehaviour, prePageButton, nextPageButton, pageText)
};

}  // namespace Pellam
