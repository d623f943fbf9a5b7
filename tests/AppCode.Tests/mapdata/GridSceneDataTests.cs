using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata;

public class GridSceneDataTests
{
    [Fact]
    public void GameFiles_RoundTrip()
    {
        var map = SampleMap.Make();
        var read = SampleMap.Reread(map, 2, 0, 1);

        Assert.Equal((5, SampleMap.Size, 77, "05040302"), (read.scene_id, read.scene_size, read.render_random, read.version_str));
        Assert.Equal((map.camera_data, 10, 4), (read.camera_data, read.render_r_cnt, read.logic_r_cnt));
        Assert.Equal([15, 70, 0, 0], read.GetRenderData(3, 4).tex_indexs);
        Assert.Equal(map.grid_render_dic, read.grid_render_dic);
        Assert.Equal(map.grid_fullstate_dic, read.grid_fullstate_dic);
        Assert.Equal(map.fullstate_order_dic, read.fullstate_order_dic);
        Assert.Equal(map.grid_rcobj_dic, read.grid_rcobj_dic);
        Assert.Equal(map.grid_rcdetail_dic, read.grid_rcdetail_dic);
        Assert.Equal(map.grid_rcroad_dic, read.grid_rcroad_dic);
        Assert.Same(read.grid_rcroad_dic[0][3], read.grid_rcroad_dic[0][3003]);
        Assert.Equal(map.r_limit_arr, read.r_limit_arr);
        Assert.Equal(map.c_limit_arr, read.c_limit_arr);
        Assert.Equal(map.grid_rcedge_dic, read.grid_rcedge_dic);
        Assert.Equal(map.grid_rcriver_dic, read.grid_rcriver_dic);
        Assert.Equivalent(map.grid_rccliff_dic, read.grid_rccliff_dic);
        Assert.Equal(map.grid_rc_npccity_dic, read.grid_rc_npccity_dic);
        Assert.Equal(map.grid_res_dic, read.grid_res_dic);
        Assert.Equal((1, 0), (read.GetGridBuildCnt(), read.GetGridBuildList().Length));
        for (var part = 0; part < 2; part++)
            Assert.Equal(map.WriteFullData(part), read.WriteFullData(part));
    }

    [Fact]
    public void GameFiles_HaveExpectedBinaryFormat()
    {
        var map = SampleMap.Make();
        object[] limits = [.. Enumerable.Repeat<object[]>([0, 19, -1, 20], 20).SelectMany(static limit => limit)];
        Assert.Equal(
            FileBytes.Of([
                "GRIDSCENE_DATA", 3, 5, 200, 200, 77,
                72f, 28.5f, 45f, 30f, 90f, 0.69f, 1.3f, 1f, 2f, 3f, 4f,                                 // camera
                400, map.rc_render_default_arr,
                2, 9004, false, new byte[] { 15, 70, 0, 0 }, 597199, false, new byte[] { 47, 0, 0, 0 }, // ground
                1, 3, 2, (byte)1, (byte)6, 130f, 1f, 12f, (byte)2, (byte)1, 0f, 0f, 0f,                 // objects
                1, 0, 1, 3001, (byte)4, (byte)90, (short)150, (short)-50, (short)-30,                   // details
                1, 0, 2, 3, (byte)12, (byte)0, 0, false, 3003, (byte)12, (byte)0, 0, false,             // roads
                20, .. limits, 3, 0, 1, 3000,                                                           // borders
                1, 0, 1, 9, 7, 1, 208, true,                                                            // shores
                1, 0, 1, 6, 51, 2, (byte)3, 0, false,                                                   // cliffs
            ]),
            map.WriteFullData(0));
        Assert.Equal(
            FileBytes.Of(
                "GRIDSCENE_DATA", 3, 2500, map.rc_fullstate_default_arr, 2, (byte)0x21, (byte)3, (byte)0x22, (byte)4,
                1, 1, (byte)0x22, 1, 3002,              // states
                1, 3001, 1, 40, 30011),                 // cities
            map.WriteFullData(1));
        Assert.Equal(
            FileBytes.Of("GRIDSCENE_DATA", 3, "05040302", 1, (byte)2, 3, 2, 2, 2, 3001, 3005, 1203, 1, 3002, 1),
            map.WriteFullData(2));
    }

