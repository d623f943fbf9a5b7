namespace Platform.Tests.Rendering;

public class RenderTextureTests
{
    private const int Center = RenderedGame.Size / 2;

    [Theory]
    [InlineData(1)]
    [InlineData(4)]
    public void CameraWithTarget_WritesCoverageToAlpha(int samples)
    {
        using var game = new RenderedGame();
        game.AddSquare(new Color(1, 0, 0), halfSize: 0.5f);
        game.AddSquare(Color.White, z: 1, halfSize: 0.25f);
        game.Camera.TargetTexture = new RenderTexture(32, 16, samples);
        game.Camera.BackgroundColor = Color.Clear;

        game.Draw().Shows(Center, Center, new(0, 0, 0));

        var image = game.Read(game.Camera.TargetTexture);
        Assert.Equal(new Color(1, 0, 0, 1), image.GetPixel(16, 8));
        Assert.Equal(Color.Clear, image.GetPixel(1, 1));
    }

    [Fact]
    public void Copy_OntoItself_ReadsOldContent()
    {
        using var game = new RenderedGame();
        var texture = RenderTexture.Rent(8, 8);
        var fill = new Material(new Shader("fill", "#vector _Color\n#fragment\nvoid main() { pixel = _Color; }"));
        fill.SetColor("_Color", new Color(0.5f, 0.25f, 0));
        game.Engine.Graphics.Copy(null, texture, fill);

        var swapChannels = new Material(new Shader("swap", "#texture _MainTex\n#fragment\nvoid main() { pixel = vec4(texture(_MainTex, uv).brg, 1); }"));
        game.Engine.Graphics.Copy(texture, texture, swapChannels);

        game.Read(texture).Shows(4, 4, new(0, 127, 64));
        texture.Return();
        Assert.Same(texture, RenderTexture.Rent(8, 8));
        Assert.Empty(game.Messages);
    }

    [Fact]
    public void PostEffect_IsApplied_BeforeLaterCamerasRender()
    {
        using var game = new RenderedGame();
        game.Camera.SceneObject.AddComponent<Inversion>();
        game.Camera.CullingMask = 1;
        var second = new SceneObject("second").AddComponent<Camera>();
        (second.DrawOrder, second.ClearsColor, second.CullingMask) = (1, false, 2);
        (second.IsOrthographic, second.OrthographicSize) = (true, 1);
        second.Transform.Position = new Vector3(0, 0, -10);
        game.AddSquare(new Color(1, 0, 0));
        game.AddSquare(new Color(1, 0, 0), halfSize: 0.5f).SceneObject.Layer = 1;

        var image = game.Draw();

        image.Shows(4, 4, new(0, 255, 255));
        image.Shows(Center, Center, new(255, 0, 0));
    }

    [Fact]
    public void PostEffect_CanDrawOverImage_WithoutReadingIt()
    {
        using var game = new RenderedGame();
        game.Camera.SceneObject.AddComponent<Veil>();
        game.AddSquare(new Color(1, 0, 0));

        game.Draw().Shows(Center, Center, new(127, 0, 127));
    }

    [Fact]
    public void CoveredCamera_IsSkipped_UntilUncovered()
    {
        using var game = new RenderedGame();
        game.AddSquare(new Color(1, 0, 0));
        game.Camera.CoverCount = 2;
        game.Draw().Shows(Center, Center, new(0, 0, 0));

        // An explicit call still renders the camera.
        game.Camera.Render();
        game.Read(null).Shows(Center, Center, new(255, 0, 0));

        game.Camera.CoverCount--;
        game.Draw().Shows(Center, Center, new(0, 0, 0));
        game.Camera.CoverCount--;
        game.Draw().Shows(Center, Center, new(255, 0, 0));
    }

