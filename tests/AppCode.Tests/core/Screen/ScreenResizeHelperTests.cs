using Plugins.Common;
using Plugins.Utils;

namespace AppCode.Tests.core.Screen;

public sealed class ScreenResizeHelperTests : IDisposable
{
    private readonly TestGame _game = new();
    private int _calls;

    public ScreenResizeHelperTests() => ScreenResizeHelper.Init();

    public void Dispose()
    {
        ScreenResizeHelper.RemoveAllCallback();
        DriverConfig.isPortrait = true;
        _game.Dispose();
    }

    [Theory]
    [InlineData(true, 1080, 2400, true, 720, 1600)]
    [InlineData(true, 1536, 2048, false, 960, 1280)]
    [InlineData(true, 1440, 2560, true, 720, 1280)]
    [InlineData(false, 2400, 1080, false, 1600, 720)]
    public void ScreenSize_KeepsDesignWidthOrHeight(bool portrait, int width, int height, bool fitsWidth, float x, float y)
    {
        DriverConfig.isPortrait = portrait;
        ScreenResizeHelper.SetResolution(width, height, false, () => _calls++);
        Assert.Equal(1, _calls);
        ScreenResizeHelper.Update();

        Assert.Equal(fitsWidth, ScreenResizeHelper.isFitWidth);
        var size = ScreenResizeHelper.ScreenSize();
        Assert.Equal(x, size.X, 0.001f);
        Assert.Equal(y, size.Y, 0.001f);
    }

    [Fact]
    public void SizeChange_RunsEachRegisteredCallback()
    {
        ScreenResizeHelper.AddCallback(Count);
        ScreenResizeHelper.AddCallback(Count);
        Assert.Contains("ScreenResizeHelper AddCallback duplicate", _game.Messages.Single().Text);

        // An error in one callback doesn't stop the others.
        ScreenResizeHelper.RemoveAllCallback();
        ScreenResizeHelper.AddCallback(static () => throw new InvalidOperationException("too wide"));
        ScreenResizeHelper.AddCallback(Count);
        ScreenResizeHelper.AddCallback(Count);
        ScreenResizeHelper.Update();
        Assert.Equal(0, _calls);
        _game.Window.Height++;
        ScreenResizeHelper.Update();
        Assert.Equal(2, _calls);

        ScreenResizeHelper.RemoveCallback(Count);
        _game.Window.Width++;
        ScreenResizeHelper.Update();
        Assert.Equal(3, _calls);
    }

    private void Count() => _calls++;
}
