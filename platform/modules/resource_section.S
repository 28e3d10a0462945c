// Gives a shared library the resources that a Windows library carries in itself, where LoadLibraryW looks for them. The
// section stays although nothing refers to it.
    .section .rsrc, "aR", @progbits
    .balign 16
    .incbin RESOURCE_LIBRARY

    .section .note.GNU-stack, "", @progbits
