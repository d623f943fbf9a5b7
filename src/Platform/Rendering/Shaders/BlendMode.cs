namespace Platform;

/// <summary>How new pixels are blended with existing ones.</summary>
internal enum BlendMode
{
    /// <summary>New pixels replace existing ones.</summary>
    None,
    Alpha,

    /// <summary>Like <see cref="Alpha"/>, for colors that are already multiplied by alpha.</summary>
    Premultiplied,
    Add,
    Multiply,
}
