namespace Platform;

/// <summary>Properties of a rectangle that a layout component sets automatically.</summary>
[Flags]
public enum DrivenProperties
{
    None = 0,
    AnchoredPositionX = 1,
    AnchoredPositionY = 2,
    AnchoredPosition = AnchoredPositionX | AnchoredPositionY,
    AnchorMinX = 4,
    AnchorMinY = 8,
    AnchorMaxX = 16,
    AnchorMaxY = 32,
    Anchors = AnchorMinX | AnchorMinY | AnchorMaxX | AnchorMaxY,
    SizeDeltaX = 64,
    SizeDeltaY = 128,
    SizeDelta = SizeDeltaX | SizeDeltaY,
}
