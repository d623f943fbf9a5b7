public sealed partial class UIResLoadMgr
{
    private partial void UseFlyFont(Font? font) => FlyTextMgr.Instance.InitFont(font);
}
