// The short names of languages in file names and descriptions.
#pragma once

#include "pal/text.h"

// How resource libraries, help files and descriptions name a language: "enUS", and "deDE" for all of German. Empty when
// the language has no name.
WideView ResGetLanguageName(LANGID language);
