namespace AppCode.Tests.game;

public sealed class PlacesTests : GameScriptTest
{
    /// <summary>Each yard has two ids, and the order of the table may have changed.</summary>
    [Theory]
    [InlineData("build@1944747_61", "sawmill")]
    [InlineData("build@1944747_93", "market")]
    [InlineData("build@1944747_51", null)]
    [InlineData("floor@1944747_12", "keep")]
    public void TownTap_ReportsBuilding(string name, string? building)
    {
        Run("""
            Town = require 'Places/Town' Town.tapped:Add(function(id) Touched = id end)
            require('GridScene/MapCities').ReadYards '{ "farm": [51, 53], "sawmill": [61, 63], "market": [91, 93] }'
            table.remove(require 'Tables/BuildingTable', 2)
            """);
        Assert.Equal(building, Run($"Town.Tap '{name}' return Touched"));
    }
}
