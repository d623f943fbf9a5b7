using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata;

public sealed class MapCopyTests : ProjectMapTest
{
    private const int Source = 7;
    private const int Target = 9;
    private const int CityTemplate = 301;

    [Fact]
    public void CloneData_CopiesSourceMap_NotOpenMap()
    {
        Open(Source).grid_fullstate_dic[3002] = 0x21;
        Save();
        Open(8).grid_npccity_dic[5] = new GridNpcCityData { cfg_id = 5 };
        _maps.CloneData(Target, Source, 0);

        Assert.Equal(Target, _maps.map_id);
        var copy = Open(Target);
        Assert.Equal(0x21, copy.GetFullStateByRC(1, 2));
        Assert.Empty(copy.grid_npccity_dic);
        Assert.False(File.Exists(Maps + "GridSceneXMLData_Res_9_0.xml"));
    }

    /// <summary>The copy has exactly the same content, moved by <paramref name="delta"/> rows and columns.</summary>
    [Theory]
    [InlineData(100, 10)]
    [InlineData(130, 20)]
    [InlineData(47, 50)]
    [InlineData(219, 30)]
    public void LargerCopy_ContainsAllCellsAndItems_Shifted(int size, int delta)
    {
        GridTemplateDataMgr.instance.AddData(CityTemplate);
        try
        {
            _maps.create_scene_size = size;
            FillAtRandom(Open(Source), new Random(size));
            Save();
            var saved = Files();
            var source = ContentOf(Open(Source), delta);
            Assert.True(source.Count > size * size / 2);

            _maps.CloneData(Target, Source, delta);
            _maps.CloneSubData(Source, 2, delta);
            Save();
            Assert.Equal(source, ContentOf(_maps.GetData()!, 0));

            var copy = Open(Target);
            Assert.Equal(source, ContentOf(copy, 0));
            Assert.Equal(size + 2 * delta, copy.scene_size);
            Assert.Null(copy.r_limit_arr);
            Assert.Empty(copy.grid_rcedge_dic);
            Assert.Equal([], saved.Except(Files()).Select(static file => file.Key));
        }
        finally
        {
            GridTemplateDataMgr.instance.RemoveData(CityTemplate);
        }
    }

    /// <summary>Played maps can store the terrain of whole blocks, while edited maps store the terrain of each square.</summary>
    [Fact]
    public void LargerCopy_KeepsBlockDefaults_Shifted()
    {
        GridSceneData.editor_use = false;
        var copy = new GridSceneData();
        SampleMap.ReadXml(copy, 0, $"""<Data GRID_H="103" 默认块信息="{string.Join(',', Enumerable.Repeat(4, 400))}" />""", delta: 10);
        Assert.Equal((123, 0, 4), (copy.scene_size, copy.GetRenderData(9, 9).GetLayerType(), copy.GetRenderData(10, 10).GetLayerType()));
        Assert.Equal((4, 0), (copy.GetRenderData(112, 112).GetLayerType(), copy.GetRenderData(113, 113).GetLayerType()));
    }

    [Fact]
    public void InvalidCopy_LogsOneError_AndChangesNothing()
    {
        var map = Open(Source);
        Save();
        var saved = Files();
        foreach (var (copy, reason) in new (Action, string)[]
        {
            (() => _maps.CloneData(Target, 8, 0), "GridSceneXMLData_Render_8.xml"),
            (() => _maps.CloneData(Target, Source, 15), "multiple"),
            (() => _maps.CloneData(Target, Source, -10), "multiple"),
            (() => _maps.CloneData(Target, Source, 1410), "at most 3000"),
            (() => _maps.CloneData(Target, Source, 2_000_000_000), "at most 3000"),
            (() => _maps.CloneData(Source, Source, 10), "another map"),
            (() => _maps.CloneSubData(Source, 2, 10), "another map"),
            (() => _maps.DoubleSizeData(Target, Source, 2), "CloneData"),
            (() => _maps.DoubleSizeSubData(Source, 0, float.NaN), "CloneData"),
        })
        {
            Game.Messages.Clear();
            copy();
            Assert.Contains(reason, Assert.Single(Errors()));
        }

        Assert.Equal((Source, map), (_maps.map_id, _maps.GetData()));
        Assert.Equal(saved, Files());
    }

