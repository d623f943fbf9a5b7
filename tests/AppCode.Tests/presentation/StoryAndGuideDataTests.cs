using GameEngine.GameData;
using GameEngine.GuideNS;
using GameEngine.StoryNS;

namespace AppCode.Tests.presentation;

public sealed class StoryAndGuideDataTests : SchemaTest
{
    private readonly StoryDataMgr _stories = new();
    private readonly GuideDataMgr _guides = new();

    [Fact]
    public void Stories_RoundTripThroughGameFileAndXml()
    {
        for (var id = 12; id > 0; id--)
            AddStory(id);
        var bytes = Save(_stories);
        var xml = Path.Combine(Package, "StoryXMLData.xml");
        _stories.SaveXMLData(xml);

        Load(_stories, bytes);
        Assert.Equal(bytes, Save(_stories));
        Assert.False(_stories.load_from_xml);
        Assert.Equal(0, _stories.GetDataByOrder(0)!.timeLineList[0].tl_type);

        // A new editor hasn't loaded a schema yet, and the older version of the schema has no speed.
        File.WriteAllText(Helper.config_name_array[1] + "_1.xml", Schema.Replace("version=\"3\"", "version=\"1\"").Replace("speed", "haste"));
        _ = new ToolConfigHelper { config_name_array = Helper.config_name_array };

        // The second load cancels the first one.
        var (frames, ends) = (0, 0);
        for (var i = 0; i < 2; i++)
            _stories.LoadFullDataEx(() => ends++, Path.GetRelativePath(Path.GetFullPath("Assets/Resources"), Package) + "/", true, false);
        while (ends == 0)
        {
            _game.RunFrames(1);
            frames++;
        }

        _game.RunFrames();
        Assert.InRange(frames, 2, 3);
        Assert.Equal(1, ends);
        Assert.Equal(bytes, Save(_stories));
        Assert.Equal(4, _stories.GetDataByOrder(0)!.timeLineList[0].tl_type);
        Assert.Equal(1.75f, _stories.GetData(3)!.timeLineList[0].node_list[0].end_float_time);
    }

    [Fact]
    public void Guides_RoundTripThroughGameFileAndXml()
    {
        var guide = _guides.AddNewData(3);
        guide.conditon_data.step_param_list.Add(MakeSpeech());
        foreach (var id in (int[])[3, 1])
            guide.stepDic[id] = new GuideStepData { step_id = id, desc = "step" };
        guide.stepDic[1].break_commond_data.step_param_list.Add(MakeSpeech());

        var bytes = Save(_guides);
        guide.stepDic[1] = guide.stepDic[1].Clone();
        Assert.Equal(bytes, Save(_guides));
        var xml = Path.Combine(Package, "GuideXMLData.xml");
        _guides.SaveXMLData(xml);
        Load(_guides, bytes);
        Assert.Equal(bytes, Save(_guides));

        _guides.LoadFullDataEx(null, Path.GetRelativePath(Path.GetFullPath("Assets/Resources"), Package) + "/", true, false);
        Assert.Equal(bytes, Save(_guides));
        Assert.Equal([3, 1], _guides.GetData(3)!.GetStepDataArray().Select(static step => step.step_id));
    }

    [Fact]
    public void StoriesAndGuides_AreLoadedPerLanguage()
    {
        AddStory(4);
        _guides.AddNewData(5);
        Pack("location_ENG/Data/Story/StoryParamData.assetbundle", ("s.bytes", Save(_stories)));
        Pack("location_ENG/Data/Guide/GuideParamData.assetbundle", ("g.bytes", Save(_guides)));
        var calls = 0;
        _stories.LoadFullData(() => calls++, false, "ENG");
        _guides.LoadFullDataNoLanguage(() => calls++, false, "ENG");
        _game.RunFramesUntil(() => calls == 2);
        Assert.True(_stories.IsDataExsit(4) && _guides.IsDataExsit(5));
    }

