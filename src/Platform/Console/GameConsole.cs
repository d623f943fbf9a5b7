using System.Diagnostics;

namespace Platform;

/// <summary>The console of the running program. Every method may be called from any thread.</summary>
public static class GameConsole
{
    /// <summary>How many printed exceptions are remembered.</summary>
    private const int MostExceptions = 10;

    /// <summary>What a listener writes is heard, but not what is written because of that: there would be no end.</summary>
    private const int MostNested = 2;

    /// <summary>An exception that comes back in every frame would bury all else.</summary>
    private static RecentTexts s_printedExceptions = new(MostExceptions);

    /// <summary>How many messages the present thread is telling, each of them but the first written by a listener.</summary>
    [ThreadStatic]
    private static int s_nested;

    /// <summary>Hears every message with its stack, on the thread that wrote it.</summary>
    public static event Action<string, string, MessageKind>? MessageWritten;

    /// <summary>Where messages are printed; none keeps them from the terminal.</summary>
    public static TextWriter? Output { get; set; } = Console.Out;

    /// <summary>Where warnings and errors are printed while <see cref="Output"/> is none.</summary>
    public static TextWriter? ErrorOutput { get; set; }

    public static void Log(string text) => Write(text, "", MessageKind.Plain);

    public static void Warn(string text) => Write(text, "", MessageKind.Warning);

    public static void Error(string text) => Write(text, new StackTrace(1).ToString(), MessageKind.Error);

    public static void Assert(bool condition, string text)
    {
        if (!condition)
            Write(text, new StackTrace(1).ToString(), MessageKind.Assertion);
    }

    public static void Exception(Exception exception) =>
        Write($"{exception.GetType().Name}: {exception.Message}", exception.StackTrace ?? "", MessageKind.Exception);

    /// <summary>Prints again what was printed before, for who has changed a script and wants to see whether its mistake is gone.</summary>
    public static void ForgetExceptions() => s_printedExceptions = new RecentTexts(MostExceptions);

    /// <summary>Prints a line as long as somebody takes it: a terminal may be closed, and the disk behind an output full.</summary>
    public static void Print(TextWriter output, string text)
    {
        try
        {
            // One call a line, so that threads never mix theirs.
            output.WriteLine(text);
            output.Flush();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or ObjectDisposedException)
        {
            // The game goes on without it.
        }
    }

    private static void Write(string text, string stack, MessageKind kind)
    {
        var output = Output ?? (kind == MessageKind.Plain ? null : ErrorOutput);
        if (output != null)
            Print(output, text, stack, kind);

        if (s_nested == MostNested)
            return;

        s_nested++;
        foreach (var listener in Delegate.EnumerateInvocationList(MessageWritten))
        {
            try
            {
                listener(text, stack, kind);
            }
            catch (Exception exception)
            {
                // Telling the listeners of it would only make the same one fail again.
                if (output != null)
                    Print(output, $"A listener of the console fails: {exception}");
            }
        }

        s_nested--;
    }

    private static void Print(TextWriter output, string text, string stack, MessageKind kind)
    {
        if (kind == MessageKind.Exception)
        {
            text = $"{text}\n{stack}";
            if (s_printedExceptions.IsRepeat(text))
                return;
        }

        Print(output, text);
    }
}
