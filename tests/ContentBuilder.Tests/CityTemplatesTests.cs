using Artwork;
using Artwork.Maps;

namespace ContentBuilder.Tests;

public class CityTemplatesTests
{
    /// <summary>If a city covered a yard, a tap there would be ambiguous.</summary>
    [Theory]
    [InlineData(11)]
    [InlineData(12)]
    [InlineData(13)]
    [InlineData(14)]
    public void City_DoesNotCoverPlayerYards(int id)
    {
        var templates = CityTemplates.Create();
        var city = templates.GetData(id)!;
        foreach (var yard in city.build_list)
        {
            var size = templates.GetBindData(yard.sub_id)!.GetBoundValue(0);
            Assert.DoesNotContain(city.floor_collider_list, floor =>
                MathF.Abs(yard.pos.X + size.X - floor.X) < (floor.Z + size.Z) / 2
                && MathF.Abs(yard.pos.Z + size.Y - floor.Y) < (floor.W + size.W) / 2);
        }
    }

    [Fact]
    public void TapOnCastleRoof_HitsCity()
    {
        var camera = new Vector3(0, 20.7f, -25);
        var top = new Cities().BuildMesh(Cities.LevelCount).Vertices.MaxBy(static vertex => vertex.Position.Y).Position;
        var hit = top + (top - camera) * (top.Y / (camera.Y - top.Y));

        Assert.Contains(CityTemplates.Create().GetData(14)!.floor_collider_list, floor =>
            MathF.Abs(hit.X - floor.X) < floor.Z / 2 && MathF.Abs(hit.Z - floor.Y) < floor.W / 2);
    }
}
