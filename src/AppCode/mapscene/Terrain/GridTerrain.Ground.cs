using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

/// <summary>
/// The ground: each square of the window goes to the mesh for plain, for blended or for watery ones. Squares have up to four
/// textures, one over the other.
/// </summary>
internal sealed partial class GridTerrain
{
    /// <summary>The ground reaches some rows further than the window, to where the camera's tilt lets it be seen.</summary>
    private const int MoreRows = 5;

    private const int FirstWater = 64;
    private const int LastWater = 79;

    private SceneObject? _terrain_node;
    private WeatherOverlay? _weather;
    private GroundMesh _single = null!;
    private GroundMesh _multi = null!;
    private GroundMesh _water = null!;

    /// <summary>Whether rivers are objects, and the water in the ground is left out.</summary>
    private bool _useRiver;

    /// <summary>Whether a window waits for the materials.</summary>
    private bool _need_update;

    /// <summary>The window in cells; the ends are exclusive, and -1 stands for none.</summary>
    private (int MinRow, int MinCol, int MaxRow, int MaxCol) _groundWindow = (-1, -1, -1, -1);

    public void SetUseRiverState(bool is_use)
    {
        _useRiver = is_use;
        EditorRefrashTerrain();
        RefrashObj();
    }

    public void OpenWeather(string? regionTexturePath, string? borderTexturePath, int size, Action? callback) =>
        _weather!.Open(regionTexturePath, borderTexturePath, size, callback);

    public void SetWeatherObjectActive(bool active) => _weather!.Show(active);

    public void SetWeatherMapData(int[] data) => _weather!.SetRegions(data);

    /// <summary>Draws the ground of the last window anew.</summary>
    public void EditorRefrashTerrain()
    {
        var (minRow, minCol, maxRow, maxCol) = _groundWindow;
        if (minRow >= 0)
            UpdateMesh_Base(minRow, minCol, maxRow, maxCol, force: true);
    }

    /// <summary>Draws a changed square.</summary>
    public void EditorRefrashGrid(int r, int c)
    {
        // A change may move the square to another mesh, so all are built.
        var (minRow, minCol, maxRow, maxCol) = _groundWindow;
        if (minRow <= r && r < maxRow + MoreRows && minCol <= c && c < maxCol)
            EditorRefrashTerrain();
    }

    private void InitGO_Base(SceneObject parent)
    {
        GridSceneDefine.InitTexUVVec();
        _terrain_node = AddNode("terrain_base", parent);
        var multi = AddLayer("terrain_base_mutil", _mat_name_multi);
        var single = AddLayer("terrain_base_single", _mat_name_single);
        var water = AddLayer("terrain_base_water", _editorUse ? EditorWaterMaterial : _mat_name_water);
        var weather = AddLayer("terrain_base_weather", _mat_name_weather, isShown: false);
        _multi = new GroundMesh(multi.Mesh, layers: 4);
        _single = new GroundMesh(single.Mesh, layers: 1);
        _water = new GroundMesh(water.Mesh, layers: 4);
        _weather = new WeatherOverlay(weather);
        AddClickLayer(_terrain_node);

        _layers = [single, multi, water, weather];
        LoadMaterials();
    }

    private MapLayer AddLayer(string name, string material, bool isShown = true) =>
        new(name, _terrain_node!, material, isShown, CheckMatReady);

    private void Release_Base()
    {
        _single.Clear();
        _multi.Clear();
        _water.Clear();
        _weather!.Clear();
        _groundWindow = (-1, -1, -1, -1);
    }

    private void Destroy_Base()
    {
        _picture?.GiveBack();
        Shader.SetGlobalTexture(s_seasonGround, null);
        _weather!.Destroy();
        foreach (var layer in _layers)
            layer.Destroy();
        _layers = [];
    }

    /// <param name="force">Whether the window is built too when it is the last one.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void UpdateMesh_Base(int min_r, int min_c, int max_r, int max_c, bool force)
    {
        var window = (min_r, min_c, max_r, max_c);
        _need_update = !_is_init;
        if (_need_update || (!force && window == _groundWindow))
        {
            _groundWindow = window;
            return;
        }

        _groundWindow = window;
        UpdateClickLayer();
        if (_scene_data == null)
            return;

        _single.Clear();
        _multi.Clear();
        _water.Clear();
        for (var row = min_r; row < max_r + MoreRows; row++)
        {
            for (var col = min_c; col < max_c; col++)
                CreateOneGrid(row, col, _scene_data.GetRenderData(row, col).tex_indexs);
        }

        _multi.Apply();
        _water.Apply();
        _single.Apply();
        _weather!.Cover(min_r, min_c, max_r + MoreRows, max_c, _scene_data.scene_size);
    }

    /// <summary>Puts a square into its mesh. With rivers as objects its first water and all above it are left out.</summary>
    private void CreateOneGrid(int r, int c, ReadOnlySpan<byte> textures)
    {
        var water = check_water_tex(textures);
        Span<byte> drawn = stackalloc byte[textures.Length];
        drawn.Clear();
        textures[..(_useRiver && water >= 0 ? Math.Max(water, 1) : textures.Length)].CopyTo(drawn);

        if (water == 0 || (water > 0 && !_useRiver))
            _water.Add(r, c, drawn);
        else if (_editorUse || drawn[1] != 0)
            _multi.Add(r, c, drawn);
        else
            _single.Add(r, c, drawn);
    }

    /// <summary>The first layer of water, or -1.</summary>
    private static int check_water_tex(ReadOnlySpan<byte> textures) => textures.IndexOfAnyInRange((byte)FirstWater, (byte)LastWater);
}
