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
    private Action? _callback;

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
    /// <param name="callback">Called once both textures are there or missing. It takes the place of an earlier one.</param>
    public void Open(string? regionTexturePath, string? borderTexturePath, int size, Action? callback)
    {
        (_regionSize, _callback) = (size, null);
        Load(_region, regionTexturePath);
        Load(_border, borderTexturePath);

        // Only now, since the first of them may be there at once.
        _callback = callback;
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
        material.SetTexture("_RegionData", _region.Asset as Texture);
        material.SetTexture("_BorderData", _border.Asset as Texture);
        material.SetFloat("_RegionSize", _regionSize);
        material.SetTexture("_RegionWeatherMap", _regionWeather);
    }

    /// <summary>Covers some rows and columns of cells; the ends are exclusive.</summary>
    /// <param name="mapSize">Cells a side of the map.</param>
    public void Cover(int min_r, int min_c, int max_r, int max_c, int mapSize)
    {
        _quad.Clear();
        var first = _quad.Add();
        ReadOnlySpan<Vector2> corners = [new(min_c, min_r), new(min_c, max_r), new(max_c, max_r), new(max_c, min_r)];
        for (var i = 0; i < corners.Length; i++)
        {
            _quad.Vertices(first)[i] = new Vector3(corners[i].X, 0, corners[i].Y) * GridSceneDefine.GRID_SIZE;
            _quad.Uvs(0, first)[i] = corners[i] / mapSize;
            _quad.Uvs(1, first)[i] = corners[i];
        }

        _quad.Apply();
    }

    public void Clear() => _quad.Clear();

    public void Destroy()
    {
        _callback = null;
        _region.GiveBack();
        _border.GiveBack();
        if (_regionWeather != null)
            _regionWeather.DestroyNow();
    }

    private static void Load(SceneResource texture, string? path)
    {
        if (!string.IsNullOrEmpty(path) && path != texture.Path)
            texture.Load(path, LoadPriority.Normal);
    }

    private void OnLoaded()
    {
        if (_region.IsLoading || _border.IsLoading)
            return;

        FillMaterial();
        var callback = _callback;
        _callback = null;
        callback?.Invoke();
    }
}
