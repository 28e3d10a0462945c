// XML documents as trees of nodes, and the prefixes that are in force at a node.
//
// Texts and nodes that a call hands out are the caller's. What is absent is S_FALSE with a null pointer.
#pragma once

#include <oleauto.h>
#include <unknwn.h>

typedef enum tagDOMNodeType {
    NODE_ELEMENT = 1,
    NODE_ATTRIBUTE = 2,
    NODE_TEXT = 3,
    NODE_PROCESSING_INSTRUCTION = 7,
    NODE_COMMENT = 8,
    NODE_DOCUMENT = 9,
} DOMNodeType;

struct IXMLDOMNodeList;
struct IXMLDOMNamedNodeMap;

struct IXMLDOMNode : IUnknown {
    virtual HRESULT STDMETHODCALLTYPE get_childNodes(IXMLDOMNodeList** children) = 0;
    virtual HRESULT STDMETHODCALLTYPE get_attributes(IXMLDOMNamedNodeMap** attributes) = 0;
    virtual HRESULT STDMETHODCALLTYPE removeChild(IXMLDOMNode* child, IXMLDOMNode** removed) = 0;
    virtual HRESULT STDMETHODCALLTYPE appendChild(IXMLDOMNode* child, IXMLDOMNode** appended) = 0;
    virtual HRESULT STDMETHODCALLTYPE get_text(BSTR* text) = 0;  // an element's has no white space at its ends
    virtual HRESULT STDMETHODCALLTYPE put_text(BSTR text) = 0;
    virtual HRESULT STDMETHODCALLTYPE get_xml(BSTR* xml) = 0;
    virtual HRESULT STDMETHODCALLTYPE get_namespaceURI(BSTR* uri) = 0;
    virtual HRESULT STDMETHODCALLTYPE get_baseName(BSTR* name) = 0;
};

struct IXMLDOMNodeList : IUnknown {
    virtual HRESULT STDMETHODCALLTYPE get_item(LONG index, IXMLDOMNode** node) = 0;
    virtual HRESULT STDMETHODCALLTYPE get_length(LONG* length) = 0;
};

struct IXMLDOMNamedNodeMap : IUnknown {
    virtual HRESULT STDMETHODCALLTYPE getNamedItem(BSTR qualifiedName, IXMLDOMNode** node) = 0;
};

struct IXMLDOMAttribute : IXMLDOMNode {
    virtual HRESULT STDMETHODCALLTYPE put_value(VARIANT value) = 0;
};

struct IXMLDOMElement : IXMLDOMNode {
    virtual HRESULT STDMETHODCALLTYPE setAttributeNode(IXMLDOMAttribute* attribute, IXMLDOMAttribute** replaced) = 0;
};

struct IXMLDOMProcessingInstruction : IXMLDOMNode {};

struct IXMLDOMDocument : IXMLDOMNode {
    virtual HRESULT STDMETHODCALLTYPE get_documentElement(IXMLDOMElement** root) = 0;
    virtual HRESULT STDMETHODCALLTYPE createProcessingInstruction(BSTR target, BSTR data,
                                                                  IXMLDOMProcessingInstruction** instruction) = 0;
    virtual HRESULT STDMETHODCALLTYPE createNode(VARIANT type, BSTR qualifiedName, BSTR uri, IXMLDOMNode** node) = 0;
    // A text that is not well formed gives S_FALSE and leaves the document empty.
    virtual HRESULT STDMETHODCALLTYPE load(VARIANT path, VARIANT_BOOL* loaded) = 0;
    virtual HRESULT STDMETHODCALLTYPE put_async(VARIANT_BOOL on) = 0;
    virtual HRESULT STDMETHODCALLTYPE loadXML(BSTR xml, VARIANT_BOOL* loaded) = 0;
    virtual HRESULT STDMETHODCALLTYPE save(VARIANT path) = 0;
    virtual HRESULT STDMETHODCALLTYPE put_validateOnParse(VARIANT_BOOL on) = 0;
    virtual HRESULT STDMETHODCALLTYPE put_resolveExternals(VARIANT_BOOL on) = 0;
};

struct IXMLDOMDocument2 : IXMLDOMDocument {};

// A text is asked for twice: without a buffer for its length, then with room for that and the terminator.
struct IMXNamespaceManager : IUnknown {
    virtual HRESULT STDMETHODCALLTYPE pushNodeContext(IXMLDOMNode* node, VARIANT_BOOL withAncestors) = 0;
    virtual HRESULT STDMETHODCALLTYPE popContext() = 0;
    virtual HRESULT STDMETHODCALLTYPE declarePrefix(const WCHAR* prefix, const WCHAR* uri) = 0;
    virtual HRESULT STDMETHODCALLTYPE getPrefix(const WCHAR* uri, LONG index, WCHAR* prefix, int* length) = 0;
    virtual HRESULT STDMETHODCALLTYPE getURI(const WCHAR* prefix, IXMLDOMNode* context, WCHAR* uri, int* length) = 0;
};

extern "C" const CLSID CLSID_DOMDocument60;
extern "C" const CLSID CLSID_MXNamespaceManager60;
extern "C" const IID IID_IXMLDOMNode;
extern "C" const IID IID_IXMLDOMNodeList;
extern "C" const IID IID_IXMLDOMNamedNodeMap;
extern "C" const IID IID_IXMLDOMAttribute;
extern "C" const IID IID_IXMLDOMElement;
extern "C" const IID IID_IXMLDOMProcessingInstruction;
extern "C" const IID IID_IXMLDOMDocument;
extern "C" const IID IID_IXMLDOMDocument2;
extern "C" const IID IID_IMXNamespaceManager;
