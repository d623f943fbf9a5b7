using System.Xml;
using GameEngine.SceneNS;

namespace AppCode.Tests.tools.Generator;

public sealed class ServerGenConfigTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("1,3|2,2", "【等级:1-个数3】 【等级:2-个数2】", null)]
    [InlineData("1,3|", "【等级:1-个数3】", "数据错误:1,3|")]
    [InlineData("1,3|x,2", "【等级:1-个数3】", "数据错误:1,3|x,2")]
    [InlineData("", "", "数据错误:")]
    public void PlayerResourceSetting_IsParsedAndFormatted(string text, string formatted, string? error)
    {
        var settings = new ServerGenConfig { player_res_control_flag = text };
        settings.Get_player_res_control_arr();
        Assert.Equal(formatted, settings.player_res_control_str);
        AssertError(error);
    }

    [Theory]
    [InlineData("5-11,0|10,1!6-9,2", "〖5级城 | 【等级:11-个数0】 【等级:10-个数1】〗\n〖6级城 | 【等级:9-个数2】〗", null)]
    [InlineData("5-", "〖5级城 | 〗", "数据错误:")]
    [InlineData("5!6-1,1", "〖6级城 | 【等级:1-个数1】〗", "数据错误:5")]
    [InlineData("6-1,1|7", "〖6级城 | 【等级:1-个数1】〗", "数据错误:7")]
    public void CityResourceSetting_IsParsedAndFormatted(string text, string formatted, string? error)
    {
        var settings = new ServerGenConfig { npccity_res_control_flag = text };
        settings.Get_npccity_res_control_arr();
        Assert.Equal(formatted, settings.npccity_res_control_str);
        AssertError(error);
    }

    [Fact]
    public void SettingLists_UpdateTextOnly_UntilRefresh()
    {
        var settings = new ServerGenConfig();
        Assert.Equal((10, 4), (settings.Get_player_res_control_arr().Count, settings.Get_npccity_res_control_arr().Count));

        settings.Set_player_res_control_arr([new(1, 3), new(2, 2)]);
        settings.Set_npccity_res_control_arr([(5, [new(11, 0)]), (6, [])]);
        Assert.Equal(("1,3|2,2", "5-11,0!6-"), (settings.player_res_control_flag, settings.npccity_res_control_flag));
        Assert.Equal(10, settings.Get_player_res_control_arr().Count);
        settings.Refrash_player_res_control_arr();
        Assert.Equal([new(1, 3), new(2, 2)], settings.Get_player_res_control_arr());
    }

    [Fact]
    public void ServerGenConfig_RoundTripsThroughXml()
    {
        var document = new XmlDocument();
        var element = document.CreateElement("ServerGenConfig");
        new ServerGenConfig { new_player_city_flag = true, res_state_player_range = 4, player_res_control_flag = "1,1", npccity_res_control_flag = "5-1,1" }
            .writeToXML(document, element);
        Assert.Equal(
            """
            <ServerGenConfig player_state_num="3" born_state_player_limit="2000" born_state_player_range="10" res_state_player_limit="1000"
             res_state_player_range="4" new_player_city_flag="1" player_res_control_flag="1,1" npccity_res_control_flag="5-1,1" />
            """.ReplaceLineEndings(""),
            element.OuterXml);

        element.RemoveAttribute("player_res_control_flag");
        element.SetAttribute("born_state_player_limit", "many");
        var read = new ServerGenConfig { player_res_control_flag = "2,2", born_state_player_limit = 7 };
        read.readFromXML(element);
        Assert.Equal((7, 4, true), (read.born_state_player_limit, read.res_state_player_range, read.new_player_city_flag));
        Assert.Equal([new(2, 2)], read.player_res_control_arr!);
        Assert.Equal(5, Assert.Single(read.npccity_res_control_arr!).city_lv);

        // The settings of another map replace these.
        element.SetAttribute("player_res_control_flag", "3,3");
        read.readFromXML(element);
        Assert.Equal([new(3, 3)], read.Get_player_res_control_arr());
    }

    private void AssertError(string? text)
    {
        var errors = _game.Messages.Where(static message => message.Kind == MessageKind.Error).Select(static message => message.Text.Split('\n')[0]);
        if (text == null)
            Assert.Empty(errors);
        else
            Assert.EndsWith("]: " + text, Assert.Single(errors));
    }
}
