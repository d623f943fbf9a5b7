namespace Platform.Tests.Collision;

public sealed class RayTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Raycast_HitsNearestCollider_InLayerMask()
    {
        var floor = AddBox("floor", new Vector3(0, -1, 0), new Vector3(100, 2, 100));
        var house = AddBox("house", new Vector3(0, 1, 0), new Vector3(2, 2, 2));
        house.SceneObject.Layer = 3;
        var down = new Ray(new Vector3(0.5f, 99, 0.5f), -5 * Vector3.UnitY);

        Assert.True(_game.Engine.Collisions.Raycast(down, out var hit));
        Assert.Equal(("house", new Vector3(0.5f, 2, 0.5f), 97f), (hit.SceneObject!.Name, hit.Point, hit.Distance));

        Assert.True(_game.Engine.Collisions.Raycast(down, out hit, layerMask: 1));
        Assert.Same(floor, hit.Collider);

        Assert.False(_game.Engine.Collisions.Raycast(down, out hit, maxDistance: 50));
        Assert.Equal(Vector3.Zero, hit.Point);
    }

    [Fact]
    public void BoxCollider_FollowsRotationAndScale_UnlessDisabled()
    {
        var box = AddBox("box", Vector3.Zero, Vector3.One);
        box.Transform.LocalScale = new Vector3(10, 1, 1);
        box.Transform.EulerAngles = new Vector3(0, 90, 0);
        var ray = new Ray(new Vector3(0, 0, -50), Vector3.UnitZ);

        Assert.True(_game.Engine.Collisions.Raycast(ray, out var hit));
        Assert.Equal(45, hit.Distance, 1e-3f);

        box.Enabled = false;
        Assert.False(_game.Engine.Collisions.Raycast(ray, out _));
    }

    [Theory]
    [InlineData(0, 9, 0, 0, -1, 0, 8)] // on the upper end
    [InlineData(0, -9, 0, 0, 1, 0, 8)]
    [InlineData(0.3f, 9, 0, 0, -1, 0, 8.1f)]
    [InlineData(-9, 0.4f, 0, 1, 0, 0, 8.5f)] // on the side
    [InlineData(-9, 0.8f, 0, 1, 0, 0, 8.6f)]
    [InlineData(0, 0, 0, 0, -1, 0, -1)] // from inside
    [InlineData(0.6f, 9, 0, 0, -1, 0, -1)]
    [InlineData(-9, 1.1f, 0, 1, 0, 0, -1)]
    [InlineData(0, 9, 0, 0, 1, 0, -1)]
    public void CapsuleCollider_HasRoundEnds(float x, float y, float z, float toX, float toY, float toZ, float expected)
    {
        new SceneObject("pillar").AddComponent<CapsuleCollider>();

        var isHit = _game.Engine.Collisions.Raycast(new Ray(new Vector3(x, y, z), new Vector3(toX, toY, toZ)), out var hit);

        Assert.Equal(expected >= 0, isHit);
        Assert.Equal(Math.Max(expected, 0), hit.Distance, 1e-4f);
    }

    [Fact]
    public void Raycast_MatchesBruteForce_WithMovingColliders()
    {
        var random = new Random(5);
        var colliders = new List<Collider>();
        for (var i = 0; i < 400; i++)
        {
            var town = new SceneObject("town");
            var house = new SceneObject("house");
            house.Transform.SetParent(town.Transform, keepWorldPosition: false);
            colliders.Add(i % 2 == 0 ? house.AddComponent<BoxCollider>() : house.AddComponent<CapsuleCollider>());
            Move(colliders[^1]);
        }

        var hits = 0;
        for (var round = 0; round < 500; round++)
        {
            Move(colliders[random.Next(colliders.Count)]);
            if (round % 5 == 0)
                colliders[random.Next(colliders.Count)].Enabled ^= true;

            var origin = RandomPosition(40);
            var ray = new Ray(origin, Vector3.Normalize(RandomPosition(20) - origin));
            var nearest = colliders.Where(static collider => collider.Enabled)
                .Min(collider => collider.Raycast(ray, out var distance) ? distance : float.PositiveInfinity);
            var isHit = _game.Engine.Collisions.Raycast(ray, out var hit);
            Assert.Equal(nearest, isHit ? hit.Distance : float.PositiveInfinity);
            hits += isHit ? 1 : 0;
        }

        Assert.InRange(hits, 50, 450);

        void Move(Collider collider) => collider.Transform.Parent!.LocalPosition = RandomPosition(20);

        Vector3 RandomPosition(float range) =>
            new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) * range * 2 - new Vector3(range);
    }

    private static BoxCollider AddBox(string name, Vector3 center, Vector3 size)
    {
        var box = new SceneObject(name).AddComponent<BoxCollider>();
        (box.Center, box.Size) = (center, size);
        return box;
    }
}
