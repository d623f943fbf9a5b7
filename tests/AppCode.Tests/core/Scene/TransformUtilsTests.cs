using GameEngine.Utils;

namespace AppCode.Tests.core.Scene;

public sealed class TransformUtilsTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly Transform _object = new SceneObject("thing").Transform;
    private readonly List<string> _ends = [];

    public void Dispose() => _game.Dispose();

    [Fact]
    public void ReplacedMove_EndsWithoutCallback()
    {
        TransformUtils.TransformTweenMove(_object, 1, new Vector3(5, 0, 0), 1, 1, _ => _ends.Add("first"));
        _game.RunFrames(10);
        TransformUtils.TransformTweenMove(_object, 1, new Vector3(0, 7, 3), 1, 1, _ => _ends.Add("second"));

        _game.RunFrames(70);

        Assert.Equal(new Vector3(0, 7, 3), _object.Position);
        Assert.Equal(["second"], _ends);
    }

    [Fact]
    public void MoveAndRotation3D_RunInParallel_AndCallBack()
    {
        TransformUtils.TransformTweenMove3D(_object, 0.5f, 1, 2, 3, 1, 1, 1, _ => _ends.Add("move"));
        TransformUtils.TransformTweenRotate3D(_object, 0.25f, 0, 90, 0, 1, _ => _ends.Add("turn"));

        _game.RunFrames(40);

        Assert.Equal(["turn", "move"], _ends);
        Assert.Equal(new Vector3(1, 2, 3), _object.Position);
        Assert.True(_object.Forward.IsCloseTo(Vector3.UnitX));
    }

    [Fact]
    public void LocalMove_CallsBackOnce_WhenObjectIsDestroyed()
    {
        TransformUtils.TransformTweenLocalMove(_object, 1, Vector3.One, 1, 1, _ => _ends.Add("plane"));
        var other = new SceneObject("other").Transform;
        TransformUtils.TransformTweenMove3D(other, 1, 1, 1, 1, 1, 1, 1, _ => _ends.Add("space"));
        _object.SceneObject.DestroyNow();
        other.SceneObject.DestroyNow();

        _game.RunFrames(3);

        Assert.Equal(["plane"], _ends);
    }

    [Fact]
    public void EndCallback_RunsOnce_WhenItDestroysObject()
    {
        TransformUtils.TransformTweenMove(_object, 0.1f, Vector3.One, 1, 1, _ =>
        {
            _ends.Add("end");
            _object.SceneObject.DestroyNow();
        });

        _game.RunFrames(20);

        Assert.Equal(["end"], _ends);
    }

    [Fact]
    public void RotateVector_HandlesSpecialAngles()
    {
        var source = new Vector3(1, 2, 3);

        Assert.Equal(new Vector3(-1, 2, -3), TransformUtils.rotateByAngle(180, source, Vector3.UnitX));
        Assert.Equal(new Vector3(-1, 2, -3), TransformUtils.rotateByDir(source, -Vector3.UnitZ));
        Assert.Equal(source, TransformUtils.rotateByDir(source, Vector3.UnitZ));
        Assert.True(Vector3.UnitX.IsCloseTo(TransformUtils.rotateByDest(Vector3.Zero, Vector3.UnitZ, new Vector3(9, 0, 0))));
    }
}
