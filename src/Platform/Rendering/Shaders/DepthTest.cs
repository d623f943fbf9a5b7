namespace Platform;

/// <summary>How a new pixel's depth must compare to the existing depth to be drawn.</summary>
internal enum DepthTest
{
    Always,
    Less,
    LessOrEqual,
    Greater,
    Equal,
}
