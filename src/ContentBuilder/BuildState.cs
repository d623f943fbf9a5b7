using System.Text.Json;

namespace ContentBuilder;

/// <summary>What is known of a finished file of the package.</summary>
/// <param name="Uses">The names of the bundles that the file refers to.</param>
internal sealed record BuiltFile(string Stamp, string Md5, int Size, string[] Uses);

/// <summary>The files of the last build, kept beside the package folder.</summary>
internal sealed class BuildState
{
    private static readonly string s_builder = typeof(BuildState).Module.ModuleVersionId.ToString();

    /// <summary>The builder that wrote the files: another one may write them otherwise.</summary>
    public string Builder { get; set; } = s_builder;

    public SortedDictionary<string, BuiltFile> Files { get; set; } = new(StringComparer.Ordinal);

    /// <summary>An empty state when there is none of this builder.</summary>
    public static BuildState Load(string path)
    {
        try
        {
            var state = File.Exists(path) ? JsonSerializer.Deserialize<BuildState>(File.ReadAllBytes(path)) : null;
            return state?.Builder == s_builder ? state : new BuildState();
        }
        catch (JsonException)
        {
            // Building everything again mends it.
            return new BuildState();
        }
    }

    public void Save(string path) => File.WriteAllBytes(path, JsonSerializer.SerializeToUtf8Bytes(this));
}
