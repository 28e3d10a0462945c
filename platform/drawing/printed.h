// What has been printed, the render module's side of a device context, and the settings of the display.
#pragma once

#include <windows.h>

#include <cstddef>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

// Documents as readable text, oldest first. They lie in the computer's folder "printed", one file each.
std::vector<std::string> printedDocuments();

// The render module at work on one document. It is destroyed when the document is over, however that ends.
class Rendering {
  public:
    virtual ~Rendering() = default;
    virtual bool escape(int escape, std::string_view input) = 0;  // false: not one of its own
    virtual bool finish(std::string_view document) = 0;           // at EndDoc, which fails with it
};

// From now on StartDoc calls this on the caller's thread, and fails when it gets nothing. The settings are the device
// mode of the context, empty when it was given none.
using RenderingStart =
    std::function<std::unique_ptr<Rendering>(std::span<const std::byte> settings, std::u16string_view documentName)>;
void setRenderModule(RenderingStart start);

// What the render module answers to an escape from now on. Escapes without an answer fail.
void answerEscape(int escape, std::string_view answer);

// As on a display of 200 %, where Windows scales what a program draws: bitmaps that are compatible with the display get
// so many pixels for each of theirs from now on. The program sees nothing of it; pictures at that scale are sharp.
void setDisplayScale(int scale);

// One more family among the display's fonts.
void addFont(std::u16string_view family, DWORD type, BYTE characterSet);

}  // namespace platform
