namespace Desktop.Tests;

public sealed class GameTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Theory]
    [InlineData("--shot")]
    [InlineData("--record")]
    public void OutputThatCannotBeWritten_IsToldBeforeTheGameStarts(string option)
    {
        var arguments = StartArguments.Read(["--data", _folder + "/data", "--frames", "1", option, _folder]);
        var reason = Assert.Throws<StartException>(() => Game.Run(arguments));
        Assert.Contains(_folder, reason.Message);
    }

    [Fact]
    public void OldPicture_StaysWhenTheGameCannotStart()
    {
        var picture = Path.Combine(_folder, "keep.png");
        File.WriteAllText(picture, "old");
        var arguments = StartArguments.Read(["--data", _folder + "/data", "--frames", "1", "--shot", picture, "--record", _folder]);
        Assert.Throws<StartException>(() => Game.Run(arguments));
        Assert.Equal("old", File.ReadAllText(picture));
    }
}
