namespace Platform;

/// <summary>How a pixel's depth must compare to the existing depth for the pixel to be drawn.</summary>
internal enum DepthTest
{
    Always,
    Less,
    LessOrEqual,
    Greater,
    Equal,
}
