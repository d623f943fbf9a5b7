using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

/// <summary>
/// Draws the ground. Each square has up to four blended textures, and belongs to one of three meshes: for a single texture, for
/// several textures or for water.
/// </summary>
internal sealed partial class Ground
{
    /// <summary>Additional rows behind the requested ones, which the tilted camera can see.</summary>
    private const int MoreRows = 5;

    private const int FirstWater = 64;
    private const int LastWater = 79;

    private readonly bool _isEditor;
    private readonly Action _onDrawing;
    private readonly Action _onChanged;
    private readonly GroundMesh _single;
    private readonly GroundMesh _multi;
    private readonly GroundMesh _water;

    /// <summary>Whether the ground will be drawn once the materials are loaded.</summary>
    private bool _needsRefresh;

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
        _multi = new GroundMesh(multi.Mesh, layers: 4);
        _single = new GroundMesh(single.Mesh, layers: 1);
        _water = new GroundMesh(water.Mesh, layers: 4);
        Weather = new WeatherOverlay(weather);
        _layers = [single, multi, water, weather];
    }

    public SceneObject Node { get; }

    public WeatherOverlay Weather { get; }

    /// <summary>Null until the map's data is loaded.</summary>
    public GridSceneData? Map { get; set; }

    /// <summary>Whether rivers are separate objects, so that the ground is drawn without water.</summary>
    public bool UsesRivers { get; set; }

    public CellWindow Window { get; private set; } = CellWindow.None;

    /// <summary>The center of the drawn area, relative to <see cref="Node"/>.</summary>
    public Vector3 Middle =>
        new Vector3(Window.MinCol + Window.MaxCol, 0, Window.MinRow + Window.MaxRow + MoreRows) / 2 * GridSceneDefine.GRID_SIZE;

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
        if (Window.MinRow <= row && row < Window.MaxRow + MoreRows && Window.MinCol <= col && col < Window.MaxCol)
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
        var endRow = window.MaxRow + MoreRows;
        for (var row = window.MinRow; row < endRow; row++)
        {
            for (var col = window.MinCol; col < window.MaxCol; col++)
                AddSquare(row, col, Map.GetRenderData(row, col).tex_indexs);
        }

        _multi.Apply();
        _water.Apply();
        _single.Apply();
        Weather.Cover(window.MinRow, window.MinCol, endRow, window.MaxCol, Map.scene_size);
    }

    /// <summary>Removes the map and everything that was drawn.</summary>
    public void Clear()
    {
        ClearMeshes();
        Weather.Clear();
        (Map, Window) = (null, CellWindow.None);
    }

    private void ClearMeshes()
    {
        _single.Clear();
        _multi.Clear();
        _water.Clear();
    }

    /// <summary>
    /// Adds a square. If rivers are objects, only the textures below its lowest water texture are drawn, but at least one.
    /// </summary>
    private void AddSquare(int r, int c, ReadOnlySpan<byte> textures)
    {
        var water = FindWater(textures);
        Span<byte> drawn = stackalloc byte[textures.Length];
        drawn.Clear();
        textures[..(UsesRivers && water >= 0 ? Math.Max(water, 1) : textures.Length)].CopyTo(drawn);

        if (water == 0 || (water > 0 && !UsesRivers))
            _water.Add(r, c, drawn);
        else if (_isEditor || drawn[1] != 0 || water > 1)
            _multi.Add(r, c, drawn);
        else
            _single.Add(r, c, drawn);
    }

    /// <summary>The index of the lowest water texture, or -1.</summary>
    private static int FindWater(ReadOnlySpan<byte> textures) => textures.IndexOfAnyInRange((byte)FirstWater, (byte)LastWater);
}
