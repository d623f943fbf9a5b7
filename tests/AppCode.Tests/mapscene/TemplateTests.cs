using GameEngine.SceneNS;

namespace AppCode.Tests.mapscene;

/// <summary>Template 5 has a house (1) for building 7, a tower (2) all year, and another tree in summer.</summary>
public sealed class TemplateTests : MapTest
{
    private const int City = 5;
    private const int House = 7;

    private static readonly int s_cell = GridSceneDefine.GetDataIDByRC(100, 60);

    public TemplateTests()
    {
        var templates = new GridTemplateDataMgr();
        var city = templates.AddData(City);
        city.build_list = [Part(1, 3)];
        city.other_list = [Part(2, 6), Part(0, 0)];
        city.season_obj_lists[1] = [Part(1, 9)];
        city.floor_collider_list = [new Vector4(1, 2, 8, 6)];
        city.logic_build_list[House] = new GT_LogicBuildData { build_id = House };
        city.logic_build_list[House].SetBind(0, 0);
        templates.AddBindData(House).AddBindInfo(Vector3.Zero, new Vector4(1, 0, 4, 2));
        PackTemplates(templates);
        PackObjects("newcity");
        PackMap(1);
    }

    private static GridTemplateItemMgr Cities => GridTemplateItemMgr.instance;

    [Fact]
    public void CityParts_AppearTogether_ForCompletedBuildings()
    {
        OpenReady();
        var city = Cities.AddItem(null, City);
        _game.RunFramesUntil(static () => VisibleParts().Length > 0);
        Assert.Equal(["2_0(Clone) at 6"], VisibleParts());

        city.SetBuildsLV([new() { ["build_id"] = House, ["build_level"] = 1, ["is_build"] = true }]);
        _game.RunFrames();
        Assert.Equal(["1_0(Clone) at 3", "2_0(Clone) at 6"], VisibleParts());
        Scene.SetSeason(1, false);
        _game.RunFramesUntil(static () => VisibleParts().Length == 3);
        Assert.Equal("1_0(Clone) at 9", VisibleParts()[^1]);

        // Another city reuses the models.
        var tower = SceneObject.Find("2_0(Clone)");
        Cities.DelItem(city);
        Cities.AddItem(null, City).SetBuildsLV(null);
        _game.RunFramesUntil(static () => VisibleParts().Length == 3);
        Assert.Same(tower, SceneObject.Find("2_0(Clone)"));
        Cities.DelItem(city);
        Assert.True(HasLogged("not exsit template_item:50000"));

        Scene.SetSeason(2, false);
        _game.RunFramesUntil(static () => VisibleParts().Length == 2);
        Cities.ClearItem();
        Assert.Empty(VisibleParts());
    }

    [Fact]
    public void SharedPart_IsVisible_WhileEitherBuildingExists()
    {
        OpenReady();
        GridTemplateDataMgr.instance.GetData(City)!.logic_build_list[8] = new GT_LogicBuildData { build_id = 8, build_bind_list = [new(0, 0)] };
        var city = Cities.AddItem(null, City);
        _game.RunFramesUntil(static () => VisibleParts().Length > 0);
        foreach (var (hasHouse, hasOther, parts) in new[] { (true, false, 2), (true, true, 2), (false, true, 2), (false, false, 1) })
        {
            city.SetBuildVisible(House, hasHouse);
            city.SetBuildVisible(8, hasOther);
            _game.RunFrames();
            Assert.Equal(parts, VisibleParts().Length);
        }
    }

    [Fact]
    public void MissingPart_DoesNotHideOthers()
    {
        File.Delete(Path.Combine(Package, "scene/GridScene/asset_package/asset_newcity.assetbundle"));
        Pack("scene/GridScene/asset_package/asset_newcity.assetbundle", ("2_0.object", "{}"),
            ("list.object", """{ "components": { "AssetList": { "list": ["2_0"] } } }"""));
        OpenReady();
        Cities.AddItem(null, City).SetBuildsLV(null);
        _game.RunFramesUntil(static () => VisibleParts().Length > 0);
        Assert.Equal(["2_0(Clone) at 6"], VisibleParts());
        Assert.True(HasLogged("加载子物件失败"));
    }

    [Fact]
    public void ItemUids_AreUnique_AmongLivingItems()
    {
        OpenReady();
        var items = Enumerable.Range(0, 110).Select(static _ => Cities.AddItem(null, City)).ToArray();
        Assert.Equal((50000, 50001, 50109), (items[0].uid, items[1].uid, items[^1].uid));
        Assert.Equal(items.Length, items.DistinctBy(static item => item.uid).Count());

        // Items without a template also use up ids.
        Cities.ClearItem();
        for (var i = 0; i < 110; i++)
            Cities.DelItem(Cities.AddItem(null, -1));
        Assert.NotEqual(Cities.AddItem(null, City).uid, Cities.AddItem(null, City).uid);
    }

