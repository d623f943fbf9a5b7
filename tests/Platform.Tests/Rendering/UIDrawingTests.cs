namespace Platform.Tests.Rendering;

public class UIDrawingTests
{
    [Fact]
    public void UIBatches_CoverScene_AreClipped_AndBlendWithoutDarkEdges()
    {
        using var game = new RenderedGame();
        game.Camera.BackgroundColor = Color.White;
        var glyphs = new AlphaTexture(1, 1);
        glyphs.Texels[0] = 128;
        var drawn = new Texture2D(2, 1);
        drawn.SetPixels([new(255, 255, 255), default]);
        var dot = new Texture2D(1, 1);
        dot.LoadImage(drawn.EncodePng());
        game.Engine.Graphics.UI = new BatchRenderer(game.Engine.Graphics,
        [
            MakeBatch(new Rect(0, 0, 32, 32), new Color(1, 0, 0), null, new Rect(0, 0, 16, 64)),
            MakeBatch(new Rect(0, 40, 20, 20), Color.Black, glyphs, null),
            MakeBatch(new Rect(32, 0, 32, 32), Color.White, dot, null),
        ]);

        var image = game.Draw();

        image.Shows(15, 31, new(255, 0, 0));
        image.Shows(16, 31, new(255, 255, 255));
        image.Shows(15, 32, new(255, 255, 255));
        image.Shows(10, 50, new(127, 127, 127));
        for (var x = 32; x < 64; x++)
            image.Shows(x, 16, new(255, 255, 255));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ShapeMasks_ClipTheirChildren_InWindowAndTexture(bool hasTarget)
    {
        using var game = new RenderedGame();
        game.Camera.BackgroundColor = new Color(0, 0, 1);
        var canvas = new SceneObject("canvas").AddComponent<Canvas>();
        if (hasTarget)
            canvas.WorldCamera = game.Camera;
        game.Camera.TargetTexture = hasTarget ? new RenderTexture(RenderedGame.Size, RenderedGame.Size, 4) : null;

        // Two discs that overlap from 16 to 48. Both contain red, and only the first one contains green.
        var first = AddDisc(canvas.UIRect, 0);
        Add<Image>(first, 0, 64).Color = new Color(0, 1, 0);
        var second = AddDisc(first, 16);
        Add<Image>(second, -50, 200).Color = new Color(1, 0, 0);
        game.Engine.RunFrame();
        var image = game.Read(game.Camera.TargetTexture);

        image.Shows(32, 32, new(255, 0, 0));
        image.Shows(8, 32, new(0, 255, 0));
        image.Shows(56, 32, new(0, 0, 255));
        image.Shows(2, 2, new(0, 0, 255));
        image.Shows(18, 18, new(0, 255, 0));
        Assert.Empty(game.Messages);

        // A hidden canvas releases its textures.
        var mask = canvas.Batches[^1].Mask!;
        Assert.NotNull(mask.Texture);
        canvas.SceneObject.SetActive(false);
        Assert.Null(mask.Texture);

        static UIRect AddDisc(UIRect parent, float x)
        {
            var image = Add<RawImage>(parent, x, 48);
            image.Texture = UI.TestImages.MakeDisc(48);
            image.AddComponent<ShapeMask>().ShowGraphic = false;
            return image.UIRect;
        }

        static T Add<T>(UIRect parent, float x, float size) where T : Graphic, new()
        {
            var rect = new SceneObject("element").AddComponent<UIRect>();
            rect.SetParent(parent, keepWorldPosition: false);
            rect.Stretch(default, default, new Vector2(x, Math.Min(x, 8)), new Vector2(x, Math.Min(x, 8)) + new Vector2(size));
            return rect.AddComponent<T>();
        }
    }

    [Fact]
    public void Renderers_AreSortedAmongCanvases_OfTheirCamera()
    {
        using var game = new RenderedGame();
        AddCanvas(game.Camera, 0, new Color(1, 0, 0), 0, 64);
        var square = game.AddSquare(new Color(0, 1, 0), halfSize: 0.5f);
        AddCanvas(game.Camera, 2, new Color(0, 0, 1), 0, 32);

        game.Draw().Shows(40, 32, new(255, 0, 0));

        square.SortingOrder = 1;
        var image = game.Draw();
        image.Shows(40, 32, new(0, 255, 0));
        image.Shows(24, 32, new(0, 0, 255));
        image.Shows(4, 60, new(0, 0, 255));
        image.Shows(60, 60, new(255, 0, 0));

        // A camera that renders later must not clear the UI.
        var late = new SceneObject("late").AddComponent<Camera>();
        (late.DrawOrder, late.ClearsColor, late.CullingMask) = (5, false, 0);
        game.Draw().Shows(60, 60, new(255, 0, 0));

        // The order depends on the depth, not on the time of creation.
        (late.DrawOrder, late.ClearsColor) = (-1, true);
        game.Draw().Shows(60, 60, new(255, 0, 0));
        Assert.Empty(game.Messages);
    }

    [Fact]
    public void DisabledCamera_RendersItsUI_WhenCalledDuringRendering()
    {
        using var game = new RenderedGame();
        var camera = new SceneObject("film").AddComponent<Camera>();
        camera.Enabled = false;
        AddCanvas(camera, 0, new Color(1, 0, 0), 0, 32);
        var square = game.AddSquare(new Color(0, 1, 0));
        var nested = square.AddComponent<NestedRender>();
        nested.Camera = camera;
        nested.Target = new RenderTexture(32, 32);

        game.Draw().Shows(32, 32, new(0, 255, 0));

        var image = game.Read(nested.Target);
        image.Shows(4, 16, new(255, 0, 0));
        image.Shows(28, 16, new(0, 0, 0));
        Assert.Empty(game.Messages);
    }

    private static void AddCanvas(Camera camera, int order, Color color, float x, float width)
    {
        var canvas = new SceneObject("canvas").AddComponent<Canvas>();
        (canvas.WorldCamera, canvas.SortingOrder) = (camera, order);
        var rect = new SceneObject("element").AddComponent<UIRect>();
        rect.SetParent(canvas.UIRect, keepWorldPosition: false);
        rect.Stretch(default, default, new Vector2(x, 0), new Vector2(x + width, 64));
        rect.AddComponent<Image>().Color = color;
    }

    private static CanvasBatch MakeBatch(Rect rect, Color color, Texture? texture, Rect? clip)
    {
        var mesh = new Mesh();
        mesh.SetVertices([new(rect.x, rect.y, 0), new(rect.x, rect.YMax, 0), new(rect.XMax, rect.YMax, 0), new(rect.XMax, rect.y, 0)]);
        mesh.SetUvs(0, [Vector2.Zero, Vector2.UnitY, Vector2.One, Vector2.UnitX]);
        mesh.SetColors([color.ToVector4(), color.ToVector4(), color.ToVector4(), color.ToVector4()]);
        mesh.SetTriangles([0, 1, 2, 0, 2, 3]);
        return new CanvasBatch { Mesh = mesh, FirstIndex = 0, IndexCount = 6, Texture = texture, ClipRect = clip };
    }

    private sealed class BatchRenderer(RenderSystem graphics, CanvasBatch[] batches) : IUIRenderer
    {
        private readonly CanvasDrawer _drawer = new(graphics);

        public void CollectCanvases(Camera camera, DrawQueue queue)
        {
        }

        public void DrawOverlay(RenderTexture target) =>
            _drawer.Draw(batches, new Vector2(target.Width, target.Height), target, useMultisampling: false);
    }

    /// <summary>Renders another camera just before the object is rendered.</summary>
    private sealed class NestedRender : Component, IBeforeDrawListener
    {
        public Camera? Camera { get; set; }

        public RenderTexture? Target { get; set; }

        public void OnBeforeDraw(Camera camera)
        {
            if (camera == Camera)
                return;

            Camera!.TargetTexture = Target;
            Camera.CullingMask = 0;
            Camera.Render();
            Camera.TargetTexture = null;
        }
    }
}
