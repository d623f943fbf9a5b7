using GameEngine.SceneNS;
using GameEngine.Utils;

namespace AppCode.Tests.mapscene;

public sealed class CellGridTests : MapTest
{
    private const string Bundle = GridShowHelper.tgs_file_name;
    private const string Name = "states";

    private static readonly Color s_red = new(1, 0, 0, 0.5f);

    public CellGridTests() => Pack(Bundle, ("g.object", """{ "components": { "CellGrid": {}, "MeshRenderer": {} } }"""));

    private static Mesh Mesh => GridShowHelper.GetTGS(Name)!.GetComponent<MeshRenderer>()!.Mesh!;

    [Fact]
    public void CellGrid_FollowsMovingView()
    {
        PackMap(1);
        OpenReady();
        Create();
        Scene.EDITOR_USE = true;
        Scene.SetPos(new Vector3(240, 0, 400), false);

        var transform = GridShowHelper.GetTGS(Name)!.Transform;
        AssertClose(new Vector3((50 + 25) * 4, 0.3f, (90 + 15) * 4), transform.Position);
        AssertClose(new Vector3(50 * 4, 30 * 4, 1), transform.LocalScale);

        // A grid that is created later is moved on request.
        Create("late");
        Scene.RefrashTGSPos();
        GridShowHelper.GetTGSStartRC("late", out var row, out var col);
        Assert.Equal((90, 50), (row, col));
        GridShowHelper.DisposeTGS("late");
        Assert.Null(SceneObject.Find("TGS_ROOT/late"));
        GridShowHelper.ClearAllTGS();
        Assert.Null(SceneObject.Find("TGS_ROOT/" + Name));
        GridShowHelper.GetTGSStartRC("none", out row, out col);
        Assert.Equal((0, 0), (row, col));
    }

    [Fact]
    public void CellGrid_KeepsSize_WhenWindowShrinks()
    {
        Create();
        GridShowHelper.RefrashTGSPos(10, 20, 40, 70);
        GridShowHelper.RefrashTGSPos(50, 20, 60, 30);
        var info = GridShowHelper.GetTGSInfo(Name)!;
        Assert.Equal((30, 50, 80, 70), (info.row, info.col, info.end_row, info.end_col));

        GridShowHelper.SetTGSOffset(Name, new Vector2(1, 2), 3);
        Assert.Equal((33, 53), (info.row, info.col));
        AssertClose(new Vector3(1 + 53 * 2 + 80, 2 + 33 * 2 + 200, 0), info.pos);
    }

    [Fact]
    public void CellColors_StayOnMapCells_WhenGridMoves()
    {
        // Colors can be set before the grid is loaded.
        GridShowHelper.CreateTGS(Name, null, true, true, GridTopology.Square);
        GridShowHelper.RefrashTGSPos(10, 10, 20, 20);
        GridShowHelper.SetTGSCellColor(Name, [new GridRCInfo(11, 12), new GridRCInfo(18, 18), new GridRCInfo(20, 20)], s_red);
        Until(static () => GridShowHelper.GetTGS(Name) != null);
        Assert.Equal([(1, 2), (8, 8), (9, 9)], ColoredCells());

        GridShowHelper.RefrashTGSPos(15, 15, 25, 25);
        Assert.Equal([(3, 3), (5, 5)], ColoredCells());
        GridShowHelper.RefrashTGSPos(10, 10, 20, 20);
        Assert.Equal([(8, 8), (9, 9)], ColoredCells());

        GridShowHelper.SetTGSCellColor(Name, [GridSceneDefine.GetDataIDByRC(18, 18)], Color.Clear);
        Assert.Equal([(9, 9)], ColoredCells());
        Assert.Equal(2, GridShowHelper.GetTGSInfo(Name)!.cell_color_dic.Count);
    }

    [Theory]
    [InlineData(2, 400)]
    [InlineData(4, 100)]
    [InlineData(8, 0)]
    [InlineData(0, 0)]
    public void TileSize_SplitsCells(int size, int tiles)
    {
        Create();
        GridShowHelper.RefrashTGSPos(0, 0, 10, 10);
        GridShowHelper.SetTGSTileSize(Name, size);
        GridShowHelper.SetTGSCellColor(Name, [0], s_red);
        Assert.Equal(tiles, CountCells());
    }

