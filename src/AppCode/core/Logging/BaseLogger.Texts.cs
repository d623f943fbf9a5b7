using System.Diagnostics;
using System.Text;
using GameEngine.Utils;

namespace Plugins.Base;

public static partial class BaseLogger
{
    /// <summary>Fills the numbered places of a message. Without arguments braces stay; a bad format gives its error's text.</summary>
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

    /// <summary>Names the code that logs.</summary>
    public static string GetStackInfo() => FindCallers() is [var caller, ..] ? $"{Show(caller)}: " : "StackInfo";

    /// <summary>The call stack from the code that logs outward, a line each.</summary>
    public static string GetStacksInfo()
    {
        // The runtime's own text costs ten times as much.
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

    /// <summary>The frames outside the logger; how many are inside depends on what the compiler has merged.</summary>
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
