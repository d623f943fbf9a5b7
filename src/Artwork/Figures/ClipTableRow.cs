namespace Artwork;

/// <summary>A model that moves, such as { "model": 10001, "figure": "../10001.figure", "shadow": "Yingzi_01" }.</summary>
/// <param name="Figure">The path of the figure whose clips are baked, from the table's own folder on; none for bosses.</param>
/// <param name="Textures">How many looks it has; left out, one for each army.</param>
/// <param name="Meshes">One more than its greatest mesh number.</param>
/// <param name="TurnsBone">Whether a boss turns a bone instead of itself.</param>
internal sealed record ClipTableRow(
    int Model, string? Figure = null, int? Textures = null, int Meshes = 1, bool TurnsBone = false, string Shadow = "", float ShadowScale = 1);
