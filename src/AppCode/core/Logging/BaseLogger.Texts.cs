using System.Diagnostics;
using System.Text;
using GameEngine.Utils;

namespace Plugins.Base;

public static partial class BaseLogger
{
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
    public static string GetStackInfo() => FindCallers() is [var caller, ..] ? $"{Show(caller)}: " : "StackInfo";

    /// <summary>The call stack, starting with the method that logs, one line per frame.</summary>
    public static string GetStacksInfo()
    {
        // StackTrace.ToString would take ten times as long.
        var text = new StringBuilder();
        foreach (var frame in FindCallers())
            text.Append("   at ").Append(Show(frame)).Append('\n');
        return text.ToString();
    }

    private static void Write(LogLevel level, object? message, ReadOnlySpan<object?> args)
    {
        var text = LoggerStringFormat(message, args);
        Log(level < LogLevel.ERROR
            ? $" [{level}]: {(s_showsStack ? GetStackInfo() : "")}{text}"
            : $" [{level}]: {text}\n{(s_showsStack ? GetStacksInfo() : "")}", level, echo: true);
    }

    /// <summary>The stack frames outside the logger. They are found by type, since inlining changes the number of frames inside.</summary>
    private static ReadOnlySpan<StackFrame> FindCallers()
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

    private static string Show(StackFrame frame) =>
        frame.GetMethod() is { } method ? $"{method.DeclaringType?.Name}.{method.Name}()" : "unknown";
}
