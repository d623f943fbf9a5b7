using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

/// <summary>
/// The ground: each square of the window goes to the mesh for plain, for blended or for watery ones. Squares have up to four
/// textures, one over the other.
/// </summary>
internal sealed partial class Ground
{
    /// <summary>The ground reaches some rows further than the window, to where the camera's tilt lets it be seen.</summary>
    private const int MoreRows = 5;

    private const int FirstWater = 64;
    private const int LastWater = 79;

    private readonly bool _isEditor;
    private readonly Action _onDrawing;
    private readonly Action _onChanged;
    private readonly GroundMesh _single;
    private readonly GroundMesh _multi;
    private readonly GroundMesh _water;

    /// <summary>Whether a window waits for the materials.</summary>
    private bool _needsRefresh;

    /// <param name="onDrawing">Called before another window is drawn.</param>
    /// <param name="onChanged">Called when the materials or the season's picture have arrived or failed.</param>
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

    /// <summary>None before a map's data has come.</summary>
    public GridSceneData? Map { get; set; }

    /// <summary>Whether rivers are objects, and the water in the ground is left out.</summary>
    public bool UsesRivers { get; set; }

    public CellWindow Window { get; private set; } = CellWindow.None;

    /// <summary>The middle of what is drawn, below the node.</summary>
    public Vector3 Middle =>
        new Vector3(Window.MinCol + Window.MaxCol, 0, Window.MinRow + Window.MaxRow + MoreRows) / 2 * GridSceneDefine.GRID_SIZE;

    /// <summary>Draws the last window anew.</summary>
    public void Refresh()
    {
        if (!Window.IsNone)
            Show(Window, force: true);
    }

    /// <summary>Draws a changed square.</summary>
    public void Refresh(int row, int col)
    {
        // A change may move the square to another mesh, so all are built.
        if (Window.MinRow <= row && row < Window.MaxRow + MoreRows && Window.MinCol <= col && col < Window.MaxCol)
            Refresh();
    }

    /// <param name="force">Whether the window is built too when it is the last one.</param>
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

    /// <summary>Forgets the map.</summary>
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

    /// <summary>With rivers as objects a square's first water and all above it are left out.</summary>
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

    /// <summary>The first layer of water, or -1.</summary>
    private static int FindWater(ReadOnlySpan<byte> textures) => textures.IndexOfAnyInRange((byte)FirstWater, (byte)LastWater);
}
