/*
 * Checks how errors are worded and where they end up. A cmnException joins a place and a
 * printf-style message, and its constructor also writes to the diagnostic log. cmnErrorLog::Add
 * stores an event in the active log, raises it, or does both; RaisedBy and TextsOf turn these
 * outcomes into strings to compare.
 */
#include <gtest/gtest.h>

#include "cmn/cmnErrorLog.h"
#include "cmn/cmnException.h"
#include "pal/portable/palLog.h"
#include "testing/machine.h"

namespace {

std::vector<std::string> TextsOf(const cmnErrorLog& log) {
    std::vector<std::string> texts;
    for (const auto& entry : log.entries()) {
        CHAR text[100];
        ULONGLONG size = sizeof text;
        EXPECT_TRUE(entry->getText(text, size));
        texts.push_back(text);
    }
    return texts;
}

template <typename... Arguments>
std::string RaisedBy(DWORD mode, const Arguments&... arguments) {
    try {
        cmnErrorLog::Add(2, 1, mode, "xmlReader::parse", arguments...);
    } catch (const cmnException& exception) {
        return exception.what();
    }
    return "nothing";
}

}  // namespace

TEST(Exception, SaysWhereAndWhatAtAnyLength) {
    // The percent sign inside the argument must come through untouched, so the finished text is
    // not used as a format again.
    EXPECT_STREQ(cmnException("cmnFileStream::cmnFileStream", "Open failed; nm: %ls", TEXT("C:\\100%s.xml")).what(),
                 "cmnFileStream::cmnFileStream: Open failed; nm: C:\\100%s.xml");
    const std::string name(3000, 'n');
    const cmnException raised("w", "%s", name.c_str());
    const cmnException copy = raised;
    EXPECT_EQ(copy.what(), "w: " + name);
}

TEST(Exception, EntersItselfInTheDiagnosticLog) {
    platform::Machine machine;
    machine.write("C:\\Temp\\keep", "");
    palLogInitialize();
    palLogContext* log = palLogOpen(nullptr, nullptr, nullptr);
    // Neither exception is thrown: constructing it is enough to make the entry.
    cmnException("place", "100%% of %d", 3);
    cmnException(true, "place", "message");
    palLogClose(log);
    const std::string text = machine.read("C:\\Temp\\palLog.txt");
    EXPECT_NE(text.find(">>>ERROR>>>cmnException::cmnException: place: 100% of 3\r\n"), std::string::npos) << text;
    EXPECT_NE(text.find(">>>ERROR>>>place: message\r\n"), std::string::npos) << text;
}

TEST(ErrorLog, RaisesEveryEventOfAThreadWithoutOne) {
    const std::string none = "cmnErrorLog::Add: No active log to add event to";
    // With no active log even modeRecord raises, and the text tells of the missing log, not of the
    // event.
    EXPECT_EQ(RaisedBy(cmnErrorLog::modeRecord, "unused %d", 1), none);
    {
        cmnErrorLog log(10);
        cmnErrorLog::SetActive(&log);
        EXPECT_EQ(RaisedBy(cmnErrorLog::modeRecord, "%ls[%u]: bad tag", TEXT("CFG.XML"), 7), "nothing");
        // modeRaise also records: "100% bad" turns up among the entries below, there without its
        // place.
        EXPECT_EQ(RaisedBy(cmnErrorLog::modeRaise, "100%% bad"), "xmlReader::parse: 100% bad");
        cmnErrorLog::Add("a text");
        EXPECT_EQ(TextsOf(log), (std::vector<std::string>{"CFG.XML[7]: bad tag", "100% bad", "a text"}));
    }
    // The log went out of scope while active. It must not stay registered, or this call would
    // reach a dead object.
    EXPECT_EQ(RaisedBy(cmnErrorLog::modeRecord, "after the log has gone"), none);
}

TEST(ErrorLog, KeepsTheFirstEntriesThatItHasRoomFor) {
    cmnErrorLog log(2);
    for (LPCSTR text : {"one", "two", "three"})
        log.add(text);
    EXPECT_EQ(TextsOf(log), (std::vector<std::string>{"one", "two"}));
    CHAR text[4];
    ULONGLONG size = 3;
    // "one" needs four bytes with its terminator. The call with 3 fails and sets size to 4, which
    // lets the same call succeed next.
    EXPECT_FALSE(log.entries()[0]->getText(text, size));
    EXPECT_EQ(size, 4u);
    EXPECT_TRUE(log.entries()[0]->getText(text, size));

    log.clear();
    log.flags = cmnErrorLog::flagClosed;
    // The cleared log has room again, so it is the flag that keeps this entry out.
    log.add("four");
    EXPECT_TRUE(log.entries().empty());
}
