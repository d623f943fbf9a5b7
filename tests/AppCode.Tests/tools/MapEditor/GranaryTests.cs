using GameEngine.SceneNS;

namespace AppCode.Tests.tools.MapEditor;

public sealed class GranaryTests : ProjectTest
{
    private readonly GridGranaryDataMgr _granaries = new();

    public GranaryTests() => SetGranaries("[7] = 'South', [5] = 'North'");

    [Fact]
    public void Granaries_AreSavedToAllFiles()
    {
        var isLoaded = false;
        _granaries.LoadFullData(3, () => isLoaded = _granaries.loadcomplete);
        Assert.True(isLoaded);
        Assert.Equal("North", _granaries._granary_dic[5].name);
        Assert.True(_granaries.ChangeGranaryRCIndex(7, 123456));
        _granaries.SaveXMLData(3);

        Assert.Equal(
            [
                "--[[", "\t* BaseData_Barn_3(auto generate, don't edit) ", "\t* 场景编辑器生成 ", "--]]", "require \"BaseDataUtil\"",
                "module(\"BaseData_Barn_3\",package.seeall)", "Config=MakeConst({", "\t[5] = {rc_index=5001, id=5, },",
                "\t[7] = {rc_index=123456, id=7, },", "})",
            ],
            LinesOf(Modules + "BaseData_Barn_3.lua"));
        Assert.Equal(123456d, RunModule("BaseData_Barn_3", "Config[7].rc_index"));
        Assert.Equal(
            [
                "%%Auto Create , Don't Edit%%", "-ifndef(SERVER_BARN_DATA_HRL).", "-define(SERVER_BARN_DATA_HRL,true).",
                "-record(server_barn_data, {", "\t\trc_index,\t\t\t\t% 编号是粮仓的配置表id", "\t\tid\t\t\t\t% 粮仓的配置表id", "}).", "-endif.",
            ],
            LinesOf(Server + "300/server_barn_data.hrl"));
        Assert.Equal(
            [
                "%%Auto Create , Don't Edit%%", "-module(server_barn_data).",
                "-include_lib(\"utils/include/utils/log/app_logger.hrl\").", "-export([get/1,list/0]).",
                "get(5) -> {server_barn_data,5,5};", "get(7) -> {server_barn_data,7,7};",
                "get(_ID0) -> ?WARNING(\"data not exist:~p\", [_ID0]), false.", "list() -> [", "5,", "7", "].",
            ],
            LinesOf(Server + "300/server_barn_data300.erl"));
    }

    [Theory]
    [InlineData("BarnList")]
    [InlineData("GranaryList")]
    public void MapFile_IsRead_WithOldAndNewListName(string name)
    {
        _granaries.LoadFullData(0, null);
        _granaries.ResetRcIndex(5);
        _granaries.SaveXMLData(3);
        var file = Maps + "GridSceneXMLData_Barn_3.xml";
        File.WriteAllText(file, File.ReadAllText(file).Replace("BarnList", name));
        _granaries.LoadXMLData(3);
        Assert.Equal([(5, 0), (7, 7001)], _granaries._granary_dic.Values.Select(static granary => (granary.id, granary.rc_index)));
        Assert.False(_granaries.IsGranarySetRc(5));
    }

    [Fact]
    public void DeleteFlags_RemainAfterDeletion_UntilReload()
    {
        _granaries.LoadFullData(0, null);
        _granaries.SetDeleteFlag(5);
        _granaries.SetDeleteFlag(5);
        _granaries.RemoveDeleteFlag(5);
        Assert.True(_granaries.GetDeleteFlag(5));
        _granaries.RemoveDeleteGranary();
        Assert.Equal([7], _granaries._granary_dic.Keys);
        Assert.True(_granaries.GetDeleteFlag(5));
        _granaries.RemoveGranary(7);
        Assert.Empty(_granaries._granary_dic);
        _granaries.LoadFullData(0, null);
        Assert.False(_granaries.GetDeleteFlag(5));
    }

    [Fact]
    public void GranaryIds_WorkWithAndWithoutOffset()
    {
        _granaries.LoadFullData(0, null);
        Assert.Equal((0, 1005), (GridGranaryDataMgr.GetRealID(0), GridGranaryDataMgr.GetRealID(5)));
        Assert.Equal((0, 5, -995), (GridGranaryDataMgr.GetCfgID(0), GridGranaryDataMgr.GetCfgID(1005), GridGranaryDataMgr.GetCfgID(5)));
        Assert.Equal((true, true, false), (_granaries.IsExistGranary(5), _granaries.IsExistGranary(1005), _granaries.IsExistGranary(1000)));
        Assert.Equal((5001, 5001, -1), (_granaries.GetRcIndex(5), _granaries.GetRcIndex(1005), _granaries.GetRcIndex(1000)));
        _granaries._granary_dic.Add(0, new GridGranaryData());
        Assert.True(_granaries.IsExistGranary(1000));
    }
}
