namespace Artwork;

/// <summary>What makes one mountain differ from the others.</summary>
/// <param name="Length">World units along its ridge.</param>
/// <param name="Width">World units across it.</param>
/// <param name="Turn">The ridge's direction in radians, from east towards north.</param>
internal sealed record Mountain(uint Seed, float Length, float Width, float Height, float Turn)
{
    /// <summary>How much more its middle grows than its foot.</summary>
    public float Rise { get; init; } = 3;

    /// <summary>Above 1 for slopes that grow steeper upwards.</summary>
    public float Sharpness { get; init; } = 1.25f;

    /// <summary>World units between the flat steps of table mountains; 0 for none.</summary>
    public float Terraces { get; init; }

    /// <summary>Whether it is a dune, which the wind has made.</summary>
    public bool IsDune { get; init; }

    /// <summary>Whether painted ground covers all of it.</summary>
    public bool IsSoft => IsDune || Height < 5;

    public bool IsSandy => IsDune || Terraces > 0;
}
