#include "propertysheets/sheet_window.h"

#include <htmlhelp.h>

#include <algorithm>

#include "drawing/text_layout.h"
#include "windows/dialogs/dialog.h"
#include "windows/dialogs/html_help.h"
#include "windows/keyboard.h"
#include "windows/messages.h"

namespace platform {
namespace {

constexpr UINT kSelectPage = WM_USER + 101;  // PSM_SETCURSEL

// Dialog units.
constexpr int kMargin = 4, kButtonWidth = 50, kButtonHeight = 14;
constexpr int kPageInset = 2;  // from the edge of the tabs' window
constexpr int kTabHeight = 13;

struct Page {
    PROPSHEETPAGEW* description;
    std::u16string title;
    DialogTemplate layout;
    HWND window = nullptr;  // made when the page is first shown
    bool changed = false;
};

class SheetWindow {
  public:
    explicit SheetWindow(std::vector<Page> pages) : _pages(std::move(pages)) {
        _pageArea.width = 4 * (kButtonWidth + kMargin);
        for (const Page& page : _pages) {
            _pageArea.width = std::max(_pageArea.width, page.layout.place.width);
            _pageArea.height = std::max(_pageArea.height, page.layout.place.height);
        }
        const int rows = arrangeTabs();
        _pageArea.x = kMargin + kPageInset;
        _pageArea.y = kMargin + kPageInset + rows * kTabHeight;
    }

    void run(const std::u16string& title) {
        runModalDialog(frame(title), nullptr, procedure, reinterpret_cast<LPARAM>(this));
    }

  private:
    // Fills one row after the other, and returns how many there are.
    int arrangeTabs() {
        constexpr int kPadding = 16, kNarrowest = 42;
        const RECT row = DialogPlace{0, 0, _pageArea.width, kTabHeight}.pixels();
        int rows = 1, left = 0;
        for (const Page& page : _pages) {
            const int width = std::max(kNarrowest, kPadding + dialogFont().width(withoutPrefixes(page.title)));
            if (left > 0 && left + width > row.right) {
                ++rows;
                left = 0;
            }
            _tabs.push_back({page.title, 0, {left, (rows - 1) * row.bottom, left + width, rows * row.bottom}});
            left += width;
        }
        return rows;
    }

    DialogTemplate frame(const std::u16string& title) const {
        const int right = _pageArea.x + _pageArea.width + kPageInset;
        const int bottom = _pageArea.y + _pageArea.height + kPageInset;
        const auto fromRight = [&](int place) {
            return DialogPlace{right + kMargin - place * (kButtonWidth + kMargin), bottom + kMargin, kButtonWidth,
                               kButtonHeight};
        };
        const DialogPlace tabs = {kMargin, kMargin, right - kMargin, bottom - kMargin};
        return {title,
                {0, 0, right + kMargin, bottom + 2 * kMargin + kButtonHeight},
                {buttonAt(fromRight(4), IDOK, u"OK", BS_DEFPUSHBUTTON),
                 buttonAt(fromRight(3), IDCANCEL, u"Cancel"),
                 buttonAt(fromRight(2), kSheetApply, u"&Apply", WS_DISABLED),
                 buttonAt(fromRight(1), IDHELP, u"Help"),
                 {WindowClass::tabs, kSheetTabs, u"", tabs, WS_VISIBLE | WS_TABSTOP}}};
    }

    static INT_PTR CALLBACK procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
        if (message == WM_INITDIALOG) {
            SetWindowLongPtrW(window, DWLP_USER, lParam);
            pointerIn<SheetWindow>(lParam)->start(window);
            return FALSE;  // the focus is on the page
        }
        auto* const sheet = pointerIn<SheetWindow>(GetWindowLongPtrW(window, DWLP_USER));
        const std::optional<LRESULT> result = sheet->handle(message, wParam);
        if (result) SetWindowLongPtrW(window, DWLP_MSGRESULT, *result);
        return result.has_value();
    }

    void start(HWND window) {
        _window = window;
        tabs().items = _tabs;
        show(0);
    }

    std::optional<LRESULT> handle(UINT message, WPARAM wParam) {
        switch (message) {
            case WM_COMMAND:
                press(LOWORD(wParam));
                return 0;
            case PSM_CHANGED:
            case PSM_UNCHANGED:
                markChanged(reinterpret_cast<HWND>(wParam), message == PSM_CHANGED);
                return 0;
            case PSM_APPLY:
                return apply(false);
            case kSelectPage:
                return turnTo(static_cast<int>(wParam));
            case WM_HELP:
            case WM_CONTEXTMENU:  // no page has answered: the sheet shows a popup of its own
                recordHelp({HH_TP_HELP_WM_HELP, "windows.hlp"});
                return 0;
            default:
                return std::nullopt;
        }
    }

