using GameEngine.ResNS;

namespace GameEngine.SceneNS;

/// <summary>
/// The weather of each region over the ground. A texture tells the region of a place, another one how near its border is; a row
/// of 256 texels has the weather of each region, as the scripts tell it.
/// </summary>
internal sealed class WeatherOverlay
{
    private const int Regions = 256;

    private static readonly int[] s_triangles = [0, 1, 2, 0, 2, 3];

    private readonly MapLayer _layer;
    private readonly PieceMesh _quad;
    private readonly SceneResource _region;
    private readonly SceneResource _border;
    private Texture2D? _regionWeather;
    private int _regionSize;
    private Action? _onOpened;

    /// <summary>What was to be covered, and the map's cells a side.</summary>
    private CellWindow _window = CellWindow.None;
    private int _mapSize;

    public WeatherOverlay(MapLayer layer)
    {
        _layer = layer;
        _quad = new PieceMesh(layer.Mesh, 4, s_triangles, uvLayers: 2, hasColors: false);
        _region = new SceneResource(OnLoaded);
        _border = new SceneResource(OnLoaded);
    }

    public MapLayer Layer => _layer;

    /// <param name="regionTexturePath">Without one the present texture stays; the same for the borders'.</param>
    /// <param name="size">For the material.</param>
    /// <param name="callback">Called once both textures are there. It takes the place of an earlier one.</param>
    public void Open(string? regionTexturePath, string? borderTexturePath, int size, Action? callback)
    {
        (_regionSize, _onOpened) = (size, null);
        Load(_region, regionTexturePath);
        Load(_border, borderTexturePath);

        // Only now, since the first of them may be there at once.
        _onOpened = callback;
        OnLoaded();
    }

    public void Show(bool isShown) => _layer.IsShown = isShown;

    /// <param name="data">The low byte of each is the weather of a region; regions beyond the list keep theirs.</param>
    public void SetRegions(int[] data)
    {
        if (_regionWeather == null)
        {
            _regionWeather = new Texture2D(Regions, 1, TextureFormat.Alpha8)
            {
                Name = "RegionWeather",
                Filter = TextureFilter.Point,
                Wrap = TextureWrap.Clamp,
            };
        }

        for (var region = 0; region < Math.Min(data.Length, Regions); region++)
        {
            var weather = (byte)data[region];
            _regionWeather.Pixels[region] = new Color32(weather, weather, weather, weather);
        }

        _regionWeather.Apply();
        FillMaterial();
    }

    /// <summary>Hands the material what is there by now.</summary>
    public void FillMaterial()
    {
        if (_layer.Material == null)
            return;

        var material = _layer.Material;

        // The old ones stay until others have come.
        if (_region.Asset is Texture region)
            material.SetTexture("_RegionData", region);
        if (_border.Asset is Texture border)
            material.SetTexture("_BorderData", border);
        material.SetFloat("_RegionSize", _regionSize);
        material.SetTexture("_RegionWeatherMap", _regionWeather);
        Cover();
    }

    /// <summary>Covers some rows and columns of cells; the ends are exclusive.</summary>
    /// <param name="mapSize">Cells a side of the map.</param>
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
        _region.GiveBack();
        _border.GiveBack();
        if (_regionWeather != null)
            _regionWeather.DestroyNow();
    }

    /// <summary>A clear sky has no quad: each of its pixels would cost as much as rain.</summary>
    private void Cover()
    {
        _quad.Clear();
        if (_window.IsNone || !HasWeather())
            return;

        var first = _quad.Add();
        ReadOnlySpan<Vector2> corners =
            [new(_window.MinCol, _window.MinRow), new(_window.MinCol, _window.MaxRow), new(_window.MaxCol, _window.MaxRow), new(_window.MaxCol, _window.MinRow)];
        for (var i = 0; i < corners.Length; i++)
        {
            _quad.Vertices(first)[i] = new Vector3(corners[i].X, 0, corners[i].Y) * GridSceneDefine.GRID_SIZE;
            _quad.Uvs(0, first)[i] = corners[i] / _mapSize;
            _quad.Uvs(1, first)[i] = corners[i];
        }

        _quad.Apply();
    }

    /// <summary>Whether a region in the window has weather, as far as that is known.</summary>
    private bool HasWeather()
    {
        if (_region.Asset is not Texture2D regions || _regionWeather == null)
            return true;

        var (firstX, endX) = ToTexels(_window.MinCol, _window.MaxCol, regions.Width);
        var (firstY, endY) = ToTexels(_window.MinRow, _window.MaxRow, regions.Height);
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

    /// <summary>The texels that some cells touch, out of those that span the map.</summary>
    private (int First, int End) ToTexels(int firstCell, int endCell, int texels) =>
        (Math.Clamp(firstCell * texels / _mapSize, 0, texels), Math.Clamp(endCell * texels / _mapSize + 1, 0, texels));

    private static void Load(SceneResource texture, string? path)
    {
        if (!string.IsNullOrEmpty(path) && (path != texture.Path || texture.HasFailed))
            texture.Load(path, LoadPriority.Normal);
    }

    private void OnLoaded()
    {
        // Each as it comes: then nothing keeps the one before.
        FillMaterial();
        if (IsMissing(_region) || IsMissing(_border))
            return;

        var callback = _onOpened;
        _onOpened = null;
        callback?.Invoke();
    }

    /// <summary>Whether it was asked for, but isn't there.</summary>
    private static bool IsMissing(SceneResource texture) => texture.Path != "" && texture.Asset is not Texture;
}
