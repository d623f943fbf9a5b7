namespace Platform;

/// <summary>Draws nothing and reads back black pixels.</summary>
internal sealed class NullGraphicsDevice : GraphicsDevice
{
    public override string Name => "none";

    internal override int MaxSamples => 1;

    public override void Dispose()
    {
    }

    internal override void SetTarget(RenderTexture target, bool useMultisampling = true, bool useDepthBuffer = true)
    {
    }

    internal override void Clear(Color? color)
    {
    }

    internal override void SetViewUniforms(in ViewUniforms values)
    {
    }

    internal override void Draw(in DrawCall call)
    {
    }

    internal override bool TryCompile(Shader shader) => true;

    internal override void ReadPixels(RenderTexture source, int x, int y, int width, int height, Span<Color32> pixels) =>
        pixels.Fill(new Color32(0, 0, 0));

    internal override void ReadPixels(Texture2D source, Span<Color32> pixels)
    {
    }

    internal override void ReadVertices(Mesh source, int offset, Span<byte> bytes)
    {
    }

    internal override void ReadTriangles(Mesh source, Span<int> triangles)
    {
    }

    internal override void CopyToWindow(RenderTexture frame, int windowWidth, int windowHeight)
    {
    }

    internal override void DeleteUnusedCopies()
    {
    }
}
