using System.Diagnostics;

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

    [Fact]
    public void FullDisk_EndsTheGameInOrder()
    {
        // The libraries beside the tests are where their own files tell.
        var tests = Path.ChangeExtension(typeof(GameTests).Assembly.Location, null);
        var start = new ProcessStartInfo("dotnet", [
            "exec", "--depsfile", tests + ".deps.json", "--runtimeconfig", tests + ".runtimeconfig.json", typeof(Game).Assembly.Location,
            "--data", _folder, "--package", _folder, "--frames", "1", "--shot", "/dev/full"])
        {
            Environment = { ["SDL_VIDEO_DRIVER"] = "offscreen" },
            RedirectStandardError = true,
        };
        using var game = Process.Start(start)!;
        var errors = game.StandardError.ReadToEnd();
        game.WaitForExit();

        Assert.Equal(1, game.ExitCode);
        Assert.Contains("/dev/full", errors);
        Assert.Contains("/dev/full", File.ReadAllText(Assert.Single(Directory.GetFiles(_folder + "/log"))));
        Assert.True(File.Exists(_folder + "/settings.json"));
    }
}
