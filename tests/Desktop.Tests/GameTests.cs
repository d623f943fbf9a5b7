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
}
