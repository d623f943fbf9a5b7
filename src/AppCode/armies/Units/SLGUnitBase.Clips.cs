namespace GameEngine.CharaSLG;

// Playback of clips. The shader calculates the current frame; this code only detects the end of a clip.
public abstract partial class SLGUnitBase
{
    private const string StandClip = "stand";
    private const string IdleStartClip = "idle_pre";
    private const string IdleLoopClip = "idle_loop";
    private const string IdleEndClip = "idle_end";

    /// <summary>In each update, the idle clips start with a probability of 1 / <c>IdleOdds</c>.</summary>
    private const int IdleOdds = 2000;

    protected float _speed = 1;
    protected float _start_time;

    /// <summary>The data of the current clip. Null until it is looked up, or if the model doesn't have the clip.</summary>
    protected SLGAniData? aniData;

    private string _clipName = "";
    private string _nextClipName = StandClip;
    private int _loopCount = 1;
    private int _playedLoopCount;
    private Action? _onClipEnded;

    /// <summary>The clip that the shader shows. An empty name forces an update.</summary>
    private string _shownClipName = "";

    private int _shownTextureIndex;
    private bool _hasSpeedChanged;

    /// <summary>Whether the unit plays idle clips now and then.</summary>
    public bool PlayIdleAni { get; set; }

    public bool IsAttackAni() => _clipName.Contains("attack");

    public bool IsMoveAni() => _clipName is "run" or "walk" or "retreat";

    /// <summary>Plays a clip, unless the current one has priority.</summary>
    /// <param name="ani_name">Null is ignored, since scripts may pass a misspelled variable.</param>
    /// <param name="next_ani">The clip to play afterwards; "stand" if null or empty, or if the unit plays idle clips.</param>
    /// <param name="loop_time">How many times to play the clip; 0 or less to loop forever.</param>
    /// <param name="callBack">Called once, when the clip has ended for the last time.</param>
    public void PlayAni(string? ani_name, float speed, string? next_ani, int loop_time, Action? callBack)
    {
        if (ani_name == null)
            return;
        if (ani_name.Contains("attack") && _clipName is "run" or "walk")
            return;
        if (ani_name == StandClip && (_clipName == "attack" || _clipName.Contains("idle")))
            return;
        if (ani_name is "run" or "walk" or "retreat" or StandClip && ani_name == _shownClipName && speed == _speed)
            return;

        _nextClipName = string.IsNullOrEmpty(next_ani) ? StandClip : next_ani;
        _hasSpeedChanged |= _speed != speed;
        _speed = speed;
        _loopCount = loop_time;
        _onClipEnded = callBack;
        aniData = null;
        _clipName = ani_name == "empty" ? StandClip : ani_name;
        _shownClipName = "";
        _start_time = SceneTime;
    }

    /// <summary>Starts the next clip if the current one has ended. Returns true if the shader needs new values.</summary>
    public bool CheckBlockChange()
    {
        var changed = UpdateTextureIndex();
        if (aniData == null && !TryFindClip())
            return changed;

        changed |= _hasSpeedChanged || _hasAlphaChanged || _shownClipName != _clipName;
        _hasSpeedChanged = _hasAlphaChanged = false;
        _shownClipName = _clipName;
        if (aniData!.CanEnd && (int)(_speed * (SceneTime - _start_time) * aniData.fps) >= aniData.frame)
            HandleClipEnd();
        if (PlayIdleAni && _clipName is StandClip or "" && ShouldStartIdle())
            StartIdle(IdleStartClip, 1);
        return changed;
    }

    /// <summary>Makes the next update look up the clip and the texture again, for example after a change of the model.</summary>
    protected void ResetClip()
    {
        aniData = null;
        _shownTextureIndex = -1;
    }

    private bool UpdateTextureIndex()
    {
        if (_tex_index == _shownTextureIndex)
            return false;

        if (_tex_index >= CharaSLGAniDataMgr.instance.GetModelTexCnt(_model_id))
            _tex_index = 0;
        var changed = _tex_index != _shownTextureIndex;
        _shownTextureIndex = _tex_index;
        return changed;
    }

    private bool TryFindClip()
    {
        _shownClipName = "";
        var clips = CharaSLGAniDataMgr.instance;
        aniData = clips.GetAniData(_model_id, _clipName);
        if (aniData == null && _clipName is "run" or "retreat")
        {
            aniData = clips.GetAniData(_model_id, "walk");
        }
        else if (aniData == null && _clipName == "attack2")
        {
            _clipName = "attack";
            aniData = clips.GetAniData(_model_id, _clipName);
        }

        if (aniData == null && _clipName != "")
            clips.LogMissingClip(_model_id, _clipName);
        return aniData != null;
    }

    private void HandleClipEnd()
    {
        if (_loopCount <= 0 || ++_playedLoopCount < _loopCount)
        {
            PlayAni(_clipName, _speed, _nextClipName, _loopCount, _onClipEnded);
            return;
        }

        _loopCount = 1;
        _playedLoopCount = 0;
        _onClipEnded?.Invoke();
        if (!PlayIdleAni)
        {
            _clipName = "";
            PlayAni(_nextClipName, 1, StandClip, 1, null);
            return;
        }

        switch (_clipName)
        {
            case "" or StandClip:
                if (ShouldStartIdle())
                    StartIdle(IdleStartClip, 1);
                break;
            case IdleStartClip:
                StartIdle(IdleLoopClip, Engine.Current.Random.Range(0.15f, 0.2f));
                break;
            case IdleLoopClip:
                StartIdle(IdleEndClip, 1);
                break;
            default:
                StartIdle(StandClip, 1);
                break;
        }
    }

    private static bool ShouldStartIdle() => Engine.Current.Random.Range(0, IdleOdds) == 1;

    private void StartIdle(string clipName, float speed)
    {
        // Replace the current clip first, because PlayAni wouldn't interrupt it.
        _clipName = clipName;
        PlayAni(clipName, speed, StandClip, 1, null);
    }
}
