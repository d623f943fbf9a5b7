using GameEngine.SceneNS;

namespace AppCode.Tests.tools.Generator;

public class ServerExportTests : GeneratorTest
{
    private const string Folder = Server + "103/";

    public ServerExportTests()
    {
        ServerData.SetStateRCList(1, [3000, 63_001, 6000]);
        ServerData.SetResPointList(1, [new(3005, 2, 3)]);
        ServerData.SetStateRCList(4, []);
        ServerData._data_list[4].player_list[9001] = new(9001, 4, 2, 0, 0, 0);
        ServerData._data_list[4].player_list[9002] = new(9002, 4, 2, 3, 0, 0);
        ServerData.SetBuildPointList(new() { [5] = Build(8, 1), [6] = Build(8, 2), [7] = Build(5, 0) });
    }

    [Fact]
    public void MainExport_WritesAllFiles()
    {
        ServerData.SaveServerFile(MapId, Version, "12312359", Size);

        Assert.Equal(["1-[3000,63001,6000];", "4-[];"], LinesOf(Folder + "server_state_data.txt"));
        Assert.Equal(["{{map_ver,1},{res_ver,3},{map_size,200}};"], LinesOf(Folder + "server_ver_data.txt"));
        Assert.Equal(["9001-{server_build_data,9001,4,1,1,0,2};"], LinesOf(Folder + "server_player_data.txt"));
        Assert.Equal(["3005-{server_build_data,3005,1,2,3,3,0};"], LinesOf(Folder + "server_res_data.txt"));
        Assert.Equal(["5-{server_build_data,5,1,8,2,4,0};"], LinesOf(Folder + "server_other_build_data.txt"));
        Assert.Equal(["1-[3000,6000];"], LinesOf(Folder + "born_except_data.txt"));

        var header = LinesOf(Folder + "server_build_data.hrl");
        Assert.Equal((13, "%%Create Time: 12312359 %%", "-ifndef(SERVER_BUILD_DATA_HRL)."), (header.Length, header[0], header[2]));
        Assert.Equal("\t\tsub_state\t\t\t\t% 归属郡", header[10]);
        Assert.Equal(["err build_type:3", "err build_type:5", "服务器资源数据数量2 1"], Errors);
        Assert.Equal(7, Game.Messages.Count(static message => message.Text.StartsWith("生成" + Folder)));
    }

    [Fact]
    public void ResourceExport_IncludesBuildingsAndOwners()
    {
        Map.grid_build_dic[3010] = new(4, 1, 5, 6, "", 0, 0);
        ServerData.SaveServerResFile(MapId, Version, "", Size);

        Assert.Equal(2, LinesOf(Folder + "server_other_build_data.txt").Length);
        Assert.Equal(["3010-{server_buildex_data,3010,1,4,2,5,2,6};"], LinesOf(Folder + "server_buildex_data.txt"));
        var header = LinesOf(Folder + "server_buildex_data.hrl");
        Assert.Equal((14, "-record(server_build_data, {"), (header.Length, header[4]));
        Assert.Equal(["\t\tsub_state,\t\t\t\t% 归属郡", "\t\towner_guild\t\t\t\t% 归属联盟"], header[10..12]);
    }

    [Fact]
    public void RoadAndElementExport_RequireServerFolder()
    {
        Map.grid_road_dic[5] = new();
        Map.grid_road_dic[3] = new();
        Assert.Throws<DirectoryNotFoundException>(() => ServerData.SaveRoadFile(MapId, Version));

        ServerFiles.CreateFolder(103);
        ServerData.SaveRoadFile(MapId, Version);
        Assert.Equal(["5,", "3,"], LinesOf(Folder + "server_road_data.txt"));

        File.WriteAllText(Maps + "GridSceneXMLData_Cliff_1.xml", "<Data><C Rc='9' Tag='2'/><C Rc='7' Tag='2'/><C Rc='8' Tag='3'/></Data>");
        ServerData.SaveElementFile(MapId, Version);
        var lines = LinesOf(Folder + "server_element_data.txt");
        Assert.StartsWith("2 - {server_element_data, 2, [98,99,100,101,3098,", lines[0]);
        Assert.Equal(
            ["4 - {server_element_data, 4, []};", "5 - {server_element_data, 5, []};", "6 - {server_element_data, 6, [9,7]};"], lines[1..]);
    }

    private static GridBuildInfo Build(byte type, byte subType) => new(type, subType, 4, 0, "", 0, 0);
}
