namespace Bench.Showcase;

/// <summary>One figure for its maker: a clip from its start to its end, the figure from all sides, and as small as on the map.</summary>
internal static class FigureSheet
{
    private const int Moments = 8;
    private const int Sides = 6;

    public static void Build(int model, string clip)
    {
        var crowd = Crowd.Of(model);
        if (!crowd.Clips.ContainsKey(clip))
            throw new ArgumentException($"{model} has no clip {clip}, but {string.Join(", ", crowd.Clips.Keys)}.");

        for (var i = 0; i < Moments; i++)
            crowd.Add(new Vector3((i - (Moments - 1) / 2f) * 2.4f, 0, 3), 205, clip, i / (float)Moments, i % 4, size: 1.6f, speed: 0);
        for (var i = 0; i < Sides; i++)
            crowd.Add(new Vector3((i - (Sides - 1) / 2f) * 2.4f, 0, -3), 180 - i * 360 / Sides, clip, 0, 0, size: 1.6f, speed: 0);
        for (var i = 0; i < 40; i++)
            crowd.Add(new Vector3((i - 19.5f) * 0.27f, 0, -6.5f), i * 45, clip, i * 0.37f % 1, i / 10, size: 0.2f);
    }
}
