// Any file as a PostScript printer description: it is read, gets a size, loses one, and is saved and read again.
#include "fuzz.h"
#include "legacy/ppd/CPPD.h"
#include "legacy/sample_ppd.h"
#include "testing/machine.h"

static void ExpectSoundPapers(CPPD& ppd) {
    for (LONG index = 0; index < ppd.getPaperCount(); ++index) {
        const PpdPaperRecord paper = ppd.getPaper(index);
        Expect(!paper.widthText[255] && !paper.heightText[255] && !paper.keyword[255] && !paper.translation[255]);
        // Infinity and NaN minus themselves give NaN, which is not equal to 0.
        Expect(paper.widthMillimetres - paper.widthMillimetres == 0);  // finite
    }
}

FUZZ(input) {
    static platform::Machine machine;
    // One byte serves several ends: its lowest bit chooses the seed, its remainder by 5 the line
    // ends, and its value the length of a text, 0 to 255.
    const uint8_t choice = TakeByte(input);
    machine.write("C:\\press.ppd", (choice & 1) ? Edited(kSamplePpd, input) : std::string(input));
    CPPD ppd(u"C:\\press.ppd");
    ExpectSoundPapers(ppd);

    const LONG papers = ppd.getPaperCount();
    ppd.setLineEndMode(choice % 5);
    ppd.addCustomPageSize("Menu", std::string(choice, 'x'), 500, 700);
    // A size is added only to a file that has papers and a good status; the bool then counts as 1
    // in the sum below.
    const bool isAdded = papers != 0 && ppd.getStatus() == CPPD::Status::ok;
    Expect(ppd.getPaperCount() == papers + isAdded);
    // A4 in points.
    ppd.removeCustomPageSize(595, 842);
    ExpectSoundPapers(ppd);

    ppd.save(u"C:\\saved.ppd");
    CPPD saved(u"C:\\saved.ppd");
    // Even when the input was no description at all, the saved file must read without an error.
    Expect(saved.getStatus() == CPPD::Status::ok);
    ExpectSoundPapers(saved);
}