    [Fact]
    public void MissingFiles_ResultInDefaults()
    {
        var calls = 0;
        _stories.LoadFullData(() => calls++, false, "ENG");
        _guides.LoadFullDataNoLanguage(() => calls++, false, "CHN");
        _game.RunFramesUntil(() => calls == 2);
        Assert.Equal("剧情1", _stories.GetData(10001)!.name);
        Assert.Equal("引导1", _guides.GetData(1)!.name);

        // Without an XML file, only the guides have a default and call back.
        _stories.LoadFullDataWithPath("none/", () => calls++, true);
        _guides.LoadFullDataWithPath("none/", () => calls++, true);
        Assert.Equal((3, 0, 1), (calls, _stories.GetDataNum(), _guides.GetDataNum()));
    }

    [Fact]
    public void DamagedFile_IsLogged_WithoutCallback()
    {
        AddStory(1);
        var bytes = Save(_stories);
        Pack("Data/Story/StoryParamData.assetbundle", ("StoryParamData.bytes", bytes[..^3]));
        var isCalled = false;
        _stories.LoadFullDataNoLanguage(() => isCalled = true, false);
        _game.RunFramesUntil(() => _stories.loadcomplete);
        Assert.False(isCalled);
        Assert.True(HasLogged("读取出错啦"));
    }

    [Fact]
    public void Store_KeepsOrder_WhenIdsChange()
    {
        foreach (var id in (int[])[5, 3, 9])
            _stories.AddNewData(id);
        _stories.ChangeDataID(3, 7);
        _stories.RemoveData(5);
        Assert.Equal((7, 9, null), (_stories.GetDataByOrder(0)!.data_id, _stories.GetDataByOrder(1)!.data_id, _stories.GetDataByOrder(2)));
        Assert.Throws<KeyNotFoundException>(() => _stories.ChangeDataID(3, 4));
    }

    [Theory]
    [InlineData(2000)]
    [InlineData(2000, 1500)]
    [InlineData(4000, 4000, 3000)]
    public void GetStoryRealTime_ReturnsEndOfLastNode(int expected, params int[] ends)
    {
        var story = new StoryData();
        foreach (var end in ends)
            story.timeLineList.Add(new StoryTimeLineData { node_list = [new StoryNodeData { last_time = 9000 }, new StoryNodeData { end_time = end }] });
        Assert.Equal(expected, story.GetStoryRealTime());
    }

    [Fact]
    public void SetActionData_StoresCopy()
    {
        var (action, node) = (MakeSpeech(), new StoryNodeData());
        node.SetActionData(action);
        var nested = action.param_data_array![0]!;
        nested.param_int_array![0]++;
        Assert.Equal(nested.param_int_array[0] - 1, node.GetActionData().param_data_array![0]!.param_int_array![0]);
    }

    private void AddStory(int id)
    {
        var node = new StoryNodeData { start_time = 1500, last_time = 250 };
        node.SetActionData(MakeSpeech());
        var story = _stories.AddNewData(id);
        story.story_time = 9;
        story.initNodeList.Add(node);
        story.timeLineList.Add(new StoryTimeLineData { tl_order = 2, tl_desc = "speakers", tl_type = 4, node_list = [node] });
    }

    private byte[] Save<T>(PresentationDataMgr<T> store) where T : class, IPresentationData, new()
    {
        var path = Path.Combine(Package, "saved.bytes");
        store.SaveFullData(path);
        return File.ReadAllBytes(path);
    }

    private void Load<T>(PresentationDataMgr<T> store, byte[] bytes) where T : class, IPresentationData, new()
    {
        var name = typeof(T) == typeof(StoryData) ? "Story" : "Guide";
        Pack($"Data/{name}/{name}ParamData.assetbundle", ($"{name}ParamData.bytes", bytes));
        var isReady = false;
        store.LoadFullData(() => isReady = true, false, null);
        _game.RunFramesUntil(() => isReady);
    }
}
