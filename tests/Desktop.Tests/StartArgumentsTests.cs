namespace Desktop.Tests;

public class StartArgumentsTests
{
    [Fact]
    public void Options_AreAccepted_InAnyOrder()
    {
        var read = StartArguments.Read(["--check", "--frames", "3", "--log", "--size", "20x30", "--updates"]);

        Assert.True(read.IsTestRun && read.ShowsLog && read.ChecksUpdates);
        Assert.Equal((3, 20, 30), (read.FrameLimit, read.Width, read.Height));
    }

    [Theory]
    [InlineData("--frames")]
    [InlineData("--frames", "--log")]
    [InlineData("--size", "20")]
    [InlineData("3", "--log")]
    public void InvalidOption_IsNamedInError(params string[] arguments) =>
        Assert.Contains(arguments[0], Assert.Throws<StartException>(() => StartArguments.Read(arguments)).Message);
}
