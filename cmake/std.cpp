// Carries the precompiled standard library; see std.h.
