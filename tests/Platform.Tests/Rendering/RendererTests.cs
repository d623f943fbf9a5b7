namespace Platform.Tests.Rendering;

public sealed class RendererTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Material_IsCopiedOnFirstAccess_AndAfterSharedMaterialChanges()
    {
        var shared = new Material(Shader.Find("Unlit")) { Name = "stone" };
        var renderer = new SceneObject("a").AddComponent<MeshRenderer>();
        renderer.SharedMaterials = [shared, shared];

        var own = renderer.Material;

        Assert.Equal("stone (Instance)", own!.Name);
        Assert.Same(own, renderer.Material);
        Assert.Same(own, renderer.SharedMaterial);
        Assert.Same(shared, renderer.SharedMaterials[1]);
        Assert.Same(own, renderer.GetSubmeshMaterial(2));

        renderer.SharedMaterial = shared;
        Assert.NotSame(own, renderer.Material);
        Assert.NotSame(shared, renderer.Material);
    }

    [Fact]
    public void PropertyBlock_IsCopied_WhenAssigned()
    {
        var block = new PropertyBlock();
        var first = new SceneObject("a").AddComponent<MeshRenderer>();
        var second = new SceneObject("b").AddComponent<MeshRenderer>();

        block.SetFloat(1, 10);
        first.PropertyBlock = block;
        block.SetFloat(1, 20);
        second.PropertyBlock = block;

        Assert.Equal(10, first.PropertyBlock!.GetFloat(1));
        Assert.Equal(20, second.PropertyBlock!.GetFloat(1));

        var own = second.PropertyBlock;
        own.SetFloat(2, 30);
        second.PropertyBlock = own;
        Assert.Equal((20, 30), (second.PropertyBlock.GetFloat(1), second.PropertyBlock.GetFloat(2)));
    }

    [Fact]
    public void SetTriangles_RejectsInvalidIndices_AndBoundsIgnoreUnusedVertices()
    {
        var mesh = new Mesh();
        mesh.SetVertices([Vector3.Zero, new(2, 0, 0), new(0, 4, 0), new(99, 99, 99)]);

        Assert.Throws<ArgumentOutOfRangeException>(() => mesh.SetTriangles([0, 1, 4]));
        mesh.SetTriangles([0, 2, 1]);

        Assert.Equal(Bounds.FromMinMax(Vector3.Zero, new Vector3(2, 4, 0)), mesh.Bounds);
    }

    [Fact]
    public void Bounds_FollowChangedVertices()
    {
        var mesh = RenderedGame.MakeSquare(1);
        mesh.SetVertices([new(4, -1, 0), new(4, 1, 0), new(6, 1, 0), new(6, -1, 0)]);

        Assert.Equal(new Bounds(new Vector3(5, 0, 0), Vector3.One with { Z = 0 }), mesh.Bounds);
    }

    [Fact]
    public void SetSubmeshTriangles_Throws_AndKeepsSubmeshes_WhenInvalid()
    {
        var mesh = RenderedGame.MakeSquare(1);
        int[] triangles = [0, 1, 2, 0, 2, 3];
        mesh.SetSubmeshTriangles(triangles, 3, 3);

        Assert.Throws<ArgumentOutOfRangeException>(() => mesh.SetSubmeshTriangles(triangles, 3, 6));
        Assert.Throws<ArgumentOutOfRangeException>(() => mesh.SetSubmeshTriangles(triangles, 9, -3));

        Assert.Equal((3, 3), mesh.GetSubmesh(1));
    }

    [Fact]
    public void LineRenderer_FacesCamera()
    {
        var camera = new SceneObject("camera").AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 10, 0);
        var line = new SceneObject("line").AddComponent<LineRenderer>();
        line.SetPoints([new(-1, 0, 0), new(1, 0, 0), new(1, 0, 2)]);
        line.TextureMode = LineTextureMode.Tile;

        var ribbon = new QuadMesh();
        line.Write(ribbon, camera);
        ribbon.UpdateMesh();

        Assert.Equal(12, ribbon.IndexCount);
        Assert.All(ribbon.Mesh.Vertices.ToArray(), vertex => Assert.Equal(0, vertex.Y, 0.1f));
        Assert.Equal(1, Vector3.Distance(ribbon.Mesh.Vertices[0], ribbon.Mesh.Vertices[1]), 1e-5f);
        Assert.Equal(4, ribbon.Mesh.GetUvs(0)[4].X, 1e-5f);

        line.UsesWorldSpace = false;
        line.Transform.Position = new Vector3(50, 0, 0);
        Assert.Equal(50, line.WorldBounds.Center.X);
    }

    [Fact]
    public void CustomMeshBounds_ApplyImmediately()
    {
        var renderer = new SceneObject("square").AddComponent<MeshRenderer>();
        renderer.Mesh = RenderedGame.MakeSquare(1);
        Assert.Equal(1, renderer.WorldBounds.Extents.X);

        renderer.Mesh.Bounds = new Bounds(Vector3.Zero, new Vector3(7));

        Assert.Equal(7, renderer.WorldBounds.Extents.X);
    }

    [Fact]
    public void InstancedDraw_IsNotVisible_WhenInstancesAreOnBothSidesOfView()
    {
        var draw = new InstancedDraw();
        draw.Set(RenderedGame.MakeSquare(1), null, [Matrix4x4.CreateTranslation(-9, 0, 0), Matrix4x4.CreateTranslation(9, 0, 0)], null, 0);

        Assert.False(draw.IsVisible(new Frustum(Matrix4x4.Identity)));
    }

    [Fact]
    public void InstancedDraws_AreDiscarded_WhileWindowIsMinimized()
    {
        var mesh = RenderedGame.MakeSquare(1);
        var matrices = new Matrix4x4[100];
        _game.Window.IsMinimized = true;
        Draw(5);
        var before = GC.GetAllocatedBytesForCurrentThread();

        Draw(50);

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Draw(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                _game.Engine.Graphics.DrawInstanced(mesh, null, matrices);
                _game.RunFrames();
            }
        }
    }

    [Fact]
    public void Frame_WithManyRenderers_AllocatesNothing()
    {
        new SceneObject("camera").AddComponent<Camera>().Transform.Position = new Vector3(0, 0, -50);
        for (var i = 0; i < 300; i++)
        {
            var renderer = new SceneObject("square").AddComponent<MeshRenderer>();
            renderer.Mesh = RenderedGame.MakeSquare(1);
            renderer.SharedMaterial = new Material(Shader.Find("Lit"));
        }

        _game.RunFrames(3);
        var before = GC.GetAllocatedBytesForCurrentThread();
        _game.RunFrames(10);

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
