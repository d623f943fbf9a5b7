namespace GameEngine.CharaSLG;

// What the figure plays. Its shader finds the frame; here only the end of a clip is watched.
public abstract partial class SLGUnitBase
{
    private const string Stand = "stand";
    private const string IdlePre = "idle_pre";
    private const string IdleLoop = "idle_loop";
    private const string IdleEnd = "idle_end";

    /// <summary>The idle chain begins with a chance of one in so many, each time that a figure is updated.</summary>
    private const int IdleChance = 2000;

    protected float _speed = 1;
    protected float _start_time;

    /// <summary>None until it is looked up, and while the model lacks the clip.</summary>
    protected SLGAniData? aniData;

    private string _clip = "";
    private string _nextClip = Stand;
    private int _loops = 1;
    private int _playedLoops;
    private Action? _clipCallback;

    /// <summary>What the shader was last told; an empty name makes it be told again.</summary>
    private string _lastClip = "";
    private int _lastTextureIndex;
    private bool _hasSpeedChanged;

    /// <summary>Whether it sits down now and then.</summary>
    public bool PlayIdleAni { get; set; }

    public bool IsAttackAni() => _clip.Contains("attack");

    public bool IsMoveAni() => _clip is "run" or "walk" or "retreat";

    /// <summary>Plays a clip, unless what it plays now is more important.</summary>
    /// <param name="ani_name">None changes nothing: scripts may misspell what they pass on.</param>
    /// <param name="next_ani">Follows; "stand" when empty.</param>
    /// <param name="loop_time">How often; 0 or less for ever.</param>
    /// <param name="callBack">Called once, after the last repetition.</param>
    public void PlayAni(string? ani_name, float speed, string? next_ani, int loop_time, Action? callBack)
    {
        if (ani_name == null)
            return;
        if (ani_name.Contains("attack") && _clip is "run" or "walk")
            return;
        if (ani_name == Stand && (_clip == "attack" || _clip.Contains("idle")))
            return;
        if (ani_name is "run" or "walk" or "retreat" or Stand && ani_name == _lastClip && speed == _speed)
            return;

        _nextClip = string.IsNullOrEmpty(next_ani) ? Stand : next_ani;
        _hasSpeedChanged |= _speed != speed;
        _speed = speed;
        _loops = loop_time;
        _clipCallback = callBack;
        aniData = null;
        _clip = ani_name == "empty" ? Stand : ani_name;
        _lastClip = "";
        _start_time = SceneTime;
    }

    /// <summary>Goes on to the next clip when one has ended. True when the shader needs new values.</summary>
    public bool CheckBlockChange()
    {
        var changed = CheckLook();
        if (aniData == null && !FindClip())
            return changed;

        changed |= _hasSpeedChanged || _hasAlphaChanged || _lastClip != _clip;
        _hasSpeedChanged = _hasAlphaChanged = false;
        _lastClip = _clip;
        if (aniData!.Ends && (int)(_speed * (SceneTime - _start_time) * aniData.fps) >= aniData.frame)
            EndClip();
        if (PlayIdleAni && _clip is Stand or "" && IsIdleTime())
            StartIdle(IdlePre, 1);
        return changed;
    }

    /// <summary>Looks up clip and look anew and lets the shader hear of both, as after a change of the model.</summary>
    protected void ResetClip()
    {
        aniData = null;
        _lastTextureIndex = -1;
    }

    private bool CheckLook()
    {
        if (_tex_index == _lastTextureIndex)
            return false;

        if (_tex_index >= CharaSLGAniDataMgr.instance.GetModelTexCnt(_model_id))
            _tex_index = 0;
        var changed = _tex_index != _lastTextureIndex;
        _lastTextureIndex = _tex_index;
        return changed;
    }

    private bool FindClip()
    {
        _lastClip = "";
        var clips = CharaSLGAniDataMgr.instance;
        aniData = clips.GetAniData(_model_id, _clip);
        if (aniData == null && _clip is "run" or "retreat")
        {
            aniData = clips.GetAniData(_model_id, "walk");
        }
        else if (aniData == null && _clip == "attack2")
        {
            _clip = "attack";
            aniData = clips.GetAniData(_model_id, _clip);
        }

        if (aniData == null && _clip != "")
            clips.TellMissing(_model_id, _clip);
        return aniData != null;
    }

    private void EndClip()
    {
        if (_loops <= 0 || ++_playedLoops < _loops)
        {
            PlayAni(_clip, _speed, _nextClip, _loops, _clipCallback);
            return;
        }

        _loops = 1;
        _playedLoops = 0;
        _clipCallback?.Invoke();
        if (!PlayIdleAni)
        {
            _clip = "";
            PlayAni(_nextClip, 1, Stand, 1, null);
            return;
        }

        switch (_clip)
        {
            case "" or Stand:
                if (IsIdleTime())
                    StartIdle(IdlePre, 1);
                break;
            case IdlePre:
                StartIdle(IdleLoop, Engine.Current.Random.Range(0.15f, 0.2f));
                break;
            case IdleLoop:
                StartIdle(IdleEnd, 1);
                break;
            default:
                StartIdle(Stand, 1);
                break;
        }
    }

    private static bool IsIdleTime() => Engine.Current.Random.Range(0, IdleChance) == 1;

    private void StartIdle(string ani_name, float speed)
    {
        // Set first, since what plays now would refuse it.
        _clip = ani_name;
        PlayAni(ani_name, speed, Stand, 1, null);
    }
}
