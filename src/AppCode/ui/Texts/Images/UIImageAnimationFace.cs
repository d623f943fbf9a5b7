using GameEngine.Utils;

/// <summary>Plays an animated face. All looping faces change their frames at the same time.</summary>
[LuaVisible]
public sealed class UIImageAnimationFace
{
    public const string faceAtlasName = "Global_Face";

    private const float SecondsPerFrame = 0.25f;

    public bool loop = true;

    private readonly List<Sprite> _frames = [];
    private readonly Image _image;
    private int _frameIndex;
    private float _frameStartTime;
    private bool _isPlaying;

    /// <summary>Shows the first frame and starts the animation. Hides the image if the face has no frames.</summary>
    /// <param name="name">ID of the face in "#" codes and tags.</param>
    public UIImageAnimationFace(Image img, string name)
    {
        _image = img;
        while (GetFrame(name, _frames.Count + 1) is Sprite frame)
            _frames.Add(frame);

        img.Enabled = _frames.Count > 0;
        if (_frames.Count == 0)
            return;

        img.Sprite = _frames[0];
        USpriteMgr.Instance.SetImageMat(faceAtlasName, img);
        _frameStartTime = RealTime.time;
        Play();
    }

    /// <summary>
    /// Returns a frame of a face, or null if the face doesn't exist or its atlas isn't loaded. The first frame is number 1.
    /// </summary>
    internal static Sprite? GetFrame(ReadOnlySpan<char> faceId, int frameNumber) =>
        USpriteMgr.Instance.FindSprite(faceAtlasName, $"#{faceId}000{frameNumber}") is Sprite sprite && sprite != null ? sprite : null;

    public void Play() => _isPlaying = _frames.Count > 0;

    /// <summary>Must be called by the owner once per frame.</summary>
    public void Update()
    {
        if (!_isPlaying || _image == null)
            return;

        if (loop)
            Show((int)(RealTime.time / SecondsPerFrame) % _frames.Count);
        else if (RealTime.time - _frameStartTime > SecondsPerFrame)
            AdvanceFrame();
    }

    private void AdvanceFrame()
    {
        _frameStartTime = RealTime.time;
        _isPlaying = _frameIndex + 1 < _frames.Count;
        Show(_isPlaying ? _frameIndex + 1 : 0);
    }

    private void Show(int index)
    {
        if (index == _frameIndex)
            return;

        _frameIndex = index;
        _image.Sprite = _frames[index];
    }
}
