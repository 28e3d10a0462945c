// The render module's side of a job: asks the driver's module for its texts, and again with more room where that is
// wanted.
//
//     RenderModule renderer(module, printer);
//     const JobTexts job = renderer.print(settings, u"Menu", 2);
#pragma once

#include <stdexcept>
#include <string>
#include <vector>

#include "entry/exports.h"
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

    JobTexts print(DriverDevmode settings, const WCHAR* name, int sheets = 0) const {
        QirJobRecord job = {};
        job.printer = _printer;
        job.jobName = name;
        JobTexts texts;
        std::vector<char> copies(_room);
        texts.start = _ask("start", [&](char* buffer, DWORD& size) {
            job.start.copies = copies.data();
            job.start.copiesSize = static_cast<DWORD>(copies.size());
            const INT result = _startJob(&settings, buffer, &size, &job);
            copies.resize(job.start.copiesSize);
            return result;
        });
        texts.copies = _textOf(copies);
        while (sheets-- > 0)
            texts.sheets.push_back(_ask("sheet", [&](char* buffer, DWORD& size) {
                job.sheet = {buffer, size};
                const INT result = _startSheet(&settings, &job);
                size = job.sheet.size;
                return result;
            }));
        texts.end = _ask("end", [&](char* buffer, DWORD& size) { return _endJob(&settings, buffer, &size, &job); });
        return texts;
    }

  private:
    template <typename Call>
    std::string _ask(const std::string& what, Call call) const {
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
