namespace AppCode.Tests.game;

public sealed class LinksTests : GameScriptTest
{
    /// <summary>
    /// If the army stayed selected, a tap on the link's target would send it there. Only the market isn't on the map.
    /// </summary>
    [Theory]
    [InlineData("letters", false)]
    [InlineData("market", true)]
    public void OpeningLink_DeselectsArmy_ExceptForMarket(string link, bool isChosen)
    {
        Run($$"""
            require 'UI/UIManager'
            require('UI/MainView').isOpen = true
            ArmyView, Armies, IsAway = require 'UI/ArmyView', require 'Game/Armies', true
            local function none() end
            GridSceneMgr.IsHidden = function() return IsAway end
            require('GridScene/MapArmies').IsFree = function() return true end
            UIManager.Open = function(view, army) view.isOpen, Chosen = true, army end
            UIManager.Close = function(view) view.isOpen = false end
            local card = { rect = {}, SetSprite = none, OnFirstClick = none, SetText = none, Get = function() return {} end }
            ArmyView.Copy, ArmyView.OnClick, ArmyView.SetText = function() return card end, none, none
            local listeners = {}
            Frame = { Update = { Add = function(_, func) listeners[#listeners + 1] = func end } }
            ArmyView:OnLoad()

            ArmyView:Refresh(Armies[2])
            ArmyView:Step()
            require('Game/City').Load()
            require('UI/Links').Open '{{link}}'
            IsAway, Chosen = false, nil
            listeners[1]()
            """);

        Assert.Equal(isChosen, Run("return Chosen == Armies[2]"));
    }
}
