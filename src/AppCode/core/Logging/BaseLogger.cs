using System.Collections.Concurrent;
using System.Diagnostics;
using GameEngine.Utils;

namespace Plugins.Base;

/// <summary>
/// The process-wide logger. Writes to the console, to callbacks and to a log file for each session. Can be used on any thread.
/// </summary>
public static class BaseLogger
{
    /// <summary>Marks console messages from the logger so that they aren't logged again.</summary>
    internal const string LOGGER_PREFIX = "[`Logger`]";

    /// <summary>Mask of all <see cref="LogLevel"/> flags.</summary>
    internal const int AllLevels = 63;

    /// <summary>Maximum number of messages queued for the callbacks. Further messages don't reach them.</summary>
    private const int MaxPendingMessages = 1000;

    /// <summary>Mask of the enabled <see cref="LogLevel"/> flags.</summary>
    public static int currentLogLevels = AllLevels;

    private static readonly ConcurrentQueue<(string Text, LogLevel Level)> s_pendingMessages = [];
    private static int s_callbackThreadId;
    private static bool s_isInvokingCallbacks;
    private static Func<string, bool>? s_filter;
    private static LogMsgCallback? s_callbacks;
    private static bool s_showsStack = true;
    private static bool s_writesToFile = true;
    private static LogWriter? s_logWriter;

    static BaseLogger()
    {
        Init();
        GameConsole.MessageWritten += ProcessExceptionReport;
    }

    /// <summary>Starts logging, if it hasn't started yet. Without a running engine, there is no log file.</summary>
    public static void Init() => s_logWriter ??= new LogWriter();

    /// <summary>Stops all logging until the next <see cref="Init"/>.</summary>
    public static void Release()
    {
        s_filter = null;
        s_callbacks = null;
        s_pendingMessages.Clear();
        s_logWriter?.Release();
        s_logWriter = null;
    }

    public static void Debug(object? message, params ReadOnlySpan<object?> args)
    {
        if (IsEnabled(LogLevel.DEBUG))
            Write(LogLevel.DEBUG, message, args);
    }

    public static void Info(object? message, params ReadOnlySpan<object?> args)
    {
        if (IsEnabled(LogLevel.INFO))
            Write(LogLevel.INFO, message, args);
    }

    public static void Warning(object? message, params ReadOnlySpan<object?> args)
    {
        if (IsEnabled(LogLevel.WARNING))
            Write(LogLevel.WARNING, message, args);
    }

    public static void Error(object? message, params ReadOnlySpan<object?> args)
    {
        if (IsEnabled(LogLevel.ERROR))
            Write(LogLevel.ERROR, message, args);
    }

    public static void Except(object? message, params ReadOnlySpan<object?> args)
    {
        if (IsEnabled(LogLevel.EXCEPT))
            Write(LogLevel.EXCEPT, message, args);
    }

    public static void Critical(object? message, params ReadOnlySpan<object?> args)
    {
        if (IsEnabled(LogLevel.CRITICAL))
            Write(LogLevel.CRITICAL, message, args);
    }

    // Overloads for one and two arguments, which avoid boxing if the level is disabled.
    public static void Debug<T>(string message, T value)
    {
        if (IsEnabled(LogLevel.DEBUG))
            Write(LogLevel.DEBUG, message, ToArguments(value));
    }

    public static void Debug<T1, T2>(string message, T1 first, T2 second)
    {
        if (IsEnabled(LogLevel.DEBUG))
            Write(LogLevel.DEBUG, message, [first, second]);
    }

    public static void Info<T>(string message, T value)
    {
        if (IsEnabled(LogLevel.INFO))
            Write(LogLevel.INFO, message, ToArguments(value));
    }

    public static void Info<T1, T2>(string message, T1 first, T2 second)
    {
        if (IsEnabled(LogLevel.INFO))
            Write(LogLevel.INFO, message, [first, second]);
    }

    public static void Warning<T>(string message, T value)
    {
        if (IsEnabled(LogLevel.WARNING))
            Write(LogLevel.WARNING, message, ToArguments(value));
    }

    public static void Warning<T1, T2>(string message, T1 first, T2 second)
    {
        if (IsEnabled(LogLevel.WARNING))
            Write(LogLevel.WARNING, message, [first, second]);
    }

    /// <summary>Logs an error if the condition is false, and continues.</summary>
    public static void Assert(bool condition, object? message = null, params ReadOnlySpan<object?> args)
    {
        if (!condition && IsEnabled(LogLevel.ERROR))
            Error("Assert {0} #", message == null ? "comparison not pass!!" : LoggerStringFormat(message, args));
    }

    /// <summary>Passes a formatted message to the callbacks and, unless the filter drops it, to the file and the console.</summary>
    /// <param name="echo">Whether a message for the file also goes to the console.</param>
    public static void Log(string text, LogLevel level, bool echo)
    {
        QueueForCallbacks(text, level);
        if (s_filter?.Invoke(text) == true || s_logWriter is not { } writer)
            return;

        if (s_writesToFile)
            writer.Write(text, level, echo);
        else
            LogWriter.EchoSafely(text, level);
    }

    /// <summary>Sets whether messages contain the name of the method that logs or, for errors, the call stack.</summary>
    public static void SetShowStackState(bool show) => s_showsStack = show;

