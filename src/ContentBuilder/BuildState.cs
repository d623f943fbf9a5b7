using System.Text.Json;
using System.Text.Json.Serialization;

namespace ContentBuilder;

/// <summary>A file in the package, as written by the last build.</summary>
/// <param name="Dependencies">The names of the bundles that the file depends on.</param>
internal sealed record BuiltFile(string Fingerprint, string Md5, int Size, string[] Dependencies);

/// <summary>The result of the last build. It is stored beside the package folder.</summary>
internal sealed class BuildState
{
    private static readonly string s_builderId = typeof(BuildState).Module.ModuleVersionId.ToString();

    /// <summary>Identifies the builder's code that wrote the files.</summary>
    public string Builder { get; set; } = s_builderId;

    /// <summary>Whether the files were written by this version of the builder. Another version may write them differently.</summary>
    [JsonIgnore]
    public bool IsFromThisBuilder => Builder == s_builderId;

    /// <summary>Identifies the game's code with which all bundles were checked. Null if the build failed before that.</summary>
    public string? CheckedCodeVersion { get; set; }

    public SortedDictionary<string, BuiltFile> Files { get; set; } = new(StringComparer.Ordinal);

    /// <summary>Returns an empty state if the file is missing or damaged.</summary>
    public static BuildState Load(string path)
    {
        try
        {
            return File.Exists(path) ? JsonSerializer.Deserialize<BuildState>(File.ReadAllBytes(path))! : new BuildState();
        }
        catch (JsonException)
        {
            // This build will write everything again.
            return new BuildState();
        }
    }

    public void Save(string path) => File.WriteAllBytes(path, JsonSerializer.SerializeToUtf8Bytes(this));
}
