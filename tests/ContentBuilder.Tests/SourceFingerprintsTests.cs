using Artwork;
using GameEngine.GameData;
using GameEngine.SceneNS;
using GameEngine.StoryNS;

namespace ContentBuilder.Tests;

public sealed class SourceFingerprintsTests : IDisposable
{
    private readonly string _file = Path.Combine(Path.GetTempPath(), Guid.NewGuid() + ".draw");

    private readonly Dictionary<string, string> _sources = new()
    {
        ["Drawing"] = "abstract class Drawing { }",
        ["Hero"] = "class Hero : Drawing { Tint Cloak; }",
        ["Tint"] = "class Tint { }",
        ["Logo"] = "class Logo : Drawing { Tint Gold; }",
        ["TintExtensions"] = "static class TintExtensions { }",
    };

    public SourceFingerprintsTests() => File.WriteAllText(_file, """{ "drawing": "Hero" }""");

    public void Dispose() => File.Delete(_file);

    [Theory]
    [InlineData("Drawing", true)]
    [InlineData("Hero", true)]
    [InlineData("Tint", true)]
    [InlineData("TintExtensions", true)]
    [InlineData("Logo", false)]
    public void Fingerprint_ChangesOnlyWithRequiredCode(string edited, bool changes)
    {
        var before = GetFingerprint();
        _sources[edited] += " ";
        Assert.Equal(changes, GetFingerprint() != before);
    }

    /// <summary>Otherwise the package would keep old files after a change of the format, and the game couldn't read them.</summary>
    [Theory]
    [InlineData(nameof(GridSceneData))]
    [InlineData(nameof(BigMap3DDataMgr))]
    [InlineData(nameof(SLGForceData))]
    [InlineData(nameof(StoryData))]
    [InlineData(nameof(HexCoordinates))]
    public void EmbeddedSources_IncludeClientDataTypes(string type) =>
        Assert.Contains(typeof(SourceFingerprints).Assembly.GetManifestResourceNames(), source => Path.GetFileName(source) == type);

    private string GetFingerprint() =>
        new SourceFingerprints(_sources.ToLookup(static pair => pair.Key, static pair => pair.Value)).GetFingerprint(_file);
}
