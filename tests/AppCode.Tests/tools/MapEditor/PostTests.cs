using GameEngine.SceneNS;

namespace AppCode.Tests.tools.MapEditor;

public sealed class PostTests : ProjectTest
{
    private const int A = 50001;
    private const int B = 60012;
    private const int C = 60013;

    private const string MapFile = Maps + "GridSceneXMLData_Post_3.xml";

    private readonly GridPostDataMgr _posts = new();

    /// <summary>The id of the link from gate 2 of city 123 to granary 7.</summary>
    private readonly int _link;

    public PostTests()
    {
        _ = new GridGranaryDataMgr();
        SetGranaries("[7] = 'Barn'");
        _link = _posts.AddCityLink(1007, 3, 123, 2);
    }

    [Fact]
    public void CityLink_HasSameId_InBothDirections()
    {
        Assert.Equal(1232 * 50000 + 10073, _link);
        Assert.Equal(_link, _posts.AddCityLink(123, 2, 1007, 3));
        Assert.Single(_posts._city_link_dic);
    }

    [Fact]
    public void PostChain_UpdatesNeighbors()
    {
        Assert.Equal([0, 0, 0, 0], [Add(B), Add(B), _posts.InsertPostToCityLink(_link, A, B), _posts.InsertPostToCityLink(_link, C, B)]);
        AssertChain((B, [1232, C]), (C, [B, A]), (A, [C, 10073]));

        Assert.Equal(0, _posts.UpPostFromCityLink(_link, B));
        Assert.Equal(0, _posts.DownPostFromCityLink(_link, A));
        Assert.Equal(0, _posts.DownPostFromCityLink(_link, B));
        AssertChain((C, [1232, B]), (B, [C, A]), (A, [B, 10073]));

        Assert.Equal(0, _posts.RemovePostFromCityLink(_link, B));
        AssertChain((C, [1232, A]), (A, [C, 10073]));
        Assert.False(_posts.IsPostExsit(B));
    }

    [Fact]
    public void WrongIds_ChangeNothing()
    {
        Assert.Equal([-99, -1, -99], [Add(A - 1), _posts.AddPostToCityLink(1, A), _posts.InsertPostToCityLink(1, 5, A)]);
        Assert.Equal([-1, -2, -1, -2], [
            _posts.UpPostFromCityLink(1, A), _posts.DownPostFromCityLink(_link, A), _posts.RemovePostFromCityLink(1, A),
            _posts.RemovePostFromCityLink(_link, A)]);
        Assert.False(_posts.RemoveCityLink(1) || _posts.ChangePostRCIndex(A, B) || _posts.AddLink(A, B));
        Assert.Contains(Game.Messages, static message => message.Text.Contains("不存在点50001"));
        Assert.Empty(_posts._post_dic);
    }

    [Fact]
    public void RemoveLink_RemovesNeighborThatNoLongerExists()
    {
        Add(A);
        _posts._post_dic[A].AddLink(C);
        Assert.True(_posts.RemoveLink(C, A));
        Assert.Equal([1232, 10073], _posts._post_dic[A].linked_post);
    }

    [Fact]
    public void SharedPost_Remains_WhenOneLinkIsRemoved()
    {
        var other = _posts.AddCityLink(1, 0, 1, 0);
        Add(A);
        Add(B);
        _posts.AddPostToCityLink(other, B);
        Assert.Equal([A, 10073, 10], _posts._post_dic[B].linked_post);
        Assert.True(_posts.RemoveCityLink(123, 2, 1007, 3));
        Assert.Equal(B, Assert.Single(_posts._post_dic).Key);
        AssertChain(other, (B, [10]));
    }

    [Fact]
    public void MovedPostAndNewLink_KeepTableOrder()
    {
        Add(A);
        Add(B);
        Assert.True(_posts.ChangePostRCIndex(A, C));
        AssertChain((C, [1232, B]), (B, [C, 10073]));
        Assert.Equal([C, B], _posts._post_dic.Keys);

        var second = _posts.AddCityLink(1, 0, 2, 0);
        _posts.RemoveCityLink(_link);
        var third = _posts.AddCityLink(3, 0, 4, 0);
        Assert.Equal([second, third], _posts._city_link_dic.Keys);
    }

