// What the validation of a print ticket answers.
#pragma once

#include <windef.h>

#define S_PT_NO_CONFLICT ((HRESULT)0x00040001)
