namespace Desktop.Tests;

public class StartArgumentsTests
{
    [Fact]
    public void Options_AreAccepted_InAnyOrder()
    {
        var arguments = CommandLineArguments.Parse(["--check", "--frames", "3", "--log", "--size", "20x30", "--updates"]);

        Assert.True(arguments.IsTestRun && arguments.ShowFullLog && arguments.CheckForUpdates);
        Assert.Equal((3, (20, 30)), (arguments.FrameLimit, arguments.Size));
    }

    [Theory]
    [InlineData("--frames needs a whole number above 0.", "--frames")]
    [InlineData("--frames needs a whole number above 0.", "--frames", "-3")]
    [InlineData("--data needs a folder.", "--data", "--log")]
    [InlineData("--shot needs a file name.", "--shot")]
    [InlineData("--size needs a width and a height up to 8192, such as 1280x720.", "--size", "20")]
    [InlineData("--size needs a width and a height up to 8192, such as 1280x720.", "--size", "20000x20000")]
    [InlineData("Unknown option \"the\"; see --help.", "the")]
    [InlineData("Unknown option \"--\"; see --help.", "--log", "--")]
    public void Read_ExplainsError_IfArgumentIsWrong(string message, params string[] arguments) =>
        Assert.Equal(message, Assert.Throws<StartupException>(() => CommandLineArguments.Parse(arguments)).Message);
}
