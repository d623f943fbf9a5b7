using GameEngine.Utils;

/// <summary>Plays an animation of atlas sprites on the image of its object.</summary>
[LuaVisible]
public sealed class UIImageAnimation : UIComponent, IStep
{
    private const string FallbackSprite = "Icon_PreSprite";
    private const string PlaceholderSprite = "PreSprite_default";

    /// <summary>Shared, so <see cref="SetSpritesInfo"/> changes the speed of all animations.</summary>
    private static float s_secondsPerFrame = 0.25f;

    public bool loop = true;

    private string _atlasName = "Global_Common";
    private string[] _spriteNames = [];
    private Image? _image;
    private int _frameIndex;
    private float _frameStartTime;
    private bool _isPlaying;

    public void SetSpritesInfo(string atlasName, string[] nameList, float intervalTime, bool isLoop)
    {
        _atlasName = atlasName;
        _spriteNames = nameList;
        s_secondsPerFrame = intervalTime;
        loop = isLoop;
        _frameIndex = 0;
        Play();
    }

    public void Play() => _isPlaying = _spriteNames.Length > 0;

    public void Pause() => _isPlaying = false;

    void IStep.Step(in FrameTime time)
    {
        var now = TimeHelper.curRealtime;
        if (!_isPlaying || now <= _frameStartTime + s_secondsPerFrame)
            return;

        _frameStartTime = now;
        if (++_frameIndex == _spriteNames.Length)
        {
            _isPlaying = loop;
            _frameIndex = loop ? 0 : _spriteNames.Length - 1;
        }

        USpriteMgr.Instance.SetImageSprite(_atlasName, _spriteNames[_frameIndex], _image!, FallbackSprite, PlaceholderSprite, null);
        _image!.Enabled = _image.Sprite != null;
    }

    protected override void OnCreated()
    {
        _image = UGUITools.AddMissingComponent<Image>(SceneObject);
        _image.Enabled = false;
    }
}
