using GameEngine.ResNS;

namespace GameEngine.SceneNS;

/// <summary>
/// Draws the weather over the ground. One texture maps the ground to regions, another contains the distance to the region's border,
/// and a row of 256 texels contains the weather of each region, which the scripts set.
/// </summary>
internal sealed class GroundWeather
{
    private const int RegionCount = 256;

    private static readonly int[] s_triangles = [0, 1, 2, 0, 2, 3];

    private readonly MapLayer _layer;
    private readonly MeshBatch _quad;
    private readonly SceneResource _regionTexture;
    private readonly SceneResource _borderTexture;
    private Texture2D? _regionWeather;
    private int _regionSize;
    private Action? _onOpened;

    /// <summary>The cells to cover.</summary>
    private CellWindow _window = CellWindow.None;

    /// <summary>The map's width and height, in cells.</summary>
    private int _mapSize;

    public GroundWeather(MapLayer layer)
    {
        _layer = layer;
        _quad = new MeshBatch(layer.Mesh, 4, s_triangles, uvLayers: 2, hasColors: false);
        _regionTexture = new SceneResource(OnLoaded);
        _borderTexture = new SceneResource(OnLoaded);
    }

    public MapLayer Layer => _layer;

    /// <param name="regionTexturePath">Null or empty to keep the current texture. The same applies to the border texture.</param>
    /// <param name="size">The shader's <c>_RegionSize</c>.</param>
    /// <param name="callback">Called once both textures are loaded. Replaces the callback of an earlier call.</param>
    public void Open(string? regionTexturePath, string? borderTexturePath, int size, Action? callback)
    {
        (_regionSize, _onOpened) = (size, null);
        Load(_regionTexture, regionTexturePath);
        Load(_borderTexture, borderTexturePath);

        // Assigned only after both requests: the first may complete immediately, which would be too early for the callback.
        _onOpened = callback;
        OnLoaded();
    }

    public void Show(bool isShown) => _layer.IsShown = isShown;

    /// <param name="data">The weather of each region, in the low byte. Regions beyond the end of the array keep their weather.</param>
    public void SetRegions(int[] data)
    {
        if (_regionWeather == null)
        {
            _regionWeather = new Texture2D(RegionCount, 1, TextureFormat.Alpha8)
            {
                Name = "RegionWeather",
                Filter = TextureFilter.Point,
                Wrap = TextureWrap.Clamp,
            };
        }

        for (var region = 0; region < Math.Min(data.Length, RegionCount); region++)
        {
            var weather = (byte)data[region];
            _regionWeather.Pixels[region] = new Color32(weather, weather, weather, weather);
        }

        _regionWeather.Apply();
        UpdateMaterial();
    }

    /// <summary>Sets the material's textures and values, as far as they are loaded.</summary>
    public void UpdateMaterial()
    {
        if (_layer.Material == null)
            return;

        var material = _layer.Material;

        // While a texture loads, the material keeps the previous one.
        if (_regionTexture.Asset is Texture region)
            material.SetTexture("_RegionData", region);
        if (_borderTexture.Asset is Texture border)
            material.SetTexture("_BorderData", border);
        material.SetFloat("_RegionSize", _regionSize);
        material.SetTexture("_RegionWeatherMap", _regionWeather);
        Cover();
    }

    /// <summary>Covers a window of cells. The end row and column are exclusive.</summary>
    /// <param name="mapSize">The map's width and height, in cells.</param>
    public void Cover(int min_r, int min_c, int max_r, int max_c, int mapSize)
    {
        (_window, _mapSize) = (new CellWindow(min_r, min_c, max_r, max_c), mapSize);
        Cover();
    }

    public void Clear()
    {
        _window = CellWindow.None;
        _quad.Clear();
    }

    public void Destroy()
    {
        _onOpened = null;
        _regionTexture.Release();
        _borderTexture.Release();
        if (_regionWeather != null)
            _regionWeather.DestroyNow();
    }

    /// <summary>Adds the quad only if weather is visible, because the shader costs as much for a clear sky as for rain.</summary>
    private void Cover()
    {
        _quad.Clear();
        if (_window.IsNone || !HasWeather())
            return;

        var first = _quad.Add();
        ReadOnlySpan<Vector2> corners =
        [
            new(_window.StartCol, _window.StartRow), new(_window.StartCol, _window.EndRow),
            new(_window.EndCol, _window.EndRow), new(_window.EndCol, _window.StartRow),
        ];
        for (var i = 0; i < corners.Length; i++)
        {
            _quad.GetVertices(first)[i] = new Vector3(corners[i].X, 0, corners[i].Y) * GridSceneDefine.GRID_SIZE;
            _quad.GetUvs(0, first)[i] = corners[i] / _mapSize;
            _quad.GetUvs(1, first)[i] = corners[i];
        }

        _quad.Apply();
    }

    /// <summary>Whether any visible region has weather. Returns true while that is unknown.</summary>
    private bool HasWeather()
    {
        if (_regionTexture.Asset is not Texture2D regions || _regionWeather == null)
            return true;

        var (firstX, endX) = ToTexels(_window.StartCol, _window.EndCol, regions.Width);
        var (firstY, endY) = ToTexels(_window.StartRow, _window.EndRow, regions.Height);
        for (var y = firstY; y < endY; y++)
        {
            foreach (var region in regions.Pixels.Slice(y * regions.Width + firstX, endX - firstX))
            {
                if (_regionWeather.Pixels[region.r].a != 0)
                    return true;
            }
        }

        return false;
    }

    /// <summary>The range of texels for a range of cells, along one axis of a texture that covers the whole map.</summary>
    private (int First, int End) ToTexels(int firstCell, int endCell, int texels) =>
        (Math.Clamp(firstCell * texels / _mapSize, 0, texels), Math.Clamp(endCell * texels / _mapSize + 1, 0, texels));

    private static void Load(SceneResource texture, string? path)
    {
        if (!string.IsNullOrEmpty(path) && (path != texture.Path || texture.HasFailed))
            texture.Load(path, LoadPriority.Normal);
    }

    private void OnLoaded()
    {
        // Each texture is set as soon as it loads, because the previous one has already been released.
        UpdateMaterial();
        if (IsMissing(_regionTexture) || IsMissing(_borderTexture))
            return;

        var callback = _onOpened;
        _onOpened = null;
        callback?.Invoke();
    }

    /// <summary>Whether the texture was requested but isn't loaded.</summary>
    private static bool IsMissing(SceneResource texture) => texture.Path != "" && texture.Asset is not Texture;
}