    [Fact]
    public void City_IsHidden_WhenParentIsDestroyed()
    {
        OpenReady();
        var parent = new SceneObject("parent");
        var city = Cities.AddItem(parent, City);
        _game.RunFrames();
        parent.DestroyNow();
        _game.RunFramesUntil(static () => Towers().Any());
        _game.RunFrames();
        Assert.False(Towers().Single().ActiveSelf);

        Cities.DelItem(city);
        Assert.Empty(Towers());

        static IEnumerable<SceneObject> Towers() =>
            Engine.Current.World.ActiveScene.RootObjects.Where(static root => root.Name == "2_0(Clone)");
    }

    [Fact]
    public void Colliders_AreNamedAfterCellAndBuilding()
    {
        OpenReady();
        var city = Cities.AddItem(null, City);
        city.SetItemScale(2);
        city.EnableCliders(s_cell, true);
        Assert.Equal(("floor@300060_5", "build@300060_7"), (Hit(2, 4), Hit(8, 0)));
        Assert.Equal(new Vector4(8, 0, 8, 4), city.GetBuildBounds(House, out var count)![0]);
        Assert.Equal((1, House, 0), (count, city.GetBuildIDs()[0], city.GetBuildIDs()[1]));

        // Scripts place objects of the building here, even without an item.
        Assert.Equal(new Vector3(6, 0, 0), city.GetBuildOffset(House));
        Assert.Equal(HexCoordinates.RCIndexToWorld(s_cell) + city.GetBuildOffset(House), GridTemplateItemMgr.GetBuildWorldPos(s_cell, City, House, 2));
        Assert.Equal(Vector3.Zero, GridTemplateItemMgr.GetBuildWorldPos(s_cell, City, House + 1, 2));

        city.EnableCliders(s_cell + 1, false);
        Assert.Equal(("floor@300061_5", ""), (Hit(2, 4), Hit(11, 0)));
    }

    [Fact]
    public void EffectConditions_AreReturned_ExceptCityLevel()
    {
        OpenReady();
        var data = GridTemplateDataMgr.instance.GetData(City)!;
        var node = new EFF_NODE(0);
        foreach (var type in new[] { Condition_Type.无, Condition_Type.主城等级, Condition_Type.昼夜 })
            node.con.condition_list.Add(new Condition { _type = type, param_list = [(int)type * 10] });
        data.effect_data.node_dic[0] = node;
        data.chara_data.AddAction(Vector3.Zero, 0);
        data.chara_data.AddPoint(0, new Vector3(1, 0, 2));

        var city = Cities.AddItem(null, City);
        Assert.Equal([0, 3], city.GetConditionTypes(0, out var count));
        Assert.Equal((2, 1, 1), (count, city.GetEffNodeCount(), city.GetCharaLegionNum()));
        Assert.Equal([20], city.GetConditionParams(0, 1));
        Assert.Empty(city.GetConditionParams(0, 3));
        Assert.Equal([new Vector3(1, 0, 2)], city.GetCharaLegionPointList(0));
        Assert.Empty(Cities.AddItem(null, 999).GetEffectNames());
    }

    [Fact]
    public void EditorQueries_ReturnGatePositionsAndNames()
    {
        OpenReady();
        var logic = GridTemplateDataMgr.instance.GetData(City)!.logic_data;
        logic.centre_show_offset = Vector3.UnitX;
        logic.door_cnt = 3;
        logic.door_sub_list = [new(), new() { centre_show_offset = Vector3.UnitY }, new() { centre_show_offset = Vector3.UnitZ, show_name = "north" }];
        Assert.Equal([Vector3.UnitX, Vector3.Zero, Vector3.UnitY, Vector3.UnitZ], Cities.EditorGetShowOffsets(City)!);
        Assert.Equal(["[城门0]显示点未设置", "城门2", "north", "错误数据"], Enumerable.Range(0, 4).Select(static gate => Cities.EditorGetDoorName(City, gate)));
        Assert.Null(Cities.EditorGetShowOffsets(999));
    }

    private static GT_BuildSubData Part(int id, float x) => new() { sub_id = id, pos = new Vector3(x, 0, 0), scale = Vector3.One };

    /// <summary>The visible models with their positions.</summary>
    private static string[] VisibleParts()
    {
        var root = SceneObject.Find("TEMPLATE_BIND_NODE")!.Transform;
        return
        [
            .. Enumerable.Range(0, root.ChildCount).Select(root.GetChild).Where(static city => city.Name == "")
                .SelectMany(static city => Enumerable.Range(0, city.ChildCount).Select(city.GetChild))
                .Where(static part => part.SceneObject.ActiveSelf).OrderBy(static part => part.LocalPosition.X)
                .Select(static part => $"{part.Name} at {part.LocalPosition.X}"),
        ];
    }

    private string Hit(float x, float z) =>
        _game.Engine.Collisions.Raycast(
                new Ray(new Vector3(x, 50, z), -Vector3.UnitY), out var hit, layerMask: 1 << Layers.IndexOf("MapObject"))
            ? hit.SceneObject!.Name
            : "";
}
