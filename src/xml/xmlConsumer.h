// Receives a document from xmlReader. All names and texts lie in the reader's buffer and last only for the call.
#pragma once

#include "xml/xmlName.h"
#include "xml/xmlNamespace.h"

class xmlConsumer {
  public:
    // Any other answer stops the reading, and xmlReader::parse returns it.
    enum Answer : DWORD {
        failed = 0,
        goOn = 1,
        skipEnd = 2,  // stops too; an element without content is not followed by its end
    };

    virtual ~xmlConsumer() = default;

    // The namespaces are those that the element declares itself.
    virtual DWORD beginElement(const xmlName_t& name, const xmlDeclarations& declarations,
                               const xmlAttributes& attributes, void* context) = 0;
    // These two texts are not terminated. A comment comes with its delimiters.
    virtual DWORD comment(LPCWSTR text, DWORD length, void* context);
    virtual DWORD elementData(LPCWSTR text, DWORD length, void* context);
    virtual DWORD endElement(const xmlName_t& name, void* context);
    // Also the XML declaration. Refuses a document that names an encoding which the reader does not know.
    virtual DWORD instruction(const xmlName_t& target, const xmlAttributes& attributes, void* context);
};
