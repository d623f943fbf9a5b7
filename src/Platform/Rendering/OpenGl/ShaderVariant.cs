namespace Platform;

/// <summary>What a program is made for, so that draws don't pay for what they don't use.</summary>
[Flags]
internal enum ShaderVariant
{
    Plain = 0,

    /// <summary>Draws many figures in one go.</summary>
    Instanced = 1,

    /// <summary>Takes its light from a lightmap.</summary>
    Baked = 2,

    /// <summary>Is seen as far as a mask lets it.</summary>
    Masked = 4,

    /// <summary>Hangs on bones.</summary>
    Skinned = 8,
}
