// The render module's side of a job: asks the driver's module for its texts, and again with more room where that is
// wanted.
//
//     RenderModule renderer(module, printer);
//     const JobTexts job = renderer.print(settings, u"Menu", 2);
//     renderer.serveDeviceContexts();  // for the jobs that a property sheet prints itself
#pragma once

#include <cstring>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "drawing/printed.h"
#include "driver/printing/overlay_job.h"
#include "entry/exports.h"
#include "pal/owners.h"
#include "spooler/rendering.h"
#include "system/service.h"
#include "testing/loaded_library.h"

// Parameter blocks have their NULs in them. The terminator of a text is left out.
struct JobTexts {
    std::string start;
    std::string copies;
    std::vector<std::string> sheets;
    std::string end;
};

class RenderModule {
  public:
    // Every buffer begins with this many bytes.
    RenderModule(const platform::LoadedLibrary& module, HANDLE printer, DWORD room = 256)
        : _startJob(module.find<decltype(QirStartJob)>("QirStartJob")),
          _startSheet(module.find<decltype(QirStartSheet)>("QirStartSheet")),
          _endJob(module.find<decltype(QirEndJob)>("QirEndJob")),
          _printer(printer),
          _room(room) {}

    JobTexts print(const DriverDevmode& settings, const WCHAR* name, int sheets = 0) const {
        Job job = {settings, name};
        _start(job);
        while (sheets-- > 0)
            _addSheet(job);
        _end(job);
        return job.texts;
    }

    // From now on, a document that is printed through a device context is a job of this printer. One that an escape
    // declares an overlay is written into its overlay file, as text: the size, the job's texts and the page.
    void serveDeviceContexts() const;

  private:
    struct Job {
        DriverDevmode settings;
        const WCHAR* name;  // may be null
        QirJobRecord record = {};
        JobTexts texts = {};
    };
    class Document;

    void _start(Job& job) const {
        job.record.printer = _printer;
        job.record.jobName = job.name;
        std::vector<char> copies(_room);
        job.texts.start = _ask("start", [&](char* buffer, DWORD& size) {
            job.record.start.copies = copies.data();
            job.record.start.copiesSize = static_cast<DWORD>(copies.size());
            const INT result = _startJob(&job.settings, buffer, &size, &job.record);
            copies.resize(job.record.start.copiesSize);
            return result;
        });
        job.texts.copies = _textOf(copies);
    }

    void _addSheet(Job& job) const {
        job.texts.sheets.push_back(_ask("sheet", [&](char* buffer, DWORD& size) {
            job.record.sheet = {buffer, size};
            const INT result = _startSheet(&job.settings, &job.record);
            size = job.record.sheet.size;
            return result;
        }));
    }

    void _end(Job& job) const {
        job.texts.end =
            _ask("end", [&](char* buffer, DWORD& size) { return _endJob(&job.settings, buffer, &size, &job.record); });
    }

    template <typename Call>
    std::string _ask(const std::string& what, Call call) const {
        std::optional<platform::ServiceThread> service;
        if (platform::isRenderedByService(_printer)) service.emplace();
        DWORD size = _room;
        for (int attempt = 0; attempt < 2; ++attempt) {
            std::vector<char> buffer(size);
            const INT result = call(buffer.data(), size);
            if (result == QIRJOB_BUFFER_TOO_SMALL) continue;
            if (result != QIRJOB_DONE) break;
            buffer.resize(size);
            return _textOf(buffer);
        }
        throw std::runtime_error("the driver has no text for the " + what + " of the job");
    }

    static std::string _textOf(const std::vector<char>& bytes) {
        std::string text(bytes.begin(), bytes.end());
        if (text.ends_with('\0')) text.pop_back();
        return text;
    }

    decltype(QirStartJob)* _startJob;
    decltype(QirStartSheet)* _startSheet;
    decltype(QirEndJob)* _endJob;
    HANDLE _printer;
    DWORD _room;
};

class RenderModule::Document : public platform::Rendering {
  public:
    Document(const RenderModule& module, const DriverDevmode& settings, std::u16string_view name)
        : _module(module), _name(name), _job{settings, _name.c_str()} {
        _module._start(_job);
    }
    ~Document() override { _endJob(); }

    bool escape(int escape, std::string_view input) override {
        const bool isOverlay = escape == OverlayUsualEscape || escape == OverlayAltEscape;
        if (!isOverlay || input.size() != sizeof(OverlayEscapeRecord)) return false;
        _escape = escape;
        std::memcpy(&_overlay.emplace(), input.data(), input.size());
        return true;
    }

    bool finish(std::string_view document) override { return _endJob() && (!_overlay || _writeOverlay(document)); }

  private:
    bool _endJob() try {
        if (!std::exchange(_hasEnded, true)) _module._end(_job);
        return true;
    } catch (const std::runtime_error&) {
        return false;
    }

    // Whole or not at all.
    bool _writeOverlay(std::string_view document) const {
        const std::string text = "overlay of " + std::to_string(_overlay->lWidth) + " " +
                                 std::to_string(_overlay->lHeight) + " dots, by escape " + std::to_string(_escape) +
                                 "\n" + _job.texts.start + std::string(document) + _job.texts.end;
        FileHandle file(CreateFileA(_overlay->cOverlayFile, GENERIC_WRITE, 0, nullptr, CREATE_ALWAYS, 0, nullptr));
        if (!file) return false;
        DWORD written = 0;
        if (WriteFile(file.get(), text.data(), static_cast<DWORD>(text.size()), &written, nullptr)) return true;
        file.reset();
        DeleteFileA(_overlay->cOverlayFile);
        return false;
    }

    RenderModule _module;
    std::u16string _name;
    Job _job;
    std::optional<OverlayEscapeRecord> _overlay;
    int _escape = 0;
    bool _hasEnded = false;
};

// The driver puts the printer's own settings in the place of missing ones.
inline void RenderModule::serveDeviceContexts() const {
    platform::setRenderModule([module = *this](std::span<const std::byte> settings, std::u16string_view name) {
        DriverDevmode given = {};
        if (settings.size() == sizeof given) std::memcpy(&given, settings.data(), sizeof given);
        try {
            return std::make_unique<Document>(module, given, name);
        } catch (const std::runtime_error&) {
            return std::unique_ptr<Document>();
        }
    });
}
