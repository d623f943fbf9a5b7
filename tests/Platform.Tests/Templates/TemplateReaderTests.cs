using System.Text.Json;

namespace Platform.Tests.Templates;

public sealed class TemplateReaderTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly Assets _assets = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Read_SupportsAllFieldTypes()
    {
        var root = Read("""
            {
              "name": "root", "layer": 3,
              "components": {
                "Transform": { "localPosition": [1, 2, 3], "localRotation": [0, 90, 0] },
                "Lamp": {
                  "count": 2, "power": 0.5, "mood": "angry", "color": "#FF000080", "direction": [0, 1, 0],
                  "curve": [[0, 0, 1, 1], [2, 2, 1, 1]],
                  "owner": ".", "next": "a/b", "texture": "sky", "row": ["a/b", "lost"],
                  "steps": [{ "text": "go", "anchor": "deep", "numbers": [4] }],
                  "link": { "target": "a", "weight": 6 }, "level": 9, "fixed": { "text": "stays" }, "any": "a/b, Lamp", "_secret": "psst"
                }
              },
              "children": [{ "name": "a", "active": false, "children": [{ "name": "b", "id": "deep", "components": { "Lamp": {}, "Lamp 2": {} } }] }]
            }
            """);

        var lamp = root.GetComponent<Lamp>()!;
        var b = root.Transform.Find("a/b")!;
        Assert.Equal((3, 2, 0.5f, Mood.Angry, 9, "psst"), (root.Layer, lamp.count, lamp.power, lamp.mood, lamp.Level, lamp.Secret));
        Assert.Equal(new Color32(255, 0, 0, 128), (Color32)lamp.color);
        Assert.Equal(90, root.Transform.LocalEulerAngles.Y, 3);
        Assert.Equal(1.5f, lamp.curve!.Evaluate(1.5f));
        Assert.Same(root, lamp.owner);
        Assert.Same(b.GetComponent<Lamp>(), lamp.next);
        Assert.Same(_assets.Texture, lamp.texture);
        Assert.Same(lamp.next, lamp.any);
        Assert.Equal("stays", lamp.Fixed.text);
        Assert.Same(b, lamp.steps[0].anchor);
        Assert.Equal(("a", 6), (lamp.link.target!.Name, lamp.link.weight));
        Assert.False(lamp.link.target.ActiveSelf);
        Assert.Equal(2, b.SceneObject.Components.OfType<Lamp>().Count());

        Assert.Null(lamp.row[1]);
        Assert.Equal("root, Lamp: there is no Lamp lost", Assert.Single(_assets.Errors));
    }

    [Theory]
    [InlineData("""{ "name": "x", "components": { "Lampe": {} } }""", "x, Lampe: there is no component of this name (similar: Lamp")]
    [InlineData("""{ "name": "x", "colour": 1 }""", "x, colour: an object has")]
    [InlineData("""{ "name": "x", "children": [{ "name": "y", "components": { "Lamp": { "count": "two" } } }] }""", "x/y, Lamp.count: \"two\" is not a number")]
    [InlineData("""{ "name": "x", "components": { "Lamp": { "steps": [{}, { "txt": 1 }] } } }""", "x, Lamp.steps.[1].txt: Step has no such field; it has text")]
    [InlineData("""{ "name": "x", "components": { "Lamp": { "mood": "sad" } } }""", "x, Lamp.mood: \"sad\" is not one of Calm, Angry")]
    [InlineData("""{ "name": "x", "components": { "Lamp": { "count": 1.5 } } }""", "x, Lamp.count: 1.5 is not a whole number")]
    public void Read_Error_NamesObjectAndField(string json, string message) =>
        Assert.StartsWith(message, Assert.Throws<ContentException>(() => Read(json)).Message);

    private SceneObject Read(string json) => new TemplateReader(_assets).Read(JsonElement.Parse(json))[0];

    private sealed class Assets : IAssetFinder
    {
        public Texture2D Texture { get; } = new(1, 1);

        public List<string> Errors { get; } = [];

        public EngineObject? Find(string name, Type type) => name == "sky" ? Texture : null;

        public void Report(ContentException error) => Errors.Add(error.Message);
    }
}
