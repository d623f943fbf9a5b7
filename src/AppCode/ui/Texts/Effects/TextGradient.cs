/// <summary>Colours a graphic from its lowest to its highest corner.</summary>
[LuaVisible]
public sealed class TextGradient : MeshEffect
{
    public Color32 topColor = Color.White;
    public Color32 bottomColor = Color.Black;

    public override void ModifyMesh(VertexHelper vh)
    {
        if (!IsActiveAndEnabled || vh.VertexCount == 0)
            return;

        var bottom = float.MaxValue;
        var top = float.MinValue;
        foreach (ref readonly var vertex in vh.Vertices)
        {
            bottom = Math.Min(bottom, vertex.position.Y);
            top = Math.Max(top, vertex.position.Y);
        }

        var height = Math.Max(top - bottom, 1e-5f);
        foreach (ref var vertex in vh.Vertices)
            vertex.color = Mix((vertex.position.Y - bottom) / height);
    }

    private Color32 Mix(float share) => new(
        Mix(bottomColor.r, topColor.r, share), Mix(bottomColor.g, topColor.g, share),
        Mix(bottomColor.b, topColor.b, share), Mix(bottomColor.a, topColor.a, share));

    private static byte Mix(byte from, byte to, float share) => (byte)(from + (to - from) * share);
}
