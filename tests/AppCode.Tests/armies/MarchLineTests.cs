using GameEngine.SceneNS;

namespace AppCode.Tests.armies;

public sealed class MarchLineTests : LineTest
{
    private const long Army = 7;

    public MarchLineTests() => Lines.UpdateRenderView(20, 20, 40, 40);

    private static MarchPathLineHelper Lines => MarchPathLineHelper.instance;

    [Fact]
    public void MarchLine_ShrinksAsArmyMoves_AndDisappearsOnArrival()
    {
        var army = AddSoldiers(Army);
        army.setPos(CellAt(30, 22), Vector3.UnitX);
        var line = Draw(30, 22, 30, 30)!;
        Assert.Equal(2, line.PointCount);
        Assert.Equal((CellAt(30, 30), Lines.GetColor(1)), (line.Points[0], line.StartColor));
        Assert.True(line.IsActiveAndEnabled);

        army.setMoveSpeedByTime(CellAt(30, 30), 2);
        army.goToPosition(CellAt(30, 30), null, null);
        Seconds(1);
        Assert.InRange(Vector3.Distance(line.Points[1], army.getPos()), 0, 2);
        Assert.NotEqual(CellAt(30, 22), line.Points[1]);

        Seconds(1.5f);
        Lines.ReDrawAllSolidLine();
        Assert.Equal(0, CountShown());
    }

    [Fact]
    public void MarchLine_Reappears_WhenViewFollowsArmy()
    {
        var army = AddSoldiers(Army);
        army.setPos(CellAt(30, 38), Vector3.UnitX);
        Draw(30, 38, 30, 60);
        army.setMoveSpeedByTime(CellAt(30, 42), 1);
        army.goToPosition(CellAt(30, 42), null, null);
        Seconds(1.5f);
        Assert.Equal(0, CountShown());

        Lines.UpdateRenderView(20, 30, 40, 50);
        Lines.ReDrawAllSolidLine();
        Assert.Equal(1, CountShown());
    }

    [Fact]
    public void MarchLine_FromPool_HasDefaultAppearance()
    {
        var line = Draw(30, 22, 30, 30)!;
        var (width, texture, material) = (line.StartWidth, line.TextureMode, line.SharedMaterial);
        (line.StartWidth, line.EndWidth, line.TextureMode, line.SharedMaterial) = (3, 3, LineTextureMode.Stretch, null);

        Lines.RecycleSolidLine($"line_{Army}");

        Assert.Equal(line, Draw(30, 22, 30, 30));
        Assert.Equal((width, width, texture, material), (line.StartWidth, line.EndWidth, line.TextureMode, line.SharedMaterial));
    }

    [Fact]
    public void MarchLine_CanBeDeletedHiddenAndRedrawn()
    {
        Draw(30, 22, 30, 30);
        Lines.DelSolidLine(0, Army);
        Lines.AddSolidLine(Index(30, 22), Index(30, 30), Army, 1);
        Lines.ReDrawAllSolidLine();
        _game.RunFrames();
        Assert.Equal(1, CountShown());

        // A recycled line that had been hidden is visible when another march reuses it.
        Lines.HideOneSolidLine(Army);
        Assert.Equal(0, CountShown());
        Lines.RecycleSolidLine($"line_{Army}");
        Lines.DrawOneSolidLine(Index(30, 22), Index(34, 30), Army + 1, 1);
        Assert.Equal(1, CountShown());

        Lines.DelSolidLine($"line_{Army}");
        Lines.DelSolidLine($"line_{Army + 1}");
        Lines.ReDrawAllSolidLine();
        _game.RunFrames();
        Assert.Equal(0, CountShown());
    }

    [Fact]
    public void MarchLines_AddedWhileHidden_AreDrawnWhenShown()
    {
        Lines.SetSolidLineRootActive(false);
        Lines.AddSolidLine(Index(30, 22), Index(30, 30), Army, 1);
        Assert.False(Lines.GetSolidLineRootActive());
        Lines.SetSolidLineRootActive(true);
        Assert.Equal(1, CountShown());
    }

    [Fact]
    public void MarchLinesInNewScene_CanBeHidden_BeforeOneIsInView()
    {
        SceneObject.Find("SolidLineRoot")!.Destroy();
        _game.RunFrames();
        Lines.DrawOneSolidLine(Index(30, 62), Index(30, 70), Army, 1);
        Lines.SetSolidLineRootActive(false);
        Assert.False(Lines.CreateSolidLine(Index(30, 22), Index(30, 30), Army, 1)!.ActiveInHierarchy);
    }

