// The list of the user's templates.
#include "ui/pages/summary/template_list.h"

#include "fuzz.h"

FUZZ(input) {
    const std::vector<WideText> paths = ParseTemplateList(input);
    for (const WideText& path : paths)
        Expect(path.size() <= kLongestTemplatePath && path.find(u'\r') == path.npos && path.find(u'\0') == path.npos);
    // Compared are the paths, not the input's text: what the first parse gave must survive
    // formatting and a second parse.
    Expect(ParseTemplateList(FormatTemplateList(paths)) == paths);
}
