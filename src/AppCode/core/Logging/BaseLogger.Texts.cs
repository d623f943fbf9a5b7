using System.Diagnostics;
using System.Runtime.CompilerServices;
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
    public static string GetStackInfo()
    {
        var frames = new StackTrace().GetFrames();
        var caller = FindCaller(frames);
        return caller < frames.Length && frames[caller].GetMethod() is { } method
            ? $"{method.DeclaringType?.Name}.{method.Name}(): "
            : "StackInfo";
    }

    /// <summary>The call stack from the code that logs outward, a line each.</summary>
    public static string GetStacksInfo()
    {
        var frames = new StackTrace().GetFrames();
        return new StackTrace(frames[FindCaller(frames)..]).ToString();
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void Write(LogLevel level, object? message, ReadOnlySpan<object?> args)
    {
        var text = LoggerStringFormat(message, args);
        Log(level < LogLevel.ERROR
            ? $" [{level}]: {(_isShowStack ? GetStackInfo() : "")}{text}"
            : $" [{level}]: {text}\n{(_isShowStack ? GetStacksInfo() : "")}", level, echo: true);
    }

    /// <summary>The first frame outside the logger; how many are inside depends on what the compiler has merged.</summary>
    private static int FindCaller(StackFrame[] frames)
    {
        var index = 0;
        while (index < frames.Length && frames[index].GetMethod()?.DeclaringType is { } type
               && (type == typeof(BaseLogger) || type == typeof(GameLogger)))
        {
            index++;
        }

        return index;
    }
}
