using System.Text.Json;
using System.Text.Json.Serialization;

namespace ContentBuilder;

/// <summary>What is known of a finished file of the package.</summary>
/// <param name="Uses">The names of the bundles that the file refers to.</param>
internal sealed record BuiltFile(string Stamp, string Md5, int Size, string[] Uses);

/// <summary>The files of the last build, kept beside the package folder.</summary>
internal sealed class BuildState
{
    private static readonly string s_builder = typeof(BuildState).Module.ModuleVersionId.ToString();

    /// <summary>The builder that wrote the files.</summary>
    public string Builder { get; set; } = s_builder;

    /// <summary>Whether this builder would write the same files: another one may have written them otherwise.</summary>
    [JsonIgnore]
    public bool IsOfThisBuilder => Builder == s_builder;

    /// <summary>The game's code that all bundles were tried with; none when mistakes ended the build before.</summary>
    public string? TriedWith { get; set; }

    public SortedDictionary<string, BuiltFile> Files { get; set; } = new(StringComparer.Ordinal);

    /// <summary>An empty state when there is no sound one.</summary>
    public static BuildState Load(string path)
    {
        try
        {
            return File.Exists(path) ? JsonSerializer.Deserialize<BuildState>(File.ReadAllBytes(path))! : new BuildState();
        }
        catch (JsonException)
        {
            // Building everything again mends it.
            return new BuildState();
        }
    }

    public void Save(string path) => File.WriteAllBytes(path, JsonSerializer.SerializeToUtf8Bytes(this));
}
