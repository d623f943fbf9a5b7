public sealed partial class UIResLoadMgr
{
    partial void UseFlyFont(Font? font) => FlyTextMgr.Instance.InitFont(font);
}
