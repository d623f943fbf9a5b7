using GameEngine.ResNS;

namespace AppCode.Tests.ui.Textures;

public sealed class DrawerRenderTests : RenderTest
{
    private readonly UIDrawerTexture _drawer;

    public DrawerRenderTests()
    {
        _drawer = Add<RawImage>(Root, 0, 0, Width, Height).AddComponent<UIDrawerTexture>();
        (_drawer.m_ClearColor, _drawer.m_BrushColor, _drawer.allowPaint) = (Color.White, Color.Black, true);
    }

    [Fact]
    public void Stroke_StartsNew_AfterDrawerWasHidden()
    {
        // Each stamp of this brush paints the whole texture black.
        _drawer.m_BrushShader = _drawer.m_ClearShader = Shader.Find("Unlit");
        var strokes = 0;
        _drawer.onEndDrag.AddListener(() => strokes++);
        _game.RunFrames();

        Send(UIEventKind.BeginDrag, 10);
        Send(UIEventKind.Drag, 10);
        _drawer.SceneObject.SetActive(false);
        Assert.Equal(1, strokes);

        // The pointer may still be pressed.
        _drawer.SceneObject.SetActive(true);
        Send(UIEventKind.Drag, 60);
        Send(UIEventKind.EndDrag, 60);
        Assert.Equal(1, strokes);
        Send(UIEventKind.BeginDrag, 100);
        Send(UIEventKind.Drag, 100);
        Assert.Equal(Color.White, Draw().GetPixel(50, 50));

        Send(UIEventKind.Drag, 60);
        Assert.Equal(Color.Black, Draw().GetPixel(50, 50));

        // The stroke starts where the pointer was pressed, not where the press became a drag.
        _drawer.CleanCanvas();
        Send(UIEventKind.BeginDrag, 100);
        Send(UIEventKind.Drag, 100, pressedAt: 90);
        Assert.Equal(Color.Black, Draw().GetPixel(50, 50));
    }

    [Theory]
    [InlineData(0.5f)]
    [InlineData(0)]
    public void Stroke_FollowsPointer_AndGetsThinner(float pivot)
    {
        _drawer.UIRect.Pivot = new Vector2(pivot);
        _drawer.UIRect.Stretch(Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.Zero);
        _drawer.m_BrushShader = ShaderMgr.instance.FindShader("UI/Brush");
        _drawer.m_ClearShader = ShaderMgr.instance.FindShader("UI/Fill");
        var dot = new Texture2D(1, 1);
        dot.SetPixels([Color.White]);
        (_drawer.m_BrushTexture, _drawer.m_StartBrushSize, _drawer.m_EndBrushSize) = (dot, 20, 4);
        _game.RunFrames();

        Send(UIEventKind.BeginDrag, 20);
        Send(UIEventKind.Drag, 60, pressedAt: 20);
        _game.RunFrames(65);
        Send(UIEventKind.Drag, 110);
        var image = Draw();
        Assert.Equal([Color.Black, Color.Black, Color.White, Color.Black, Color.White],
            new[] { (40, 50), (40, 57), (40, 65), (90, 50), (90, 57) }.Select(pixel => image.GetPixel(pixel.Item1, pixel.Item2)));

        // A brush with an alpha of 0 leaves the texture white.
        _drawer.m_MinAlpha = _drawer.m_MaxAlpha = 0;
        _drawer.CleanCanvas();
        Send(UIEventKind.BeginDrag, 20);
        Send(UIEventKind.Drag, 60, pressedAt: 20);
        Assert.Equal(Color.White, Draw().GetPixel(40, 50));
    }

    private void Send(UIEventKind kind, float x, float? pressedAt = null) => _game.Engine.UI.Events.Send(
        kind, _drawer.SceneObject, new PointerEvent { Position = new Vector2(x, 50), PressPosition = new Vector2(pressedAt ?? x, 50) });
}
