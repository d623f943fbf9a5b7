using GameEngine.ResNS;
using GameEngine.SceneNS;

namespace AppCode.Tests.mapscene;

public sealed class TerrainTests : MapTest
{
    private const int Row = 100;
    private const int Col = 55;

    [Theory]
    [InlineData(false, 15, 0, 0, "single")]
    [InlineData(false, 15, 35, 0, "mutil")]
    [InlineData(false, 15, 70, 35, "water")]
    [InlineData(false, 79, 0, 0, "water")]
    [InlineData(true, 79, 35, 0, "water")]
    [InlineData(true, 15, 70, 35, "single")]
    [InlineData(true, 15, 35, 70, "mutil")]
    [InlineData(true, 15, 0, 70, "mutil")]
    public void TerrainSquare_IsAddedToMeshForItsLayers(bool useRiver, uint first, uint second, uint third, string mesh)
    {
        PackMap(1, map => map.SetRenderData(Row, Col, GridLayerData.CreateByUZipCode(first | second << 8 | third << 16)));
        Scene.USE_RIVER_EX = useRiver;
        OpenReady();
        ShowTestArea();

        foreach (var other in new[] { "single", "mutil", "water" }.Where(other => other != mesh))
            Assert.Equal(-1, FindSquare(Ground(other)));
        var ground = Ground(mesh);
        var vertex = FindSquare(ground);
        Assert.Equal(GridSceneDefine.GetUVByTexIndex((int)first), ground.GetUvs(0)[vertex]);
        Assert.Equal(first / 255f, mesh == "single" ? ground.Vertices[vertex].Y : ground.Colors[vertex].X);
    }

