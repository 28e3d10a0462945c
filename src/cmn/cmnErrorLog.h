// Failures that an operation survives are events. They go into the error log that the calling thread has made active;
// without one each event is raised as a cmnException. The driver at work has none, and its readers count on that.
#pragma once

#include <deque>
#include <memory>
#include <string>

#include "pal/format.h"

class cmnErrorLog {
  public:
    class Entry {
      public:
        virtual ~Entry() = default;
        virtual bool getData(void* first, void* second, void* third) = 0;
        // The terminated text; false, and the size that it needs, when it does not fit.
        virtual bool getText(LPSTR destination, ULONGLONG& size) = 0;
    };
    class GenericEntry;  // a text and nothing else

    enum Mode : DWORD {
        modeRecord = 1,  // recorded, also in the diagnostic log
        modeRaise = 2,   // recorded, then raised as a cmnException
    };

    explicit cmnErrorLog(DWORD capacity) : _capacity(capacity) {}
    ~cmnErrorLog();  // a thread that ends its log has none any more
    cmnErrorLog(const cmnErrorLog&) = delete;
    cmnErrorLog& operator=(const cmnErrorLog&) = delete;

    // What comes after the capacity is reached is dropped.
    void add(std::unique_ptr<Entry> entry);
    void add(LPCSTR text);
    template <typename... Arguments>
    void add(DWORD code, DWORD category, DWORD mode, LPCSTR where, LPCSTR format, const Arguments&... arguments) {
        addV(code, category, mode, where, format, std::tie(arguments...));
    }
    void addV(DWORD code, DWORD category, DWORD mode, LPCSTR where, LPCSTR format,
              const FormatArguments<CHAR>& arguments);
    void clear();
    const std::deque<std::unique_ptr<Entry>>& entries() const { return _entries; }  // oldest first

    // The log stays its owner's. Null leaves the thread without one.
    static void SetActive(cmnErrorLog* log);

    // The same on the thread's active log.
    static void Add(std::unique_ptr<Entry> entry) { Active().add(std::move(entry)); }
    static void Add(LPCSTR text) { Active().add(text); }
    template <typename... Arguments>
    static void Add(DWORD code, DWORD category, DWORD mode, LPCSTR where, LPCSTR format,
                    const Arguments&... arguments) {
        Active().addV(code, category, mode, where, format, std::tie(arguments...));
    }

    enum Flag : DWORD { flagClosed = 1 };  // takes no more entries
    DWORD flags = 0;                       // the owner's to set

  private:
    static cmnErrorLog& Active();  // raises cmnException when there is none

    DWORD _capacity;
    std::deque<std::unique_ptr<Entry>> _entries;
};

class cmnErrorLog::GenericEntry : public cmnErrorLog::Entry {
  public:
    explicit GenericEntry(LPCSTR text) : _text(text) {}
    bool getData(void*, void*, void*) override { return false; }
    bool getText(LPSTR destination, ULONGLONG& size) override;

  private:
    std::string _text;
};