    [Fact]
    public void GetSubStateByRC_ReturnsStateAndPart()
    {
        var map = SampleMap.Make();
        Assert.Equal((2, 1), StateOf(map, 0, 0));
        Assert.Equal((2, 2), StateOf(map, 1, 2));
        Assert.Equal((0, 0), StateOf(map, 4, 0));
        Assert.Equal((0, 0), StateOf(map, -1, 0));
        Assert.Equal((0, 0), StateOf(map, SampleMap.Size, 0));
        Assert.Equal((0, 0), StateOf(new GridSceneData(), 0, 0));
    }

    [Fact]
    public void GetRenderData_FallsBackToBlockDefault()
    {
        var map = SampleMap.Make();
        Assert.Equal([143, 0, 0, 0], map.GetRenderData(10, 10).tex_indexs);
        Assert.Same(map.GetRenderData(10, 10), map.GetRenderData(19, 19));
        Assert.Equal([15, 0, 0, 0], map.GetRenderData(-1, 0).tex_indexs);
        Assert.Equal([15, 0, 0, 0], map.GetRenderData(5000, 5000).tex_indexs);
    }

    [Fact]
    public void GetResInfoByRC_ReturnsOneBasedTypes()
    {
        var map = SampleMap.Make();
        Assert.True(map.GetResInfoByRC(1, 1, out var info));
        Assert.Equal(new Vector3(3001, 1, 2), info);
        Assert.False(map.GetResInfoByRC(1, 3, out info));
        Assert.Equal(Vector3.Zero, info);

        // Map designers can replace the resource points.
        map.grid_res_dic[2] = new() { [3002] = new(4, 1) };
        Assert.False(map.GetResInfoByRC(1, 1, out _));
        Assert.True(map.GetResInfoByRC(1, 2, out _));

        map.grid_fullstate_dic[3002] = 0x30;
        Assert.False(map.GetResInfoByRC(1, 2, out _));
    }

    [Fact]
    public void VersionString_IsEmpty_WithoutResourcePoints()
    {
        var map = SampleMap.Make();
        map.grid_res_dic.Clear();
        Assert.Equal("", SampleMap.Reread(map, 2).version_str);
    }

    [Fact]
    public void IncompleteLimits_AreSaved_ButNotApplied()
    {
        var map = SampleMap.Make();
        Assert.Equal((map.r_limit_arr!, map.c_limit_arr!), map.VisibleAreaLimits);
        map.r_limit_arr = map.r_limit_arr![..19];
        Assert.Null(map.VisibleAreaLimits);
        Assert.Equal(map.r_limit_arr, SampleMap.Reread(map, 0).r_limit_arr);
    }

    [Fact]
    public void RebuiltDefaults_UseTheMostCommonValue()
    {
        var map = new GridSceneData();
        map.InitDefault(500);
        for (var i = 0; i < 100; i++)
            map.grid_fullstate_dic[i / 10 * 3000 + i % 10] = (byte)(i < 60 ? 0x21 : 0x22);
        map.CloneRegenDefault(0);

        Assert.Equal(0x21, map.rc_fullstate_default_arr[0]);
        Assert.Equal(500 * 500, map.grid_fullstate_dic.Count);
        Assert.Equal((2, 2), StateOf(map, 9, 9));

        map.CloneRegenDefault(50);
        Assert.Equal((600, 30, 12), (map.scene_size, map.render_r_cnt, map.logic_r_cnt));
    }

    private static (int State, int Part) StateOf(GridSceneData map, int row, int col)
    {
        map.GetSubStateByRC(row, col, out var state, out var part);
        return (state, part);
    }
}
