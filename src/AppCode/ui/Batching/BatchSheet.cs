using System.Text.Json;
using GameEngine;
using GameEngine.ResNS;

/// <summary>The sprites of all batches, loaded once for a run of the game.</summary>
internal sealed class BatchSheet
{
    private const string SheetPath = "Data/ITBatch/TopUI_Prefab.assetbundle";

    private static readonly PerRun<BatchSheet> s_instance = new(static () => new BatchSheet());

    private readonly Dictionary<string, SpriteData> _sprites = [];
    private bool _isLoading;

    public static BatchSheet Instance => s_instance.Value;

    public bool IsLoaded { get; private set; }

    public Texture2D? Texture { get; private set; }

    public bool TryGetSprite(string name, out SpriteData? sprite) => _sprites.TryGetValue(name, out sprite);

    /// <summary>Does nothing while it loads.</summary>
    public void LoadAtlas()
    {
        if (_isLoading)
            return;

        _isLoading = true;
        ResManager.Instance.SimLoadRes(SheetPath, LoadAtlasFinished);
    }

    private void LoadAtlasFinished(EngineObject? asset)
    {
        _isLoading = false;
        _sprites.Clear();
        if (asset is not SceneObject holder || holder.GetComponent<AssetList>() is not AssetList { list: [Texture2D sheet, TextAsset text, ..] })
        {
            GameConsole.Error("Load Atlas Failed");
            return;
        }

        using var json = JsonDocument.Parse(text.Text);
        var size = json.RootElement.GetProperty("meta").GetProperty("size");
        var whole = new Vector2(size.GetProperty("w").GetInt32(), size.GetProperty("h").GetInt32());
        foreach (var frame in json.RootElement.GetProperty("frames").EnumerateObject())
        {
            var place = frame.Value.GetProperty("frame");
            var rect = new Rect(
                place.GetProperty("x").GetInt32(), place.GetProperty("y").GetInt32(),
                place.GetProperty("w").GetInt32(), place.GetProperty("h").GetInt32());
            _sprites[frame.Name.Split('.')[0]] = new SpriteData(whole, rect, frame.Value.GetProperty("rotated").GetBoolean());
        }

        (Texture, IsLoaded) = (sheet, true);
    }
}
