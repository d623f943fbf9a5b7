using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// Animates the objects below its own object with the clip of the current state. A transition blends the old state into the new one.
/// </summary>
public sealed class Animator : Component, IAnimationStep
{
    private int[] _ints = [];
    private float[] _floats = [];
    private StateRun _current;

    /// <summary>The state that is blended in during a transition.</summary>
    private StateRun _next;

    /// <summary>Progress of the transition, from 0 to 1.</summary>
    private float _transitionProgress;

    /// <summary>Whether triggers are ignored: from <see cref="Play(int, float)"/> until the next <see cref="SetInt"/>.</summary>
    private bool _ignoresTriggers;

    /// <summary>The animated objects. Null without a controller, and while the animator's object is inactive.</summary>
    private ClipTargets? _targets;

    private Pose[] _poses = [];
    private Pose[] _secondClipPoses = [];
    private Pose[] _nextPoses = [];

    [Saved]
    public AnimatorController? Controller
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            Rebind();
        }
    }

    [Saved]
    public float Speed { get; set; } = 1;

    /// <summary>Whether horizontal movement of the root bone moves the whole object instead of the bone.</summary>
    [Saved]
    public bool AppliesRootMotion { get; set; }

    /// <summary>Whether the animation continues while the game time is paused.</summary>
    [Saved]
    public bool UsesUnscaledTime { get; set; }

    /// <summary>Whether the animation pauses while no camera sees the animated objects.</summary>
    [Saved]
    public bool PausesOffscreen { get; set; }

    /// <summary>
    /// Whether there is a controller and the object is active. Otherwise, there is no state, and all setters are ignored.
    /// </summary>
    public bool IsInitialized => _targets != null;

    /// <summary>Whether the next state is being blended in.</summary>
    public bool IsInTransition { get; private set; }

    /// <summary>The current state. During a transition, this is still the old state.</summary>
    public AnimatorState State
    {
        get
        {
            if (_targets == null)
                return default;

            var state = Controller!.States[_current.StateIndex];
            return new AnimatorState(state.PathHash, Controller.Clips[state.ClipIndex].Loops, _current.Time);
        }
    }

    /// <summary>Returns the hash that identifies a state.</summary>
    public static int HashOf(string state) => (int)Crc32.Compute(MemoryMarshal.AsBytes(state.AsSpan()));

    /// <summary>Returns 0 if the controller doesn't have the parameter.</summary>
    public int GetInt(string name) => FindInt(name) is >= 0 and var index ? _ints[index] : 0;

    /// <summary>Does nothing if the controller doesn't have the parameter.</summary>
    public void SetInt(string name, int value)
    {
        if (FindInt(name) is not (>= 0 and var index))
            return;

        _ints[index] = value;
        _ignoresTriggers = false;
    }

    /// <inheritdoc cref="GetInt"/>
    public float GetFloat(string name) => FindFloat(name) is >= 0 and var index ? _floats[index] : 0;

    /// <inheritdoc cref="SetInt"/>
    public void SetFloat(string name, float value)
    {
        if (FindFloat(name) is >= 0 and var index)
            _floats[index] = value;
    }

    /// <summary>Starts a state immediately, without a transition. Unknown states are ignored.</summary>
    /// <param name="time">Start position in the clip, from 0 to 1.</param>
    public void Play(string state, float time = 0) => Play(HashOf(state), time);

    /// <inheritdoc cref="Play(string, float)"/>
    public void Play(int pathHash, float time = 0)
    {
        if (_targets == null)
            return;

        var state = Controller!.FindState(pathHash);
        if (state < 0)
            return;

        _current = new StateRun(state, time);
        IsInTransition = false;
        _ignoresTriggers = true;
    }

    /// <summary>Advances the animation immediately. With 0 seconds, this only starts a transition that is due.</summary>
    public void Advance(float seconds)
    {
        if (_targets == null)
            return;

        seconds *= Speed;

        // A transition sends only the new state's events.
        var run = IsInTransition ? _next : _current;
        var end = run.Time + seconds / GetStateLength(run.StateIndex);
        var clip = Controller!.States[run.StateIndex].ClipIndex;
        if (AppliesRootMotion)
            Transform.Position += _targets.GetRootMotion(clip, end) - _targets.GetRootMotion(clip, run.Time);

        _current.Time += seconds / GetStateLength(_current.StateIndex);
        if (IsInTransition)
            AdvanceTransition(seconds);
        if (!IsInTransition)
            BeginTransition();
        ApplyPose();
        ClipEvents.Send(Controller.Clips[clip], SceneObject, run.Time, end);
    }

    /// <summary>Finds the animated objects again and restarts with the first state.</summary>
    public void Rebind()
    {
        Unbind();
        if (Controller == null || !IsCreated || !SceneObject.ActiveInHierarchy)
            return;

        _targets = new ClipTargets(Transform, Controller.Clips);
        (_poses, _secondClipPoses, _nextPoses) = (new Pose[_targets.Count], new Pose[_targets.Count], new Pose[_targets.Count]);
        _ints = Array.ConvertAll(Controller.Ints, static value => value.Start);
        _floats = Array.ConvertAll(Controller.Floats, static value => value.Start);
        _current = default;
        IsInTransition = _ignoresTriggers = false;
    }

    void IAnimationStep.AnimationStep(in FrameTime time)
    {
        if (_targets == null || (PausesOffscreen && !_targets.WasVisible(Engine.Current.Clock.FrameCount)))
            return;

        Advance(UsesUnscaledTime ? time.UnscaledDelta : time.Delta);
    }

    protected internal override void OnEnabled()
    {
        if (_targets == null)
            Rebind();
    }

    protected internal override void OnDisabled()
    {
        // An inactive object starts over, but a disabled component continues where it stopped.
        if (!SceneObject.ActiveInHierarchy)
            Unbind();
    }

    private void AdvanceTransition(float seconds)
    {
        _next.Time += seconds / GetStateLength(_next.StateIndex);
        _transitionProgress += MathF.Abs(seconds) / Controller!.States[_next.StateIndex].FadeTime;
        if (_transitionProgress < 1)
            return;

        _current = _next;
        IsInTransition = false;
    }

    /// <summary>Starts the transition that is due, if any.</summary>
    private void BeginTransition()
    {
        var states = Controller!.States;
        var next = _ignoresTriggers ? -1 : FindTriggeredState(states);
        if (next < 0 && _current.Time >= 1)
            next = states[_current.StateIndex].NextStateIndex;
        if (next < 0 || next == _current.StateIndex)
            return;

        _next = new StateRun(next, 0);
        _transitionProgress = 0;
        IsInTransition = states[next].FadeTime > 0;
        if (!IsInTransition)
            _current = _next;
    }

    private int FindTriggeredState(ControllerState[] states)
    {
        for (var i = 0; i < states.Length; i++)
        {
            if (states[i].TriggerParameterIndex >= 0 && _ints[states[i].TriggerParameterIndex] == states[i].TriggerValue)
                return i;
        }

        return -1;
    }

    /// <summary>Returns the state's length in seconds, blended if it has two clips.</summary>
    private float GetStateLength(int index)
    {
        var state = Controller!.States[index];
        var length = Controller.Clips[state.ClipIndex].Duration;
        return state.BlendClipIndex < 0 ? length : float.Lerp(length, Controller.Clips[state.BlendClipIndex].Duration, GetSecondClipWeight(state));
    }

    private float GetSecondClipWeight(ControllerState state) => Math.Clamp(_floats[state.BlendParameterIndex], 0, 1);

    private int FindInt(string name) => _targets == null ? -1 : Controller!.FindInt(name);

    private int FindFloat(string name) => _targets == null ? -1 : Controller!.FindFloat(name);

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
            Sample(_next, _nextPoses);
            Blend(_poses, _nextPoses, _transitionProgress);
        }

        if (AppliesRootMotion)
            _targets!.RemoveRootMotion(_poses);
        _targets!.Apply(_poses);
    }

    private void Sample(StateRun run, Pose[] poses)
    {
        var state = Controller!.States[run.StateIndex];
        _targets!.Sample(state.ClipIndex, Controller.Clips[state.ClipIndex].TimeAt(run.Time), poses);
        if (state.BlendClipIndex < 0 || GetSecondClipWeight(state) == 0)
            return;

        _targets.Sample(state.BlendClipIndex, Controller.Clips[state.BlendClipIndex].TimeAt(run.Time), _secondClipPoses);
        Blend(poses, _secondClipPoses, GetSecondClipWeight(state));
    }

    private static void Blend(Pose[] poses, Pose[] others, float weight)
    {
        for (var i = 0; i < poses.Length; i++)
            poses[i] = Pose.Lerp(poses[i], others[i], weight);
    }

    /// <param name="Time">Grows by 1 with each run through the clip.</param>
    private record struct StateRun(int StateIndex, float Time);
}

/// <summary>A snapshot of an animator's state.</summary>
/// <param name="PathHash">Identifies the state in <see cref="Animator.Play(int, float)"/>.</param>
/// <param name="NormalizedTime">Grows by 1 with each run through the clip, even after the end of a clip that doesn't loop.</param>
public readonly record struct AnimatorState(int PathHash, bool Loops, float NormalizedTime)
{
    public bool IsNamed(string name) => PathHash == Animator.HashOf(name);
}
