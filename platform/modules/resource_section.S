// Gives a shared library the resources that a Windows library carries in itself, where LoadLibraryW looks for them.
    .section .rsrc, "a", @progbits
    .balign 16
    .incbin RESOURCE_LIBRARY

    .section .note.GNU-stack, "", @progbits
