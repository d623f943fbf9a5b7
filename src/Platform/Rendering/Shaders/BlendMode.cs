namespace Platform;

/// <summary>How new pixels mix with those that are there.</summary>
internal enum BlendMode
{
    /// <summary>They replace them.</summary>
    None,
    Alpha,

    /// <summary>As alpha, for colours that are already multiplied by it.</summary>
    Premultiplied,
    Add,
    Multiply,
}
