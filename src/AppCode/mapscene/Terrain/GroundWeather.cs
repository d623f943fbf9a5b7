using GameEngine.ResNS;

namespace GameEngine.SceneNS;

/// <summary>
/// Draws the weather over the ground. One texture maps the ground to regions, another contains the distance to the region's border,
/// and a row of 256 texels contains the weather of each region, which the scripts set.
/// </summary>
internal sealed class GroundWeather
{
    private const int RegionCount = 256;

    private static readonly int[] s_quadTriangles = [0, 1, 2, 0, 2, 3];

    private readonly MapLayer _layer;
    private readonly MeshBatch _quad;
    private readonly ResourceHandle _regionTexture;
    private readonly ResourceHandle _borderTexture;
    private Texture2D? _regionWeatherTexture;
    private int _regionSize;
    private Action? _onTexturesLoaded;

    private CellWindow _coveredCells = CellWindow.None;

    /// <summary>The map's width and height, in cells.</summary>
    private int _mapSize;

    public GroundWeather(MapLayer layer)
    {
        _layer = layer;
        _quad = new MeshBatch(layer.Mesh, 4, s_quadTriangles, uvSetCount: 2, hasColors: false);
        _regionTexture = new ResourceHandle(OnLoaded);
        _borderTexture = new ResourceHandle(OnLoaded);
    }

    public MapLayer Layer => _layer;

    /// <param name="regionTexturePath">Null or empty to keep the current texture. The same applies to the border texture.</param>
    /// <param name="size">
    /// The shader's <c>_RegionSize</c>. Larger values narrow the strip along a region's border in which the weather fades out.
    /// </param>
    /// <param name="callback">Called when both textures are loaded. Replaces the callback of an earlier call.</param>
    public void Open(string? regionTexturePath, string? borderTexturePath, int size, Action? callback)
    {
        (_regionSize, _onTexturesLoaded) = (size, null);
        Load(_regionTexture, regionTexturePath);
        Load(_borderTexture, borderTexturePath);

        // Assigned only after both requests: the first may complete immediately, which would be too early for the callback.
        _onTexturesLoaded = callback;
        OnLoaded();
    }

    public void Show(bool show) => _layer.IsShown = show;

    /// <param name="weatherByRegion">
    /// The weather of each region, in the low byte. Regions beyond the end of the array keep their weather.
    /// </param>
    public void SetRegionWeather(int[] weatherByRegion)
    {
        if (_regionWeatherTexture == null)
        {
            _regionWeatherTexture = new Texture2D(RegionCount, 1, TextureFormat.Alpha8)
            {
                Name = "RegionWeather",
                Filter = TextureFilter.Point,
                Wrap = TextureWrap.Clamp,
            };
        }

        for (var region = 0; region < Math.Min(weatherByRegion.Length, RegionCount); region++)
        {
            var weather = (byte)weatherByRegion[region];
            _regionWeatherTexture.Pixels[region] = new Color32(weather, weather, weather, weather);
        }

        _regionWeatherTexture.Apply();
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
        material.SetTexture("_RegionWeatherMap", _regionWeatherTexture);
        UpdateQuad();
    }

    /// <summary>Covers a window of cells. The end row and column are exclusive.</summary>
    /// <param name="mapSize">The map's width and height, in cells.</param>
    public void UpdateQuad(int startRow, int startCol, int endRow, int endCol, int mapSize)
    {
        (_coveredCells, _mapSize) = (new CellWindow(startRow, startCol, endRow, endCol), mapSize);
        UpdateQuad();
    }

    public void Clear()
    {
        _coveredCells = CellWindow.None;
        _quad.Clear();
    }

    public void Destroy()
    {
        _onTexturesLoaded = null;
        _regionTexture.Release();
        _borderTexture.Release();
        if (_regionWeatherTexture != null)
            _regionWeatherTexture.DestroyNow();
    }

    /// <summary>Covers only the area with weather, because the shader costs as much for a clear sky as for rain.</summary>
    private void UpdateQuad()
    {
        _quad.Clear();
        var area = FindWeather();
        if (area.IsNone)
            return;

        var first = _quad.Add();
        ReadOnlySpan<Vector2> corners =
        [
            new(area.StartCol, area.StartRow), new(area.StartCol, area.EndRow), new(area.EndCol, area.EndRow), new(area.EndCol, area.StartRow),
        ];
        for (var i = 0; i < corners.Length; i++)
        {
            _quad.GetVertices(first)[i] = new Vector3(corners[i].X, 0, corners[i].Y) * GridSceneDefine.GRID_SIZE;
            _quad.GetUvs(0, first)[i] = corners[i] / _mapSize;
            _quad.GetUvs(1, first)[i] = corners[i];
        }

        _quad.UpdateMesh();
    }

    /// <summary>Returns the smallest window around the weather in the covered cells, or all of them while the weather is unknown.</summary>
    private CellWindow FindWeather()
    {
        if (_coveredCells.IsNone || _regionTexture.Asset is not Texture2D regions || _regionWeatherTexture == null)
            return _coveredCells;

        var (firstX, endX) = ToTexelRange(_coveredCells.StartCol, _coveredCells.EndCol, regions.Width);
        var (firstY, endY) = ToTexelRange(_coveredCells.StartRow, _coveredCells.EndRow, regions.Height);
        var (left, right, bottom, top) = (endX, firstX, endY, firstY);
        for (var y = firstY; y < endY; y++)
        {
            for (var x = firstX; x < endX; x++)
            {
                if (_regionWeatherTexture.Pixels[regions.Pixels[y * regions.Width + x].r].a != 0)
                    (left, right, bottom, top) = (Math.Min(left, x), Math.Max(right, x + 1), Math.Min(bottom, y), Math.Max(top, y + 1));
            }
        }

        return left >= right ? CellWindow.None : new CellWindow(
            Math.Max(bottom * _mapSize / regions.Height, _coveredCells.StartRow),
            Math.Max(left * _mapSize / regions.Width, _coveredCells.StartCol),
            Math.Min(top * _mapSize / regions.Height + 1, _coveredCells.EndRow),
            Math.Min(right * _mapSize / regions.Width + 1, _coveredCells.EndCol));
    }

    /// <summary>The range of texels for a range of cells, along one axis of a texture that covers the whole map.</summary>
    private (int First, int End) ToTexelRange(int firstCell, int endCell, int texelCount) =>
        (Math.Clamp(firstCell * texelCount / _mapSize, 0, texelCount), Math.Clamp(endCell * texelCount / _mapSize + 1, 0, texelCount));

    private static void Load(ResourceHandle texture, string? path)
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

        var callback = _onTexturesLoaded;
        _onTexturesLoaded = null;
        callback?.Invoke();
    }

    /// <summary>Whether the texture was requested but isn't loaded.</summary>
    private static bool IsMissing(ResourceHandle texture) => texture.Path != "" && texture.Asset is not Texture;
}