    [Fact]
    public void MovingView_ReportsAddedAndRemovedBlocks()
    {
        PackMap(1, static map =>
        {
            map.grid_rc_npccity_dic[GridSceneDefine.GetDataIDByRC(11, 12)] = new() { [GridSceneDefine.GetDataIDByRC(115, 125)] = 7 };
            map.rc_fullstate_default_arr.AsSpan().Fill(0x11);
            map.grid_res_dic[1] = new() { [GridSceneDefine.GetDataIDByRC(90, 71)] = new GridResInfo(2, 3) };
        });
        PackMap(2);
        Scene.SetGridObjChangeFunc(
            (row, col) => _events.Add($"+{row},{col}"), (row, col) => _events.Add($"-{row},{col}"),
            (id, cell) => _events.Add($"city {id} at {cell}"), (id, _) => _events.Add($"city {id} gone"),
            (row, col) => _events.Add($"data +{row},{col}"), (row, col) => _events.Add($"data -{row},{col}"),
            (row, col, points) => _events.AddRange(points.Where(static point => point.X > 0).Select(point => $"{row},{col} {point}")));
        OpenReady();
        ShowTestArea();
        Assert.Contains("9,7 <270071, 3, 3>", _events);
        Assert.Equal(new Vector3(270071, 3, 3), Scene.GetResInfoByRC(90, 71));
        Assert.Contains("city 7 at 345125", _events);
        _events.Clear();

        // The collider for touches follows the visible ground.
        Assert.Equal(new Vector3(300, 0, 430), SceneObject.Find("ClickLayer")!.Transform.Position);

        // One block to the right: cells 60 to 109 in place of 50 to 99.
        Scene.SetPos(new Vector3(280, 0, 400), false);
        Assert.Equal(["-9,5", "-10,5", "-11,5", "-12,5", "+9,11", "+10,11", "+11,11", "+12,11"], _events);
        _events.Clear();

        // If the view moves in both directions, rows are reported before columns.
        Scene.SetPos(new Vector3(240, 0, 360), false);
        Assert.Equal(
            [
                "-12,6", "-12,7", "-12,8", "-12,9", "-12,10", "-12,11", "-9,11", "-10,11", "-11,11",
                "+8,5", "+8,6", "+8,7", "+8,8", "+8,9", "+8,10", "+9,5", "+10,5", "+11,5",
            ],
            _events);
        _events.Clear();

        // Opening another map first removes all blocks of the old one.
        Open(2);
        Assert.Equal(4 * 6, _events.Count(static item => item[0] == '-'));
        Assert.Contains("city 7 gone", _events);
        Assert.Contains("data -2,1", _events);
        Assert.Equal(0, Ground("single").Triangles.Length);
        _events.Clear();
        _game.RunFramesUntil(() => _events.Contains("ready 2"));
        Assert.Equal(4 * 6, _events.Count(static item => item[0] == '+'));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void MovingView_ReportsEachBlockOnce_WhenCallbackMovesIt(bool byData)
    {
        PackMap(1);
        OpenReady();
        var shown = new HashSet<(int, int)>();
        var (isMoved, view) = (false, (Row: 0, Col: 0));
        Scene.RegistViewRefrashFunc((row, col, _, _) => view = (row, col));
        Scene.BindChangeFunc_Data((_, _) => MoveOnce(byData), null);
        Scene.BindChangeFunc_ResData((row, col, _) => Assert.Contains((row, col), shown));
        Scene.BindChangeFunc_Obj(
            (row, col) =>
            {
                Assert.True(shown.Add((row, col)));
                MoveOnce(!byData);
            },
            (row, col) => shown.Remove((row, col)));
        ShowTestArea();
        Scene.GetViewPort(out var startRow, out var startCol, out _, out var endCol);
        Assert.Equal((startRow / 10, startCol / 10, endCol / 10 + 1),
            (shown.Min(static block => block.Item1), shown.Min(static block => block.Item2), shown.Max(static block => block.Item2) + 1));
        Assert.Equal((startRow, startCol), view);

        void MoveOnce(bool isWanted)
        {
            if (!isWanted || isMoved)
                return;

            isMoved = true;
            Scene.SetPos(new Vector3(360, 0, 680), false);
        }
    }

    [Fact]
    public void MapOpenedByCallback_ReportsResourcesOfAllBlocks()
    {
        PackMap(1);
        PackMap(2);
        OpenReady();
        var (isOpened, blocks) = (false, new HashSet<(int, int)>());
        Scene.BindChangeFunc_Obj(
            (_, _) =>
            {
                if (!isOpened)
                {
                    isOpened = true;
                    Open(2);
                }
            },
            null);
        Scene.BindChangeFunc_ResData((row, col, _) => blocks.Add((row, col)));
        ShowTestArea();
        blocks.Clear();
        _game.RunFramesUntil(() => _events.Contains("ready 2"));
        Assert.Equal(4 * 6, blocks.Count);
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void CityCallbacks_StayPaired_WhenCallbackMovesView(bool destroysMap, bool duringRemoval)
    {
        PackMap(1, static map => map.grid_rc_npccity_dic[GridSceneDefine.GetDataIDByRC(11, 12)] =
            new() { [GridSceneDefine.GetDataIDByRC(115, 125)] = 7, [GridSceneDefine.GetDataIDByRC(116, 126)] = 8 });
        OpenReady();
        var (isMoved, shown) = (false, new HashSet<int>());
        Scene.BindChangeFunc_NPCCity(
            (id, _) =>
            {
                Assert.True(shown.Add(id));
                MoveOnce(!duringRemoval);
            },
            (id, _) =>
            {
                Assert.True(shown.Remove(id));
                MoveOnce(duringRemoval);
            });
        ShowTestArea();
        if (duringRemoval)
            Leave();
        Assert.Equal(duringRemoval && !destroysMap ? [7, 8] : [], shown.Order());

        OpenReady();
        ShowTestArea();
        Assert.Equal([7, 8], shown.Order());

        void MoveOnce(bool isWanted)
        {
            if (!isWanted || isMoved)
                return;

            isMoved = true;
            if (destroysMap)
                Scene.Destroy();
            else if (duringRemoval)
                ShowTestArea();
            else
                Leave();
        }

        static void Leave() => Scene.SetPos(new Vector3(700, 0, 700), false);
    }

    [Fact]
    public void Weather_FollowsView_WithLastRequestedTextures()
    {
        PackMap(1);
        foreach (var name in new[] { "a", "b", "c", "edges" })
            Pack($"weather/{name}.assetbundle", ($"{name}.png", EmptyPng));
        OpenReady();
        ShowTestArea();
        Scene.OpenWeather("weather/a.assetbundle", "weather/edges.assetbundle", 25, () => _events.Add("a"));
        Scene.OpenWeather("weather/b.assetbundle", "weather/edges.assetbundle", 25, () => _events.Add("b"));
        Scene.SetWeatherMapData([300, 5]);
        Scene.SetWeatherObjectActive(true);
        _game.RunFramesUntil(() => _events.Count > 0);
        Scene.OpenWeather("weather/b.assetbundle", "weather/gone.assetbundle", 25, () => _events.Add("gone"));
        WaitForRequests("weather/gone.assetbundle");

        // A texture that failed to load is requested again.
        Pack("weather/gone.assetbundle", ("late.png", EmptyPng));
        Scene.OpenWeather("weather/b.assetbundle", "weather/gone.assetbundle", 25, () => _events.Add("late"));
        _game.RunFramesUntil(() => _events.Contains("late"));
        Scene.OpenWeather("weather/b.assetbundle", "weather/gone.assetbundle", 25, () => _events.Add("same"));
        Scene.OpenWeather("", "", 25, () => _events.Add("none"));
        Assert.Equal(["b", "late", "same", "none"], _events);

        // The old regions stay until the new ones are loaded.
        Scene.OpenWeather("weather/a.assetbundle", "", 25, null);
        Scene.SetWeatherMapData([300, 5]);
        var renderer = SceneObject.Find("terrain_base_weather")!.GetComponent<MeshRenderer>()!;
        var values = renderer.SharedMaterial!.Properties;
        Assert.Equal("b", values.GetTexture(Shader.PropertyId("_RegionData"))!.Name);
        Assert.Equal("late", values.GetTexture(Shader.PropertyId("_BorderData"))!.Name);
        _game.RunFramesUntil(() => values.GetTexture(Shader.PropertyId("_RegionData"))!.Name == "a");
        var regions = (Texture2D)values.GetTexture(Shader.PropertyId("_RegionWeatherMap"))!;
        Assert.Equal((44, 5, 0), (regions.Pixels[0].a, regions.Pixels[1].a, regions.Pixels[2].a));
        Assert.Equal((new Vector3(200, 0, 360), new Vector2(0.25f, 0.45f), new Vector2(50, 90)),
            (renderer.Mesh!.Vertices[0], renderer.Mesh.GetUvs(0)[0], renderer.Mesh.GetUvs(1)[0]));
        Assert.Equal(new Vector3(400, 0, 500), renderer.Mesh.Vertices[2]);

        // Cached borders are shown before the new regions are loaded.
        Scene.OpenWeather("weather/c.assetbundle", "weather/edges.assetbundle", 25, () => _events.Add("c"));
        Assert.Equal("edges", values.GetTexture(Shader.PropertyId("_BorderData"))!.Name);
        Assert.DoesNotContain("c", _events);
        _game.RunFramesUntil(() => _events.Contains("c"));

        // A clear sky is not drawn.
        Scene.SetWeatherMapData([0, 5]);
        Assert.Equal(0, renderer.Mesh.Triangles.Length);
        Scene.SetWeatherMapData([1]);
        Assert.Equal(6, renderer.Mesh.Triangles.Length);

        // Only the area with weather is covered.
        var east = new Texture2D(8, 1);
        for (var i = 0; i < east.Width; i++)
            east.SetPixel(i, 0, new Color32((byte)(i == 3 ? 1 : 0), 0, 0, 255));
        Pack("weather/east.assetbundle", ("east.png", east.EncodePng()));
        Scene.SetWeatherMapData([0, 5]);
        Scene.OpenWeather("weather/east.assetbundle", "", 25, null);
        _game.RunFramesUntil(() => values.GetTexture(Shader.PropertyId("_RegionData"))!.Name == "east");
        Assert.Equal((300, 400), (renderer.Mesh.Vertices[0].X, renderer.Mesh.Vertices[2].X));

        // If regions can't be loaded, the old ones stay visible, even after a cleanup.
        Scene.OpenWeather("weather/none.assetbundle", "", 25, null);
        WaitForRequests("weather/none.assetbundle");
        Manager.Clearup();
        Assert.True(values.GetTexture(Shader.PropertyId("_RegionData")) != null);
    }

    /// <summary>Waits until all earlier requests for a resource are completed.</summary>
    private void WaitForRequests(string path)
    {
        var isCompleted = false;
        Manager.LoadRes(path, _ => isCompleted = true, prior: LoadPriority.Normal);
        Until(() => isCompleted);
    }

    private static Mesh Ground(string name) => SceneObject.Find("terrain_base_" + name)!.GetComponent<MeshRenderer>()!.Mesh!;

    /// <summary>The first vertex index of the test's square, or -1 if no triangle uses it.</summary>
    private static int FindSquare(Mesh mesh)
    {
        foreach (var index in mesh.Triangles)
        {
            if (mesh.Vertices[index] is { X: Col * 4, Z: Row * 4 } && mesh.Vertices[index + 3] is { X: Col * 4 + 4, Z: Row * 4 + 4 })
                return index;
        }

        return -1;
    }
}
