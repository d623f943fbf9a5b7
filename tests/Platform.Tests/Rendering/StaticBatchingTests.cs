namespace Platform.Tests.Rendering;

public class StaticBatchingTests
{
    [Fact]
    public void CombinedObjects_UseOneDrawCall_AndCanBeHiddenOrChangedSeparately()
    {
        using var game = new RenderedGame();
        var root = new SceneObject("town");
        var stone = new Material(Shader.Find("Unlit"));
        var houses = new MeshRenderer[4];
        for (var i = 0; i < houses.Length; i++)
        {
            houses[i] = game.AddSquare(Color.White, halfSize: 0.2f);
            houses[i].SharedMaterial = stone;
            houses[i].Transform.SetParent(root.Transform);
            houses[i].Transform.LocalPosition = new Vector3(-0.75f + i * 0.5f, 0, 0);
        }

        // A mirrored object must still be visible from the front.
        houses[0].Transform.LocalScale = new Vector3(-1, 1, 1);
        StaticBatching.Combine(root);

        Assert.Equal([(0, 24)], Draws());
        Assert.Equal([true, true, true, true], VisibleSquares());

        houses[1].SceneObject.SetActive(false);
        Assert.Equal([(0, 6), (12, 12)], Draws());
        Assert.Equal([true, false, true, true], VisibleSquares());

        houses[1].SceneObject.SetActive(true);
        houses[2].Material!.SetColor("_Color", Color.Black);
        Assert.Equal([true, true, false, true], VisibleSquares());

        houses[3].Transform.LocalPosition += new Vector3(-0.5f, 0, -1);
        Assert.Equal([true, true, true, false], VisibleSquares());

        root.Transform.Position = new Vector3(0, 5, 0);
        Assert.Equal([false, false, false, false], VisibleSquares());
        Assert.Empty(game.Messages);

        (int, int)[] Draws()
        {
            var queue = new DrawQueue(new SceneEnvironment());
            queue.Begin(game.Camera);
            root.GetComponent<StaticBatch>()!.CollectDraws(game.Camera, queue);
            queue.Finish();
            return [.. Enumerable.Range(0, queue.Count).Select(i => (queue[i].FirstIndex, queue[i].IndexCount)).Order()];
        }

        bool[] VisibleSquares()
        {
            var image = game.Draw();
            return [.. Enumerable.Range(0, 4).Select(i => image.GetPixel(8 + i * 16, 32).r > 0.5f)];
        }
    }

    [Fact]
    public void CombinedObjects_KeepTheirOwnLayers()
    {
        using var game = new RenderedGame();
        var root = new SceneObject("town");
        for (var i = 0; i < 2; i++)
        {
            var house = game.AddSquare(Color.White);
            house.SceneObject.Layer = 8;
            house.Transform.SetParent(root.Transform);
        }

        StaticBatching.Combine(root);
        game.Camera.CullingMask = 1 << 8;

        Assert.Equal(Color.White, game.Draw().GetPixel(32, 32));
    }

