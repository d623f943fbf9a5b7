/*
 * Turns the animator's state into poses and writes them to the scene objects. Rebind creates the
 * targets and equally long pose buffers that ApplyPose relies on. ApplyPose samples the current
 * state, mixes in the next one during a transition, then applies the result once.
 */
namespace Platform;

public sealed partial class Animator
{
    /// <summary>Null until the animator is bound.</summary>
    private ClipTargets? _targets;
    private Pose[] _poses = [];
    private Pose[] _secondClipPoses = [];
    private Pose[] _nextPoses = [];

    /// <summary>Finds the animated objects again and restarts with the first state.</summary>
    public void Rebind()
    {
        // Must precede the new targets, which record the objects' present poses as the originals;
        // without it, animated poses would be recorded.
        Unbind();
        if (Controller == null || !IsCreated || !SceneObject.ActiveInHierarchy)
            return;

        _targets = new ClipTargets(Transform, Controller.Clips);
        (_poses, _secondClipPoses, _nextPoses) = (new Pose[_targets.Count], new Pose[_targets.Count], new Pose[_targets.Count]);
        _ints = Array.ConvertAll(Controller.Ints, static value => value.Start);
        _floats = Array.ConvertAll(Controller.Floats, static value => value.Start);
        // Selects state 0 at time 0.
        _current = default;
        IsInTransition = _ignoresTriggers = false;
    }

    private void Unbind()
    {
        _targets?.Restore();
        _targets = null;
    }

    private void ApplyPose()
    {
        Sample(_current, _poses);
        if (IsInTransition)
        {
            // Needs its own buffer, since _poses still holds the current state's result.
            Sample(_next, _nextPoses);
            Blend(_poses, _nextPoses, _fade);
        }

        if (AppliesRootMotion)
            _targets!.StayOnSpot(_poses);
        _targets!.Apply(_poses);
    }

    private void Sample(StateRun run, Pose[] poses)
    {
        var state = Controller!.States[run.State];
        _targets!.Sample(state.Clip, Controller.Clips[state.Clip].TimeAt(run.Time), poses);
        if (state.OtherClip < 0 || SecondClipWeight(state) == 0)
            return;

        // Both clips use the same run time, so they stay in step even if their lengths differ. The
        // scratch buffer is free again after the blend, so both states can share it.
        _targets.Sample(state.OtherClip, Controller.Clips[state.OtherClip].TimeAt(run.Time), _secondClipPoses);
        Blend(poses, _secondClipPoses, SecondClipWeight(state));
    }

    private static void Blend(Pose[] poses, Pose[] others, float weight)
    {
        for (var i = 0; i < poses.Length; i++)
            poses[i] = Pose.Mix(poses[i], others[i], weight);
    }
}
