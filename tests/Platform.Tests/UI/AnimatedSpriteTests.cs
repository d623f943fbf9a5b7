namespace Platform.Tests.UI;

public sealed class AnimatedSpriteTests : IDisposable
{
    private readonly Screen _screen = new();

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void AnimatedSprite_PlaysAnimations_InLayers()
    {
        var figure = AddFigure();
        _screen.Game.RunFrames();
        Assert.Equal([0f], VisibleFrames());

        _screen.Game.RunFrames(8);
        Assert.Equal([0.25f], VisibleFrames());

        figure.Play(1, "wink", loop: false);
        _screen.Game.RunFrames(8);
        Assert.Equal([0, 0.5f], VisibleFrames());

        figure.StartLoops = false;
        figure.Restart();
        _screen.Game.RunFrames(30);
        Assert.Equal([0.25f], VisibleFrames());

        figure.Play(0, "fly", loop: true);
        _screen.Game.RunFrames();
        Assert.Empty(VisibleFrames());
        Assert.Contains(_screen.Game.Messages, message => message.Text.Contains("no animation fly"));
    }

    [Fact]
    public void SecondAnimationLayer_CanStartInFirstFrame()
    {
        AddFigure().Play(1, "wink", loop: true);
        _screen.Game.RunFrames();
        Assert.Equal([0, 0.5f], VisibleFrames());
    }

    [Fact]
    public void AnimationPlayedBeforeFirstFrame_Continues_UntilRestart()
    {
        var figure = AddFigure();
        figure.Play(0, "wink", loop: true);
        _screen.Game.RunFrames();
        Assert.Equal([0.5f], VisibleFrames());

        figure.Restart();
        _screen.Game.RunFrames();
        Assert.Equal([0f], VisibleFrames());
    }

    private AnimatedSprite AddFigure()
    {
        var figure = _screen.Add<AnimatedSprite>("general", _screen.Root);
        figure.StartAnimation = "walk";
        figure.Animations = new SpriteAnimations(new Texture2D(64, 32), 8, new Vector2(0.5f, 0), new Dictionary<string, Rect[]>
        {
            ["walk"] = [new(0, 0, 16, 32), new(16, 0, 16, 32)],
            ["wink"] = [new(32, 0, 8, 8)],
        });
        return figure;
    }

    /// <summary>The left texture coordinate of each visible image.</summary>
    private float[] VisibleFrames() => [.. _screen.Batches.SelectMany(static batch =>
        Enumerable.Range(0, batch.IndexCount / 6)
            .Select(quad => batch.Mesh.GetUvs(0)[batch.Mesh.Triangles[batch.FirstIndex + quad * 6]].X))];
}