    void press(int button) {
        if (button == IDOK && apply(true)) EndDialog(_window, IDOK);
        if (button == kSheetApply) apply(false);
        if (button == IDHELP) tell(current(), PSN_HELP);
        if (button != IDCANCEL || tell(current(), PSN_QUERYCANCEL)) return;
        for (const Page& page : _pages)
            tell(page, PSN_RESET);
        EndDialog(_window, IDCANCEL);
    }

    // Every page that was opened applies, changed or not. The focus stays where it is.
    bool apply(bool closing) {
        if (tell(current(), PSN_KILLACTIVE)) return false;
        for (int index = 0; index < std::ssize(_pages); ++index) {
            const LRESULT answer = tell(_pages[index], PSN_APPLY, closing);
            if (answer == PSNRET_INVALID) show(index);
            if (answer == PSNRET_INVALID || answer == PSNRET_INVALID_NOCHANGEPAGE) return false;
        }
        if (closing) return true;
        if (GetFocus() == GetDlgItem(_window, kSheetApply)) SetFocus(GetDlgItem(_window, IDOK));
        for (const Page& page : _pages)
            markChanged(page.window, false);
        tell(current(), PSN_SETACTIVE);
        return true;
    }

    void markChanged(HWND window, bool changed) {
        for (Page& page : _pages)
            if (page.window && page.window == window) page.changed = changed;
        EnableWindow(GetDlgItem(_window, kSheetApply), std::ranges::any_of(_pages, &Page::changed));
    }

    bool turnTo(int index) {
        if (index == tabs().selection) return true;
        if (tell(current(), PSN_KILLACTIVE)) return false;
        show(index);
        return true;
    }

    // A page is still hidden while it starts and while it becomes the active one.
    void show(int index) {
        const HWND before = tabs().selection < 0 ? nullptr : current().window;
        tabs().selection = index;
        Page& page = current();
        if (!page.window) create(page);
        tell(page, PSN_SETACTIVE);
        EnableWindow(GetDlgItem(_window, IDHELP), page.description->dwFlags & PSP_HASHELP);
        ShowWindow(page.window, SW_SHOW);
        const HWND first = firstTabStop(*windowOf(page.window));
        focusControl(first ? first : GetDlgItem(_window, kSheetTabs));
        if (before != page.window) ShowWindow(before, SW_HIDE);
    }

    // Whatever frame its template asks for, a page has none and is as large as the largest.
    void create(Page& page) {
        page.layout.style = WS_CHILD | DS_CONTROL;
        page.layout.extendedStyle = 0;
        page.layout.place = _pageArea;
        const auto dialog = createDialog(page.layout, _window, page.description->pfnDlgProc);
        page.window = dialog->handle;
        SendMessageW(page.window, WM_INITDIALOG, reinterpret_cast<WPARAM>(firstTabStop(*dialog)),
                     reinterpret_cast<LPARAM>(page.description));
    }

    LRESULT tell(const Page& page, UINT code, LPARAM parameter = 0) {
        PSHNOTIFY notification = {{_window, 0, code}, parameter};
        return page.window ? SendMessageW(page.window, WM_NOTIFY, 0, reinterpret_cast<LPARAM>(&notification)) : 0;
    }

    ListState& tabs() { return windowOf(GetDlgItem(_window, kSheetTabs))->list; }
    Page& current() { return _pages[tabs().selection]; }

    std::vector<Page> _pages;
    std::vector<ListState::Item> _tabs;
    DialogPlace _pageArea;
    HWND _window = nullptr;
};

}  // namespace

bool runSheetWindow(const std::u16string& title, const std::vector<std::unique_ptr<SheetPage>>& added) {
    std::vector<Page> pages;
    for (const auto& page : added) {
        const auto layout = loadDialogTemplate(page->description.hInstance, page->description.pszTemplate);
        if (!layout) return false;
        const bool hasOwnTitle = (page->description.dwFlags & PSP_USETITLE) != 0;
        pages.push_back({&page->description, hasOwnTitle ? page->title : layout->title, *layout});
    }
    if (pages.empty()) return false;
    SheetWindow(std::move(pages)).run(title);
    return true;
}

bool isSheet(const Window& window) {
    return std::ranges::any_of(window.children, [](const auto& child) { return child->is(WindowClass::tabs); });
}

Window* visiblePage(const Window& sheet) {
    for (const auto& child : sheet.children)
        if (child->is(WindowClass::dialog) && child->has(WS_VISIBLE)) return child.get();
    return nullptr;
}

void clickTab(const Window& sheet, int index) { SendMessageW(sheet.handle, kSelectPage, index, 0); }

}  // namespace platform
