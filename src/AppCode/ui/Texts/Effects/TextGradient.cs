/// <summary>Applies a vertical color gradient to a graphic, from its lowest to its highest vertex.</summary>
[LuaVisible]
public sealed class TextGradient : MeshEffect
{
    public Color32 topColor = Color.White;
    public Color32 bottomColor = Color.Black;

    public override void ModifyMesh(UIMeshBuilder mesh)
    {
        if (IsActiveAndEnabled && mesh.VertexCount > 0)
            Paint(mesh.Vertices, bottomColor, topColor);
    }

    internal static void Paint(Span<UIVertex> vertices, Color32 bottomColor, Color32 topColor)
    {
        var bottom = float.MaxValue;
        var top = float.MinValue;
        foreach (ref readonly var vertex in vertices)
        {
            bottom = Math.Min(bottom, vertex.position.Y);
            top = Math.Max(top, vertex.position.Y);
        }

        var height = Math.Max(top - bottom, 1e-5f);
        foreach (ref var vertex in vertices)
            vertex.color = Lerp(bottomColor, topColor, (vertex.position.Y - bottom) / height);
    }

    private static Color32 Lerp(Color32 from, Color32 to, float fraction) => new(
        Lerp(from.r, to.r, fraction), Lerp(from.g, to.g, fraction), Lerp(from.b, to.b, fraction), Lerp(from.a, to.a, fraction));

    private static byte Lerp(byte from, byte to, float fraction) => (byte)(from + (to - from) * fraction);
}
