using Microsoft.CodeAnalysis;

namespace AppCode.Generators.Analyzers;

internal static class ProjectFolder
{
    /// <summary>
    /// The project's folder with a trailing separator. The build property ProjectDir isn't used, because it is truncated at the first "#"
    /// in the path.
    /// </summary>
    public static string? Find(Compilation compilation) =>
        compilation.Options.SourceReferenceResolver is SourceFileResolver { BaseDirectory: { } folder } ? folder + Path.DirectorySeparatorChar : null;
}
