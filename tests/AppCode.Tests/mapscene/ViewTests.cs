using GameEngine.SceneNS;

namespace AppCode.Tests.mapscene;

/// <summary>The view shows 72 × 128 world units.</summary>
public sealed class ViewTests : MapTest
{
    private readonly List<(int, int, int, int)> _windows = [];

    [Fact]
    public void SetPos_RefreshesOnly_WhenVisibleCellsChange()
    {
        PackMap(1);
        OpenReady();
        Scene.RegistViewRefrashFunc((startRow, startCol, endRow, endCol) => _windows.Add((startRow, startCol, endRow, endCol)));
        _windows.Clear();

        Scene.SetPos(new Vector3(240, 0, 400), false);
        Scene.SetPos(new Vector3(241, 0, 401), false);
        Assert.Equal([(90, 50, 120, 100)], _windows);

        Scene.SetPos(new Vector3(242, 0, 401), true);
        Assert.Equal(2, _windows.Count);
        Scene.GetViewPort(out var startRow, out var startCol, out var endRow, out var endCol);
        Assert.Equal((90, 50, 130, 100), (startRow, startCol, endRow, endCol));
        Assert.Equal(2, _windows.Count);

        // Zooming out shows more cells.
        Scene.view_scale = 0.7f;
        Assert.Equal(3, _windows.Count);
    }

    [Fact]
    public void MovedView_IsReportedToScriptsAndMarchLines()
    {
        PackMap(1);
        OpenReady();
        LuaScriptMgr.Instance.Start(null);
        LuaScriptMgr.Instance.DoString("GridSceneLegionMgr = { UpdateRenderView = function(...) Window = table.concat({ ... }, ' ') end }");
        MarchPathLineHelper.instance.AddSolidLine(GridSceneDefine.GetDataIDByRC(100, 60), GridSceneDefine.GetDataIDByRC(100, 70), 1, 1);
        Scene.SetPos(new Vector3(240, 0, 400), false);
        Assert.Equal(["90 50 120 100"], LuaScriptMgr.Instance.DoString("return Window"));
        Assert.NotNull(SceneObject.Find("SolidLineRoot/line"));
        LuaScriptMgr.SafeDestroy();
    }

    [Fact]
    public void GetViewPort_KeepsCameraTarget_InsideValidBlocks()
    {
        PackMap(1, static map => map.r_limit_arr = map.c_limit_arr = [.. Enumerable.Repeat(new Vector2i(3, 11), Size / 10)]);
        OpenReady();
        Scene.SetPos(new Vector3(280, 0, 280), false);
        var clamped = Scene.SetPos(new Vector3(370, 0, 280), false);
        Assert.True(clamped.X < 370);
        Scene.GetViewPort(out _, out _, out _, out _);
        Assert.Equal(clamped, Scene.GetPos());
    }

    /// <summary>Due to its tilt, the camera shows more land at the sides of a wide screen.</summary>
    [Fact]
    public void WideScreen_ShowsMoreBlocksAtSides()
    {
        PackMap(1);
        OpenReady();
        _game.Window.Width = 2560;
        Plugins.Utils.ScreenResizeHelper.Update();
        Scene.SetPos(new Vector3(240, 0, 400), false);
        Scene.GetViewPort(out _, out var startCol, out _, out var endCol);
        Assert.Equal((40, 130), (startCol, endCol));
    }

    [Fact]
    public void ZoomedOutView_ShowsOnlyPartOfHugeMap()
    {
        PackMap(1, static map =>
        {
            map.InitDefault(3000);
            map.r_limit_arr = map.c_limit_arr = [.. Enumerable.Repeat(new Vector2i(0, 299), 300)];
        });
        OpenReady();
        Scene.SetPos(new Vector3(6000, 0, 6000), false);
        Scene.RegistViewRefrashFunc((startRow, startCol, endRow, endCol) => _windows.Add((startRow, startCol, endRow, endCol)));
        Scene.view_scale = 0.0125f;
        Scene.SetPos(new Vector3(6001, 0, 6001), true);
        var (startRow, startCol, endRow, endCol) = _windows[^1];
        Assert.InRange(endRow - startRow, 100, 1000);
        Assert.InRange(endCol - startCol, 100, 1000);

        Scene.GetViewPort(out _, out startCol, out _, out endCol);
        Assert.InRange(endCol - startCol, 1001, 3000);
    }

