namespace System.Runtime.CompilerServices;

// Required by records and init setters, but missing in the framework for which generators are built.
internal static class IsExternalInit;
