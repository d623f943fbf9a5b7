namespace Artwork;

/// <summary>An animated model, such as { "model": 10001, "figure": "../10001.figure", "shadow": "Yingzi_01" }.</summary>
/// <param name="Figure">The path of the figure whose clips are baked, relative to the table. Null for bosses.</param>
/// <param name="Textures">The number of texture variants. The default is one per army.</param>
/// <param name="Meshes">The highest mesh id plus one.</param>
/// <param name="TurnsBone">Whether a boss rotates a bone instead of the whole object.</param>
internal sealed record ClipTableRow(
    int Model, string? Figure = null, int? Textures = null, int Meshes = 1, bool TurnsBone = false, string Shadow = "", float ShadowScale = 1);
