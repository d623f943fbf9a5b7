using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;

namespace Artwork;

/// <summary>Hashes the code that creates each file of the game, so that a change to one drawing only rebuilds that drawing.</summary>
/// <remarks>
/// Each class has its own source file, so the class names in a source file are its dependencies. Only extension methods are called without
/// their class's name, so all files depend on them.
/// </remarks>
/// <param name="sourcesByClass">The source code of each class. A partial class has several files.</param>
internal sealed partial class SourceFingerprints(ILookup<string, string> sourcesByClass)
{
    /// <summary>The class that processes each type of file. Further classes are named in the file itself.</summary>
    private static readonly Dictionary<string, string> s_processorsByExtension = new()
    {
        [Drawing.Extension] = nameof(Drawing),
        [Model.Extension] = nameof(Model),
        [Figure.Extension] = nameof(FigureFiles),
        [Sound.Extension] = nameof(Sound),
        [ClipTable.Extension] = nameof(ClipTable),
        [Armies.FormationTable.Extension] = nameof(Armies.FormationTable),
        [Maps.MapPlan.Extension] = nameof(Maps.WorldMap),
        [Stories.StoryAndGuideTables.StoryExtension] = nameof(Stories.StoryAndGuideTables),
        [Stories.StoryAndGuideTables.GuideExtension] = nameof(Stories.StoryAndGuideTables),
    };

    /// <summary>Uses the source code that is embedded in this assembly.</summary>
    public static SourceFingerprints Current { get; } = new(
        typeof(SourceFingerprints).Assembly.GetManifestResourceNames().Order(StringComparer.Ordinal)
            .ToLookup(static name => Path.GetFileName(name).Split('.')[0], ReadSource));

    /// <summary>Returns a hash of the code that processes a file, or an empty string if the file is copied as it is.</summary>
    public string GetFingerprint(string path)
    {
        if (!s_processorsByExtension.TryGetValue(Path.GetExtension(path), out var processor))
            return "";

        var found = new SortedSet<string>(StringComparer.Ordinal);
        foreach (var name in sourcesByClass.Select(static sources => sources.Key).Where(static name => name.EndsWith("Extensions")))
            AddDependencies(name, found);
        AddDependencies(processor, found);
        AddDependenciesIn(File.ReadAllText(path), found);

        var texts = string.Concat(found.SelectMany(name => sourcesByClass[name]));
        return Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(texts)));
    }

    private void AddDependencies(string className, SortedSet<string> dependencies)
    {
        if (!sourcesByClass.Contains(className) || !dependencies.Add(className))
            return;

        foreach (var text in sourcesByClass[className])
            AddDependenciesIn(text, dependencies);
    }

    private void AddDependenciesIn(string text, SortedSet<string> dependencies)
    {
        foreach (Match word in ClassNameRegex().Matches(text))
            AddDependencies(word.Value, dependencies);
    }

    private static string ReadSource(string resourceName)
    {
        using var reader = new StreamReader(typeof(SourceFingerprints).Assembly.GetManifestResourceStream(resourceName)!);
        return reader.ReadToEnd();
    }

    [GeneratedRegex(@"\b[A-Z]\w+")]
    private static partial Regex ClassNameRegex();
}