    private static void FillAtRandom(GridSceneData map, Random random)
    {
        var size = map.scene_size;
        for (var row = 0; row < size; row++)
        {
            for (var col = 0; col < size; col++)
            {
                if (random.Next(3) > 0)
                    map.SetRenderData(row, col, GridLayerData.CreateByUZipCode((ulong)random.Next(1, 200)));
                map.grid_fullstate_dic[GridSceneDefine.GetDataIDByRC(row, col)] = (byte)(row / 30 * 16 + (random.Next(9) == 0 ? 1 : 2));
            }
        }

        for (var i = 0; i < 40; i++)
        {
            map.AddRoad(new(Next(), Next()), new(Next(), Next()));
            map.SetCliff(new(Next(), Next()), random.Next(8));
            var shore = NextCell();
            map.grid_river_dic[shore] = new GridRiverData { sub_type = i, level_type = 1 };
            map.AddGridObj(new Vector3(random.Next(size * 16) / 4f, 1, random.Next(size * 16) / 4f), 2, (byte)i);
            map.AddDetailObj(NextCell(), (byte)i, 100, -30, 150, -50);
            map.AddGridBuild(Next(), Next(), (byte)(i % 2 == 0 ? 2 : 4), (byte)i, 3, 1, "Gate", false, true, i, i);
        }

        map.RefrashCliffChange();

        // Cell 0 has one object of each type.
        map.AddRoad(new(0, 0), new(0, 0));
        map.AddGridBuild(0, 0, 4, 1, 1, 0, "", false, true, 0, 0);
        for (var city = 1; city <= 6; city++)
        {
            map.SetNpcCityPos(city, city == 1 ? 0 : NextCell());
            map.SetNpcCityOwnRcByRange(city, random.Next(4));
        }

        map.grid_npccity_dic[2].prefab_rc1 = map.grid_npccity_dic[2].rc_index;
        (map.grid_npccity_dic[3].use_template, map.grid_npccity_dic[3].template_id) = (true, 1);

        int Next() => random.Next(size);
        int NextCell() => GridSceneDefine.GetDataIDByRC(Next(), Next());
    }

    /// <summary>Lists the map's content as text, with all positions shifted by <paramref name="delta"/>.</summary>
    private static List<string> ContentOf(GridSceneData map, int delta)
    {
        var content = new List<string> { $"{map.render_random} {map.camera_data.view_height} {map.camera_data.fix_bound}" };
        for (var row = -delta; row < map.scene_size + delta; row++)
        {
            for (var col = -delta; col < map.scene_size + delta; col++)
            {
                var isInside = row >= 0 && col >= 0 && row < map.scene_size && col < map.scene_size;
                var cell = GridSceneDefine.GetDataIDByRC(row, col);
                var ground = isInside ? map.GetRenderData(row, col).genUZipCode() : 0;
                if (ground != 0 || map.GetFullStateByRC(row, col) != 0)
                    content.Add($"{row + delta} {col + delta}: {ground} {map.GetFullStateByRC(row, col)}");
                if (!isInside)
                    continue;

                if (map.grid_road_dic.TryGetValue(cell, out var road))
                    content.Add($"{row + delta} {col + delta}: road {road.GenZipCode()}");
                if (map.grid_river_dic.TryGetValue(cell, out var river))
                    content.Add($"{row + delta} {col + delta}: shore {river.GenZipCode()}");
                if (map.grid_cliff_dic.TryGetValue(cell, out var cliff))
                    content.Add($"{row + delta} {col + delta}: cliff {cliff.sub_type} {cliff.level} {cliff.rand_id} {cliff.archor_type}");
                if (map.grid_build_dic.TryGetValue(cell, out var build))
                    content.Add($"{row + delta} {col + delta}: {build}");
                if (map.GetResInfoByRC(row, col, out var point))
                    content.Add($"{row + delta} {col + delta}: resource {point.Y} {point.Z}");
            }
        }

        content.AddRange(map.grid_obj_dic.Values.Select(item =>
            $"object {item.path_type} {item.sub_type} {item.pos.X + 4 * delta} {item.pos.Y} {item.pos.Z + 4 * delta}"));
        content.AddRange(map.grid_rcdetail_dic.Values.SelectMany(static items => items).Select(item =>
            $"detail {Moved(item.rc_index)} {item.detail_type} {item.scale_fix} {item.rot_fix} {item.x_delta} {item.y_delta}").Order());
        content.AddRange(map.grid_npccity_dic.Values.Select(city =>
            $"city {city.cfg_id} {Moved(city.rc_index)} {city.use_template} models {MovedIfAny(city.prefab_rc1)} {MovedIfAny(city.prefab_rc2)} "
            + $"land {string.Join('|', (city.split_owns_array ?? []).Select(cells => string.Join(' ', cells.Select(Moved))))}"));
        content.AddRange(map.npccity_owns_dic.Select(owner => $"{Moved(owner.Key)}: land {owner.Value}").Order());
        content.AddRange(map.grid_rc_npccity_dic.Values.SelectMany(static cities => cities).Select(city => $"{Moved(city.Key)}: city {city.Value}").Order());
        return content;

        // The land of a city can extend beyond the map, where cells have no valid row and column.
        string Moved(int cell) => (cell + delta * 3000 + delta).ToString();
        string MovedIfAny(int cell) => cell == 0 ? "none" : Moved(cell);
    }
}
