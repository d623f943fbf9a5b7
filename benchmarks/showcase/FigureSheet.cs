namespace Bench.Showcase;

/// <summary>Shows a figure several times: in poses of one clip, from all sides, and as small as on the map.</summary>
internal static class FigureSheet
{
    private const int PoseCount = 8;
    private const int SideCount = 6;

    public static void Build(int model, string clip)
    {
        var batch = FigureBatch.Create(model);
        if (!batch.Clips.ContainsKey(clip))
            throw new ArgumentException($"Model {model} has no clip {clip}. Its clips are: {string.Join(", ", batch.Clips.Keys)}");

        for (var i = 0; i < PoseCount; i++)
            batch.Add(new Vector3((i - (PoseCount - 1) / 2f) * 2.4f, 0, 3), 205, clip, i / (float)PoseCount, i % 4, scale: 1.6f, speed: 0);
        for (var i = 0; i < SideCount; i++)
            batch.Add(new Vector3((i - (SideCount - 1) / 2f) * 2.4f, 0, -3), 180 - i * 360 / SideCount, clip, 0, 0, scale: 1.6f, speed: 0);
        for (var i = 0; i < 40; i++)
            batch.Add(new Vector3((i - 19.5f) * 0.27f, 0, -6.5f), i * 45, clip, i * 0.37f % 1, i / 10, scale: 0.2f);
    }
}
