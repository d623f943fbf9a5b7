namespace Plugins.Base;

// Overloads for one and two arguments, which avoid boxing if the level is disabled.
public static partial class BaseLogger
{
    public static void Debug<T>(string message, T value)
    {
        if (IsOn(LogLevel.DEBUG))
            Write(LogLevel.DEBUG, message, ToList(value));
    }

    public static void Debug<T1, T2>(string message, T1 first, T2 second)
    {
        if (IsOn(LogLevel.DEBUG))
            Write(LogLevel.DEBUG, message, [first, second]);
    }

    public static void Info<T>(string message, T value)
    {
        if (IsOn(LogLevel.INFO))
            Write(LogLevel.INFO, message, ToList(value));
    }

    public static void Info<T1, T2>(string message, T1 first, T2 second)
    {
        if (IsOn(LogLevel.INFO))
            Write(LogLevel.INFO, message, [first, second]);
    }

    public static void Warning<T>(string message, T value)
    {
        if (IsOn(LogLevel.WARNING))
            Write(LogLevel.WARNING, message, ToList(value));
    }

    public static void Warning<T1, T2>(string message, T1 first, T2 second)
    {
        if (IsOn(LogLevel.WARNING))
            Write(LogLevel.WARNING, message, [first, second]);
    }

    /// <summary>An array is used as the argument list, not as a single argument.</summary>
    private static object?[] ToList(object? value) => value as object?[] ?? [value];
}
