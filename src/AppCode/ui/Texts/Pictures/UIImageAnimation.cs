using GameEngine.Utils;

/// <summary>Moves the image on its object through sprites of an atlas.</summary>
[LuaVisible]
public sealed class UIImageAnimation : UIComponent, IStep
{
    private const string FallbackName = "Icon_PreSprite";
    private const string PlaceholderName = "PreSprite_default";

    /// <summary>Seconds between two frames, for all animations.</summary>
    private static float _intervalTime = 0.25f;

    public bool loop = true;

    private string _atlasName = "Global_Common";
    private string[] _nameArr = [];
    private Image? curImg;
    private int curIndex;
    private float lastTime;
    private bool bPlay;

    public void SetSpritesInfo(string atlasName, string[] nameList, float intervalTime, bool isLoop)
    {
        _atlasName = atlasName;
        _nameArr = nameList;
        _intervalTime = intervalTime;
        loop = isLoop;
        curIndex = 0;
        Play();
    }

    public void Play() => bPlay = _nameArr.Length > 0;

    public void Pause() => bPlay = false;

    void IStep.Step(in FrameTime time)
    {
        var now = TimeHelper.curRealtime;
        if (!bPlay || now <= lastTime + _intervalTime)
            return;

        lastTime = now;
        if (++curIndex == _nameArr.Length)
        {
            bPlay = loop;
            curIndex = loop ? 0 : _nameArr.Length - 1;
        }

        USpriteMgr.Instance.SetImageSprite(_atlasName, _nameArr[curIndex], curImg!, FallbackName, PlaceholderName, null);
        curImg!.Enabled = curImg.Sprite != null;
    }

    protected override void OnCreated()
    {
        curImg = UGUITools.AddMissingComponent<Image>(SceneObject);
        curImg.Enabled = false;
    }
}