    [Fact]
    public void RedrawnMarchLine_SurvivesDeletionOfOldLine()
    {
        Draw(30, 22, 30, 30);
        Lines.UpdateRenderView(20, 60, 40, 80);
        Lines.DelSolidLine(0, Army);
        _game.Time.Advance(MarchPathLineHelper.GetUpdateInterval());
        Draw(30, 62, 30, 70);
        Assert.Equal(1, CountShown());
    }

    [Fact]
    public void HiddenMarchLine_StaysHidden_WhenViewMoves()
    {
        Draw(30, 22, 30, 30);
        Lines.HideOneSolidLine(Army);
        foreach (var column in new[] { 60, 20 })
        {
            Lines.UpdateRenderView(20, column, 40, column + 20);
            Lines.ReDrawAllSolidLine();
            _game.RunFrames();
            Assert.Equal(0, CountShown());
        }

        Lines.ShowOneSolidLine();
        Assert.Equal(1, CountShown());

        // Hiding a line doesn't affect the army's next march.
        Lines.HideOneSolidLine(Army);
        Lines.DelSolidLine(0, Army);
        Draw(30, 22, 30, 30);
        Assert.Equal(1, CountShown());
    }

    [Fact]
    public void CheckIsInView_ClipsMarchToView()
    {
        var random = new Random(5);
        var (low, high) = (CellAt(20, 20), CellAt(40, 40));
        for (var i = 0; i < 2000; i++)
        {
            var (start, end) = (random.Next(60) * 3000 + random.Next(60), random.Next(60) * 3000 + random.Next(60));
            var (from, to) = (HexCoordinates.RCIndexToWorld(start), HexCoordinates.RCIndexToWorld(end));
            if (IsOnEdge(from) || IsOnEdge(to))
                continue;

            var isSeen = Lines.CheckIsInView(start, end, Vector3.Zero, out var first, out var last);

            // Samples points along the march, to measure the length inside the view.
            var length = Vector3.Distance(from, to);
            var steps = Enumerable.Range(0, 401).Select(step => Vector3.Lerp(from, to, step / 400f)).ToArray();
            var inside = steps.Count(point => point.X >= low.X && point.X <= high.X && point.Z >= low.Z && point.Z <= high.Z) * length / 400;
            Assert.True(isSeen || inside < 3, $"{start} to {end}");
            if (!isSeen)
                continue;

            Assert.InRange(Vector3.Distance(first, last), inside - 3, inside + 5);
            Assert.True(Vector3.Distance(first, from) <= Vector3.Distance(last, from));
        }

        bool IsOnEdge(Vector3 position) => position.X == low.X || position.X == high.X || position.Z == low.Z || position.Z == high.Z;
    }

    [Fact]
    public void CheckIsInView_FindsFarEdge_WhenArmyIsAtNearEdge()
    {
        var army = CellAt(30, 40) + new Vector3(0.3f, 0, 0);
        Assert.True(Lines.CheckIsInView(Index(30, 40), Index(30, 10), army, out var start, out var end));
        Assert.Equal((army, CellAt(30, 20)), (start, end));
    }

    [Theory]
    [InlineData(new[] { 1, 90030, 90032 }, 90031, 90030)]
    [InlineData(new[] { 2, 90030, 90032 }, 90032, 90031)]
    [InlineData(new[] { 0, 90030, 90032 }, 90032, 90030)]
    public void DottedPath_CanStartOrEndHalfway(int[] path, int firstCell, int lastCell)
    {
        var line = Lines.CreateDotLine();
        line.GenLinePositionHalf(path, 0, 0, 0, 0);
        Assert.Equal(HexCoordinates.RCIndexToWorld(firstCell).X, line.lineRender!.Points[0].X);
        Assert.Equal(HexCoordinates.RCIndexToWorld(lastCell).X, line.lineRender.Points[^1].X);
        Assert.True(line.GetLineEnable());
        line.GenLinePositionHalf([path[0], path[1]], 0, 0, 0, 0);
        Assert.False(line.GetLineEnable());
    }

