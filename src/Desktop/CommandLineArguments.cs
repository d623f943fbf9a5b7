using System.Globalization;

namespace Desktop;

internal sealed record CommandLineArguments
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
    public bool CheckForUpdates { get; init; }

    /// <summary>Whether the terminal shows all log messages, not only warnings and errors.</summary>
    public bool ShowFullLog { get; init; }

    /// <summary>Size of the window in pixels; null for the default size.</summary>
    public (int Width, int Height)? Size { get; init; }

    /// <exception cref="StartupException">An argument is unknown or has an invalid value.</exception>
    public static CommandLineArguments Parse(string[] args)
    {
        var arguments = new CommandLineArguments();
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
                "--data" => arguments with { DataFolder = ParsePath(option, value, "a folder") },
                "--package" => arguments with { PackageFolder = ParsePath(option, value, "a folder") },
                "--shot" => arguments with { ScreenshotPath = ParsePath(option, value, "a file name") },
                "--record" => arguments with { RecordingPath = ParsePath(option, value, "a file name") },
                "--frames" => arguments with
                {
                    FrameLimit = ParseCount(value) ?? throw new StartupException("--frames needs a whole number above 0."),
                },
                "--size" => arguments.WithSize(value),
                _ => throw new StartupException($"Unknown option \"{option}\"; see --help."),
            };
        }

        return arguments;
    }

    /// <summary>Applies an option that has no value; returns null for all others.</summary>
    private CommandLineArguments? WithFlag(string option) => option switch
    {
        "--check" => this with { IsTestRun = true },
        "--updates" => this with { CheckForUpdates = true },
        "--log" => this with { ShowFullLog = true },
        _ => null,
    };

    private CommandLineArguments WithSize(string value) =>
        value.Split('x') is [var width, var height]
        && ParseCount(width) is <= NativeWindow.MaxSize and var x
        && ParseCount(height) is <= NativeWindow.MaxSize and var y
            ? this with { Size = (x, y) }
            : throw new StartupException($"--size needs a width and a height up to {NativeWindow.MaxSize}, such as 1280x720.");

    private static string ParsePath(string option, string value, string expected) =>
        value != "" ? Path.GetFullPath(value) : throw new StartupException($"{option} needs {expected}.");

    /// <summary>Returns null unless the text is a whole number above 0.</summary>
    private static int? ParseCount(string text) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var count) && count > 0 ? count : null;
}
