using System.Diagnostics;
using System.Text;
using System.Text.RegularExpressions;

namespace Platform;

/// <summary>
/// Formats call stacks with the names from the source code. The compiler moves the code of iterators, async methods, lambdas
/// and local functions to types and methods with generated names. Here, the method that contains the code is named instead.
/// </summary>
public static partial class CallStack
{
    /// <summary>Returns one line for each stack frame.</summary>
    public static string Format(ReadOnlySpan<StackFrame> frames)
    {
        // StackTrace.ToString would take several times as long.
        var text = new StringBuilder();
        foreach (var frame in frames)
            text.Append("   at ").Append(Format(frame)).Append('\n');
        return text.ToString();
    }

    /// <summary>Returns the type and method, such as "Driver.HandOver()".</summary>
    public static string Format(StackFrame frame)
    {
        if (frame.GetMethod() is not { } method)
            return "unknown";

        var type = method.DeclaringType;
        var name = $"{type?.Name}.{method.Name}()";
        while (type is { DeclaringType: not null } && type.Name[0] == '<')
        {
            type = type.DeclaringType;
            name = $"{type.Name}.{name}";
        }

        return ReplaceGeneratedNames(name);
    }

    /// <summary>Returns an exception's stack trace, with line numbers. Empty if the exception wasn't thrown.</summary>
    public static string FormatStackTrace(Exception exception) => ReplaceGeneratedNames(exception.StackTrace ?? "");

    private static string ReplaceGeneratedNames(string text) =>
        text.Contains('<') || text.Contains('+') ? GeneratedNameRegex().Replace(text, "$1") : text;

    /// <summary>
    /// Matches "&lt;HandOver>d__35.MoveNext" in "Driver.&lt;HandOver>d__35.MoveNext()", "&lt;>c.&lt;HandOver>b__35_0" in
    /// "Driver.&lt;>c.&lt;HandOver>b__35_0()", and "+MoveNext()" in "Driver.HandOver()+MoveNext()".
    /// </summary>
    [GeneratedRegex(@"(?:<>c[\w`]*\.)*<+([^<>]+)>[^.( ]*(?:\.MoveNext)?|\+MoveNext\(\)")]
    private static partial Regex GeneratedNameRegex();
}
