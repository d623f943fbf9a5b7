namespace AppCode.Tests.sample;

public sealed class PlacesTests : SampleTest
{
    /// <summary>Yards under snow have numbers of their own.</summary>
    [Theory]
    [InlineData("build@1944747_3", "sawmill")]
    [InlineData("build@1944747_56", "market")]
    [InlineData("floor@1944747_12", "keep")]
    public void Town_Touched_TellsTheBuilding(string name, string building)
    {
        Run("Town = require 'Places/Town' Town.tapped:Add(function(id) Touched = id end)");
        Assert.Equal(building, Run($"Town.Tap '{name}' return Touched"));
    }
}
