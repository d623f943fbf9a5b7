using Plugins.Base;

namespace GameEngine.Utils;

// Overloads for one and two arguments, which avoid boxing if the level is disabled.
public static partial class GameLogger
{
    public static void Debug<T>(string message, T value) => BaseLogger.Debug(message, value);

    public static void Debug<T1, T2>(string message, T1 first, T2 second) => BaseLogger.Debug(message, first, second);

    public static void Info<T>(string message, T value) => BaseLogger.Info(message, value);

    public static void Info<T1, T2>(string message, T1 first, T2 second) => BaseLogger.Info(message, first, second);

    public static void Warning<T>(string message, T value) => BaseLogger.Warning(message, value);

    public static void Warning<T1, T2>(string message, T1 first, T2 second) => BaseLogger.Warning(message, first, second);
}