    [Fact]
    public void SetPos_ClampsViewToMap()
    {
        PackMap(1, static map => map.camera_data.fix_bound = new Vector4(0, 0, -5, -2));
        OpenReady();
        var side = 128 / 2.828f;

        AssertClose(new Vector3(side, 0, 36), Scene.SetPos(Vector3.Zero, false));
        AssertClose(new Vector3(780 - side, 0, 756), Scene.SetPos(new Vector3(900, 0, 900), false));
        Assert.Equal(Scene.GetPos(), Scene.SetPos(Scene.GetPos(), false));

        // A wider window shows more land, so the view has to stay farther inside.
        _game.Window.Width = 1440;
        Plugins.Utils.ScreenResizeHelper.Update();
        AssertClose(new Vector3(144 / 2.828f, 0, 36), Scene.SetPos(Vector3.Zero, false));
    }

    [Theory]
    [InlineData(1, 0, 402.625f)]
    [InlineData(-1, 0, 162.625f)]
    [InlineData(0, 1, 424)]
    [InlineData(0, -1, 160)]
    public void SetPos_StopsAtValidBlocks_WhenMovedInSmallSteps(int x, int z, float end)
    {
        // Blocks 4 to 10 are valid in both directions.
        PackMap(1, static map => map.r_limit_arr = map.c_limit_arr = [.. Enumerable.Repeat(new Vector2i(3, 11), Size / 10)]);
        OpenReady();
        Scene.SetPos(new Vector3(280, 0, 280), false);
        for (var i = 0; i < 40; i++)
            Scene.SetPos(Scene.GetPos() + new Vector3(x, 0, z) * 7, false);

        var (reached, half) = x != 0 ? (Scene.GetPos().X, 128 / 2.828f) : (Scene.GetPos().Z, 36);
        Assert.Equal(end, reached + (x + z) * half, 0.01f);
    }

    [Theory]
    [InlineData(Size / 10, true)]
    [InlineData(1, false)]
    public void ValidBlocks_ApplyOnly_WhenTheyCoverWholeMap(int limits, bool isClamped)
    {
        PackMap(1, map => map.r_limit_arr = map.c_limit_arr = [.. Enumerable.Repeat(new Vector2i(3, 8), limits)]);
        OpenReady();
        Scene.SetPos(new Vector3(280, 0, 280), false);
        Assert.Equal(isClamped, Scene.SetPos(new Vector3(370, 0, 280), false).X < 370);
        Assert.Equal(isClamped, Scene.IsRCInvalidRange(100, 50));
    }

    [Fact]
    public void SmallerMap_OpensWithViewInsideIt()
    {
        PackMap(1);
        PackMap(2, static map =>
        {
            map.InitDefault(Size / 2);
            map.r_limit_arr = map.c_limit_arr = [.. Enumerable.Repeat(new Vector2i(0, 9), Size / 20)];
        });
        OpenReady();
        Scene.SetPos(new Vector3(700, 0, 700), false);
        Scene.RegistViewRefrashFunc((startRow, startCol, endRow, endCol) => _windows.Add((startRow, startCol, endRow, endCol)));
        OpenReady(2);
        Assert.Equal((80, 70, 100, 100), _windows[^1]);
        Assert.False(HexNeighbors.IsInScene(new Vector2i(Size / 2, 0)));
    }

    [Theory]
    [InlineData(1, 141.75f, 70)]
    [InlineData(0.69f, 205.44f, 90)]
    [InlineData(1.3f, 109.04f, 30)]
    public void CameraDistanceAndAngle_DependOnScale(float scale, float distance, float angle)
    {
        PackMap(1, static map => map.camera_data.view_angle = 70);
        OpenReady();
        Scene.view_scale = scale;

        Assert.Equal(distance, Scene.CalcCameraDist(), 0.01f);
        Assert.Equal(angle, Scene.CalcCameraAngle(), 0.01f);

        // A map's settings may prevent zooming.
        Scene.min_scale = Scene.max_scale = Scene.view_scale = 1;
        Assert.Equal(70, Scene.CalcCameraAngle());
    }

    [Theory]
    [InlineData(0xB3, false)]
    [InlineData(0xC0, false)]
    [InlineData(0x01, false)]
    [InlineData(0x02, true)]
    [InlineData(0x31, true)]
    public void CheckWaterLinkErr_DetectsWaterNextToLand(byte neighbor, bool isFound)
    {
        var map = new GridSceneData();
        map.InitDefault(Size);
        map.rc_fullstate_default_arr.AsSpan().Fill(0xB0);
        map.grid_fullstate_dic[GridSceneDefine.GetDataIDByRC(51, 60)] = neighbor;
        Assert.Equal(isFound, GridScene.CheckWaterLinkErr(map, 50, 60));
        Assert.False(GridScene.CheckWaterLinkErr(map, 48, 60));
    }

    private static void AssertClose(Vector3 expected, Vector3 actual) => Assert.True(Vector3.Distance(expected, actual) < 0.01f, $"{actual}");
}
