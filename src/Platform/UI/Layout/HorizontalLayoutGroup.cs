namespace Platform;

/// <summary>Places children from left to right.</summary>
public sealed class HorizontalLayoutGroup : LineLayoutGroup
{
    private protected override int MainAxis => 0;
}
