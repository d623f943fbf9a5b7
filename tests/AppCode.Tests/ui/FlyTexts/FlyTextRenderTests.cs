using AppCode.Tests.ui.Texts;

namespace AppCode.Tests.ui.FlyTexts;

public sealed class FlyTextRenderTests : TextTest
{
    [Fact]
    public void Fly_ShowsSpriteWithText()
    {
        var root = Add<Image>(0, 0, 100, 100);
        root.Name = "FLY";
        new SceneObject("gain").AddComponent<UIRect>().SetParent(root.UIRect);
        var manager = FlyTextMgr.Instance;
        manager.InitRoot();
        manager.Fly("+5", "gem", "gain", 0, false).AddPrefix("HP", 20, Color.White, Color.Black, Color.White, Color.White);
        Assert.Equal("gem", Find(root, "+5/Image")!.GetComponent<Image>()!.Sprite!.Name);
        Assert.Equal("HP", Find(root, "+5/Text")!.GetComponent<Text>()!.Content);
    }
}
