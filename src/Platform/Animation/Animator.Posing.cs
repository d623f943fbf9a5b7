namespace Platform;

public sealed partial class Animator
{
    /// <summary>None until it is bound.</summary>
    private ClipTargets? _targets;
    private Pose[] _poses = [];
    private Pose[] _mixed = [];
    private Pose[] _coming = [];

    /// <summary>Looks for the moved objects again and begins with the first state.</summary>
    public void Rebind()
    {
        Unbind();
        if (Controller == null || !IsCreated || !SceneObject.ActiveInHierarchy)
            return;

        _targets = new ClipTargets(Transform, Controller.Clips);
        (_poses, _mixed, _coming) = (new Pose[_targets.Count], new Pose[_targets.Count], new Pose[_targets.Count]);
        _ints = Array.ConvertAll(Controller.Ints, static value => value.Start);
        _floats = Array.ConvertAll(Controller.Floats, static value => value.Start);
        _current = default;
        IsInTransition = _isCallHeard = false;
    }

    private void Unbind()
    {
        _targets?.Restore();
        _targets = null;
    }

    private void ShowPose()
    {
        Sample(_current, _poses);
        if (IsInTransition)
        {
            Sample(_next, _coming);
            Mix(_poses, _coming, _fade);
        }

        if (AppliesRootMotion)
            _targets!.StayOnSpot(_poses);
        _targets!.Apply(_poses);
    }

    private void Sample(StateRun run, Pose[] poses)
    {
        var state = Controller!.States[run.State];
        _targets!.Sample(state.Clip, Controller.Clips[state.Clip].TimeAt(run.Time), poses);
        if (state.OtherClip < 0 || ShareOf(state) == 0)
            return;

        _targets.Sample(state.OtherClip, Controller.Clips[state.OtherClip].TimeAt(run.Time), _mixed);
        Mix(poses, _mixed, ShareOf(state));
    }

    private static void Mix(Pose[] poses, Pose[] others, float share)
    {
        for (var i = 0; i < poses.Length; i++)
            poses[i] = Pose.Mix(poses[i], others[i], share);
    }
}
