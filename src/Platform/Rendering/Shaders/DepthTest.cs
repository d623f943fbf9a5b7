namespace Platform;

/// <summary>Which pixels are drawn, by their distance next to what is there.</summary>
internal enum DepthTest
{
    Always,
    Less,
    LessOrEqual,
    Greater,
    Equal,
}
