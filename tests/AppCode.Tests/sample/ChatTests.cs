namespace AppCode.Tests.sample;

public sealed class ChatTests : SampleTest
{
    /// <summary>What players write means no codes and no tags, but for their faces.</summary>
    [Theory]
    [InlineData("iron < 5, but coins > 9", "iron ＜ 5, but coins > 9")]
    [InlineData("#robbers, ## and #n#", "#robbers, ## and #n#")]
    [InlineData("<b>#cred#n林#g0#n", "＜b>#cred#n林#g0#n")]
    public void Send_ShowsWhatThePlayerHasTyped(string typed, string shown)
    {
        Package["Words.lua"] = "return { Mask = function(text) return text end }";
        Game.Engine.Settings.Set("typed", typed);
        Run("""
            require('Game/Realm').Load()
            Chat, Talk, Object = require 'UI/ChatPage', require 'Game/Talk', Platform.SceneObject.New 'Line'
            Chat.field = { Text = Platform.Engine.Current.Settings:GetText 'typed', Activate = function() end }
            Chat:Send()
            Element, Rich = Object:AddComponent(Platform.Text), Object:AddComponent(RichText)
            Rich.text = Talk.Lines()[#Talk.Lines()].text
            """);

        Assert.Equal(shown, ((string)Run("return Element.Content")!).Replace("\u200b", ""));
    }
}
