/*
 * Builds a hammer on a single bone, which the constructor adds so that it exists before Build
 * hangs the shaft, grip and head on it.
 */
namespace Artwork;

/// <summary>A hammer of stone and iron for the bear king. Its grip is at height 0.</summary>
internal sealed class WarHammer : Figure
{
    private const float HeadHeight = 1.35f;

    private readonly Bone _shaft;

    public WarHammer() => _shaft = AddBone("shaft", null, Vector3.Zero);

    public override void Build()
    {
        Body.AddTube(Paint.Wood, 6,
            new Ring(_shaft, new(0, -0.75f, 0), 0.055f, Shade: 0.8f), new Ring(_shaft, new(0, HeadHeight + 0.3f, 0), 0.07f));
        Body.AddTube(Paint.Leather, 6, new Ring(_shaft, new(0, -0.2f, 0), 0.08f, Shade: 0.8f), new Ring(_shaft, new(0, 0.24f, 0), 0.08f));
        Body.AddBox(Paint.DarkSteel, _shaft, new(0, HeadHeight, 0), new(0.42f, 0.42f, 0.62f));
        // Mirrors the striking faces along z. Each plate starts at 0.29, just inside the block
        // that ends at 0.31, and each spike starts inside its plate at 0.44, so no gaps show. The
        // zero-width ring closes the spike to a point.
        foreach (var side in new[] { -1, 1 })
        {
            Body.AddBox(Paint.Steel, _shaft, new(0, HeadHeight, side * 0.37f), new(0.52f, 0.52f, 0.16f));
            Body.AddTube(Paint.Brass, 4,
                new Ring(_shaft, new(0, HeadHeight, side * 0.44f), 0.12f, 0.12f), new Ring(_shaft, new(0, HeadHeight, side * 0.62f), 0, Shade: 1.3f));
        }
    }
}
