using static LanguageDefine.LanguageType;

namespace AppCode.Tests.ui.Texts;

public sealed class LanguageLayoutTests : TextTest
{
    [Fact]
    public void LanguageRectHelper_AppliesStoredLayout_WhenEnabled()
    {
        LanguageDefine.instance.language = CHN;
        var text = Add<Text>(10, 20, 100, 50);
        text.Alignment = TextAlignment.MiddleCenter;
        var helper = text.AddComponent<LanguageRectHelper>();
        helper.Save(CHN);
        text.UIRect.SizeDelta = new Vector2(300, 50);
        text.UIRect.LocalEulerAngles = new Vector3(0, 0, 30);
        (text.FontSize, text.Alignment) = (10, TextAlignment.LowerRight);
        helper.Save(ENG);
        helper.Save(ENG);
        Assert.Equal(2, helper.rectDict.rectList.Count);

        // A copy has the same layouts.
        var copy = text.SceneObject.Instantiate(parent: Root).GetComponent<Text>()!;
        Assert.Equal((100, 14, TextAlignment.MiddleCenter), (copy.UIRect.Rect.width, copy.FontSize, copy.Alignment));

        LanguageDefine.instance.language = ENG;
        copy.SceneObject.SetActive(false);
        copy.SceneObject.SetActive(true);
        LanguageDefine.instance.language = VNM;
        copy.SceneObject.SetActive(false);
        copy.SceneObject.SetActive(true);
        LanguageDefine.instance.language = CHN;
        Assert.Equal((300, 10, TextAlignment.LowerRight), (copy.UIRect.Rect.width, copy.FontSize, copy.Alignment));
        Assert.Equal(30, copy.UIRect.LocalEulerAngles.Z, 0.01);
    }

    [Theory]
    [InlineData(0, 0, 1, 40)]
    [InlineData(12, 30, 12, 30)]
    public void BestFitSizes_AreClamped(int min, int max, int usedMin, int usedMax)
    {
        var text = Add<Text>(0, 0, 100, 50);
        text.Alignment = TextAlignment.MiddleLeft;
        new RectStruct { needChangeText = true, isBestFit = true, _minFitSize = min, _maxFitSize = max }.ApplyTo(text.UIRect);
        Assert.Equal((true, usedMin, usedMax, TextAlignment.MiddleLeft), (text.BestFit, text.BestFitMin, text.BestFitMax, text.Alignment));
    }

    [Fact]
    public void LocHelpers_ChangeOnlySpecifiedValues()
    {
        var label = Add<Text>(10, 20, 100, 50);
        var position = label.UIRect.LocalPosition;
        var inner = new SceneObject("tweaks");
        inner.Transform.SetParent(label.Transform);
        var tweaks = inner.AddComponent<UILocHelper>();
        tweaks.labelSize = new Vector2(0, 48);
        tweaks.labelFontSize = 9;
        Assert.Equal((new Vector2(100, 48), position, 9, 1f),
            (label.UIRect.SizeDelta, label.UIRect.LocalPosition, label.FontSize, label.LineSpacing));

        var widget = Add<UIWidgetLocHelper>(10, 20, 100, 50);
        widget.widgetScale = Vector2.One;
        Assert.Equal((new Vector3(1, 1, 0), position), (widget.UIRect.LocalScale, widget.UIRect.LocalPosition));
    }
}
