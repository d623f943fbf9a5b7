namespace GameEngine.CharaSLG;

/// <summary>
/// Controls a boss's animator. Its parameter "trigger" requests a state and is reset once the state has started; "speed" blends between
/// idle and running. Until the animator is loaded, the last request is stored.
/// </summary>
internal sealed class SLGBossAnimCtrl
{
    private const string TriggerParameter = "trigger";
    private const string SpeedParameter = "speed";
    private const float NotMixing = -1;
    private const string StandClip = "stand";
    private const int None = (int)RoleAnimationState.none;
    private const int StandStateId = (int)RoleAnimationState.stand;

    // The range of death states other than "die". A boss in one of these states has to stand up before it can do anything else.
    private const int FirstDeathStateId = 500;

    private const int LastDeathStateId = 599;

    // The animator's states, with the values of "trigger" that request them.
    private static readonly Dictionary<string, int> s_stateIdsByName = [];
    private static readonly Dictionary<int, string> s_stateNamesById = [];

    private Animator? _animator;

    private int _stateHash;

    /// <summary>Whether a state was requested since the last update.</summary>
    private bool _hasNewRequest;

    private Action<int>? _endCallback;

    // The current transition of "speed".
    private float _startMixValue;
    private float _mixTime;
    private float _mixingTimer;

    private int _pendingState = None;
    private bool _skipsPendingTransition;
    private Action<int>? _pendingCallback;
    private OverrideController? _overrideCtrl;
    private string _defaultAnimName = "";
    private string _originalDefaultAnimName = "";

    /// <summary>The state of the animator. During a transition, this is still the previous state.</summary>
    public int state { get; private set; } = None;

    /// <summary>The target value of "speed"; -1 if it isn't changing.</summary>
    public float mixValue { get; private set; } = NotMixing;

    /// <summary>Sets the animator of a loaded model and plays the stored request.</summary>
    /// <returns>Whether there was a stored request.</returns>
    public bool setAnimator(Animator animator)
    {
        _animator = animator;
        _overrideCtrl = animator.Controller as OverrideController;
        animator.Speed = 1;
        animator.AppliesRootMotion = false;
        animator.PausesOffscreen = true;
        _startMixValue = animator.GetFloat(SpeedParameter);
        if (_pendingState == None)
            return false;

        var (pending, direct, callback) = (_pendingState, _skipsPendingTransition, _pendingCallback);
        (_pendingState, _pendingCallback) = (None, null);
        playAnimation(pending, direct, callback);
        return true;
    }

    /// <summary>Prepares the animation player of a model without an animator. Its clip no longer starts automatically.</summary>
    public static void setAnimation(AnimationPlayer player)
    {
        player.Stop();
        player.PlaysOnEnable = false;
        player.PausesOffscreen = false;
    }

    public void clearCtrl()
    {
        (_animator, _pendingCallback) = (null, null);
        state = _pendingState = None;
        _stateHash = 0;
    }

    public bool HasCtrl() => _animator != null && _animator.Controller != null;

    public bool IsAnimatorReady() => HasCtrl() && _animator!.IsInitialized;

    public void update()
    {
        if (!IsAnimatorReady())
            return;

        SyncWithAnimator();
        UpdateSpeedParameter(Engine.Current.Clock.DeltaTime);
    }

    /// <param name="direct">Whether to start immediately, without a transition.</param>
    /// <param name="endCallback">Receives the animator's state when the animation ends or another request interrupts it.</param>
    public void playAnimation(int id, bool direct, Action<int>? endCallback)
    {
        var (pending, pendingCallback) = (_pendingState, _pendingCallback);
        (_pendingState, _pendingCallback) = (None, null);
        pendingCallback?.Invoke(pending);
        if (!HasCtrl())
        {
            (_pendingState, _skipsPendingTransition, _pendingCallback) = (id, direct, endCallback);
            return;
        }

        InvokeEndCallback();
        _endCallback = endCallback;
        if (direct)
            playAnimByName(GetAnimationStateName(id));
        else
            RequestState(id);
    }

    /// <summary>Starts a state immediately. Returns false if the animator isn't ready.</summary>
    public bool playAnimByName(string name)
    {
        if (!IsAnimatorReady())
            return false;

        _animator!.Play(name);
        return true;
    }

    public void JumpToStateEnd(int stateId)
    {
        if (!IsAnimatorReady())
            return;

        _animator!.SetInt(TriggerParameter, None);
        _animator.Play(GetAnimationStateName(stateId), 1);
    }

    /// <summary>Blends to another value of "speed": 0 for idle, 1 for running.</summary>
    /// <param name="mixTime">The duration in seconds.</param>
    public void setMixValue(float value, float mixTime)
    {
        if (IsAnimatorReady())
        {
            _startMixValue = _animator!.GetFloat(SpeedParameter);
            if (mixTime <= 0)
            {
                _animator.SetFloat(SpeedParameter, value);
                mixValue = NotMixing;
                return;
            }
        }

        _mixTime = _mixingTimer = mixTime;
        mixValue = value;
    }

    /// <summary>Sets the playback speed, but only while the boss is idle or running. Any other animation resets it.</summary>
    public void setAnimSpeed(float speed)
    {
        if (_animator != null && state == StandStateId)
            _animator.Speed = speed;
    }

