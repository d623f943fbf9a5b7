using Microsoft.CodeAnalysis;

namespace AppCode.Generators.Checks;

internal static class ProjectFolder
{
    /// <summary>Ends with a separator. The build's property ProjectDir doesn't serve: it loses what follows a "#" in the path.</summary>
    public static string? Of(Compilation compilation) =>
        compilation.Options.SourceReferenceResolver is SourceFileResolver { BaseDirectory: { } folder } ? folder + Path.DirectorySeparatorChar : null;
}