    [Fact]
    public void DottedPath_IsClippedToView()
    {
        var path = Enumerable.Range(25, 30).Select(column => Index(30, column)).ToArray();
        var line = Lines.CreateDottedLine(path, 20, 20, 40, 40, 1).GetComponent<LineRenderer>()!;
        Assert.Equal((16, CellAt(30, 40), CellAt(30, 25)), (line.PointCount, line.Points[0], line.Points[^1]));
        Lines.ReDrawDottedLine(20, 50, 40, 70);
        Assert.Equal((5, CellAt(30, 54)), (line.PointCount, line.Points[0]));
        Lines.SetDottedLineEnabled(false);
        Assert.False(line.IsActiveAndEnabled);

        // The lines are 8 and 16 units long. They have a dot every three units, but none near the end.
        foreach (var (column, count) in new[] { (32, 3), (34, 6) })
        {
            var straight = Lines.CreateDotLine();
            straight.GenLinePosition(30, 30, 30, column);
            Assert.Equal(count, straight.lineRender!.PointCount);
            var (red, material) = (new Color(1, 0, 0), PathLineMaterialCache.Linepoint3);
            (straight.color, straight.lineMat) = (red, material);
            Assert.Equal((red, material), (straight.lineRender.EndColor, straight.lineRender.SharedMaterial));
        }
    }

    [Fact]
    public void EmptyDottedPath_RemovesPreviousLine()
    {
        var line = Lines.CreateDottedLine([Index(30, 25), Index(30, 26)], 20, 20, 40, 40, 1).GetComponent<LineRenderer>()!;
        for (var i = 0; i < 2; i++)
        {
            Lines.CreateDottedLine([], 20, 20, 40, 40, 1);
            _game.RunFrames();
            Assert.True(line.PointCount == 0 || !line.IsActiveAndEnabled);
        }
    }

    [Fact]
    public void SetMultiDottedLine_UpdatesNamedPaths_FromScriptTable()
    {
        LuaScriptMgr.Instance.Start(null);
        Show("[12] = { 1, 90030, 90032 }, west = { 0, 90030, 90029, 90028 }");
        var (first, west) = (SceneObject.Find("DottedMLineRoot/12")!, SceneObject.Find("DottedMLineRoot/west")!);
        Assert.Equal((2, 3), (CountPoints(first), CountPoints(west)));

        // The object of a removed path is reused.
        Show("['12'] = { 0, 90030, 90031, 90032 }");
        Assert.Equal(3, CountPoints(first));
        Assert.False(west.ActiveInHierarchy);
        Show("east = { 2, 90030, 90032 }");
        Assert.Contains(SceneObject.Find("DottedMLineRoot/east"), new[] { first, west });
        Lines.ClearMultiDottedLine();
        Assert.Null(SceneObject.Find("DottedMLineRoot/east"));

        // Visible and pooled lines are destroyed with the map.
        Show("[12] = { 1, 90030, 90032 }");
        var dotted = Lines.CreateDottedLine([Index(30, 25), Index(30, 26)], 20, 20, 40, 40, 1);
        var (visible, pooled) = (Draw(30, 22, 30, 30)!.SceneObject, Lines.CreateSolidLine(Index(30, 22), Index(30, 32), Army + 1, 1)!);
        Lines.RecycleSolidLine($"line_{Army + 1}");
        Lines.Destroy(false);
        Lines.ReDrawAllSolidLine();
        _game.RunFrames();
        Assert.All([first, west, dotted, visible, pooled], static line => Assert.True(line.IsDestroyed));
        Assert.Equal(0, CountShown());
        LuaScriptMgr.SafeDestroy();

        static int CountPoints(SceneObject line) => line.GetComponent<LineRenderer>()!.PointCount;

        static void Show(string paths) =>
            LuaScriptMgr.Instance.DoString($"MarchPathLineHelper.instance:SetMultiDottedLine({{ {paths} }}, 0, 0, 0, 0, 1)");
    }

    [Fact]
    public void ColorIndexAndUpdateInterval_AreClamped()
    {
        Assert.Equal(new Color(1, 0, 0), Lines.GetColor(8));
        Assert.Equal(new Color(0.86f, 0.86f, 0.56f), Lines.GetColor(11));
        MarchPathLineHelper.SetUpdateInterval(0.05f);
        Assert.Equal(0.1f, MarchPathLineHelper.GetUpdateInterval());
    }

    private static int Index(int row, int column) => GridSceneDefine.GetDataIDByRC(row, column);

    private static int CountShown()
    {
        var found = new List<MarchLineSolid>();
        SceneObject.Find("SolidLineRoot")!.GetAllInChildren(found);
        return found.Count(line => !line.IsDestroyed && line.GetLineEnable());
    }

    private LineRenderer? Draw(int row, int column, int endRow, int endColumn)
    {
        Lines.DrawOneSolidLine(Index(row, column), Index(endRow, endColumn), Army, 1);
        _game.RunFrames();
        return SceneObject.Find("SolidLineRoot")!.GetInChildren<LineRenderer>();
    }
}
