using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata;

public class GridTemplateDataMgrTests : DataMgrTest
{
    [Fact]
    public void Templates_RoundTripThroughGameFile_WithoutEditorData()
    {
        var manager = MakeManager();
        var read = Reload(manager);
        Assert.Equal(manager.WriteFullData(), read.WriteFullData());

        var template = read.GetData(250)!;
        Assert.Equal((0, GT_LogicData.NoRole), (template.logic_data.door_cnt, template.logic_data.GetLogicType(new Vector2i(1, 1))));
        Assert.Equal((1, 7), (template.effect_data.node_num, template.effect_data.node_dic[0].order));
        Assert.Equal(new Vector3(5, 0, 5), Assert.Single(template.chara_data.action_dic[0].point_list));
    }

    [Fact]
    public void GameFile_HasExpectedBinaryFormat() => Assert.Equal(
        FileBytes.Of(
            "TEMPLATE_DATA", 1, 1, 250, "新模板", 10,
            1, 7, 0, "Ddt_flag", 1, 0f, 0f, 0f, -1, 1, 1, "Ddt_flag", 1f, 1f, 1f, 1f, 1f, 1f,   // an effect at one position
            0, 1, 0, 3, 1, 2,                                                                   // its condition
            1, 3, 1, 5f, 0f, 5f, 1, 0, 2, 2, 4, 5,                                              // a character
            0, 0, 1, 3, 1f, 0f, 0f, 1f, 1f, 1f, 0, 0,                                           // objects of the seasons and others
            1, 4, 0f, 0f, 0f, 2f, 2f, 2f,                                                       // buildings
            1, 31, 1, 0, 0,
            1, 0f, 0f, 8f, 8f,                                                                  // floor
            1, 31, 1, 1, 1f, 2f, 3f, 1, 1f, 2f, 3f, 4f),                                        // points of buildings
        MakeManager().WriteFullData());

    [Fact]
    public void Templates_RoundTripThroughXml_WithEditorData()
    {
        var manager = MakeManager();
        var read = ReloadXml(manager);
        Assert.Equivalent(manager.GetData(250), read.GetData(250), strict: true);
        Assert.Equivalent(manager.GetBindData(31), read.GetBindData(31), strict: true);
        Assert.Equal(7, Assert.Single(read.GetData(250)!.effect_data.node_dic).Key);
    }

    [Fact]
    public void ManyEmptyTemplates_RoundTrip()
    {
        var manager = new GridTemplateDataMgr();
        for (var id = 0; id < 100; id++)
            manager.AddData(id).desc = null;
        Assert.Equal(manager.WriteFullData(), Reload(manager).WriteFullData());
    }

    [Fact]
    public void ChangeDataID_ReplacesExistingTemplate()
    {
        var manager = new GridTemplateDataMgr();
        var template = manager.AddData(5);
        manager.AddData(7);
        manager.ChangeDataID(5, 7);
        manager.ChangeDataID(5, 8);
        Assert.Same(template, manager.GetData(7));
        Assert.Equal((7, null), (template.id, manager.GetData(5)));
        Assert.True(HasLogged("ChangeDataID not exsit id:5"));
    }

    [Fact]
    public void RemovingItems_KeepsOrderOfOthers()
    {
        var (manager, expected) = (new GridTemplateDataMgr(), new GridTemplateDataMgr());
        Array.ForEach([1, 2, 3], id => manager.AddData(id));
        manager.RemoveData(1);
        manager.AddData(4);
        Array.ForEach([2, 3, 4], id => expected.AddData(id));
        Assert.Equal(expected.WriteFullData(), manager.WriteFullData());

        var characters = new GT_CharaData();
        Array.ForEach([1, 2, 3], id => characters.AddAction(Vector3.Zero, id));
        characters.RemoveAction(1);
        characters.AddAction(Vector3.Zero, 4);
        Assert.Equal([2, 3, 4], characters.action_dic.Keys);
        characters.ChangeOrder(2, 9);
        Assert.Equal([(3, 3), (4, 4), (9, 9)],
            characters.action_dic.Select(static character => (character.Key, character.Value.action_order)));
    }