    public bool isStand() => !IsAnimatorReady() || (state == StandStateId && _animator!.GetFloat(SpeedParameter) == 0);

    /// <summary>Uses another clip of the controller as the idle clip. Unknown clips are ignored.</summary>
    public void setDefaultAnimByName(string clipName)
    {
        if (_animator == null || _animator.Controller == null)
            return;

        if (!IsDeathState(state))
            InvokeEndCallback();
        if (_overrideCtrl == null)
        {
            // Controllers of bosses list their idle clip first.
            var first = _animator.Controller.Clips[0].Name;
            if (first == clipName)
                return;

            _originalDefaultAnimName = first;
            if (_animator.Controller.FindClip(clipName) == null)
                return;

            _overrideCtrl = new OverrideController(_animator.Controller);
            ReplaceStandClip(clipName);
            _animator.Controller = _overrideCtrl;
        }
        else if (clipName != _defaultAnimName)
        {
            ReplaceStandClip(clipName);
            _animator.Rebind();
        }
    }

    public void resetDefaultAnim()
    {
        if (_originalDefaultAnimName != "")
            setDefaultAnimByName(_originalDefaultAnimName);
    }

    /// <summary>Adds the default states on the first call.</summary>
    public static void InitAnimationState()
    {
        if (s_stateIdsByName.Count > 0)
            return;

        foreach (var state in (ReadOnlySpan<RoleAnimationState>)[
            RoleAnimationState.none, RoleAnimationState.stand, RoleAnimationState.attack, RoleAnimationState.skill,
            RoleAnimationState.skill2, RoleAnimationState.skill3, RoleAnimationState.skill4, RoleAnimationState.skill5,
            RoleAnimationState.skill6, RoleAnimationState.skill7, RoleAnimationState.skill8, RoleAnimationState.skill9,
            RoleAnimationState.hit, RoleAnimationState.die, RoleAnimationState.dizzy, RoleAnimationState.win, RoleAnimationState.create])
        {
            SetAnimationState(state.ToString(), (int)state);
        }
    }

    public static void SetAnimationState(string name, int id) => (s_stateIdsByName[name], s_stateNamesById[id]) = (id, name);

    /// <summary>Returns -1 if the name is unknown.</summary>
    public static int GetAnimationStateIdx(string name) => s_stateIdsByName.GetValueOrDefault(name, None);

    public static string GetAnimationStateName(int id) => s_stateNamesById.GetValueOrDefault(id, "none");

    /// <summary>Whether this is a death state other than "die", after which the boss can only stand up.</summary>
    public static bool IsDeathState(int stateId) => stateId is >= FirstDeathStateId and <= LastDeathStateId;

    private void RequestState(int stateId)
    {
        if (!IsAnimatorReady())
            return;

        var trigger = _animator!.GetInt(TriggerParameter);
        if (stateId == StandStateId)
        {
            // The boss is already idle, or another requested animation comes first.
            if (state == StandStateId || (trigger != None && trigger != state))
                return;
        }
        else if (stateId == state)
        {
            _animator.Play(_animator.State.NameHash);
        }

        _animator.SetInt(TriggerParameter, stateId);
        if (!_animator.UsesUnscaledTime)
            _animator.Advance(0);
        _hasNewRequest = true;
    }

    private void SyncWithAnimator()
    {
        var now = _animator!.State;
        if (now.NameHash != _stateHash)
        {
            (_stateHash, state) = (now.NameHash, FindStateId(now.NameHash));

            // Idle bosses continue to breathe while the game is paused.
            _animator.UsesUnscaledTime = state == StandStateId;
        }

        var trigger = _animator.GetInt(TriggerParameter);
        if (!_animator.IsInTransition && trigger == state && state != StandStateId && !_hasNewRequest)
        {
            _animator.SetInt(TriggerParameter, trigger = None);
            _animator.Speed = 1;
        }

        _hasNewRequest = false;
        if (trigger == None && (now.Loops || _animator.IsInTransition || now.NormalizedTime >= 1))
            InvokeEndCallback();
    }

    private void UpdateSpeedParameter(float elapsedTime)
    {
        if (mixValue == NotMixing)
            return;

        _mixingTimer -= elapsedTime;
        if (_mixingTimer > 0)
        {
            _animator!.SetFloat(SpeedParameter, float.Lerp(_startMixValue, mixValue, 1 - _mixingTimer / _mixTime));
            return;
        }

        _animator!.SetFloat(SpeedParameter, mixValue);
        mixValue = NotMixing;
    }

    private void InvokeEndCallback()
    {
        var callback = _endCallback;
        _endCallback = null;
        callback?.Invoke(state);
    }

    private void ReplaceStandClip(string clipName)
    {
        var clip = _overrideCtrl!.Base.FindClip(clipName);
        if (clip == null)
            return;

        _overrideCtrl.SetClip(StandClip, clip);
        _defaultAnimName = clipName;
    }

    private static int FindStateId(int pathHash)
    {
        foreach (var (name, id) in s_stateIdsByName)
        {
            if (Animator.HashStateName(name) == pathHash)
                return id;
        }

        return None;
    }
}
