namespace Platform.Tests.UI;

public sealed class WorldTextTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(TextAlignment.MiddleCenter, 0, 0)]
    [InlineData(TextAlignment.UpperLeft, 1, -1)]
    [InlineData(TextAlignment.LowerRight, -1, 1)]
    public void Anchor_DeterminesWhichPointIsAtObject(TextAlignment anchor, float x, float y)
    {
        var text = new SceneObject("t").AddComponent<WorldText>();
        text.Content = "1200\n<color=#ff0000>50</color>";
        text.FontSize = 20;
        text.Anchor = anchor;
        text.Alignment = HorizontalAlignment.Center;
        text.Transform.Position = new Vector3(100, 50, 3);
        text.Transform.LocalScale = new Vector3(0.5f);

        _game.RunFrames();

        var bounds = text.WorldBounds;
        Assert.InRange(bounds.Size.Y, 1.2f, 3);
        Assert.Equal(100 + x * bounds.Extents.X, bounds.Center.X, 0.3f);
        Assert.Equal(50 + y * bounds.Extents.Y, bounds.Center.Y, 0.3f);

        text.Content = "1200";
        _game.RunFrames();
        Assert.True(text.WorldBounds.Size.Y < bounds.Size.Y);
    }
}
