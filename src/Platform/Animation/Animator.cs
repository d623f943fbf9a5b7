using System.Runtime.InteropServices;

namespace Platform;

/// <summary>Moves the objects below its own by the clips of a controller's states, and mixes them when the state changes.</summary>
public sealed partial class Animator : Component, IAnimationStep
{
    private int[] _ints = [];
    private float[] _floats = [];
    private StateRun _current;

    /// <summary>What is being mixed in during a transition.</summary>
    private StateRun _next;

    /// <summary>How far the transition has come, from 0 to 1.</summary>
    private float _fade;

    /// <summary>Whether code has chosen another state since a number was set, which then calls none back.</summary>
    private bool _isCallHeard;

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

    /// <summary>Whether the object itself walks as far as the clips move its first bone over the ground.</summary>
    [Saved]
    public bool AppliesRootMotion { get; set; }

    /// <summary>Whether it goes on when the game's time stands still.</summary>
    [Saved]
    public bool UsesRealTime { get; set; }

    /// <summary>Whether it stands still while no camera sees what it moves.</summary>
    [Saved]
    public bool StopsUnseen { get; set; }

    /// <summary>Whether it has a controller and its object is awake; otherwise it has no state and ignores what is set.</summary>
    public bool IsInitialized => _targets != null;

    /// <summary>Whether the next state is being mixed in.</summary>
    public bool IsInTransition { get; private set; }

    /// <summary>The state that plays; during a transition still the old one.</summary>
    public AnimatorState State
    {
        get
        {
            if (_targets == null)
                return default;

            var state = Controller!.States[_current.State];
            return new AnimatorState(state.PathHash, Controller.Clips[state.Clip].Loops, _current.Time);
        }
    }

    /// <summary>The number by which a state is called.</summary>
    public static int HashOf(string state) => (int)Crc32.Of(MemoryMarshal.AsBytes(state.AsSpan()));

    /// <summary>0 for a name that the controller lacks.</summary>
    public int GetInt(string name) => FindInt(name) is >= 0 and var place ? _ints[place] : 0;

    /// <summary>A name that the controller lacks is left out.</summary>
    public void SetInt(string name, int value)
    {
        if (FindInt(name) is not (>= 0 and var place))
            return;

        _ints[place] = value;
        _isCallHeard = false;
    }

    /// <inheritdoc cref="GetInt"/>
    public float GetFloat(string name) => FindFloat(name) is >= 0 and var place ? _floats[place] : 0;

    /// <inheritdoc cref="SetInt"/>
    public void SetFloat(string name, float value)
    {
        if (FindFloat(name) is >= 0 and var place)
            _floats[place] = value;
    }

    /// <summary>Begins a state at once, without a transition; an unknown one changes nothing.</summary>
    /// <param name="time">Where the clip begins, from 0 to 1.</param>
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
        _isCallHeard = true;
    }

    /// <summary>Goes on by some seconds at once; 0 begins the transition that is due.</summary>
    public void Advance(float seconds)
    {
        if (_targets == null)
            return;

        seconds *= Speed;

        // Of two states the one that stays has its events.
        var run = IsInTransition ? _next : _current;
        var end = run.Time + seconds / LengthOf(run.State);
        var clip = Controller!.States[run.State].Clip;
        if (AppliesRootMotion)
            Transform.Position += _targets.WayOf(clip, end) - _targets.WayOf(clip, run.Time);

        _current.Time += seconds / LengthOf(_current.State);
        if (IsInTransition)
            FadeOn(seconds);
        if (!IsInTransition)
            BeginTransition();
        ShowPose();
        ClipEvents.Send(Controller.Clips[clip], SceneObject, run.Time, end);
    }

    void IAnimationStep.AnimationStep(in FrameTime time)
    {
        if (_targets == null || (StopsUnseen && !_targets.IsSeen(Engine.Current.Clock.FrameCount)))
            return;

        Advance(UsesRealTime ? time.UnscaledDelta : time.Delta);
    }

    protected internal override void OnEnabled()
    {
        if (_targets == null)
            Rebind();
    }

    protected internal override void OnDisabled()
    {
        // What sleeps begins anew, but not what is only switched off.
        if (!SceneObject.ActiveInHierarchy)
            Unbind();
    }

    private void FadeOn(float seconds)
    {
        _next.Time += seconds / LengthOf(_next.State);
        _fade += seconds / Controller!.States[_next.State].FadeTime;
        if (_fade < 1)
            return;

        _current = _next;
        IsInTransition = false;
    }

    /// <summary>Begins the state that is due, if any.</summary>
    private void BeginTransition()
    {
        var states = Controller!.States;
        var next = _isCallHeard ? -1 : FindCalled(states);
        if (next < 0 && _current.Time >= 1)
            next = states[_current.State].Next;
        if (next < 0 || next == _current.State)
            return;

        _next = new StateRun(next, 0);
        _fade = 0;
        IsInTransition = states[next].FadeTime > 0;
        if (!IsInTransition)
            _current = _next;
    }

    private int FindCalled(ControllerState[] states)
    {
        for (var i = 0; i < states.Length; i++)
        {
            if (states[i].CalledBy >= 0 && _ints[states[i].CalledBy] == states[i].CalledAt)
                return i;
        }

        return -1;
    }

    /// <summary>Seconds; of two mixed clips something between both.</summary>
    private float LengthOf(int index)
    {
        var state = Controller!.States[index];
        var length = Controller.Clips[state.Clip].Length;
        return state.OtherClip < 0 ? length : float.Lerp(length, Controller.Clips[state.OtherClip].Length, ShareOf(state));
    }

    /// <summary>How much of the state's other clip is seen, from 0 to 1.</summary>
    private float ShareOf(ControllerState state) => Math.Clamp(_floats[state.MixedBy], 0, 1);

    private int FindInt(string name) => _targets == null ? -1 : Controller!.FindInt(name);

    private int FindFloat(string name) => _targets == null ? -1 : Controller!.FindFloat(name);

    /// <param name="Time">Runs through the clip.</param>
    private record struct StateRun(int State, float Time);
}
