/*
 * Checks that the three XML parts of a map are read into the right tables and written back
 * unchanged. Part 0 holds layers, objects, roads, rivers and cliffs, part 1 states and cities, and
 * part 2 resources and buildings. Tests of whole parts go through SampleMap, while the last two
 * convert single elements without using the map. Cells are numbered row × 3000 + column, and
 * tables by block use the same formula with row and column divided by 10.
 */
using System.Xml;
using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata;

/// <summary>Maps as XML, with 4 × 4 cells.</summary>
public sealed class EditorXmlTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly GridSceneData _map = new();

    public EditorXmlTests()
    {
        // The flag is static, so Dispose has to reset it, or it would stay set for tests that run
        // later.
        GridSceneData.editor_use = true;
        _map.InitDefault(4);
    }

    public void Dispose()
    {
        GridSceneData.editor_use = false;
        _game.Dispose();
    }

    /// <summary>
    /// Results are compared as text, so elements and attributes have to be in the order in which
    /// they are written. Cells with equal values share an element: 15 of the 16 cells have layer
    /// code 33, and only 6002, at row 2 and column 2, has another.
    /// </summary>
    [Theory]
    [InlineData(0, """
        <Data 场景编号="5" GRID_W="4" GRID_H="4" 随机种子="77" 相机高度="60000" 相机FOV="28500" 相机角度="45000" 最小角度="30000"
          最大角度="90000" 最小缩放="690" 最大缩放="1300" 视野修正="1,2,-3,4.5" 默认块信息="400 zeros">
          <GridRenderZip>
            <DataInfo 渲染图层="33" 编号段="0,1,2,3,3000,3001,3002,3003,6000,6001,6003,9000,9001,9002,9003" />
            <DataInfo 渲染图层="12047" 编号段="6002" />
          </GridRenderZip>
          <GridObjNode>
            <DataInfo path_type="1" sub_type="6" pos="85,0.5,41.25" />
            <DataInfo path_type="2" sub_type="1" pos="3,0,3" />
          </GridObjNode>
          <GridDetailNode>
            <DataInfo fmt_str="3001,4,90,150,-50,-30" />
            <DataInfo fmt_str="3001,5,100,0,0,0" />
          </GridDetailNode>
          <GridRoadNodeZip>
            <DataInfo 道路标识="1_303_0_3" 编号段="7,3" />
            <DataInfo 道路标识="2_12" 编号段="3003" />
          </GridRoadNodeZip>
          <GridRiverNodeZip><DataInfo 河岸标识="1_7" 编号段="9,8" /></GridRiverNodeZip>
          <GridCliffNode>
            <DataInfo rc_index="6" sub_type="51" level="2" rand_id="3" link_type="4" link_main="1" archor_type="5" />
            <DataInfo rc_index="45" sub_type="100" archor_type="0" />
          </GridCliffNode>
        </Data>
        """)]
    [InlineData(1, """
        <Data 州郡块信息="33,2499 zeros">
          <GridFullStateNode><DataInfo 州郡归属="34" 编号段="2,3" /><DataInfo 州郡归属="18" 编号段="3000" /></GridFullStateNode>
          <GridStateOrderNode><DataInfo Key="50" Value="9" /><DataInfo Key="34" Value="0" /><DataInfo Key="18" Value="1" /></GridStateOrderNode>
          <GridNPCCityNode>
            <DataInfo cfg_id="12" rc_index="3001" link_water_area="2" use_template="0" prefab_id1="3" prefab_id2="1" prefab_rc1="3001"
              prefab_rc2="0" split_cnt="4" manor_array_0="3002,3001" manor_array_1="" manor_array_2="1" manor_array_3="" />
            <DataInfo cfg_id="13" rc_index="6001" link_water_area="0" use_template="1" template_id="4" />
          </GridNPCCityNode>
        </Data>
        """)]
    [InlineData(2, """
        <Data>
          <GridResNode 版本="05040302">
            <StateResNode 州归属="2"><TypeLvNode type_lv="1203" 编号段="5,9" /><TypeLvNode type_lv="201" 编号段="7" /></StateResNode>
          </GridResNode>
          <GridBuildNode>
            <BuildInfo rc_index="77" main_type="8" sub_type="2" level="3" owner_guild="4" custom_name="Gate &amp; yard" template_id="5" event_id="6" />
          </GridBuildNode>
        </Data>
        """)]
    public void XmlPart_RoundTrips(int part, string xml)
    {
        // By default, XmlDocument drops the white space between elements, so the indentation above
        // doesn't get into the comparison.
        var document = new XmlDocument();
        // Expands the shortened lists: "33,2499 zeros" becomes 33 and 2499 zeros, which are 2500
        // values.
        document.LoadXml(xml.Replace("400 zeros", Zeros(400)).Replace("2499 zeros", Zeros(2499)));
        SampleMap.ReadXml(_map, part, document.OuterXml);
        Assert.Equal(document.OuterXml, SampleMap.WriteXml(_map, part));
    }

    [Fact]
    public void RenderXml_FillsCellAndBlockTables()
    {
        SampleMap.ReadXml(_map, 0, """
            <Data GRID_W="400" GRID_H="600">
              <GridRenderZip><DataInfo 渲染图层="12047" 编号段="3001" /></GridRenderZip>
              <GridObjNode><DataInfo path_type="1" pos="85,0,41" /><DataInfo path_type="2" /></GridObjNode>
              <GridRoadNode><DataInfo rc_index="3" sub_type="7" /><DataInfo rc_index="15" sub_type="12" /></GridRoadNode>
              <GridRoadNodeZip><!-- linked --><DataInfo 道路标识="1_303_0_3" 编号段="3,4" /><DataInfo 道路标识="1_2_3" 编号段="5" /></GridRoadNodeZip>
              <GridRiverNode><DataInfo rc_index="9" sub_type="7" link_type="2" link_main="1" /></GridRiverNode>
              <GridCliffNode><DataInfo rc_index="6" level="0" /></GridCliffNode>
            </Data>
            """);
        // The scene size is the larger of width and height, 600 instead of 400.
        Assert.Equal((600, 30, 12), (_map.scene_size, _map.render_r_cnt, _map.logic_r_cnt));
        // The layer code 12047 is 0x2F0F, whose bytes from the lowest up are 15, 47, 0 and 0.
        Assert.Equal([15, 47, 0, 0], _map.GetRenderData(1, 1).tex_indexs);
        // The XML has no camera attributes, so these are the defaults.
        Assert.Equal((72f, 0.69f), (_map.camera_data.view_height, _map.camera_data.min_scale));
        Assert.Equal([0, 1], _map.grid_obj_dic.Keys);
        Assert.Equal([_map.grid_obj_dic[0]], _map.grid_rcobj_dic[3002]);

        // Square 3 is in both road lists. The zipped entry replaces its shape 7 with 3 but keeps
        // its first place among the keys. The XML comment in the list has to be skipped.
        Assert.Equal([3, 15, 4, 5], _map.grid_road_dic.Keys);
        Assert.Equal((3, 303, true), (_map.grid_road_dic[3].sub_type, _map.grid_road_dic[3].link_type, _map.grid_road_dic[3].link_main));
        // Squares that share a code still get objects of their own, so an edit of one doesn't
        // change the other.
        Assert.NotSame(_map.grid_road_dic[3], _map.grid_road_dic[4]);
        // Both tables hold the same object, so an edit is seen through either. Column 15 of row 0
        // is in block 1.
        Assert.Same(_map.grid_road_dic[15], _map.grid_rcroad_dic[1][15]);
        // A code of three parts can't be read: the road is kept with shape 0, and the error is
        // logged.
        Assert.Equal(0, _map.grid_road_dic[5].sub_type);
        Assert.Contains("road zip code err:1_2_3", _game.Messages.Single().Text);

        // A missing level_type is read as 1.
        Assert.Equal(new GridRiverData { sub_type = 7, level_type = 1, link_type = 2, link_main = true }, _map.grid_river_dic[9]);
        // A cliff's level of 0 is raised to 1, and a missing big_area_cliff_type is read as -1.
        Assert.Equal((1, -1), (_map.grid_rccliff_dic[0][6].level, _map.grid_cliff_dic[6].big_area_cliff_type));
    }

    [Fact]
    public void CityXml_AssignsOwnedCells()
    {
        SampleMap.ReadXml(_map, 1, """
            <Data><GridNPCCityNode>
              <DataInfo cfg_id="12" rc_index="30010" prefab_id2="0" />
              <DataInfo cfg_id="13" rc_index="3050" split_cnt="2" manor_array_1="3051,3050" />
              <DataInfo cfg_id="14" rc_index="3070" use_template="1" template_id="9" />
            </GridNPCCityNode></Data>
            """);
        var city = _map.grid_npccity_dic[12];
        // City 12 lists no cells, so it gets its own cell as the first entry and the six cells
        // around it.
        Assert.Equal(30010, city.split_owns_array![0][0]);
        Assert.Equal(7, city.split_owns_array[0].Distinct().Count());
        Assert.Equal([30010, 0, 0, 0], city.split_centers!);
        // Both a missing prefab number and an explicit 0 are read as 1.
        Assert.Equal((1, 1), (city.prefab_id1, city.prefab_id2));
        // Owner values are city × 100 + gate × 10, plus 1 for a gate's center. City 13 stands at
        // 3050, but the center of its gate 1 is 3051, because that cell is listed first.
        Assert.Equal((1201, 1311, 1310), (_map.npccity_owns_dic[30010], _map.npccity_owns_dic[3051], _map.npccity_owns_dic[3050]));
        // Cell 3070 is at row 1 and column 70, so it is in block (0, 7), which has key 7.
        Assert.Equal(14, _map.grid_rc_npccity_dic[7][3070]);
        Assert.Empty(_map.editor_grid_rc_npccity_dic);
    }

    /// <summary>
    /// The version is the time of the first write and is kept by later writes until a new version
    /// is requested.
    /// </summary>
    [Fact]
    public void ResourceXml_GetsVersionDate_WhenWritten()
    {
        SampleMap.WriteXml(_map, 2);
        var first = _map.version_str;
        Assert.Equal(_game.Time.GetLocalNow().ToString("MMddHHmm"), first);

        // The version only goes down to the minute, so the clock has to move on before a new one
        // can differ.
        _game.Time.Advance(60);
        SampleMap.WriteXml(_map, 2);
        Assert.Equal(first, _map.version_str);
        SampleMap.WriteXml(_map, 2, isNewVersion: true);
        Assert.NotEqual(first, _map.version_str);
    }

    /// <summary>Old files have an element for each cell.</summary>
    [Theory]
    [InlineData(false, """<DataInfo sub_type="7" />""")]
    [InlineData(false, """<DataInfo sub_type="7" level_type="2" link_type="208" link_main="1" />""")]
    [InlineData(true, """<DataInfo sub_type="7" rand_id="3" link_type="30303" link_main="1" />""")]
    public void SingleRoadOrRiverElement_RoundTrips(bool isRoad, string xml)
    {
        var document = new XmlDocument();
        document.LoadXml(xml);
        var written = document.CreateElement("DataInfo");
        if (isRoad)
            GridRoadData.CreateByXml(document.DocumentElement!).writeToXML(written);
        else
            GridRiverData.CreateByXml(document.DocumentElement!).writeToXML(written);
        // Default values aren't written: the first river is read with level_type 1, yet its
        // element must come out without that attribute.
        Assert.Equal(xml, written.OuterXml);
    }

    [Fact]
    public void LayerElement_RoundTrips()
    {
        var element = new XmlDocument().CreateElement("DataInfo");
        GridLayerData.CreateByUZipCode(0xFF00_2F0F).writeToXML(element);
        // Layers with the same code are one shared instance, so reading the element must return
        // the very object that was written. An element without attributes stands for code 0.
        Assert.Same(GridLayerData.CreateByUZipCode(0xFF00_2F0F), GridLayerData.CreateByXml(element));
        Assert.Same(GridLayerData.CreateByUZipCode(0), GridLayerData.CreateByXml(new XmlDocument().CreateElement("DataInfo")));
    }

    private static string Zeros(int count) => string.Join(',', new byte[count]);
}
