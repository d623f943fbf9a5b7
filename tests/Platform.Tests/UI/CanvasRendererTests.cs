namespace Platform.Tests.UI;

public sealed class CanvasRendererTests : IDisposable
{
    private readonly Screen _screen = new();

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void SetMesh_DrawsEachSubmesh_WithItsMaterial()
    {
        var mesh = new Mesh();
        mesh.SetVertices([new(0, 0, 0), new(0, 10, 0), new(10, 10, 0), new(20, 0, 0), new(20, 10, 0), new(30, 10, 0)]);
        mesh.SetSubmeshes([0, 1, 2], [3, 4, 5]);
        var (first, second) = (new Material((Shader?)null), new Material((Shader?)null));
        var renderer = _screen.Add<CanvasRenderer>("r", _screen.Root);

        renderer.MaterialCount = 2;
        renderer.SetMaterial(first, 0);
        renderer.SetMaterial(second, 1);
        renderer.SetMesh(mesh);
        _screen.Game.RunFrames();

        var batches = _screen.Batches;
        Assert.Equal([first, second], batches.Select(batch => batch.Material));
        Assert.Equal([3, 3], batches.Select(batch => batch.IndexCount));
        Assert.Equal(new Vector3(70, 50, 0), batches[1].Mesh.Vertices[batches[1].Mesh.Triangles[batches[1].FirstIndex]]);

        var before = GC.GetAllocatedBytesForCurrentThread();
        renderer.SetMesh(mesh);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void BatchedVertices_KeepNormalsTangentsAndFourUvChannels()
    {
        var mesh = new Mesh();
        mesh.SetVertices([new(0, 0, 0), new(0, 10, 0), new(10, 10, 0)]);
        mesh.SetNormals([Vector3.UnitX, Vector3.UnitX, Vector3.UnitX]);
        mesh.SetTangents([Vector4.UnitY, Vector4.UnitY, Vector4.UnitY]);
        for (var i = 0; i < Mesh.UvChannelCount; i++)
            mesh.SetUvs(i, [.. Enumerable.Repeat(new Vector2(i), 3)]);
        mesh.SetTriangles([0, 1, 2]);
        _screen.Add<CanvasRenderer>("r", _screen.Root).SetMesh(mesh);
        _screen.Add<Image>("plain", _screen.Root, 200);

        _screen.Game.RunFrames();

        var drawn = _screen.Batches[0].Mesh;
        Assert.Equal((Vector3.UnitX, Vector4.UnitY), (drawn.Normals[0], drawn.Tangents[0]));
        Assert.Equal([0, 1, 2, 3], Enumerable.Range(0, 4).Select(i => (int)drawn.GetUvs(i)[0].X));
        Assert.Equal((-Vector3.UnitZ, Vector2.Zero), (drawn.Normals[3], drawn.GetUvs(3)[3]));
    }

    [Fact]
    public void ThrowingGraphic_DoesNotAffectOthers()
    {
        var broken = _screen.Add<Broken>("broken", _screen.Root);
        broken.IsBroken = true;
        _screen.Add<Image>("sound", _screen.Root, 200);

        Assert.Equal(["sound"], _screen.HitsAt(250, 50));
        Assert.Single(_screen.Batches);
        Assert.Empty(_screen.HitsAt(50, 50));

        broken.IsBroken = false;
        broken.MarkVerticesDirty();
        _screen.Game.RunFrames();
        Assert.Equal(12, _screen.Batches.Sum(static batch => batch.IndexCount));
        new BrokenAsset().Destroy();
        _screen.Game.RunFrames();
        Assert.Equal(3, _screen.Game.Messages.Where(static message => message.Kind == MessageKind.Exception).Distinct().Count());
    }

    private sealed class Broken : Graphic, IHitFilter
    {
        public bool IsBroken { get; set; }

        public bool AcceptsHit(Vector2 screenPoint, Camera? camera) => throw new InvalidOperationException("no answer");

        protected override void FillMesh(UIMeshBuilder vh)
        {
            base.FillMesh(vh);
            if (IsBroken)
                vh.AddTriangle(0, 1, 99);
        }
    }

    private sealed class BrokenAsset : Asset
    {
        protected override void OnDestroyed() => throw new InvalidOperationException("stays");
    }
}
