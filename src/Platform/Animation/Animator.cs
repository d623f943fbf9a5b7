using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// Animates the objects below its own object with the clip of the current state. A transition blends the old state into the new one.
/// </summary>
public sealed class Animator : Component, IAnimationStep
{
    private int[] _intParameters = [];
    private float[] _floatParameters = [];
    private StatePlayback _currentState;

    /// <summary>The state that is blended in during a transition.</summary>
    private StatePlayback _nextState;

    /// <summary>Progress of the transition, from 0 to 1.</summary>
    private float _transitionProgress;

    /// <summary>Whether triggers are ignored: from <see cref="Play(int, float)"/> until the next <see cref="SetInt"/>.</summary>
    private bool _ignoresTriggers;

    /// <summary>The animated objects. Null unless <see cref="IsInitialized"/>.</summary>
    private ClipTargets? _targets;

    private Pose[] _poses = [];
    private Pose[] _blendClipPoses = [];
    private Pose[] _nextStatePoses = [];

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
    /// Whether there is a controller and the object is active. Otherwise, there is no state, and parameters can't be set.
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

            var state = Controller!.States[_currentState.StateIndex];
            return new AnimatorState(state.NameHash, Controller.Clips[state.ClipIndex].Loops, (float)_currentState.NormalizedTime);
        }
    }

    /// <summary>Returns the hash that identifies a state.</summary>
    public static int HashStateName(string stateName) => (int)Crc32.Compute(MemoryMarshal.AsBytes(stateName.AsSpan()));

    /// <summary>Returns 0 if the controller doesn't have the parameter.</summary>
    public int GetInt(string parameterName) => FindIntParameterIndex(parameterName) is >= 0 and var index ? _intParameters[index] : 0;

    /// <summary>Does nothing if the controller doesn't have the parameter.</summary>
    public void SetInt(string parameterName, int value)
    {
        if (FindIntParameterIndex(parameterName) is not (>= 0 and var index))
            return;

        _intParameters[index] = value;
        _ignoresTriggers = false;
    }

    /// <inheritdoc cref="GetInt"/>
    public float GetFloat(string parameterName) =>
        FindFloatParameterIndex(parameterName) is >= 0 and var index ? _floatParameters[index] : 0;

    /// <inheritdoc cref="SetInt"/>
    public void SetFloat(string parameterName, float value)
    {
        if (FindFloatParameterIndex(parameterName) is >= 0 and var index)
            _floatParameters[index] = value;
    }

    /// <summary>Starts a state immediately, without a transition. Unknown states are ignored.</summary>
    /// <param name="normalizedTime">Start position in the clip, from 0 to 1.</param>
    public void Play(string stateName, float normalizedTime = 0) => Play(HashStateName(stateName), normalizedTime);

    /// <inheritdoc cref="Play(string, float)"/>
    public void Play(int nameHash, float normalizedTime = 0)
    {
        if (_targets == null)
            return;

        var state = Controller!.FindStateIndex(nameHash);
        if (state < 0)
            return;

        _currentState = new StatePlayback(state, normalizedTime);
        IsInTransition = false;
        _ignoresTriggers = true;
    }

    /// <summary>
    /// Advances the animation immediately. With 0 seconds, this only updates the pose and starts a transition that is due.
    /// </summary>
    public void Advance(float seconds)
    {
        if (_targets == null)
            return;

        seconds *= Speed;

        // During a transition, only the new state moves the object and sends events.
        var run = IsInTransition ? _nextState : _currentState;
        var end = run.NormalizedTime + seconds / GetStateLength(run.StateIndex);
        var clip = Controller!.States[run.StateIndex].ClipIndex;
        if (AppliesRootMotion)
            Transform.Position += _targets.GetRootMotion(clip, end) - _targets.GetRootMotion(clip, run.NormalizedTime);

        _currentState.NormalizedTime += seconds / GetStateLength(_currentState.StateIndex);
        if (IsInTransition)
            AdvanceTransition(seconds);
        if (!IsInTransition)
            BeginTransitionIfDue();
        ApplyPose();
        ClipEventSender.Send(Controller.Clips[clip], SceneObject, run.NormalizedTime, end);
    }

    /// <summary>Finds the animated objects again and restarts with the first state.</summary>
    public void Rebind()
    {
        Unbind();
        if (Controller == null || !IsCreated || !SceneObject.ActiveInHierarchy)
            return;

        _targets = new ClipTargets(Transform, Controller.Clips);
        (_poses, _blendClipPoses, _nextStatePoses) = (new Pose[_targets.Count], new Pose[_targets.Count], new Pose[_targets.Count]);
        _intParameters = Array.ConvertAll(Controller.IntParameters, static value => value.Start);
        _floatParameters = Array.ConvertAll(Controller.FloatParameters, static value => value.Start);
        _currentState = default;
        IsInTransition = _ignoresTriggers = false;
    }

    void IAnimationStep.AnimationStep(in FrameTime time)
    {
        if (_targets == null || (PausesOffscreen && !_targets.WasVisible(Engine.Current.Clock.FrameCount)))
            return;

        Advance(UsesUnscaledTime ? time.UnscaledDeltaTime : time.DeltaTime);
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
        _nextState.NormalizedTime += seconds / GetStateLength(_nextState.StateIndex);
        _transitionProgress += MathF.Abs(seconds) / Controller!.States[_nextState.StateIndex].FadeTime;
        if (_transitionProgress < 1)
            return;

        _currentState = _nextState;
        IsInTransition = false;
    }

    private void BeginTransitionIfDue()
    {
        var states = Controller!.States;
        var next = _ignoresTriggers ? -1 : FindTriggeredStateIndex(states);

        // As a float, since the sum of the frames may be slightly less than 1.
        if (next < 0 && (float)_currentState.NormalizedTime >= 1)
            next = states[_currentState.StateIndex].NextStateIndex;
        if (next < 0 || next == _currentState.StateIndex)
            return;

        _nextState = new StatePlayback(next, 0);
        _transitionProgress = 0;
        IsInTransition = states[next].FadeTime > 0;
        if (!IsInTransition)
            _currentState = _nextState;
    }

    private int FindTriggeredStateIndex(ControllerState[] states)
    {
        for (var i = 0; i < states.Length; i++)
        {
            if (states[i].TriggerParameterIndex >= 0 && _intParameters[states[i].TriggerParameterIndex] == states[i].TriggerValue)
                return i;
        }

        return -1;
    }

    /// <summary>Returns the state's length in seconds, blended if it has two clips.</summary>
    private float GetStateLength(int stateIndex)
    {
        var state = Controller!.States[stateIndex];
        var duration = Controller.Clips[state.ClipIndex].Duration;
        return state.BlendClipIndex < 0
            ? duration
            : float.Lerp(duration, Controller.Clips[state.BlendClipIndex].Duration, GetBlendClipWeight(state));
    }

    private float GetBlendClipWeight(ControllerState state) => Math.Clamp(_floatParameters[state.BlendParameterIndex], 0, 1);

    private int FindIntParameterIndex(string parameterName) => _targets == null ? -1 : Controller!.FindIntParameterIndex(parameterName);

    private int FindFloatParameterIndex(string parameterName) => _targets == null ? -1 : Controller!.FindFloatParameterIndex(parameterName);

    private void Unbind()
    {
        _targets?.Restore();
        _targets = null;
    }

    private void ApplyPose()
    {
        SampleState(_currentState, _poses);
        if (IsInTransition)
        {
            SampleState(_nextState, _nextStatePoses);
            Blend(_poses, _nextStatePoses, _transitionProgress);
        }

        if (AppliesRootMotion)
            _targets!.RemoveRootMotion(_poses);
        _targets!.Apply(_poses);
    }

    private void SampleState(StatePlayback playback, Pose[] poses)
    {
        var state = Controller!.States[playback.StateIndex];
        _targets!.Sample(state.ClipIndex, Controller.Clips[state.ClipIndex].GetProgress(playback.NormalizedTime), poses);
        if (state.BlendClipIndex < 0 || GetBlendClipWeight(state) == 0)
            return;

        _targets.Sample(state.BlendClipIndex, Controller.Clips[state.BlendClipIndex].GetProgress(playback.NormalizedTime), _blendClipPoses);
        Blend(poses, _blendClipPoses, GetBlendClipWeight(state));
    }

    private static void Blend(Pose[] poses, Pose[] others, float weight)
    {
        for (var i = 0; i < poses.Length; i++)
            poses[i] = Pose.Lerp(poses[i], others[i], weight);
    }

    /// <param name="NormalizedTime">Grows by 1 with each run through the clip. A float would stop growing after some days.</param>
    private record struct StatePlayback(int StateIndex, double NormalizedTime);
}

/// <summary>A snapshot of an animator's state.</summary>
/// <param name="NameHash">Identifies the state in <see cref="Animator.Play(int, float)"/>.</param>
/// <param name="NormalizedTime">Grows by 1 with each run through the clip, even after the end of a clip that doesn't loop.</param>
public readonly record struct AnimatorState(int NameHash, bool Loops, float NormalizedTime)
{
    public bool IsNamed(string name) => NameHash == Animator.HashStateName(name);
}
