using System.Runtime.CompilerServices;
using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// Draws the ground. Each square has up to four blended textures, and belongs to one of three meshes: for a single texture, for
/// several textures or for water.
/// </summary>
internal sealed class Ground
{
    /// <summary>Additional rows behind the requested ones, which the tilted camera can see.</summary>
    private const int ExtraRows = 5;

    private const int FirstWaterTexture = 64;
    private const int LastWaterTexture = 79;
    private const string SingleMaterial = "scene/GridScene/mat/grid_terrain_mat_single.assetbundle";
    private const string MultiMaterial = "scene/GridScene/mat/grid_terrain_mat_multi.assetbundle";
    private const string WaterMaterial = "scene/GridScene/mat/grid_terrain_mat_water.assetbundle";
    private const string EditorWaterMaterial = "scene/GridScene/mat/grid_terrain_mat_multiwater.assetbundle";
    private const string WeatherMaterial = "scene/GridScene/mat/grid_terrain_mat_weather.assetbundle";

    private static readonly string[] s_seasonTexturePaths =
    [
        "scene/GridScene/tex/terrain_texture_Spring.assetbundle",
        "scene/GridScene/tex/terrain_texture_Summer.assetbundle",
        "scene/GridScene/tex/terrain_texture_Autumn.assetbundle",
        "scene/GridScene/tex/terrain_texture_Winter.assetbundle",
    ];

    /// <summary>The season's texture, for the shaders of decoration that isn't replaced when the season changes.</summary>
    private static readonly int s_seasonGroundId = Shader.PropertyId("_SeasonGround");

    private readonly bool _isEditor;
    private readonly Action _onDrawing;
    private readonly Action _onChanged;
    private readonly GroundMesh _singleTextureMesh;
    private readonly GroundMesh _multiTextureMesh;
    private readonly GroundMesh _waterMesh;

    /// <summary>Whether the ground will be drawn once the materials are loaded.</summary>
    private bool _needsRefresh;

    private MapLayer[] _layers;
    private SceneResource? _seasonTexture;

    /// <summary>The season's texture, if it was requested before the materials were loaded.</summary>
    private string? _requestedTexturePath;

    private bool _hasMaterials;

    /// <param name="onDrawing">Called before the ground is drawn.</param>
    /// <param name="onChanged">Called when the materials or the season's texture have loaded or failed.</param>
    public Ground(SceneObject parent, bool isEditor, Action onDrawing, Action onChanged)
    {
        (_isEditor, _onDrawing, _onChanged) = (isEditor, onDrawing, onChanged);
        GridSceneDefine.InitTexUVVec();
        Node = GridTerrain.AddNode("terrain_base", parent);
        var multi = AddLayer("terrain_base_mutil", MultiMaterial);
        var single = AddLayer("terrain_base_single", SingleMaterial);
        var water = AddLayer("terrain_base_water", isEditor ? EditorWaterMaterial : WaterMaterial);
        var weather = AddLayer("terrain_base_weather", WeatherMaterial, isShown: false);
        _multiTextureMesh = new GroundMesh(multi.Mesh, layers: 4);
        _singleTextureMesh = new GroundMesh(single.Mesh, layers: 1);
        _waterMesh = new GroundMesh(water.Mesh, layers: 4);
        Weather = new GroundWeather(weather);
        _layers = [single, multi, water, weather];
    }

    public SceneObject Node { get; }

    public GroundWeather Weather { get; }

    /// <summary>Null until the map's data is loaded.</summary>
    public GridSceneData? Map { get; set; }

    /// <summary>Whether rivers are separate objects and the ground is drawn without water.</summary>
    public bool UsesRivers { get; set; }

    public CellWindow Window { get; private set; } = CellWindow.None;

    /// <summary>The center of the drawn area, relative to <see cref="Node"/>.</summary>
    public Vector3 Center =>
        new Vector3(Window.StartCol + Window.EndCol, 0, Window.StartRow + Window.EndRow + ExtraRows) / 2 * GridSceneDefine.GRID_SIZE;

    /// <summary>Whether the materials and the season's texture have finished loading.</summary>
    public bool IsReady => _hasMaterials && _seasonTexture is not { IsLoading: true };

    /// <summary>Redraws the visible ground.</summary>
    public void Refresh()
    {
        if (!Window.IsNone)
            Show(Window, force: true);
    }

