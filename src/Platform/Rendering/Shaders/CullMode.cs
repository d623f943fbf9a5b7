namespace Platform;

/// <summary>The side of triangles that isn't drawn.</summary>
internal enum CullMode
{
    None,
    Back,
    Front,
}
