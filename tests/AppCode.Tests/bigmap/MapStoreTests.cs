using AppCode.Tests.resources;
using GameEngine.GameData;

namespace AppCode.Tests.bigmap;

/// <summary>Files of the overview, trade and audit maps. The map editor's XML files are below the working directory.</summary>
public sealed class MapStoreTests : ResTest
{
    private readonly string _home = Environment.CurrentDirectory;

    public MapStoreTests() => Environment.CurrentDirectory = Package;

    public override void Dispose()
    {
        Environment.CurrentDirectory = _home;
        base.Dispose();
    }

    [Fact]
    public void OverviewMaps_RoundTripThroughGameFileAndXml()
    {
        var maps = CreateMaps();
        var bytes = maps.WriteFullData();
        maps.SaveXMLData();

        var read = Load(new BigMap3DDataMgr(), "Data/BigMap3D/BigMap3DParamData.assetbundle", bytes);
        Assert.Equal(bytes, read.WriteFullData());
        Assert.Equal((2, 3), (read.GetSceneTypeCnt(), read.cur_scene_type));
        Assert.Null(read.GetCityFogInfo(1)!.bord_id_array);
        Assert.Null(read.GetSceneDataByOrder(2));

        read.LoadFullData(null, loadFromXML: true);
        Assert.True(read.loadcomplete);
        Assert.Equal(bytes, read.WriteFullData());
    }

    [Fact]
    public void TradeMap_RoundTripsThroughGameFileAndXml()
    {
        var trade = CreateTrade();
        var bytes = trade.WriteFullData();
        trade.SaveXMLData();

        var read = Load(new TradeDataMgr(), "Data/Trade/TradeParamData.assetbundle", bytes);
        Assert.Equal(bytes, read.WriteFullData());
        Assert.Equal((3, 0), (read.GetLinkData(102)!.GetExPosList().Length, read.GetLinkData(102)!.GetExDistList().Length));

        // Loading replaces everything, including links that aren't in the file.
        read.SetLinkData(999, 1, null);
        read.LoadFullData(null);
        Assert.Equal(bytes, read.WriteFullData());
    }

    [Fact]
    public void AuditMap_RoundTripsThroughGameFileAndXml()
    {
        var audit = new AuditDataMgr { baseInfo = { map_id = 7, view_fov = 30, angle_x = 4, angle_y = 5, map_border_h = 90 } };
        audit.SetLocationData(4, 9, 9, 9);
        audit.SetLocationData(4, 1, 2, 3);
        var bytes = audit.WriteFullData();
        audit.SaveXMLData();

        var read = Load(new AuditDataMgr(), "Data/AuditMap/AuditMapParamData.assetbundle", bytes);
        Assert.Equal((7, new Vector3(1, 2, 3)), (read.baseInfo.map_id, read.GetLocationData(4)!.pos));
        Assert.Equal(bytes, read.WriteFullData());
        read = new AuditDataMgr();
        read.LoadFullData(null, loadFromXML: true);
        Assert.Equal(bytes, read.WriteFullData());
    }

    [Theory]
    [InlineData("header", false)]
    [InlineData("cut", false)]
    [InlineData("longer", true)]
    [InlineData("missing", true)]
    public void LoadFullData_LogsErrorAndCompletes_WhenFileIsDamaged(string damage, bool isCalled)
    {
        var bytes = CreateTrade().WriteFullData();
        bytes = damage switch { "header" => [.. "\u0003ODD"u8, .. bytes], "cut" => bytes[..^2], _ => [.. bytes, 1] };
        if (damage != "missing")
            Pack("Data/Trade/TradeParamData.assetbundle", ("t.bytes", bytes));

        var (trade, calls) = (new TradeDataMgr(), 0);
        trade.LoadFullData(() => calls++, loadFromXML: false);
        _game.RunFramesUntil(() => trade.loadcomplete);

        Assert.Equal(isCalled ? 1 : 0, calls);
        Assert.Equal(damage != "missing", HasLogged("读取出错啦"));
        Assert.Equal(damage is "longer" or "cut", trade.IsCityExsit(2));
    }

    [Fact]
    public void SaveFullDataEx_KeepsGameFile_WhenXmlIsInvalid()
    {
        const string packed = "Assets/Resources/Data/Trade/TradeParamData.bytes";
        const string xml = "Assets/Resources/Data/Trade/TradeXMLData.xml";
        var trade = CreateTrade();
        trade.SaveFullData();
        var good = File.ReadAllBytes(packed);

        trade.SaveFullDataEx();
        Assert.Equal(good, File.ReadAllBytes(packed));

        File.WriteAllText(xml, "<Data><LinkInfo><ExDist /></LinkInfo></Data>");
        trade.SaveFullDataEx();
        Assert.Equal(good, File.ReadAllBytes(packed));
        Assert.Equal(2, Errors().Count(static text => text.Contains("SaveFullDataEx Err")));

        File.WriteAllText(xml, """<Data><Other /><NodeInfo 节点编号="8" pos="1,2,3" /></Data>""");
        trade.SaveFullDataEx();
        Assert.Equal((true, 1), (trade.IsCityExsit(8), trade.GetCityDic().Count));
        Assert.NotEqual(good, File.ReadAllBytes(packed));
    }

