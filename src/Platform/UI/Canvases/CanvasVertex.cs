namespace Platform;

/// <summary>What the canvas needs to know of a corner.</summary>
internal struct CanvasVertex
{
    public Vector3 Position;
    public Vector2 Uv;
    public Color32 Color;
}
