using GameEngine.Utils;

/// <summary>Moves a face through its frames. All looping faces change together, in step with the clock.</summary>
[LuaVisible]
public sealed class UIImageAnimationFace
{
    public const string faceAtlasName = "Global_Face";

    /// <summary>Seconds for a frame.</summary>
    private const float FPS_TIME = 0.25f;

    public bool loop = true;

    private readonly List<Sprite> spriteList = [];
    private readonly Image curImg;
    private int curIndex;
    private float lastTime;
    private bool bPlay;

    /// <summary>Shows the first frame and starts to play; a face without frames shows nothing.</summary>
    /// <param name="name">The face's id in texts.</param>
    public UIImageAnimationFace(Image img, string name)
    {
        curImg = img;
        while (GetFrame(name, spriteList.Count + 1) is Sprite frame)
            spriteList.Add(frame);

        img.Enabled = spriteList.Count > 0;
        if (spriteList.Count == 0)
            return;

        img.Sprite = spriteList[0];
        USpriteMgr.Instance.SetImageMat(faceAtlasName, img);
        lastTime = RealTime.time;
        Play();
    }

    /// <summary>A face's picture, counted from 1; none when the face or its atlas is not there.</summary>
    internal static Sprite? GetFrame(ReadOnlySpan<char> name, int number) =>
        USpriteMgr.Instance.FindSprite(faceAtlasName, $"#{name}000{number}") is Sprite sprite && sprite != null ? sprite : null;

    public void Play() => bPlay = spriteList.Count > 0;

    /// <summary>Called by the owner once a frame.</summary>
    public void Update()
    {
        if (!bPlay || curImg == null)
            return;

        if (loop)
            Show((int)(RealTime.time / FPS_TIME) % spriteList.Count);
        else if (RealTime.time - lastTime > FPS_TIME)
            StepOnce();
    }

    private void StepOnce()
    {
        lastTime = RealTime.time;
        bPlay = curIndex + 1 < spriteList.Count;
        Show(bPlay ? curIndex + 1 : 0);
    }

    private void Show(int index)
    {
        if (index == curIndex)
            return;

        curIndex = index;
        curImg.Sprite = spriteList[index];
    }
}
