namespace Platform;

/// <summary>Vertex attributes that every element needs.</summary>
internal struct CanvasVertex
{
    public Vector3 Position;
    public Vector2 Uv;
    public Color32 Color;
}
