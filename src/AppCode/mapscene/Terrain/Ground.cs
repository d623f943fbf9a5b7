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
    private const int ExtraFarRows = 5;

    private const int FirstWaterTexture = 64;
    private const int LastWaterTexture = 79;
    private const string SingleTextureMaterialPath = "scene/GridScene/mat/grid_terrain_mat_single.assetbundle";
    private const string MultiTextureMaterialPath = "scene/GridScene/mat/grid_terrain_mat_multi.assetbundle";
    private const string WaterMaterialPath = "scene/GridScene/mat/grid_terrain_mat_water.assetbundle";
    private const string EditorWaterMaterialPath = "scene/GridScene/mat/grid_terrain_mat_multiwater.assetbundle";
    private const string WeatherMaterialPath = "scene/GridScene/mat/grid_terrain_mat_weather.assetbundle";

    private static readonly string[] s_seasonTexturePaths =
    [
        "scene/GridScene/tex/terrain_texture_Spring.assetbundle",
        "scene/GridScene/tex/terrain_texture_Summer.assetbundle",
        "scene/GridScene/tex/terrain_texture_Autumn.assetbundle",
        "scene/GridScene/tex/terrain_texture_Winter.assetbundle",
    ];

    /// <summary>The season's texture, for the shaders of decoration.</summary>
    private static readonly int s_seasonGroundId = Shader.PropertyId("_SeasonGround");

    private readonly bool _isEditorMode;
    private readonly Action _onDrawing;
    private readonly Action _onLoadEnded;
    private readonly GroundMesh _singleTextureMesh;
    private readonly GroundMesh _multiTextureMesh;
    private readonly GroundMesh _waterMesh;

    /// <summary>Whether the ground will be drawn once the materials are loaded.</summary>
    private bool _needsRefresh;

    private MapLayer[] _layers;
    private ResourceHandle? _seasonTexture;

    /// <summary>The season's texture, if it was requested before the materials were loaded.</summary>
    private string? _pendingSeasonTexturePath;

    private bool _hasMaterials;

    /// <param name="onDrawing">Called before the ground is drawn.</param>
    /// <param name="onLoadEnded">Called when the materials or the season's texture have loaded or failed.</param>
    public Ground(SceneObject parent, bool isEditorMode, Action onDrawing, Action onLoadEnded)
    {
        (_isEditorMode, _onDrawing, _onLoadEnded) = (isEditorMode, onDrawing, onLoadEnded);
        GridSceneDefine.InitTexUVVec();
        Node = GridTerrain.AddNode("terrain_base", parent);
        var multi = CreateLayer("terrain_base_mutil", MultiTextureMaterialPath);
        var single = CreateLayer("terrain_base_single", SingleTextureMaterialPath);
        var water = CreateLayer("terrain_base_water", isEditorMode ? EditorWaterMaterialPath : WaterMaterialPath);
        var weather = CreateLayer("terrain_base_weather", WeatherMaterialPath, isShown: false);
        _multiTextureMesh = new GroundMesh(multi.Mesh, uvSetCount: 4);
        _singleTextureMesh = new GroundMesh(single.Mesh, uvSetCount: 1);
        _waterMesh = new GroundMesh(water.Mesh, uvSetCount: 4);
        Weather = new GroundWeather(weather);
        _layers = [single, multi, water, weather];
    }

    public SceneObject Node { get; }

    public GroundWeather Weather { get; }

    /// <summary>Null until the map's data is loaded.</summary>
    public GridSceneData? Map { get; set; }

    /// <summary>Whether rivers are separate objects instead of textures of the ground.</summary>
    public bool UsesRiverObjects { get; set; }

    public CellWindow VisibleCells { get; private set; } = CellWindow.None;

    /// <summary>The center of the drawn area, relative to <see cref="Node"/>.</summary>
    public Vector3 Center =>
        new Vector3(VisibleCells.StartCol + VisibleCells.EndCol, 0, VisibleCells.StartRow + VisibleCells.EndRow + ExtraFarRows)
            / 2 * GridSceneDefine.GRID_SIZE;

    /// <summary>Whether the materials and the season's texture have finished loading.</summary>
    public bool IsReady => _hasMaterials && _seasonTexture is not { IsLoading: true };

    /// <summary>Redraws the visible ground.</summary>
    public void Refresh()
    {
        if (!VisibleCells.IsNone)
            Show(VisibleCells, force: true);
    }

    /// <summary>Redraws the ground if a changed square is visible.</summary>
    public void Refresh(int row, int col)
    {
        // The change may move the square to another mesh, so all meshes are rebuilt.
        if (VisibleCells.StartRow <= row && row < VisibleCells.EndRow + ExtraFarRows
            && VisibleCells.StartCol <= col && col < VisibleCells.EndCol)
            Refresh();
    }

    /// <param name="force">Whether to redraw the ground even if the same cells are visible.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Show(in CellWindow window, bool force = false)
    {
        var isNew = window != VisibleCells;
        VisibleCells = window;
        _needsRefresh = !_hasMaterials;
        if (_needsRefresh || !(isNew || force))
            return;

        _onDrawing();
        if (Map == null)
            return;

        ClearMeshes();
        var endRow = window.EndRow + ExtraFarRows;
        for (var row = window.StartRow; row < endRow; row++)
        {
            for (var col = window.StartCol; col < window.EndCol; col++)
                AddSquare(row, col, Map.GetRenderData(row, col).tex_indexs);
        }

        _multiTextureMesh.UpdateMesh();
        _waterMesh.UpdateMesh();
        _singleTextureMesh.UpdateMesh();
        Weather.UpdateQuad(window.StartRow, window.StartCol, endRow, window.EndCol, Map.scene_size);
    }

    /// <summary>Removes the map and everything that was drawn.</summary>
    public void Clear()
    {
        ClearMeshes();
        Weather.Clear();
        (Map, VisibleCells) = (null, CellWindow.None);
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
    private void AddSquare(int row, int col, ReadOnlySpan<byte> textureIndices)
    {
        var water = FindWaterTexture(textureIndices);
        Span<byte> drawn = stackalloc byte[textureIndices.Length];
        drawn.Clear();
        textureIndices[..(UsesRiverObjects && water >= 0 ? Math.Max(water, 1) : textureIndices.Length)].CopyTo(drawn);

        if (water == 0 || (water > 0 && !UsesRiverObjects))
            _waterMesh.Add(row, col, drawn);
        else if (_isEditorMode || drawn[1] != 0 || water > 1)
            _multiTextureMesh.Add(row, col, drawn);
        else
            _singleTextureMesh.Add(row, col, drawn);
    }

    /// <summary>The index of the lowest water texture, or -1.</summary>
    private static int FindWaterTexture(ReadOnlySpan<byte> textureIndices) =>
        textureIndices.IndexOfAnyInRange((byte)FirstWaterTexture, (byte)LastWaterTexture);

    private MapLayer CreateLayer(string name, string materialPath, bool isShown = true) =>
        new(name, Node, materialPath, isShown, OnLayerReady);

    private void OnLayerReady()
    {
        foreach (var layer in _layers)
        {
            if (!layer.IsReady)
                return;
        }

        _hasMaterials = true;
        Weather.UpdateMaterial();
        if (_pendingSeasonTexturePath is { } path)
        {
            _pendingSeasonTexturePath = null;
            LoadSeasonTexture(path);
        }

        _onLoadEnded();
        if (_needsRefresh)
            Refresh();
    }

    private void LoadSeasonTexture(string path)
    {
        if (!_hasMaterials)
        {
            _pendingSeasonTexturePath = path;
            return;
        }

        _seasonTexture ??= new ResourceHandle(OnSeasonTextureLoaded);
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

        _onLoadEnded();
    }
}
