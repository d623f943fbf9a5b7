using GameEngine.SceneNS;

namespace AppCode.Tests.mapscene;

public sealed class MinimapTests : MapTest
{
    private static GridMinimapHelper Minimap => GridMinimapHelper.instance;

    public MinimapTests() => ClearMarkers();

    public override void Dispose()
    {
        ClearMarkers();
        Minimap.data_show_type = 0;
        Minimap.Clear();
        Minimap.Destroy();
        base.Dispose();
    }

    [Theory]
    [InlineData(0, 0x35, 84, 112, 33)]
    [InlineData(1, 0x5A, 54, 127, 0)]
    [InlineData(1, 0x02, 100, 100, 100)]
    [InlineData(1, 0x01, 0, 0, 255)]
    [InlineData(2, 0x36, 138, 0, 178)]
    [InlineData(2, 0x03, 0, 0, 0)]
    [InlineData(3, 0x36, 84, 112, 33)]
    [InlineData(4, 0x10, 71, 63, 45)]
    public void Minimap_ShowsCellStates(int view, int state, byte r, byte g, byte b)
    {
        PackMap(1, map => map.rc_fullstate_default_arr.AsSpan().Fill((byte)state));
        OpenReady();
        Minimap.data_show_type = view;
        var texture = Minimap.RefrashTexture()!;
        Assert.Equal((Size, Size), (texture.Width, texture.Height));
        Assert.Equal(new Color32(r, g, b, 255), texture.Pixels[Size + 1]);
    }

    [Fact]
    public void RefrashTexture_RepaintsOnlyChanges_UnlessFullRefreshIsRequested()
    {
        PackMap(1);
        OpenReady();
        var map = GridSceneDataMgr.instance.GetData()!;
        Minimap.data_show_type = 1;
        Minimap.RefrashBuff();
        Assert.Null(Minimap.texture);
        var texture = Minimap.RefrashTexture()!;
        Assert.Same(texture, Minimap.texture);
        map.grid_fullstate_dic[GridSceneDefine.GetDataIDByRC(50, 60)] = 0x60;
        map.grid_fullstate_dic[GridSceneDefine.GetDataIDByRC(50, 61)] = 0x60;
        Minimap.rc_change_set.Add(new GridRCInfo(50, 60));
        Minimap.RefrashTexture();
        Assert.Equal((255, 0), (texture.Pixels[50 * Size + 60].r, texture.Pixels[50 * Size + 61].r));
        Assert.Empty(Minimap.rc_change_set);

        map.grid_road_dic[GridSceneDefine.GetDataIDByRC(1, 1)] = null!;
        Minimap.refrash_all = true;
        Minimap.RefrashTexture();
        Assert.Equal(255, texture.Pixels[50 * Size + 61].r);
        Assert.Equal((0, 255), (texture.Pixels[0].g, texture.Pixels[3 * Size + 3].g));

        Minimap.RefrashLayerCnt();
        Assert.Equal((2, Size * Size - 2), (Minimap.GetLayerCnt(6), Minimap.GetLayerCnt(0)));
    }

    [Fact]
    public void Minimap_IsFullyRepainted_ForAnotherMap()
    {
        PackMap(1);
        PackMap(2, static map => map.rc_fullstate_default_arr.AsSpan().Fill(0x10));
        Minimap.data_show_type = 1;
        OpenReady();
        Minimap.RefrashTexture();
        Open(2);
        Minimap.refrash_all = false;    // as after a refresh while the map is loading
        OpenReady(2);
        Minimap.RefrashLayerCnt();
        Assert.Equal(Minimap.GetLayerColor(1), Minimap.RefrashTexture()!.Pixels[Size + 1]);
    }

    [Fact]
    public void SaveTextureFile_WritesPngToToolsFolder()
    {
        PackMap(1);
        OpenReady();
        Minimap.data_show_type = 1;
        var texture = Minimap.RefrashTexture()!;
        var home = Environment.CurrentDirectory;
        Environment.CurrentDirectory = Package;
        try
        {
            Minimap.SaveTextureFile(1);
        }
        finally
        {
            Environment.CurrentDirectory = home;
        }

        Assert.Equal(texture.EncodePng(), File.ReadAllBytes(Path.Combine(Package, "BuildConfig/save_file_1.png")));
    }

    [Fact]
    public void Minimap_ShowsMarkersOfLoadedTools()
    {
        PackMap(1, static map => map.rc_fullstate_default_arr.AsSpan().Fill(0x10));
        OpenReady();
        Minimap.data_show_type = 4;
        GridBornDataMgr.instance._data_list.Add(GridSceneDefine.GetDataIDByRC(20, 20));
        GridPostDataMgr.instance.AddPost(GridSceneDefine.GetDataIDByRC(40, 40));
        var state = GridServerDataMgr.instance._data_list[1] = new GridStateData();
        state.player_list[1] = new GridBuildServerData(GridSceneDefine.GetDataIDByRC(60, 60), 1, 0, GridBuildServerData.PlayerType, 0, 0);
        var texture = Minimap.RefrashTexture()!;
        var (land, white) = (texture.Pixels[Size + 1], new Color32(255, 255, 255, 255));
        Assert.Equal([land, land, land], [At(20), At(40), At(60)]);

        GridBornDataMgr.instance.loadcomplete = GridPostDataMgr.instance.loadcomplete = GridServerDataMgr.instance.loadcomplete = true;
        Minimap.refrash_all = true;
        Minimap.RefrashTexture();
        Assert.Equal([Minimap.GetLayerColor(1), new Color32(0, 0, 255, 255), white], [At(20), At(43), At(60)]);

        Color32 At(int index) => texture.Pixels[index * Size + index];
    }

    /// <summary>Clears the managers of the tools, which are global.</summary>
    private static void ClearMarkers()
    {
        _ = (new GridBornDataMgr(), new GridPostDataMgr());
        GridServerDataMgr.instance.ClearData();
        GridServerDataMgr.instance.loadcomplete = false;
    }
}
