using System.Globalization;

namespace Desktop;

internal sealed record StartArguments
{
    public const string Help = """
        --size 1280x720     sets the window size
        --data DIR          keeps settings and saved games in this folder
        --package DIR       plays the game that is packed in this folder
        --updates           checks for updates
        --frames N          quits after N frames and prints the startup times
        --shot FILE.png     saves the last frame
        --record FILE.wav   saves the sound instead of playing it
        --log               prints the whole log, not only errors
        --check             reports an error if the scripts didn't start or the last frame has only one color
        """;

    /// <summary>Folder for the player's data.</summary>
    public string DataFolder { get; init; } = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), Game.Title);

    /// <summary>Folder with the packed game content.</summary>
    public string PackageFolder { get; init; } = Path.Combine(AppContext.BaseDirectory, "package");

    /// <summary>Number of frames until the game quits; null for no limit.</summary>
    public int? FrameLimit { get; init; }

    /// <summary>PNG file for the last frame, or null.</summary>
    public string? ScreenshotPath { get; init; }

    /// <summary>WAV file that records the sound instead of playing it, or null.</summary>
    public string? RecordingPath { get; init; }

    /// <summary>Whether to log an error if the scripts didn't start or the last frame has only one color.</summary>
    public bool IsTestRun { get; init; }

    /// <summary>Whether to check the content server for updates.</summary>
    public bool ChecksUpdates { get; init; }

    /// <summary>Whether the terminal shows all log messages, not only warnings and errors.</summary>
    public bool ShowsLog { get; init; }

    public int Width { get; init; } = 1280;

    public int Height { get; init; } = 720;

    /// <exception cref="StartException">An argument is unknown or has an invalid value.</exception>
    public static StartArguments Read(string[] args)
    {
        var arguments = new StartArguments();
        for (var i = 0; i < args.Length; i++)
        {
            if (arguments.WithFlag(args[i]) is { } changed)
            {
                arguments = changed;
                continue;
            }

            var option = args[i++];
            var value = i < args.Length && !args[i].StartsWith("--", StringComparison.Ordinal) ? args[i] : "";
            arguments = option switch
            {
                "--data" => arguments with { DataFolder = ReadPath(option, value, "a folder") },
                "--package" => arguments with { PackageFolder = ReadPath(option, value, "a folder") },
                "--shot" => arguments with { ScreenshotPath = ReadPath(option, value, "a file name") },
                "--record" => arguments with { RecordingPath = ReadPath(option, value, "a file name") },
                "--frames" => arguments with { FrameLimit = ReadCount(value) ?? throw new StartException("--frames needs a whole number above 0.") },
                "--size" => arguments.WithSize(value),
                _ => throw new StartException($"Unknown option \"{option}\"; see --help."),
            };
        }

        return arguments;
    }

    /// <summary>Applies an option that has no value; returns null for all others.</summary>
    private StartArguments? WithFlag(string option) => option switch
    {
        "--check" => this with { IsTestRun = true },
        "--updates" => this with { ChecksUpdates = true },
        "--log" => this with { ShowsLog = true },
        _ => null,
    };

    private StartArguments WithSize(string value) =>
        value.Split('x') is [var width, var height] && ReadCount(width) is <= NativeWindow.MaxSize and var x && ReadCount(height) is <= NativeWindow.MaxSize and var y
            ? this with { Width = x, Height = y }
            : throw new StartException($"--size needs a width and a height up to {NativeWindow.MaxSize}, such as 1280x720.");

    private static string ReadPath(string option, string value, string expected) =>
        value != "" ? Path.GetFullPath(value) : throw new StartException($"{option} needs {expected}.");

    /// <summary>Returns null unless the text is a whole number above 0.</summary>
    private static int? ReadCount(string text) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var count) && count > 0 ? count : null;
}