    [Fact]
    public void LoadFullData_ClearsData_AndSkipsCallback_WhenFileTypeIsWrong()
    {
        var manager = MakeManager();
        Pack(manager.bin_name, ("data.bytes", SampleMap.Make().WriteFullData(2)));
        var isReady = false;
        manager.LoadFullData(() => isReady = true, loadFromXML: false);
        _game.RunFramesUntil(() => manager.loadcomplete);
        Assert.Equal((false, false, false), (isReady, manager.IsDataExsit(250), manager.IsBindExsit(31)));
        Assert.True(HasLogged($"读取出错啦: {manager.bin_name}, head \"GRIDSCENE_DATA\""));
    }

    [Fact]
    public void GetBuildOffset_ReturnsOffsetOfFirstBoundBuilding()
    {
        var template = new GridTemplateData
        {
            build_list = [new(), new(), new() { pos = new Vector3(10, 0, 4) }],
            logic_build_list = new() { [31] = new() { build_id = 31 }, [32] = new() { build_bind_list = [new(9, 0)] } },
        };
        template.logic_build_list[31].SetBind(2, 0);
        template.logic_build_list[31].SetBind(1, 0);
        template.logic_build_list[31].SetBind(2, 1);
        Assert.Equal([new(2, 1), new(1, 0)], template.logic_build_list[31].build_bind_list);

        Assert.Equal(new Vector3(10, 0, 4), template.GetBuildOffset(31));
        var bind = GridTemplateDataMgr.instance.AddBindData(31);
        bind.AddBindInfo(Vector3.Zero, Vector4.Zero);
        bind.AddBindInfo(new Vector3(1, 0, -1), Vector4.One);
        Assert.Equal(new Vector3(11, 0, 3), template.GetBuildOffset(31));
        Assert.Equal((Vector3.Zero, Vector4.Zero), (bind.GetBindPos(2), bind.GetBoundValue(-1)));

        // The remaining building determines the position, and its attachment point moves.
        template.logic_build_list[31].RemoveBind(2);
        bind.SetBindInfo(0, Vector3.UnitY, Vector4.Zero);
        Assert.Equal(Vector3.UnitY, template.GetBuildOffset(31));
        bind.RemoveBindInfo(0);
        Assert.Equal((1, new Vector3(1, 0, -1)), (bind.bind_cnt, template.GetBuildOffset(31)));
        bind.bound_value_list.Clear();
        Assert.Equal((new Vector3(1, 0, -1), Vector4.Zero), (bind.GetBindPos(0), bind.GetBoundValue(0)));
        Assert.Equal((Vector3.Zero, Vector3.Zero), (template.GetBuildOffset(32), template.GetBuildOffset(33)));
    }

    private static GridTemplateDataMgr MakeManager()
    {
        var manager = new GridTemplateDataMgr();
        manager.AddBindData(31).AddBindInfo(new Vector3(1, 2, 3), new Vector4(1, 2, 3, 4));
        var template = manager.AddData(250);
        template.write_md5_str = "";
        template.season_obj_lists[2].Add(new GT_BuildSubData { sub_id = 3, pos = Vector3.UnitX, scale = Vector3.One });
        template.build_list.Add(new GT_BuildSubData { sub_id = 4, scale = new Vector3(2) });
        template.logic_build_list.Add(31, new GT_LogicBuildData { build_id = 31, build_bind_list = [new(0, 0)] });
        template.floor_collider_list.Add(new Vector4(0, 0, 8, 8));

        template.logic_data.template_id = 250;
        template.logic_data.door_cnt = 4;
        template.logic_data.DoorCntChange();
        template.logic_data.AddLogicRC(2, new Vector2i(1, 1));

        var node = template.effect_data.AddNode(7);
        node.act.AddInst(Vector3.One, Vector3.Zero);
        node.con.AddConditionNode();
        node.con.SetConditionParams(0, (int)Condition_Type.昼夜, [2]);

        template.chara_data.AddAction(Vector3.One, 3);
        template.chara_data.AddPoint(3, new Vector3(5, 0, 5));
        template.chara_data.action_dic[3].AddCharaAct();
        var act = template.chara_data.action_dic[3].act_list[0];
        (act.act_type, act.param_list) = (Action_Type.语音气泡框, [4, 5]);
        return manager;
    }
}
