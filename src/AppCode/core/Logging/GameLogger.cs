using Plugins.Base;

namespace GameEngine.Utils;

/// <summary>The logger for game code and scripts. Drops a message if it equals one of the last ten.</summary>
[LuaVisible]
public static class GameLogger
{
    private const int MaxRecentMessages = 10;

    /// <summary>Unused; kept for the scripts.</summary>
    public static List<string> infoFilterList = [];

    private static readonly RecentMessages s_recentMessages = new(MaxRecentMessages);

    static GameLogger() => BaseLogger.SetFilterMsgCallback(HashString);

    public static void Debug(object? message, params ReadOnlySpan<object?> args) => BaseLogger.Debug(message, args);

    public static void Info(object? message, params ReadOnlySpan<object?> args) => BaseLogger.Info(message, args);

    public static void Warning(object? message, params ReadOnlySpan<object?> args) => BaseLogger.Warning(message, args);

    public static void Error(object? message, params ReadOnlySpan<object?> args) => BaseLogger.Error(message, args);

    public static void Except(object? message, params ReadOnlySpan<object?> args) => BaseLogger.Except(message, args);

    public static void Critical(object? message, params ReadOnlySpan<object?> args) => BaseLogger.Critical(message, args);

    // Overloads for one and two arguments, which avoid boxing if the level is disabled.
    public static void Debug<T>(string message, T value) => BaseLogger.Debug(message, value);

    public static void Debug<T1, T2>(string message, T1 first, T2 second) => BaseLogger.Debug(message, first, second);

    public static void Info<T>(string message, T value) => BaseLogger.Info(message, value);

    public static void Info<T1, T2>(string message, T1 first, T2 second) => BaseLogger.Info(message, first, second);

    public static void Warning<T>(string message, T value) => BaseLogger.Warning(message, value);

    public static void Warning<T1, T2>(string message, T1 first, T2 second) => BaseLogger.Warning(message, first, second);

    /// <summary>Logs a warning, despite its name.</summary>
    public static void SNError(object? message, params ReadOnlySpan<object?> args) => BaseLogger.Warning(message, args);

    public static void Assert(bool condition, object? message = null, params ReadOnlySpan<object?> args) =>
        BaseLogger.Assert(condition, message, args);

    /// <summary>Logs a debug message if the condition is false.</summary>
    public static void Test(bool condition, object? message = null, params ReadOnlySpan<object?> args)
    {
        if (condition || (BaseLogger.currentLogLevels & (int)LogLevel.DEBUG) == 0)
            return;

        var text = message == null ? "comparison not pass!!" : BaseLogger.LoggerStringFormat(message, args);
        BaseLogger.Debug($"Test {text} #");
    }

    public static void ArrayDebug(object?[] values)
    {
        if ((BaseLogger.currentLogLevels & (int)LogLevel.DEBUG) != 0)
            BaseLogger.Debug("Array: " + string.Join(", ", values));
    }

    public static void SetShowStackState(bool show) => BaseLogger.SetShowStackState(show);

    public static void SetWriteState(bool write) => BaseLogger.SetWriteState(write);

    public static void RegisterLogMsgCallBack(BaseLogger.LogMsgCallback callback) =>
        BaseLogger.RegisterLogMsgCallBack(callback);

    public static void UnRegisterLogMsgCallBack(BaseLogger.LogMsgCallback callback) =>
        BaseLogger.UnRegisterLogMsgCallBack(callback);

    public static void Release() => BaseLogger.Release();

    /// <summary>Whether a message repeats one of the last ten. Can be used on any thread.</summary>
    public static bool HashString(string message) => s_recentMessages.ContainsOrAdd(message);
}