    [Fact]
    public void Posts_AreSavedToAllFiles_AndReadBack()
    {
        Add(B);
        Add(A);
        _posts._post_dic[A].post_type = 1;
        _posts.SaveXMLData(3);
        Assert.Equal(
            ["\t[60012] = {rc_index=60012, link_post={1233,50001}, post_type = 1, },", "\t[50001] = {rc_index=50001, link_post={60012,10070}, post_type = 2, },"],
            LinesOf(Modules + "BaseData_Post_3.lua")[7..^1]);
        Assert.Equal(10070d, RunModule("BaseData_Post_3", "Config[50001].link_post[2]"));
        Assert.Equal(
            ["\t\trc_index,\t\t\t\t% 驿站坐标rc_index,和编号实际上是一致的", "\t\tlink_post,\t\t\t\t% 链接的驿站(低于50000的都是城门或者粮仓)", "\t\tpost_type\t\t\t\t% 驿站类型 1-驿站 2-据点"],
            LinesOf(Server + "300/server_post_data.hrl")[4..^2]);
        Assert.Equal(
            ["get(60012) -> {server_post_data,60012,{1233,50001},1};", "get(50001) -> {server_post_data,50001,{60012,10070},2};"],
            LinesOf(Server + "300/server_post_data300.erl")[4..6]);

        var text = File.ReadAllText(MapFile);
        Assert.StartsWith("<Data>", text);
        File.WriteAllText(MapFile, text.Replace("<LinkInfo id=\"1232\" />", "<!-- --><LinkInfo id=\"99\" />"));
        _posts.LoadXMLData(3);
        AssertChain((B, [1232, A]), (A, [B, 10073]));
        _posts.SaveXMLData(3);
        Assert.Equal(text, File.ReadAllText(MapFile));
    }

    [Fact]
    public void LinkToMissingGranary_IsDroppedAndLogged()
    {
        Add(A);
        var brokenLink = _posts.AddCityLink(1, 0, 1008, 0);
        _posts.AddPostToCityLink(brokenLink, B);
        _posts.SaveXMLData(3);
        _posts.LoadFullData(3, null);
        Assert.Equal([_link, A], [.. _posts._city_link_dic.Keys, .. _posts._post_dic.Keys]);
        Assert.Contains(Game.Messages, message => message.Text.Contains($"{brokenLink}"));
        _posts.LoadXMLData_old(3);
        Assert.Equal([_link, brokenLink], _posts._city_link_dic.Keys);
    }

    [Fact]
    public void LinksOfOtherMap_AreCheckedAgainstItsGranaries()
    {
        Add(A);
        _posts.SaveXMLData(3);
        Run("local all = GridSceneMgr.GetNpcBarnConfig() function GridSceneMgr.GetNpcBarnConfig(map) return map == 3 and all or nil end");
        GridGranaryDataMgr.instance.LoadFullData(0, null);
        _posts.LoadFullData(3, null);
        Assert.Equal([_link], _posts._city_link_dic.Keys);

        // While it is loaded, the designer's own list has priority.
        GridGranaryDataMgr.instance.LoadXMLData(3);
        _posts.LoadFullData(3, null);
        Assert.Empty(_posts._city_link_dic);
    }

    [Fact]
    public void OldLinkIds_AreConverted()
    {
        File.WriteAllText(MapFile, "<Data><CityLinkList><CityLinkData city_link_uid=\"12322345\" post_id_list=\"\" /></CityLinkList></Data>");
        _posts.LoadXMLData_old(3);
        _posts.SaveXMLData2(3);
        _posts.LoadXMLData(3);
        Assert.Equal(1232 * 50000 + 2345, Assert.Single(_posts._city_link_dic).Key);
    }

    [Fact]
    public void LinkEndpoints_HaveNamesFromGameTables()
    {
        Package["BaseData_GMapNPCCity3.lua"] = """
            BaseData_GMapNPCCity3 = { Config = {
              [123] = { city_name = "Town", city_type = 4, city_lv = 1, state_id = 1, sub_state = 1, link_water_area = 0, split_name = { "East", "South" } },
              [5] = { city_name = "Port", city_type = 5, city_lv = 1, state_id = 1, sub_state = 1, link_water_area = 11, split_name = {} } } }
            """;
        GNpcCityLuaHelper._is_init = false;
        _posts.SaveXMLData(3);
        var link = _posts._city_link_dic[_link];
        Assert.Equal(("Town西门", "Barn"), (link.GetCity1Name(), link.GetCity2Name()));
        Assert.Equal(["2South", "北门", "Err"], [link.GetDoorName(123, 1), link.GetDoorName(123, 3), link.GetDoorName(123, 4)]);
        Assert.Equal(["西门", "Err"], [link.GetDoorName(5, 1), link.GetDoorName(5, 2)]);
        link.SetCityLink(5, 0, 1000, 1);
        Assert.Equal(("Port东门", ""), (link.GetCity1Name(), link.GetCity2Name()));
    }

    private int Add(int post) => _posts.AddPostToCityLink(_link, post);

    private void AssertChain(params (int Post, int[] Neighbors)[] chain) => AssertChain(_link, chain);

    private void AssertChain(int link, params (int Post, int[] Neighbors)[] chain)
    {
        Assert.Equal(chain.Select(static post => post.Post), _posts._city_link_dic[link].post_id_list);
        Assert.All(chain, post => Assert.Equal(post.Neighbors, _posts._post_dic[post.Post].linked_post));
    }
}
