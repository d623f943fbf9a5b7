namespace AppCode.Tests.game;

/// <summary>Mistakes of script authors are reported by name.</summary>
public sealed class ScriptMistakeTests : GameScriptTest
{
    [Theory]
    [InlineData("Building", "cost = { wodo = 9 }", "City", "BuildingTable.lua: keep: there is no resource wodo")]
    [InlineData("Quest", "building = 'framm'", "Quests", "QuestTable.lua: harvest: there is no building framm")]
    [InlineData("Quest", "reward = { wodo = 9 }", "Quests", "QuestTable.lua: harvest: there is no resource wodo")]
    [InlineData("Quest", "count = nil", "Quests", "QuestTable.lua: harvest has neither count nor more")]
    public void MistakeInTable_IsNamed(string table, string mistake, string script, string error) =>
        Assert.Contains(error, (string?)Run($"""
            require('Tables/{table}Table')[1].{mistake}
            return select(2, pcall(require, 'Game/{script}'))
            """));

    [Theory]
    [InlineData("self:SetText('.', 'Sold out')", "Inn.assetbundle: . has no such component")]
    [InlineData("self:OnClick('.', self.Invte)", "the function for the clicks is nil")]
    public void MistakeInView_IsNamed(string call, string error) =>
        Assert.Contains(error, (string?)Run($$"""
            local view = require('UI/View').New { template = 'Inn.assetbundle' }
            view.rect = Platform.SceneObject.New('Inn'):AddComponent(Platform.UIRect)
            function view:OnLoad() {{call}} end
            return select(2, pcall(view.OnLoad, view))
            """));
}
