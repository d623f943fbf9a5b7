/// <summary>What the ground is at the corner of a square. Those that come later lie on the earlier ones.</summary>
internal enum Ground
{
    Sand,
    Meadow,
    Woods,
    Water,
}
