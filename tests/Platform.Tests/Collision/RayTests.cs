namespace Platform.Tests.Collision;

public sealed class RayTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Ray_HitsTheNearestBoxOfItsLayers()
    {
        var floor = AddBox("floor", new Vector3(0, -1, 0), new Vector3(100, 2, 100));
        var house = AddBox("house", new Vector3(0, 1, 0), new Vector3(2, 2, 2));
        house.SceneObject.Layer = 3;
        var down = new Ray(new Vector3(0.5f, 99, 0.5f), -Vector3.UnitY);

        Assert.True(_game.Engine.Collisions.CastRay(down, out var hit));
        Assert.Equal(("house", new Vector3(0.5f, 2, 0.5f), 97f), (hit.SceneObject!.Name, hit.Point, hit.Distance));

        Assert.True(_game.Engine.Collisions.CastRay(down, out hit, layerMask: 1));
        Assert.Same(floor, hit.Collider);

        Assert.False(_game.Engine.Collisions.CastRay(down, out hit, maximumDistance: 50));
        Assert.Equal(Vector3.Zero, hit.Point);
    }

    [Fact]
    public void Box_FollowsItsObjectsTurnAndScale_AndIsGoneWhenDisabled()
    {
        var box = AddBox("box", Vector3.Zero, Vector3.One);
        box.Transform.LocalScale = new Vector3(10, 1, 1);
        box.Transform.EulerAngles = new Vector3(0, 90, 0);
        var ray = new Ray(new Vector3(0, 0, -50), Vector3.UnitZ);

        Assert.True(_game.Engine.Collisions.CastRay(ray, out var hit));
        Assert.Equal(45, hit.Distance, 1e-3f);

        box.Enabled = false;
        Assert.False(_game.Engine.Collisions.CastRay(ray, out _));
    }

    private static BoxCollider AddBox(string name, Vector3 center, Vector3 size)
    {
        var box = new SceneObject(name).AddComponent<BoxCollider>();
        (box.Center, box.Size) = (center, size);
        return box;
    }
}
