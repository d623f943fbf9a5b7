namespace Platform;

/// <summary>The features that a program is compiled with. Each draw uses the program that has only the features it needs.</summary>
[Flags]
internal enum ShaderVariant
{
    Plain = 0,

    /// <summary>Draws many instances at once.</summary>
    Instanced = 1,

    /// <summary>Lit by a lightmap.</summary>
    Baked = 2,

    /// <summary>Hidden where a mask is transparent.</summary>
    Masked = 4,

    /// <summary>Moved by bones.</summary>
    Skinned = 8,
}
