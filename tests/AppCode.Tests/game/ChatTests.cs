namespace AppCode.Tests.game;

public sealed class ChatTests : GameScriptTest
{
    /// <summary>Codes and tags that players type have no effect, except for emoticons.</summary>
    [Theory]
    [InlineData("I <3 iron", "I <3 iron")]
    [InlineData("iron < 5, but coins > 9", "iron ‹ 5, but coins > 9")]
    [InlineData("#robbers, ## and #n#", "#robbers, ## and #n#")]
    [InlineData("<b>#cred#n林#g0#n", "‹b>#cred#n林#g0#n")]
    public void ChatMessage_IsShownAsTyped(string typed, string shown)
    {
        Package["Words.lua"] = "return { Mask = function(text) return text end }";
        Game.Engine.Settings.Set("typed", typed);
        Run("""
            require('Game/Realm').Load()
            Chat, Talk, Object = require 'UI/ChatPage', require 'Game/Talk', Platform.SceneObject.New 'Line'
            Chat.field = { Text = Platform.Engine.Current.Settings:GetString 'typed', Activate = function() end }
            Chat:Send()
            Element, Rich = Object:AddComponent(Platform.Text), Object:AddComponent(RichText)
            Rich.text = Talk.Lines()[#Talk.Lines()].text
            """);

        Assert.Equal(shown, ((string)Run("return Element.Content")!).Replace("\u200b", ""));
        Assert.Equal(1d, Run("return require('Game/Quests').DeedCount 'answer'"));
    }

    /// <summary>A new line only scrolls the chat if it is at the end, or if the player has written the line.</summary>
    [Theory]
    [InlineData("orik", 0.5, "here")]
    [InlineData("orik", 0, "end")]
    [InlineData("me", 0.5, "end")]
    public void NewLine_ScrollsChat_OnlyAtEndOrForOwnLines(string speaker, double position, string expected)
    {
        Run($$"""
            Chat, Talk, Content = require 'UI/ChatPage', require 'Game/Talk', { AnchoredPosition = 'here', Rect = { height = 9 } }
            function Talk.Lines() return { { speaker = '{{speaker}}' } } end
            function Chat:Find() return Content end
            function Chat:Get() return { VerticalNormalizedPosition = {{position}} } end
            function Chat:Refresh() Content.AnchoredPosition = 'end' end
            Chat.isStale = true
            Chat:Step(0)
            """);

        Assert.Equal(expected, Run("return Content.AnchoredPosition"));
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(0.5, 0.7)]
    public void Chat_StaysAtNewestLines_WhenWindowShrinks(double before, double after)
    {
        Run($$"""
            Chat, Content, List = require 'UI/ChatPage', { Rect = { height = 900 } }, { Rect = { height = 300 } }
            Scroll = { VerticalNormalizedPosition = {{before}} }
            function Chat:Find(path) return path == 'List' and List or Content end
            function Chat:Get() return Scroll end
            Chat:Step(0)
            List.Rect.height, Scroll.VerticalNormalizedPosition = 200, 0.7
            Chat:Step(0)
            """);

        Assert.Equal(after, Run("return Scroll.VerticalNormalizedPosition"));
    }
}
