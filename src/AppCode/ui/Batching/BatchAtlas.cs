using System.Text.Json;
using GameEngine;
using GameEngine.ResNS;

/// <summary>The sprite atlas that all <see cref="ITBatch"/> components share.</summary>
internal sealed class BatchAtlas
{
    internal const string AtlasPath = "Data/ITBatch/TopUI_Prefab.assetbundle";

    private static readonly SessionSingleton<BatchAtlas> s_instance = new(static () => new BatchAtlas());

    private readonly Dictionary<string, SpriteData> _sprites = [];
    private bool _isLoading;

    public static BatchAtlas Instance => s_instance.Value;

    public bool IsLoaded { get; private set; }

    public Texture2D? Texture { get; private set; }

    public bool TryGetSprite(string name, out SpriteData? sprite) => _sprites.TryGetValue(name, out sprite);

    /// <summary>Loads the atlas in the background. <see cref="IsLoaded"/> becomes true when it is ready.</summary>
    public void LoadAtlas()
    {
        if (_isLoading)
            return;

        _isLoading = true;
        ResManager.Instance.SimLoadRes(AtlasPath, LoadAtlasFinished);
    }

    private void LoadAtlasFinished(EngineObject? asset)
    {
        _isLoading = false;
        _sprites.Clear();
        if (asset is not SceneObject holder
            || holder.GetComponent<AssetList>() is not AssetList { list: [Texture2D image, TextAsset text, ..] })
        {
            GameConsole.Error("Load Atlas Failed");
            return;
        }

        using var json = JsonDocument.Parse(text.Text);
        var size = json.RootElement.GetProperty("meta").GetProperty("size");
        var atlasSize = new Vector2(size.GetProperty("w").GetInt32(), size.GetProperty("h").GetInt32());
        foreach (var frame in json.RootElement.GetProperty("frames").EnumerateObject())
        {
            var area = frame.Value.GetProperty("frame");
            var rect = new Rect(
                area.GetProperty("x").GetInt32(), area.GetProperty("y").GetInt32(),
                area.GetProperty("w").GetInt32(), area.GetProperty("h").GetInt32());
            _sprites[frame.Name.Split('.')[0]] = new SpriteData(atlasSize, rect, frame.Value.GetProperty("rotated").GetBoolean());
        }

        (Texture, IsLoaded) = (image, true);
    }
}
