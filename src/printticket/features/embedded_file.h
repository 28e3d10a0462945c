// Fonts and images that travel inside a ticket, for whoever prints it on another computer.
#pragma once

#include "printticket/schema/PrintSchemaDocument.h"

// Enough for a font of a Far Eastern script. In memory a ticket takes nearly three bytes for each of the file's.
constexpr DWORD kLargestEmbeddedFile = 32 * 1024 * 1024;

// The file becomes the property's value. The path may come from any program: the property stays without a value when it
// leads to a pipe or a device, or to a file that is too large or cannot be read whole.
void PtEmbedFileAsBase64(const SchemaElement& property, WideView path);
