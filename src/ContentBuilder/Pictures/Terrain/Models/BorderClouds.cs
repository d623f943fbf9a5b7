namespace ContentBuilder;

/// <summary>The bank of clouds that hides what lies beyond the map.</summary>
internal sealed class BorderClouds : Model
{
    protected override string Material => "scene/GridScene/shader:Cloud";

    protected override IEnumerable<(string Name, Solid Solid)> Build()
    {
        const float reach = 26;
        var solid = new Solid(1);
        for (var i = 0; i < 30; i++)
        {
            // The larger, the lower.
            var size = solid.Random(4, 12);
            var place = new Vector3(solid.Random(-reach, reach), 14 - size + solid.Random(-1, 1), solid.Random(-reach, reach));
            solid.AddSmoothBall(place, new Vector3(size, size * 0.55f, size * 0.8f), new Vector3(0.95f, 0.97f, 1));
        }

        yield return ("1_0", solid);
    }
}
