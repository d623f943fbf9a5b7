/*
 * Builds the town, the meadow around it and four works as separately named meshes. The town and
 * the works come from Cities and Works for the current season, while Meadow makes its own ring of
 * trees and the ground beneath them.
 */
namespace Artwork;

/// <summary>The player's city as it is seen from near: the walled town, the meadow round it, and what he builds before the walls.</summary>
internal sealed class HomeTown : Model
{
    protected override string Material => "town";

    protected override IEnumerable<(string Name, Solid Solid)> Build()
    {
        yield return ("Town", new Cities { Season = Season, Flags = CityParts.Blue }.Raise(3));
        yield return ("Meadow", Meadow());

        // The order matters: the index plus one is the number given to Works.Raise, so farm is 1
        // and mine is 4.
        string[] works = ["farm", "sawmill", "quarry", "mine"];
        for (var kind = 0; kind < works.Length; kind++)
            yield return (works[kind], new Works { Season = Season }.Raise(kind + 1));
    }

    private static Solid Meadow()
    {
        const int reach = 44;
        const int step = 2;
        var solid = new Solid(5);
        for (var i = 0; i < 220; i++)
        {
            var (sin, cos) = MathF.SinCos(solid.Random(0, MathF.Tau));
            // The ring stays inside the ground, which ends at 44. Distances are drawn evenly, so
            // trees stand closer together near the town.
            var away = solid.Random(21, 42);
            var size = solid.Random(0.7f, 1.15f);
            var tint = new Vector3(0.2f, 0.38f, 0.2f) * solid.Random(0.85f, 1.2f);
            solid.AddNeedles(new Vector3(cos * away, 0, sin * away), size, size * 3.2f, tint, 0);
        }

        // Only the trees are in the solid at this point; the ground follows afterwards.
        solid.AddShadow();
        for (var z = -reach; z < reach; z += step)
        {
            for (var x = -reach; x < reach; x += step)
            {
                var tint = new Vector3(0.5f, 0.58f, 0.3f) * solid.Random(0.96f, 1.04f);
                // The corners go around the square, and both triangles share the diagonal from a
                // to c and one tint.
                var (a, b) = (new Vector3(x, 0, z), new Vector3(x, 0, z + step));
                var (c, d) = (b + new Vector3(step, 0, 0), a + new Vector3(step, 0, 0));
                solid.Add(a, b, c, Vector3.UnitY, tint);
                solid.Add(a, c, d, Vector3.UnitY, tint);
            }
        }

        return solid;
    }
}
