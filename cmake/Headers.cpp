// The precompiled headers need a source that they are built for.
