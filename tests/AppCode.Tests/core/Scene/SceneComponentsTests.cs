namespace AppCode.Tests.core.Scene;

/// <summary>Small components of scenes and templates.</summary>
public sealed class SceneComponentsTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly SceneObject _object = new("thing");
    private readonly Transform _other = new SceneObject("other").Transform;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Follow_KeepsItsOffset()
    {
        var follow = _object.AddComponent<Follow>();
        (follow.follows, follow.followx, follow.followy, follow.followz) = (_other, 1, 2, 3);
        _other.Position = new Vector3(10, 10, 10);
        _game.RunFrames();

        Assert.Equal(new Vector3(11, 12, 13), _object.Transform.Position);
    }

    [Fact]
    public void LayerObjectHelper_FollowsPositionAndRotationOfTarget()
    {
        var layer = _object.AddComponent<LayerObjectHelper>();
        (layer.attach_tran, layer.attach_org_x, layer.attach_org_y) = (_other, 1, 2);
        (layer.attach_move, layer.org_x, layer.org_y, layer.move_XChange, layer.move_YChange) = (true, 1, 1, 0.5f, 0.25f);
        (layer.attach_rotation, layer.org_rotationX, layer.rotation_XChange, layer.rotation_YChange) = (true, 10, 2, 1);
        (layer.spot_X, layer.spot_Y) = (1, 2);
        _object.Transform.LocalPosition = new Vector3(0, 0, 7);
        _other.LocalPosition = new Vector3(6, 11, 5);
        _game.RunFrames();

        Assert.Equal(new Vector3(2, 2, 7), _object.Transform.LocalPosition);
        Assert.True(Vector3.Distance(new Vector3(5, 14, 0), _object.Transform.EulerAngles) < 1e-3f,
            _object.Transform.EulerAngles.ToString());
    }

    [Fact]
    public void PrefabBind_InstantiatesTemplateOnce_WhenActivated()
    {
        _object.SetActive(false);
        _other.LocalPosition = Vector3.One;
        _object.AddComponent<PrefabBind>().template = _other.SceneObject;
        for (var i = 0; i < 2; i++)
        {
            _object.SetActive(true);
            _object.SetActive(false);
        }

        Assert.Equal((1, Vector3.Zero), (_object.Transform.ChildCount, _object.Transform.GetChild(0).LocalPosition));
    }
}