    [Theory]
    [InlineData(GridTopology.Hexagonal)]
    [InlineData(GridTopology.Square)]
    [InlineData(GridTopology.Irregular)]
    public void PointerEvents_ReportMapCells(GridTopology topology)
    {
        LookDown();
        Create(Name, topology);
        GridShowHelper.RefrashTGSPos(10, 20, 20, 30);
        GridShowHelper.BindTGSEnterFunc(Name, Record("enter"), Record("down"), Record("up"));
        GridShowHelper.BindTGSClickFunc(Name, Record("click"));

        PointAt(13, 25, topology);
        PointAt(13, 25, topology);
        PointAt(14, 24, topology);
        Assert.Equal(["enter 13 25", "enter 14 24"], _events);

        _events.Clear();
        Click(0);
        Click(1);
        Assert.Equal(["click 14 24", "down 14 24", "up 14 24", "click 14 24"], _events);

        // There are no cells beyond the grid, and a drag isn't a click.
        _events.Clear();
        Press(0, true);
        PointAt(13, 25, topology);
        Press(0, false);
        PointAt(22, 25, topology);
        Click(0);
        Assert.Equal(["enter 13 25"], _events);

        _events.Clear();
        GridShowHelper.CreateTGS(Name, () => _events.Add("created"), need_click: false, need_enter: false, topology);
        PointAt(14, 24, topology);
        Click(1);
        Assert.Equal(["created"], _events);
    }

    [Fact]
    public void CreateTGS_LogsError_WhenObjectOrGridIsMissing()
    {
        File.Delete(Path.Combine(Package, Bundle));
        GridShowHelper.CreateTGS(Name, static () => Assert.Fail("The object is missing."), true, true, GridTopology.Square);
        Until(() => HasLogged("加载tgs_prefab失败!"));
        GridShowHelper.RefrashTGSPos(0, 0, 10, 10);
        Assert.Null(GridShowHelper.GetTGS(Name));
        GridShowHelper.DisposeTGS(Name);
        Assert.Null(GridShowHelper.GetTGSInfo(Name));

        Pack(Bundle, ("g.object", "{}"));
        GridShowHelper.CreateTGS(Name, static () => Assert.Fail("The object has no grid."), true, true, GridTopology.Square);
        Until(() => HasLogged("has no CellGrid"));
    }

    private static void AssertClose(Vector3 expected, Vector3 actual) => Assert.True(Vector3.Distance(expected, actual) < 0.01f, $"{actual}");

    private static void LookDown()
    {
        var camera = new SceneObject("3DCamera").AddComponent<Camera>();
        camera.Transform.LocalPosition = new Vector3(100, 100, 60);
        camera.Transform.LocalEulerAngles = new Vector3(90, 0, 0);
        CameraUtils.InitCamera();
    }

    private void Create(string name = Name, GridTopology topology = GridTopology.Square)
    {
        var isReady = false;
        GridShowHelper.CreateTGS(name, () => isReady = true, need_click: false, need_enter: false, topology);
        Until(() => isReady);
    }

    private int CountCells()
    {
        _game.RunFrames();
        return Mesh.Triangles.Length / 12;
    }

    /// <summary>The red squares of the grid, which has ten squares per row.</summary>
    private IEnumerable<(int Row, int Col)> ColoredCells()
    {
        _game.RunFrames();
        var colors = Mesh.Colors.ToArray();
        return Enumerable.Range(0, 100).Where(cell => colors[cell * 5] == s_red.ToVector4()).Select(static cell => (cell / 10, cell % 10));
    }

    private TgsCellEvent Record(string eventName) => (row, col) => _events.Add($"{eventName} {row} {col}");

    private void PointAt(int row, int col, GridTopology topology)
    {
        // In the upper half of the hexagon, where a square grid would have a different cell.
        var position = topology == GridTopology.Hexagonal
            ? HexCoordinates.RCToWorld(row, col) + Vector3.UnitZ
            : new Vector3(col + 0.5f, 0, row + 0.5f) * GridSceneDefine.GRID_SIZE;
        var pixel = CameraUtils.GetCurCamera()!.WorldToScreenPoint(position);
        _game.Send(sink => sink.OnPointerMoved(new Vector2(pixel.X, pixel.Y)));
    }

    private void Click(int button)
    {
        Press(button, true);
        Press(button, false);
    }

    private void Press(int button, bool isDown) => _game.Send(sink => sink.OnPointerButtonChanged(button, isDown));
}
