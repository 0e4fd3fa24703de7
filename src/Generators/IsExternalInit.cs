namespace System.Runtime.CompilerServices;

// Records and init setters need it; the generators' framework does not have it.
internal static class IsExternalInit;
