using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;

namespace Artwork;

/// <summary>
/// Detects whether the code behind a file of the game has changed so that an edit of one drawing only rebuilds that drawing.
/// </summary>
/// <remarks>Each class has its own source file, so the class names in a source file are its dependencies.</remarks>
/// <param name="sources">The source files of each class, by its name.</param>
internal sealed partial class SourceFingerprints(ILookup<string, string> sources)
{
    /// <summary>The class that processes each type of file. Further classes are named in the file itself.</summary>
    private static readonly Dictionary<string, string> s_processors = new()
    {
        [Drawing.Extension] = nameof(Drawing),
        [Model.Extension] = nameof(Model),
        [Figure.Extension] = nameof(FigureFiles),
        [Sound.Extension] = nameof(Sound),
        [ClipTable.Extension] = nameof(ClipTable),
        [Armies.FormationTable.Extension] = nameof(Armies.FormationTable),
        [Maps.MapPlan.Extension] = nameof(Maps.WorldMap),
        [Stories.RecordTable.StoryExtension] = nameof(Stories.RecordTable),
        [Stories.RecordTable.GuideExtension] = nameof(Stories.RecordTable),
    };

    /// <summary>The source code of this build.</summary>
    public static SourceFingerprints Current { get; } = new(
        typeof(SourceFingerprints).Assembly.GetManifestResourceNames().Order(StringComparer.Ordinal)
            .ToLookup(static name => Path.GetFileName(name).Split('.')[0], ReadSource));

    /// <summary>Returns a hash of the code that processes a file, or an empty string if the file is copied as it is.</summary>
    public string GetFingerprint(string path)
    {
        if (!s_processors.TryGetValue(Path.GetExtension(path), out var processor))
            return "";

        var found = new SortedSet<string>(StringComparer.Ordinal);
        AddDependencies(processor, found);
        AddDependenciesIn(File.ReadAllText(path), found);

        var texts = string.Concat(found.SelectMany(name => sources[name]));
        return Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(texts)));
    }

    private void AddDependencies(string name, SortedSet<string> found)
    {
        if (!sources.Contains(name) || !found.Add(name))
            return;

        foreach (var text in sources[name])
            AddDependenciesIn(text, found);
    }

    private void AddDependenciesIn(string text, SortedSet<string> found)
    {
        foreach (Match word in Word().Matches(text))
            AddDependencies(word.Value, found);
    }

    private static string ReadSource(string name)
    {
        using var reader = new StreamReader(typeof(SourceFingerprints).Assembly.GetManifestResourceStream(name)!);
        return reader.ReadToEnd();
    }

    [GeneratedRegex(@"\b[A-Z]\w+")]
    private static partial Regex Word();
}
