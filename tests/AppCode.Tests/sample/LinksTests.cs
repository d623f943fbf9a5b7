namespace AppCode.Tests.sample;

public sealed class LinksTests : SampleTest
{
    /// <summary>Otherwise a tap on what the link shows would send the chosen army there. Who visits the market comes back for it.</summary>
    [Theory]
    [InlineData("letters", true)]
    [InlineData("market", false)]
    public void Link_ClosesTheArmiesPanel_UnlessItLeadsToTheMarket(string link, bool isClosed)
    {
        Run($$"""
            require 'UI/UIManager'
            UIManager = { Open = function() end, Close = function(view) IsClosed = IsClosed or view == require 'UI/ArmyView' end }
            require('Game/City').Load()
            require('UI/Links').Open '{{link}}'
            """);

        Assert.Equal(isClosed, Run("return IsClosed"));
    }
}