    /// <summary>Sets whether messages are written to the file, too.</summary>
    public static void SetWriteState(bool write) => s_writesToFile = write;

    /// <param name="filter">Returns whether to drop a message. Called on any thread.</param>
    public static void SetFilterMsgCallback(Func<string, bool>? filter) => s_filter = filter;

    /// <summary>
    /// Registers a callback for all messages, including messages that the filter drops. It is only called on the current thread, since
    /// scripts can't run on other threads.
    /// </summary>
    public static void RegisterLogMsgCallBack(LogMsgCallback callback)
    {
        if (s_callbacks?.GetInvocationList().Contains(callback) == true)
        {
            Warning("BaseLogger RegisterLogMsgCallBack duplicate ({0})", callback);
            return;
        }

        s_callbackThreadId = Environment.CurrentManagedThreadId;
        s_callbacks += callback;
    }

    public static void UnRegisterLogMsgCallBack(LogMsgCallback callback) => s_callbacks -= callback;

    /// <summary>Formats a message. Without arguments, braces are kept. If the format is invalid, returns the exception's message.</summary>
    public static string LoggerStringFormat(object? message, params ReadOnlySpan<object?> args)
    {
        var text = message?.ToString() ?? "";
        if (args.IsEmpty)
            return text;

        try
        {
            return string.Format(text, args);
        }
        catch (Exception exception)
        {
            return exception.Message;
        }
    }

    /// <summary>The name of the method that logs.</summary>
    public static string GetStackInfo() => GetCallerFrames() is [var caller, ..] ? $"{CallStack.Format(caller)}: " : "StackInfo";

    /// <summary>The call stack, starting with the method that logs, one line per frame.</summary>
    public static string GetStacksInfo() => CallStack.Format(GetCallerFrames());

    /// <summary>Logs messages that other code has written to the console.</summary>
    internal static void ProcessExceptionReport(string message, string stack, MessageKind kind)
    {
        if (message.StartsWith(LOGGER_PREFIX, StringComparison.Ordinal))
            return;

        var level = kind switch
        {
            MessageKind.Error => LogLevel.ERROR,
            MessageKind.Warning => LogLevel.WARNING,
            MessageKind.Info => LogLevel.INFO,
            MessageKind.Exception => LogLevel.EXCEPT,
            _ => LogLevel.DEBUG,
        };
        if (IsEnabled(level))
            Log($" [SYS_{level}]: {message}\n{stack}", level, echo: false);
    }

    /// <summary>Passes messages from other threads to the callbacks. Called every frame.</summary>
    internal static void InvokeCallbacks()
    {
        if (Environment.CurrentManagedThreadId != s_callbackThreadId || s_isInvokingCallbacks)
            return;

        s_isInvokingCallbacks = true;
        while (s_pendingMessages.TryDequeue(out var message))
        {
            foreach (var callback in Delegate.EnumerateInvocationList(s_callbacks))
                InvokeCallback(callback, message.Text, message.Level);
        }

        s_isInvokingCallbacks = false;
    }

    private static void InvokeCallback(LogMsgCallback callback, string text, LogLevel level)
    {
        try
        {
            callback(text, level);
        }
        catch (Exception exception)
        {
            GameConsole.LogException(exception);
        }
    }

    /// <summary>
    /// Queues a message for the callbacks. On the callbacks' thread, it is delivered immediately. Messages that a callback logs are
    /// dropped, to prevent endless recursion.
    /// </summary>
    private static void QueueForCallbacks(string text, LogLevel level)
    {
        var isCallbackThread = Environment.CurrentManagedThreadId == s_callbackThreadId;
        if (s_callbacks == null || (isCallbackThread && s_isInvokingCallbacks) || s_pendingMessages.Count >= MaxPendingMessages)
            return;

        s_pendingMessages.Enqueue((text, level));
        InvokeCallbacks();
    }

    private static bool IsEnabled(LogLevel level) => (currentLogLevels & (int)level) != 0;

    private static void Write(LogLevel level, object? message, ReadOnlySpan<object?> args)
    {
        var text = LoggerStringFormat(message, args);
        Log(level < LogLevel.ERROR
            ? $" [{level}]: {(s_showsStack ? GetStackInfo() : "")}{text}"
            : $" [{level}]: {text}\n{(s_showsStack ? GetStacksInfo() : "")}", level, echo: true);
    }

    /// <summary>The stack frames outside the logger. They are found by type, since inlining changes the number of frames inside.</summary>
    private static ReadOnlySpan<StackFrame> GetCallerFrames()
    {
        var frames = new StackTrace().GetFrames();
        var index = 0;
        while (index < frames.Length && frames[index].GetMethod()?.DeclaringType is { } type
               && (type == typeof(BaseLogger) || type == typeof(GameLogger)))
        {
            index++;
        }

        return frames.AsSpan(index);
    }

    /// <summary>An array is used as the argument list, not as a single argument.</summary>
    private static object?[] ToArguments(object? value) => value as object?[] ?? [value];

    [LuaVisible]
    public delegate void LogMsgCallback(string message, LogLevel level);
}

/// <summary>Log levels, as flags of a mask.</summary>
public enum LogLevel
{
    NONE = 0,
    DEBUG = 1,
    INFO = 2,
    WARNING = 4,
    ERROR = 8,
    EXCEPT = 16,
    CRITICAL = 32,
}
