namespace Artwork;

/// <summary>The parameters of a mountain's shape.</summary>
/// <param name="Length">World units along the ridge.</param>
/// <param name="Width">World units across the ridge.</param>
/// <param name="Angle">The direction of the ridge in radians, counterclockwise from east.</param>
internal sealed record MountainShape(uint Seed, float Length, float Width, float Height, float Angle)
{
    /// <summary>How much faster the center rises than the foot while erosion shapes the mountain.</summary>
    public float CenterUplift { get; init; } = 3;

    /// <summary>Slopes get steeper towards the top with values above 1.</summary>
    public float Sharpness { get; init; } = 1.25f;

    /// <summary>World units between the terraces of a table mountain; 0 for none.</summary>
    public float TerraceHeight { get; init; }

    public bool IsDune { get; init; }

    /// <summary>Whether the ground texture covers all of it, without bare rock.</summary>
    public bool IsCoveredByGround => IsDune || Height < 5;

    public bool IsSandy => IsDune || TerraceHeight > 0;
}