    [Fact]
    public void CombinedObject_IsDrawn_WhenItAloneMovesIntoView()
    {
        using var game = new RenderedGame();
        var root = new SceneObject("harbor");
        var (house, ship) = (game.AddSquare(Color.White), game.AddSquare(Color.White));
        house.Transform.SetParent(root.Transform);
        ship.Transform.SetParent(root.Transform);
        root.Transform.Position = new Vector3(50, 0, 0);
        StaticBatching.Combine(root);
        Assert.Equal(Color.Black, game.Draw().GetPixel(32, 32));

        ship.Transform.Position = Vector3.Zero;

        Assert.Equal(Color.White, game.Draw().GetPixel(32, 32));
        Assert.Equal((true, false), (house.Batch != null, ship.Batch != null));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void CombinedObject_StaysVisible_WhenTakenOutOfHiddenObject(bool isHiddenFirst)
    {
        using var game = new RenderedGame();
        var root = new SceneObject("harbor");
        var (house, ship) = (game.AddSquare(Color.White), game.AddSquare(Color.White));
        house.Transform.SetParent(root.Transform);
        ship.Transform.SetParent(root.Transform);
        StaticBatching.Combine(root);
        game.Draw();

        if (isHiddenFirst)
            root.SetActive(false);
        ship.Transform.SetParent(null);
        root.SetActive(false);

        Assert.Equal(Color.White, game.Draw().GetPixel(32, 32));
    }

    [Theory]
    [InlineData(typeof(Animator))]
    [InlineData(typeof(AnimationPlayer))]
    public void Combine_SkipsAnimatedObjects(Type animation)
    {
        using var game = new RenderedGame();
        var root = new SceneObject("yard");
        var mill = new SceneObject("mill");
        mill.AddComponent(animation);
        mill.Transform.SetParent(root.Transform);
        var (wall, roof, sail) = (game.AddSquare(Color.White), game.AddSquare(Color.White), game.AddSquare(Color.White));
        wall.Transform.SetParent(root.Transform);
        roof.Transform.SetParent(root.Transform);
        sail.Transform.SetParent(mill.Transform);

        StaticBatching.Combine(root);

        Assert.Equal((true, true, false), (wall.Batch != null, roof.Batch != null, sail.Batch != null));
    }

    [Fact]
    public void CombinedMesh_FreesItsArrays_WhenRendered()
    {
        using var game = new RenderedGame();
        var root = new SceneObject("town");
        var mesh = new Mesh();
        mesh.SetVertices(new Vector3[60_000]);
        mesh.SetTriangles([.. Enumerable.Range(0, 60_000)]);
        for (var i = 0; i < 2; i++)
        {
            var house = game.AddSquare(Color.White);
            house.Mesh = mesh;
            house.Transform.SetParent(root.Transform);
        }

        game.Draw();
        var before = GC.GetTotalMemory(forceFullCollection: true);
        StaticBatching.Combine(root);
        game.Draw();

        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true) - before, long.MinValue, 1 << 20);
        Assert.NotNull(root.GetComponent<StaticBatch>());
    }

    [Fact]
    public void Batch_IsDestroyed_WhenAllItsObjectsAreDestroyedOrChanged()
    {
        using var game = new RenderedGame();
        var root = new SceneObject("town");
        var (house, wall) = (game.AddSquare(Color.White), game.AddSquare(Color.White));
        house.Transform.SetParent(root.Transform);
        wall.Transform.SetParent(root.Transform);
        StaticBatching.Combine(root);

        wall.SceneObject.Destroy();
        game.Draw();
        Assert.NotNull(root.GetComponent<StaticBatch>());

        house.SharedMaterial = new Material(Shader.Find("Unlit"));
        Assert.Equal(Color.White, game.Draw().GetPixel(32, 32));
        Assert.Null(root.GetComponent<StaticBatch>());
    }

    [Fact]
    public void CombinedMesh_FillsMissingAttributes_WithDefaults()
    {
        var plain = new Mesh();
        plain.SetVertices([Vector3.Zero, Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ]);
        plain.SetTriangles([1, 2, 3]);
        var painted = new Mesh();
        painted.SetVertices([Vector3.Zero, Vector3.UnitX, Vector3.UnitY]);
        painted.SetColors([new(0.5f), new(0.5f), new(0.5f)]);
        painted.SetTriangles([0, 1, 2]);

        var combiner = new MeshCombiner();
        combiner.Add(plain, 0, Matrix4x4.Identity, default);
        combiner.Add(painted, 0, Matrix4x4.CreateTranslation(0, 0, 5), default);
        var combined = combiner.Build();

        Assert.Equal([Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ, new(0, 0, 5), new(1, 0, 5), new(0, 1, 5)], combined.Vertices);
        Assert.Equal([Vector4.One, Vector4.One, Vector4.One, new(0.5f), new(0.5f), new(0.5f)], combined.Colors);
        Assert.Equal([0, 1, 2, 3, 4, 5], combined.Triangles);
        Assert.True(combined.Tangents.IsEmpty);
    }
}
