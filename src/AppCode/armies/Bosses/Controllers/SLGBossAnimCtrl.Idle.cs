namespace GameEngine.CharaSLG;

// Replaces the boss's idle clip.
internal sealed partial class SLGBossAnimCtrl
{
    private const string StandClip = "stand";

    private OverrideController? _overrideCtrl;
    private string _defaultAnimName = "";
    private string _orgDefaultAnimName = "";

    /// <summary>Uses another clip of the controller as the idle clip. Unknown clips are ignored.</summary>
    public void setDefaultAnimByName(string clipName)
    {
        if (_animator == null || _animator.Controller == null)
            return;

        if (!IsDeath(state))
            EndAction();
        if (_overrideCtrl == null)
        {
            var first = _animator.Controller.Clips[0].Name;
            if (first == clipName)
                return;

            _orgDefaultAnimName = first;
            if (_animator.Controller.FindClip(clipName) == null)
                return;

            _overrideCtrl = new OverrideController(_animator.Controller);
            Replace(clipName);
            _animator.Controller = _overrideCtrl;
        }
        else if (clipName != _defaultAnimName)
        {
            Replace(clipName);
            _animator.Rebind();
        }
    }

    public void resetDefaultAnim()
    {
        if (_orgDefaultAnimName != "")
            setDefaultAnimByName(_orgDefaultAnimName);
    }

    private void Replace(string clipName)
    {
        var clip = _overrideCtrl!.Base.FindClip(clipName);
        if (clip == null)
            return;

        _overrideCtrl.SetClip(StandClip, clip);
        _defaultAnimName = clipName;
    }
}