    /// <summary>Without a valid map, new events get IDs that belong to effects or cities.</summary>
    [Theory]
    [InlineData(-1, -999)]
    [InlineData(0, 1)]
    public void Saving_KeepsBothFiles_WhenEventIdIsInvalid(int scene, int id)
    {
        string[] files = ["Assets/Resources/Data/BigMap3D/BigMap3DXMLData.xml", "Assets/Resources/Data/BigMap3D/BigMap3DParamData.bytes"];
        var maps = CreateMaps();
        maps.SaveXMLData();
        maps.SaveFullData();
        var before = files.Select(File.ReadAllBytes).ToArray();

        maps.SetCurSceneType(scene);
        Assert.Equal(id, maps.AddEventPoint().id);
        maps.SaveXMLData();
        maps.SaveFullData();

        Assert.Equal(before, files.Select(File.ReadAllBytes));
        Assert.Equal(2, Errors().Count(text => text.Contains($"BigMap3DEventPoint {id} ")));
        maps.LoadXMLData();
        Assert.Equal(before[1], maps.WriteFullData());
    }

    [Fact]
    public void XmlLoading_IsSpreadOverFrames()
    {
        var audit = new AuditDataMgr();
        for (var id = 0; id < 44; id++)
            audit.SetLocationData(id, id, 0, 0);
        audit.SaveXMLData();

        var isReady = false;
        audit.LoadFullData(() => isReady = true, loadFromXML: true);
        Assert.Equal(20 - 1, audit.GetLocationDic().Count);
        _game.RunFrames();
        Assert.False(isReady);
        _game.RunFrames();
        Assert.Equal((true, 44), (isReady, audit.GetLocationDic().Count));
    }

    [Fact]
    public void LoadFullData_CancelsLoadStartedByCallback()
    {
        var (audit, ends) = (new AuditDataMgr(), 0);
        audit.SaveXMLData();
        audit.LoadFullData(() =>
        {
            for (var id = 0; id < 44; id++)
                audit.SetLocationData(id, id, 0, 0);
            audit.SaveXMLData();
            audit.LoadFullData(() => ends++, loadFromXML: true);
        }, loadFromXML: true);

        audit.LoadFullData(() => ends++, loadFromXML: true);
        _game.RunFrames(5);
        Assert.Equal((1, 44), (ends, audit.GetLocationDic().Count));
    }

    [Fact]
    public void RemovingEntries_KeepsOrderOfOthers()
    {
        var (maps, trade, audit) = (CreateMaps(), new TradeDataMgr(), new AuditDataMgr());
        maps.SetCurSceneType(3);
        maps.AddLink(1, 1, 5);
        maps.ForceRemovePoint(1);
        maps.AddPoint(7);
        foreach (var id in (int[])[1, 2, 3])
        {
            trade.SetCityData(id, 0, 0, 0);
            audit.SetLocationData(id, 0, 0, 0);
        }

        trade.RemoveCityData(1);
        trade.SetCityData(7, 0, 0, 0);
        audit.RemoveLocationData(1);
        audit.SetLocationData(7, 0, 0, 0);

        Assert.Equal([2, 1000, -3, 7], maps.GetPointDic().Keys);
        Assert.Equal([2, 3, 7], trade.GetCityDic().Keys);
        Assert.Equal([2, 3, 7], audit.GetLocationDic().Keys);
    }

    private static BigMap3DDataMgr CreateMaps()
    {
        var maps = new BigMap3DDataMgr();
        maps.SetCurSceneType(3);
        var settings = maps.baseInfo;
        (settings.view_height, settings.min_scale, settings.max_scale, settings.fix_city) = (72.5f, 2, 0.5f, 1);
        (settings.main_bound, settings.fix_bound) = (new Vector4(-50, -40, 50, 40), new Vector4(1, 2, -3, -4));
        settings.sub_bounds = [new Vector4(-50, -40, 0, 40), new Vector4(0, -40, 50, 40)];
        foreach (var id in (int[])[1, 2, 1000, -3])
            maps.SetPoint(maps.AddPoint(id).id, id, 0.5f, 2, id == 2 ? 1 : 0);
        maps.AddLink(1, 1000, 10);
        maps.AddLink(1000, 2, 15);
        maps.GetCityPoint(1)!.surround_pos_list.Add(new Vector3(1, 2, 3));
        maps.GetEventPoint(1000)!.serverPoint = true;
        maps.GetEffectPoint(-3)!.effect = "smoke";
        maps.GetCurSceneData()._fogDic.Add(1, new BigMap3DFogInfo { city_id = 1, fog_id_array = [5, 6], bord_id_array = null });
        maps.SetCurSceneType(4);
        maps.GetCurSceneData();
        return maps;
    }

    private static TradeDataMgr CreateTrade()
    {
        var trade = new TradeDataMgr { baseInfo = { view_dist = 70, angle_x = 1.5f, angle_y = 2.5f, w = 100, z = 50 } };
        trade.SetCityData(1, 1, 2, 3);
        trade.SetCityModelPos(2, 4, 5, 6);
        trade.GetCityData(1)!.link_node_list.Add(2);
        trade.SetLinkData(102, 12, [Vector4.One, Vector4.Zero, new Vector4(1, 2, 3, 4)]);
        return trade;
    }

    private T Load<T>(T store, string path, byte[] bytes) where T : MapStore
    {
        Pack(path, ("data.bytes", bytes));
        var isReady = false;
        store.LoadFullData(() => isReady = true, loadFromXML: false);
        _game.RunFramesUntil(() => isReady);
        return store;
    }
}
