using Artwork.Maps;

namespace ContentBuilder.Tests;

public class MountainRangesTests
{
    /// <summary>If snowy and green mountains overlapped, their colors would meet at the jagged edges of the meshes.</summary>
    [Fact]
    public void Place_SeparatesSnowyAndGreenMountains()
    {
        var plan = new MapPlan(3, ["~~~~~~~~", "~.^^^^.~", "~.^AA^.~", "~.^^^^.~", "~~~~~~~~"], Size: 300);
        var (terrain, objects) = (new Terrain(plan, plan.Size), new MapObjects(plan.Size));
        MountainRanges.Place(terrain, new Realm(terrain, plan.Seed), objects, plan.Seed);

        var mountains = objects.All.ToLookup(
            mountain => terrain.Climate.HasPermanentSnow((int)mountain.Position.X, (int)mountain.Position.Y));
        Assert.NotEmpty(mountains[true]);
        Assert.NotEmpty(mountains[false]);
        Assert.DoesNotContain(mountains[true], white => mountains[false].Any(green =>
            MountainKind.All[white.Kind].DistanceTo(white.Position, green.Position) < MountainKind.All[green.Kind].Width / 2));
    }
}
