namespace Platform;

/// <summary>The name by which scripts may also make texts of the world.</summary>
public sealed class TextMesh : WorldText;
