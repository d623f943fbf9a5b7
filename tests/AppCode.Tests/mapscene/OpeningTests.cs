using GameEngine.SceneNS;

namespace AppCode.Tests.mapscene;

public sealed class OpeningTests : MapTest
{
    [Theory]
    [InlineData("1")]
    [InlineData("1 2")]
    [InlineData("1 close 1")]
    [InlineData("1 close 2")]
    [InlineData("1 destroy 2")]
    [InlineData("1 destroy 1")]
    [InlineData("1 2 close destroy 1 close 2")]
    public void Open_ShowsLastMap_WhenCalledInQuickSuccession(string steps)
    {
        PackMap(1);
        PackMap(2);

        // With longer pauses, loading gets further before the next call.
        for (var pause = 0; pause < 16; pause++)
        {
            var ready = new List<int>();
            var (last, count) = (0, 0);
            foreach (var step in steps.Split(' '))
            {
                if (step == "close")
                    Scene.Close();
                else if (step == "destroy")
                    Scene.Destroy();
                else
                    Open(last = int.Parse(step), ready, ++count);
                _game.RunFrames(pause);
            }

            _game.RunFramesUntil(() => ready.Contains(count));
            _game.RunFrames(5);

            Assert.Equal(ready.Distinct(), ready);
            Assert.Equal(count, ready[^1]);
            Assert.Equal((last, last), (Scene.GetMapID(), GridSceneDataMgr.instance.GetData()!.scene_id));
            Assert.True(Scene.is_open);
            Assert.Equal(1, CountRoots());
            Scene.Destroy();
            Assert.Equal(0, CountRoots());
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Open_ShowsNothing_WhenCanceledDuringLoading(bool destroy)
    {
        PackMap(1);
        Open(1);
        if (destroy)
            Scene.Destroy();
        else
            Scene.Close();
        _game.RunFrames(80);

        Assert.Empty(_events);
        Assert.False(Scene.is_open);
        Assert.Equal(0, CountRoots());
    }

    [Fact]
    public void Open_IsReadyImmediately_ForClosedMap()
    {
        PackMap(1);
        OpenReady();
        Scene.Close();
        Assert.Null(SceneObject.Find("GRID_TERRAIN_ROOT"));

        Open(1);
        Assert.Equal(["ready 1"], _events);
        Assert.NotNull(SceneObject.Find("GRID_TERRAIN_ROOT"));
    }

    [Fact]
    public void Open_Works_WhenCalledFromReadyCallback()
    {
        PackMap(1);
        PackMap(2);
        Scene.Open(1, 1, () => Open(2));
        _game.RunFramesUntil(() => _events.Contains("ready 2"));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Open_ShowsLastRequestedMap_WhenCalledFromRemovalCallback(int last)
    {
        PackMap(1);
        PackMap(2);
        OpenReady();
        Scene.BindChangeFunc_Obj((row, col) => _events.Add($"{row} {col}"), (_, _) => Open(last));
        Open(2);
        _game.RunFramesUntil(() => _events.Exists(static item => item.StartsWith("ready")));
        Assert.Equal("ready " + last, _events[^1]);
        Assert.Contains("0 0", _events);
        Assert.Equal(last, GridSceneDataMgr.instance.GetData()!.scene_id);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void Open_Works_AfterCallbackThrew(int next)
    {
        PackMap(0);
        PackMap(1);
        PackMap(2);
        OpenReady();
        Scene.BindChangeFunc_Obj(null, static (_, _) => throw new NotSupportedException());
        Assert.Throws<NotSupportedException>(() => Open(2));
        Scene.BindChangeFunc_Obj(null, null);
        OpenReady(next);
        Assert.Equal(next, GridSceneDataMgr.instance.GetData()!.scene_id);
    }

    [Fact]
    public void Open_Completes_WhenTexturesAndRiversAreMissing()
    {
        PackMap(1);
        foreach (var file in new[] { "tex/terrain_texture_Winter", "mat/grid_terrain_mat_multi", "asset_package/asset_river" })
            File.Delete(Path.Combine(Package, $"scene/GridScene/{file}.assetbundle"));
        Scene.SetSeason(3, false);
        OpenReady();

        Assert.True(HasLogged("The season's ground scene/GridScene/tex/terrain_texture_Winter.assetbundle is missing"));
        Assert.True(HasLogged("加载河道失败:15"));
    }

    [Fact]
    public void Open_Completes_WhenViewMovesAwayFromLoadingRivers()
    {
        PackMap(1, static map => map.grid_rcriver_dic[0] = new() { [0] = new GridRiverData { sub_type = 2 } });
        Scene.USE_RIVER_EX = true;
        Open(1);
        _game.RunFramesUntil(static () => SceneObject.Find("obj_base") != null);

        // The visible object is dropped while its bundle is loading.
        Scene.SetPos(new Vector3(600, 0, 600), false);
        _game.RunFramesUntil(() => _events.Count == 1);
    }

    [Fact]
    public void Open_CanBeRetried_WhenMapFilesWereMissing()
    {
        Open(1);
        _game.RunFramesUntil(() => HasLogged("There is no data of map 1"));
        Assert.False(Scene.is_open);

        PackMap(1);
        OpenReady();
    }

    [Fact]
    public void Open_UsesTerrainTextureOfSeason()
    {
        PackMap(1);
        Scene.SetSeason(0, false);
        OpenReady();
        Assert.Equal("Spring", TerrainTextureName());

        Scene.Close();
        Scene.SetSeason(1, false);
        OpenReady();
        Assert.Equal("Summer", TerrainTextureName());
    }

    [Fact]
    public void SetSeason_AffectsNextTerrainAndFog()
    {
        PackMap(1);
        Scene.SetSeason(2, false);
        OpenReady();
        var environment = _game.Engine.Graphics.Environment;
        Assert.Equal((true, new Color(1, 0.95f, 0.78f), 105f, 180f),
            (environment.HasFog, environment.FogColor, environment.FogStart, environment.FogEnd));
        Assert.Equal("Autumn", TerrainTextureName());

        Scene.Destroy();
        OpenReady();
        Assert.Equal("Autumn", TerrainTextureName());

        Scene.SetSeason(3, false);
        Scene.SetSeason(4, false);
        Scene.view_scale = 0.8f;
        Assert.Equal((3, new Color(0.82f, 0.94f, 1), 125f, 212.5f),
            (Scene.GetSeason(), environment.FogColor, environment.FogStart, environment.FogEnd));
        Assert.True(HasLogged("季节传入错误:4"));
        Scene.view_scale = 1.2f;
        Assert.Equal((100f, 170f), (environment.FogStart, environment.FogEnd));
    }

    private static void Open(int map, List<int> ready, int number) => Scene.Open(map, 1, () => ready.Add(number));

    private static string TerrainTextureName() =>
        SceneObject.Find("terrain_base_single")!.GetComponent<MeshRenderer>()!.SharedMaterial!.MainTexture!.Name;
}
