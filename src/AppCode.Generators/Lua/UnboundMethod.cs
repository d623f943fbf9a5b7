/*
 * Keeps a method's name and source position as plain strings and spans, so records for the same
 * place compare as equal, and builds the compiler warning from them on demand.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace AppCode.Generators.Lua;

/// <summary>A public method that scripts can't call, and its location for the warning.</summary>
internal sealed record UnboundMethod(string Name, string Path, TextSpan Span, LinePositionSpan Lines)
{
    private static readonly DiagnosticDescriptor s_rule = new(
        "LUA001",
        "Scripts can't call a public method",
        "Scripts can't call any overload of {0}; use parameter types that they support, or mark it with [LuaVisible(false)]",
        "Scripts",
        DiagnosticSeverity.Warning,
        isEnabledByDefault: true);

    public static UnboundMethod Create(IMethodSymbol method)
    {
        // A method without a source tree gets an empty path, which keeps Path from being null.
        var location = method.Locations[0];
        return new(method.Name, location.SourceTree?.FilePath ?? "", location.SourceSpan, location.GetLineSpan().Span);
    }

    /// <summary>
    /// The location is rebuilt from the stored values, and Name fills the {0} of the message.
    /// </summary>
    public Diagnostic ToDiagnostic() => Diagnostic.Create(s_rule, Location.Create(Path, Span, Lines), Name);
}
