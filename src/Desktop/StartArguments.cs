namespace Desktop;

internal sealed record StartArguments
{
    public const string Help = """
        --size 1280x720   sets the window's size
        --data DIR        keeps the game's files there, instead of in the user's data folder
        --package DIR     plays the content that is packed there
        --updates         looks for updates
        --frames N        quits after N frames and reports on the start
        --shot FILE.png   saves the last frame
        --record FILE.wav records the sound, instead of playing it
        --log             prints the whole log, not only errors
        --check           fails if the scripts did not run or the last frame is a single colour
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

    /// <summary>Whether it is an error if the scripts weren't reached or the last frame has only one color.</summary>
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
        var read = new StartArguments();
        for (var i = 0; i < args.Length; i++)
        {
            if (read.WithFlag(args[i]) is { } changed)
            {
                read = changed;
                continue;
            }

            var value = i + 1 < args.Length ? args[i + 1] : "";
            read = args[i++] switch
            {
                "--data" when value != "" => read with { DataFolder = Path.GetFullPath(value) },
                "--package" when value != "" => read with { PackageFolder = Path.GetFullPath(value) },
                "--frames" when int.TryParse(value, out var frames) && frames > 0 => read with { FrameLimit = frames },
                "--shot" when value != "" => read with { ScreenshotPath = Path.GetFullPath(value) },
                "--record" when value != "" => read with { RecordingPath = Path.GetFullPath(value) },
                "--size" when TryReadSize(value, out var width, out var height) => read with { Width = width, Height = height },
                var option when Help.Contains(option + ' ') => throw new StartException($"{option} needs a valid value; see --help."),
                var other => throw new StartException($"Unknown option \"{other}\"; see --help."),
            };
        }

        return read;
    }

    /// <summary>Applies an option that has no value; returns null for all others.</summary>
    private StartArguments? WithFlag(string option) => option switch
    {
        "--check" => this with { IsTestRun = true },
        "--updates" => this with { ChecksUpdates = true },
        "--log" => this with { ShowsLog = true },
        _ => null,
    };

    private static bool TryReadSize(string text, out int width, out int height)
    {
        height = 0;
        var parts = text.Split('x');
        return int.TryParse(parts[0], out width) && parts.Length == 2 && int.TryParse(parts[1], out height) && width > 0 && height > 0;
    }
}
