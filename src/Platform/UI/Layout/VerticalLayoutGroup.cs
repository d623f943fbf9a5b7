namespace Platform;

/// <summary>Places children from top to bottom.</summary>
public sealed class VerticalLayoutGroup : LineLayoutGroup
{
    private protected override int MainAxis => 1;
}
