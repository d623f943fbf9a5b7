using System.Diagnostics;

namespace Platform;

/// <summary>Prints log messages and passes them to listeners. Thread-safe.</summary>
public static class GameConsole
{
    private const int MaxRememberedExceptions = 10;

    /// <summary>
    /// Messages that listeners write reach the listeners, too. Messages written in response to those don't, to prevent endless recursion.
    /// </summary>
    private const int MaxNestingDepth = 2;

    /// <summary>Used to print a repeated exception only once: one per frame would bury everything else.</summary>
    private static RecentMessages s_printedExceptions = new(MaxRememberedExceptions);

    /// <summary>Nesting depth of messages on this thread, since listeners may write messages themselves.</summary>
    [ThreadStatic]
    private static int s_nestingDepth;

    /// <summary>Raised for every message, with its text, stack trace and kind, on the thread that wrote it.</summary>
    public static event Action<string, string, MessageKind>? MessageWritten;

    /// <summary>Where all messages are printed, or null.</summary>
    public static TextWriter? Output { get; set; } = Console.Out;

    /// <summary>Where warnings and errors are printed if <see cref="Output"/> is null.</summary>
    public static TextWriter? ErrorOutput { get; set; }

    public static void Log(string text) => Write(text, "", MessageKind.Info);

    public static void Warn(string text) => Write(text, "", MessageKind.Warning);

    public static void Error(string text) => Write(text, CallStack.Format(new StackTrace(1).GetFrames()), MessageKind.Error);

    public static void Assert(bool condition, string text)
    {
        if (!condition)
            Write(text, CallStack.Format(new StackTrace(1).GetFrames()), MessageKind.Assertion);
    }

    public static void LogException(Exception exception) =>
        Write($"{exception.GetType().Name}: {exception.Message}", CallStack.FormatStackTrace(exception), MessageKind.Exception);

    /// <summary>Forgets which exceptions were printed so that they are printed again, for example after scripts were reloaded.</summary>
    public static void ForgetExceptions() => s_printedExceptions = new RecentMessages(MaxRememberedExceptions);

    /// <summary>Prints a line. Ignores failures, such as a closed terminal or a full disk.</summary>
    public static void Print(TextWriter output, string text)
    {
        try
        {
            // A single call per line, so the lines of different threads don't mix.
            output.WriteLine(text);
            output.Flush();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or ObjectDisposedException)
        {
            // The game continues without this output.
        }
    }

    private static void Write(string text, string stackTrace, MessageKind kind)
    {
        var output = Output ?? (kind == MessageKind.Info ? null : ErrorOutput);
        if (output != null)
            Print(output, text, stackTrace, kind);

        if (s_nestingDepth == MaxNestingDepth)
            return;

        s_nestingDepth++;
        foreach (var listener in Delegate.EnumerateInvocationList(MessageWritten))
        {
            try
            {
                listener(text, stackTrace, kind);
            }
            catch (Exception exception)
            {
                // Not passed to the listeners: the same listener would fail again.
                if (output != null)
                    Print(output, $"A console listener failed: {exception}");
            }
        }

        s_nestingDepth--;
    }

    private static void Print(TextWriter output, string text, string stackTrace, MessageKind kind)
    {
        if (kind == MessageKind.Exception)
        {
            text = $"{text}\n{stackTrace}";
            if (s_printedExceptions.ContainsOrAdd(text))
                return;
        }

        Print(output, text);
    }
}

public enum MessageKind
{
    Error,
    Assertion,
    Warning,
    Info,
    Exception,
}
