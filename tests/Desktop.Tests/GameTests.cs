using System.Diagnostics;
using SDL;

namespace Desktop.Tests;

public sealed class GameTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    /// <summary>Path of the tests' assembly without its extension.</summary>
    private static string TestsPath => Path.ChangeExtension(typeof(GameTests).Assembly.Location, null);

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Theory]
    [InlineData("--shot")]
    [InlineData("--record")]
    public void UnwritableOutput_IsReported_BeforeGameStarts(string option)
    {
        var arguments = CommandLineArguments.Parse(["--data", _folder + "/data", "--frames", "1", option, _folder]);
        var exception = Assert.Throws<StartupException>(() => Game.Run(arguments));
        Assert.Contains(_folder, exception.Message);
    }

    [Fact]
    public void ExistingScreenshot_IsKept_WhenGameCannotStart()
    {
        var path = Path.Combine(_folder, "keep.png");
        File.WriteAllText(path, "old");
        var arguments = CommandLineArguments.Parse(["--data", _folder + "/data", "--frames", "1", "--shot", path, "--record", _folder]);
        Assert.Throws<StartupException>(() => Game.Run(arguments));
        Assert.Equal("old", File.ReadAllText(path));
    }

    /// <summary>Two games would overwrite each other's progress.</summary>
    [Fact]
    public void SecondGame_DoesNotStart_WithSameDataFolder()
    {
        using var first = new FileStream(_folder + "/running", FileMode.Create, FileAccess.Write, FileShare.ReadWrite);
        var arguments = CommandLineArguments.Parse(["--data", _folder, "--frames", "1"]);
        Assert.Contains("is already running", Assert.Throws<StartupException>(() => Game.Run(arguments)).Message);
    }

    /// <summary>Some players copy only the program file.</summary>
    [Fact]
    public void MissingLibraries_AreReported_InOneLine()
    {
        foreach (var name in (string[])["Vorhal.dll", "AppCode.dll", "Platform.dll"])
            File.Copy(Path.Combine(AppContext.BaseDirectory, name), Path.Combine(_folder, name));

        var (code, _, errors) = Start("--runtimeconfig", TestsPath + ".runtimeconfig.json", _folder + "/Vorhal.dll", "--data", _folder);

        Assert.Equal(2, code);
        Assert.Contains("Copy the complete game again", Assert.Single(errors.Trim().Split('\n')));
    }

    [Fact]
    public void FullDisk_EndsGame_WithErrorAndSavedSettings()
    {
        var (code, _, errors) = Run("--shot", "/dev/full");

        Assert.Equal(1, code);
        Assert.Contains("/dev/full", errors);
        Assert.Contains("/dev/full", File.ReadAllText(Assert.Single(Directory.GetFiles(_folder + "/log"))));
        Assert.True(File.Exists(_folder + "/settings.json"));
    }

    [Fact]
    public unsafe Task ClosingWindow_EndsGame()
    {
        File.WriteAllBytes(_folder + "/Scenes.assetbundle", TestBundle.Pack("Scenes", ("Driver.scene", "[]")));
        SDL3.SDL_SetHintWithPriority(SDL3.SDL_HINT_VIDEO_DRIVER, "offscreen"u8, SDL_HintPriority.SDL_HINT_OVERRIDE);
        SDL3.SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_EVENTS);
        var close = new SDL_Event { quit = new() { type = SDL_EventType.SDL_EVENT_QUIT } };
        Assert.True(SDL3.SDL_PushEvent(&close));

        var arguments = CommandLineArguments.Parse(["--data", _folder, "--package", _folder]);
        return Task.Run(() => Game.Run(arguments)).WaitAsync(TimeSpan.FromSeconds(20));
    }

    [Fact]
    public void Options_TakeEffect()
    {
        Directory.CreateDirectory(_folder + "/res/Data");
        File.WriteAllText(_folder + "/res/Data/downloaded", "");
        var (code, log, _) = Run("--check", "--log", "--updates", "--shot", _folder + "/seen.png", "--record", _folder + "/heard.wav");

        Assert.Equal(1, code);
        Assert.Contains(_folder + " holds no packed game", log);
        Assert.Contains("The scripts didn't start.", log);
        Assert.Contains("The last frame has only one color.", log);
        Assert.Contains("PNG", File.ReadAllText(_folder + "/seen.png"));
        Assert.StartsWith("RIFF", File.ReadAllText(_folder + "/heard.wav"));

        // Downloads are only kept if the game checks for updates.
        Assert.True(File.Exists(_folder + "/res/Data/downloaded"));
    }

    /// <summary>Runs the program for one frame, without content.</summary>
    private (int Code, string Output, string Errors) Run(params string[] options) => Start([
        // The native libraries are next to the tests, and only the .deps.json file of the tests lists them.
        "--depsfile", TestsPath + ".deps.json", "--runtimeconfig", TestsPath + ".runtimeconfig.json", typeof(Game).Assembly.Location,
        "--data", _folder, "--package", _folder, "--frames", "1", .. options]);

    private static (int Code, string Output, string Errors) Start(params string[] arguments)
    {
        var start = new ProcessStartInfo("dotnet", ["exec", .. arguments])
        {
            Environment = { ["SDL_VIDEO_DRIVER"] = "offscreen" },
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        using var game = Process.Start(start)!;
        var output = game.StandardOutput.ReadToEndAsync();
        var errors = game.StandardError.ReadToEnd();
        game.WaitForExit();
        return (game.ExitCode, output.Result, errors);
    }
}