    /// <summary>Redraws the ground if a changed square is visible.</summary>
    public void Refresh(int row, int col)
    {
        // The change may move the square to another mesh, so all meshes are rebuilt.
        if (Window.StartRow <= row && row < Window.EndRow + ExtraRows && Window.StartCol <= col && col < Window.EndCol)
            Refresh();
    }

    /// <param name="force">Whether to redraw the ground even if the same cells are visible.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Show(in CellWindow window, bool force = false)
    {
        var isNew = window != Window;
        Window = window;
        _needsRefresh = !_hasMaterials;
        if (_needsRefresh || !(isNew || force))
            return;

        _onDrawing();
        if (Map == null)
            return;

        ClearMeshes();
        var endRow = window.EndRow + ExtraRows;
        for (var row = window.StartRow; row < endRow; row++)
        {
            for (var col = window.StartCol; col < window.EndCol; col++)
                AddSquare(row, col, Map.GetRenderData(row, col).tex_indexs);
        }

        _multiTextureMesh.Apply();
        _waterMesh.Apply();
        _singleTextureMesh.Apply();
        Weather.Cover(window.StartRow, window.StartCol, endRow, window.EndCol, Map.scene_size);
    }

    /// <summary>Removes the map and everything that was drawn.</summary>
    public void Clear()
    {
        ClearMeshes();
        Weather.Clear();
        (Map, Window) = (null, CellWindow.None);
    }

    public void Load()
    {
        foreach (var layer in _layers)
            layer.Load();
    }

    /// <param name="season">0 spring, 1 summer, 2 autumn, 3 winter.</param>
    public void SetSeason(int season) => LoadSeasonTexture(s_seasonTexturePaths[season]);

    public void Destroy()
    {
        _seasonTexture?.Release();
        Shader.SetGlobalTexture(s_seasonGroundId, null);
        Weather.Destroy();
        foreach (var layer in _layers)
            layer.Destroy();
        _layers = [];
    }

    private void ClearMeshes()
    {
        _singleTextureMesh.Clear();
        _multiTextureMesh.Clear();
        _waterMesh.Clear();
    }

    /// <summary>
    /// Adds a square. If rivers are objects, only the textures below its lowest water texture are drawn, but at least one.
    /// </summary>
    private void AddSquare(int r, int c, ReadOnlySpan<byte> textures)
    {
        var water = FindWaterTexture(textures);
        Span<byte> drawn = stackalloc byte[textures.Length];
        drawn.Clear();
        textures[..(UsesRivers && water >= 0 ? Math.Max(water, 1) : textures.Length)].CopyTo(drawn);

        if (water == 0 || (water > 0 && !UsesRivers))
            _waterMesh.Add(r, c, drawn);
        else if (_isEditor || drawn[1] != 0 || water > 1)
            _multiTextureMesh.Add(r, c, drawn);
        else
            _singleTextureMesh.Add(r, c, drawn);
    }

    /// <summary>The index of the lowest water texture, or -1.</summary>
    private static int FindWaterTexture(ReadOnlySpan<byte> textures) => textures.IndexOfAnyInRange((byte)FirstWaterTexture, (byte)LastWaterTexture);

    private MapLayer AddLayer(string name, string material, bool isShown = true) => new(name, Node, material, isShown, OnLayerReady);

    private void OnLayerReady()
    {
        foreach (var layer in _layers)
        {
            if (!layer.IsReady)
                return;
        }

        _hasMaterials = true;
        Weather.UpdateMaterial();
        if (_requestedTexturePath is { } path)
        {
            _requestedTexturePath = null;
            LoadSeasonTexture(path);
        }

        _onChanged();
        if (_needsRefresh)
            Refresh();
    }

    private void LoadSeasonTexture(string path)
    {
        if (!_hasMaterials)
        {
            _requestedTexturePath = path;
            return;
        }

        _seasonTexture ??= new SceneResource(OnSeasonTextureLoaded);
        _seasonTexture.Load(path, LoadPriority.Normal);
    }

    private void OnSeasonTextureLoaded()
    {
        if (_seasonTexture!.Asset is Texture texture)
        {
            foreach (var layer in _layers)
            {
                if (layer != Weather.Layer && layer.Material != null)
                    layer.Material.MainTexture = texture;
            }

            Shader.SetGlobalTexture(s_seasonGroundId, texture);
        }
        else
        {
            // Only logged, because the map can open without the texture.
            GameLogger.Error("The season's ground {0} is missing", _seasonTexture.Path);
        }

        _onChanged();
    }
}
