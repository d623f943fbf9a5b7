namespace AppCode.Tests.ui.Timelines;

public sealed class TimelineTests : IDisposable
{
    private readonly Screen _screen = new();
    private readonly Image _image;
    private readonly UIAnimationHelper _player;
    private int _endCount;

    public TimelineTests()
    {
        _image = _screen.Add<Image>("image", _screen.Root);
        _player = _image.AddComponent<UIAnimationHelper>();
        _player.playable_list = [new() { name = "open", last_time = 1, action_list = [
            new() { bind_obj = _image.SceneObject, start_time = 0.5f, last_time = 0.5f, f_arg4 = 100 },
            new() { bind_obj = _image.SceneObject, last_time = 0.25f, action_type = UIAnimationType.Alpha, f_arg2 = 1 },
            new() { bind_obj = _image.SceneObject, start_time = 0.5f, last_time = 0.5f, action_type = UIAnimationType.Alpha, f_arg1 = 1 }] }];
    }

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void StartPlay_AppliesFirstValuesImmediately_AndLastAtEnd()
    {
        _image.UIRect.AnchoredPosition = new Vector2(7);
        _player.StartPlay("open", () => _endCount++);
        Check(0, 0);
        _screen.Game.RunFrames(24);
        Check(0, 1);
        _screen.Game.RunFrames(24);
        Check(50, 0.5f);
        _screen.Game.RunFrames(20);
        Check(100, 0);
        Assert.Equal(1, _endCount);
    }

    [Fact]
    public void StartPlay_EndsRunningTimeline_WithoutItsCallback()
    {
        _player.StartPlay(() => _endCount += 10);
        _player.StartPlay("missing", () => _endCount++);
        Check(100, 0);
        Assert.Equal(1, _endCount);
    }

    [Fact]
    public void StartPlay_DuringLongFrame_SkipsNoTime()
    {
        _screen.Game.Time.Advance(0.5);
        _player.StartPlay(null);
        _screen.Game.RunFrames(24);
        Check(0, 1);
    }

    [Fact]
    public void StopToEnd_CanBeCalledFromAction()
    {
        var other = _screen.Add<UIMonoEventListener>("other", _screen.Root);
        other.OnDisableMono = _ => _player.StopToEnd();
        var info = _player.playable_list![0];
        info.action_list = [
            new() { bind_obj = other.SceneObject, last_time = 0.6f, action_type = UIAnimationType.Active, f_arg1 = 1 }, .. info.action_list!];
        _player.StartPlay(null);
        _screen.Game.RunFrames(45);
        Check(100, 0);
    }

    [Fact]
    public void RemovePlayable_DoesNotStopAnotherTimeline()
    {
        _player.CopyPlayable(0);
        _player.StartPlay("open_clone", () => _endCount++);
        Assert.Equal(0, _player.RemovePlayable(0));
        _screen.Game.RunFrames(70);
        Check(100, 0);
        Assert.Equal(1, _endCount);
    }

    [Fact]
    public void PlayToTime_ShowsSingleMoment()
    {
        _player.PlayToTime("open", 0.75f);
        _screen.Game.RunFrames(5);
        Check(50, 0.5f);
        _player.PlayToTime("open", 100);
        Check(100, 0);
    }

    [Fact]
    public void PlayToTime_EndsLastAction_DespiteRounding()
    {
        _player.playable_list = [new() { name = "hide", last_time = 0.7f, action_list = [new()
        {
            bind_obj = _image.SceneObject, start_time = 0.1f, last_time = 0.6f, action_type = UIAnimationType.Active, f_arg1 = 1,
        }] }];
        _player.PlayToTime("hide", 1);
        Assert.False(_image.SceneObject.ActiveSelf);
    }

    [Fact]
    public void ActionTypes_AnimateTheirProperties_AlongCurve()
    {
        var image = _screen.Add<RawImage>("picture", _screen.Root);
        var group = image.AddComponent<CanvasGroup>();
        _player.playable_list = [new() { name = "all", last_time = 1, action_list = [.. Enum.GetValues<UIAnimationType>()
            .Where(static type => type is not (UIAnimationType.Active or UIAnimationType.Position))
            .Select(type => new UIAction
            {
                action_type = type,
                bind_obj = type == UIAnimationType.FillAmount ? _image.SceneObject : image.SceneObject,
                last_time = 1,
                curve = new Curve(new CurveKey(0, 0.5f, 0, 0)),
                f_arg2 = 1, f_arg3 = 2, f_arg4 = 4, f_arg5 = 8, f_arg6 = 6, f_arg7 = 1, f_arg8 = 2,
            })] }];
        _player.PlayToTime("all", 0.1f);
        Assert.Equal((new Vector3(2, 4.5f, 4), new Vector2(2, 4.5f)), (image.Transform.LocalScale, image.UIRect.SizeDelta));
        Assert.Equal(new Rect(4, 3.5f, 1.5f, 3), image.UvRect);
        Assert.Equal((0.5f, 0.5f, 0.5f), (image.Color.a, group.Alpha, _image.FillAmount));
        Assert.Equal(4.5f, image.Transform.LocalEulerAngles.Y, 0.01f);
    }

    [Fact]
    public void InvalidIndices_ChangeNothing()
    {
        _player.CopyPlayable(0);
        _player.CopyPlayable(5);
        Assert.Equal("open_clone", _player.playable_list![1].name);
        Assert.Equal(1, _player.RemovePlayable(7));
        var info = _player.playable_list[1];
        Assert.Equal((0, 0, 1, 3), (info.UpAction(0), info.DownAction(2), info.UpAction(2), info.AddAction(UIAnimationType.UV)));
        Assert.Equal(("err", 0), (info.action_list![0].GetSArg(15), info.action_list[0].GetFArg(9)));
        Assert.Equal((3, 2), (info.RemoveAction(9), info.RemoveAction(3)));
    }

    [Fact]
    public void TimelineBuiltByScript_CanBePlayed()
    {
        _player.AddPlayable();
        var info = _player.playable_list![1];
        info.AddAction(UIAnimationType.Position);
        var action = info.action_list![0];
        action.bind_obj = _image.SceneObject;
        for (var i = 1; i <= 8; i++)
            action.SetFArg(i, i * 10);
        for (var i = 11; i <= 14; i++)
            action.SetSArg(i, $"{i}");
        _player.PlayToTime("default", 0.5f);
        Assert.Equal(new Vector3(25, 35, 45), _image.UIRect.AnchoredPosition3D);
        Assert.Equal("11121314", string.Concat(Enumerable.Range(11, 4).Select(action.GetSArg)));
        Assert.Equal(360, Enumerable.Range(1, 8).Sum(action.GetFArg));
    }

    private void Check(float x, float alpha)
    {
        Assert.Equal(x, _image.UIRect.AnchoredPosition.X, 0.01f);
        Assert.Equal(alpha, _image.Color.a, 0.001f);
    }
}
