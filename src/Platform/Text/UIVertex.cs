namespace Platform;

/// <summary>A vertex of a UI element, in the element's local space.</summary>
public struct UIVertex
{
    public Vector3 position;
    public Vector3 normal;
    public Vector4 tangent;
    public Color32 color;
    public Vector4 uv0;
    public Vector4 uv1;
    public Vector4 uv2;
    public Vector4 uv3;

    /// <summary>A white vertex that faces the viewer.</summary>
    public static readonly UIVertex Default = new()
    {
        normal = -Vector3.UnitZ,
        tangent = new Vector4(1, 0, 0, -1),
        color = new Color32(255, 255, 255),
    };
}
