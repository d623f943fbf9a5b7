using Artwork.Maps;

namespace ContentBuilder.Tests;

public class CityTemplatesTests
{
    /// <summary>Where a city covers one, a tap on it would mean either of them.</summary>
    [Theory]
    [InlineData(11)]
    [InlineData(12)]
    [InlineData(13)]
    [InlineData(14)]
    public void City_LeavesThePlayersYardsFree(int id)
    {
        var templates = CityTemplates.Make();
        var city = templates.GetData(id)!;
        foreach (var yard in city.build_list)
        {
            var size = templates.GetBindData(yard.sub_id)!.GetBoundValue(0);
            Assert.DoesNotContain(city.floor_collider_list, floor =>
                MathF.Abs(yard.pos.X + size.X) < (floor.Z + size.Z) / 2 && MathF.Abs(yard.pos.Z + size.Y) < (floor.W + size.W) / 2);
        }
    }
}
