namespace System.Runtime.CompilerServices;

/// <summary>Lets records be used in code that runs inside older compilers' hosts.</summary>
internal static class IsExternalInit;