    [Theory]
    [InlineData(true, 16, 4)]
    [InlineData(true, 18, 1)]
    [InlineData(false, 18, 4)]      // a GPU that waits for vertical sync
    [InlineData(false, 26, 1)]
    public void Antialiasing_IsDisabled_WhenFramesTakeTooLong(bool isSoftware, int milliseconds, int samples)
    {
        var msaa = new AdaptiveMsaa(4, isSoftware);
        for (var i = 0; i < 100; i++)
            msaa.RecordFrameTime(TimeSpan.FromMilliseconds(milliseconds), isWindowFocused: false);

        Assert.Equal(samples, msaa.Samples);
    }

    [Fact]
    public void Antialiasing_IsKept_WhileWindowIsUnfocused()
    {
        var msaa = new AdaptiveMsaa(4, isSoftwareRenderer: false);
        msaa.RecordFrameTime(TimeSpan.FromMilliseconds(16), isWindowFocused: true);
        for (var i = 0; i < 100; i++)
            msaa.RecordFrameTime(TimeSpan.FromMilliseconds(50), isWindowFocused: false);

        Assert.Equal(4, msaa.Samples);
    }

    [Fact]
    public void Screenshot_IsOpaque()
    {
        using var game = new RenderedGame();
        game.AddSquare(new Color(1, 1, 1, 0.5f));

        Assert.Equal(Color.White, game.Draw().GetPixel(32, 32));
    }

    [Fact]
    public void ReadPixels_SkipsOnlyPixelsOutsideOfTexture()
    {
        using var game = new RenderedGame();
        game.AddSquare(new Color(1, 0, 0));
        game.Draw();
        var texture = new Texture2D(8, 8);

        texture.ReadPixels(new Rect(0, 0, 8, 8), -2, 4);

        Assert.Equal(new Color(1, 0, 0), texture.GetPixel(5, 4));
        Assert.Equal(Color.Clear, texture.GetPixel(6, 4));
    }

    [Fact]
    public void RenderTexture_Throws_WhenTooLarge()
    {
        Assert.Throws<ArgumentException>(() => new RenderTexture(65536, 65536));
        Assert.Equal(16384, new RenderTexture(16384, 4096).Width);
    }

    [Fact]
    public void Render_IntoSmallerTexture_MatchesWindow()
    {
        using var game = new RenderedGame();
        game.AddSquare(new Color(0, 1, 0));
        var canvas = new SceneObject("canvas").AddComponent<Canvas>();
        canvas.WorldCamera = game.Camera;
        var image = new SceneObject("image").AddComponent<Image>();
        image.Transform.SetParent(canvas.Transform, false);
        image.Color = new Color(1, 0, 0);
        image.UIRect.SizeDelta = new Vector2(RenderedGame.Size / 2f);
        var window = game.Draw();

        game.Camera.TargetTexture = RenderTexture.Rent(RenderedGame.Size / 2, RenderedGame.Size / 2);
        game.Camera.Render();
        var small = game.Read(game.Camera.TargetTexture);

        for (var i = 2; i < 32; i += 4)
            small.Shows(i, 16, window.GetPixel(i * 2, 32));
        small.Shows(16, 16, new(255, 0, 0));
        small.Shows(4, 16, new(0, 255, 0));
    }

    private sealed class Inversion : Component, IPostEffect
    {
        private readonly Material _material = new(new Shader("invert",
            "#texture _MainTex\n#fragment\nvoid main() { pixel = vec4(1.0 - texture(_MainTex, uv).rgb, 1); }"));

        public void Draw(RenderTexture? source, RenderTexture target) =>
            Engine.Current.Graphics.Copy(source, target, _material);
    }

    private sealed class Veil : Component, IPostEffect
    {
        private readonly Material _material = new(new Shader("veil", "#blend alpha\n#fragment\nvoid main() { pixel = vec4(0, 0, 1, 0.5); }"));

        public bool ReadsSource => false;

        public void Draw(RenderTexture? source, RenderTexture target)
        {
            Assert.Null(source);
            Engine.Current.Graphics.Copy(source, target, _material);
        }
    }
}
