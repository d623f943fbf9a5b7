namespace AppCode.Tests.ui.Textures;

public sealed class DrawerPictureTests : PictureTest
{
    [Fact]
    public void Stroke_AfterOneThatWasHidden_BeginsAnew()
    {
        // This brush blackens the whole sheet with each stamp.
        var sheet = Add<RawImage>(Root, 0, 0, Width, Height).AddComponent<UIDrawerTexture>();
        sheet.m_BrushShader = sheet.m_ClearShader = Shader.Find("Unlit");
        (sheet.m_ClearColor, sheet.m_BrushColor, sheet.allowPaint) = (Color.White, Color.Black, true);
        var strokes = 0;
        sheet.onEndDrag.AddListener(() => strokes++);
        _game.Frames();

        Send(UiEventKind.BeginDrag, 10);
        Send(UiEventKind.Drag, 10);
        sheet.SceneObject.SetActive(false);
        Assert.Equal(1, strokes);

        // The pointer may still be held.
        sheet.SceneObject.SetActive(true);
        Send(UiEventKind.Drag, 60);
        Send(UiEventKind.EndDrag, 60);
        Assert.Equal(1, strokes);
        Send(UiEventKind.BeginDrag, 100);
        Send(UiEventKind.Drag, 100);
        Assert.Equal(Color.White, Draw().GetPixel(50, 50));

        Send(UiEventKind.Drag, 60);
        Assert.Equal(Color.Black, Draw().GetPixel(50, 50));

        // The way until the press has become a drag counts.
        sheet.CleanCanvas();
        Send(UiEventKind.BeginDrag, 100);
        Send(UiEventKind.Drag, 100, pressedAt: 90);
        Assert.Equal(Color.Black, Draw().GetPixel(50, 50));

        void Send(UiEventKind kind, float x, float? pressedAt = null) => _game.Engine.Ui.Events.Send(
            kind, sheet.SceneObject, new PointerEvent { Position = new Vector2(x, 50), PressPosition = new Vector2(pressedAt ?? x, 50) });
    }
}
