using System.Runtime;
using System.Runtime.InteropServices;
using Plugins.Base;

namespace Desktop;

/// <summary>Opens the window and runs frames until the player closes it or the game quits.</summary>
internal static class Game
{
    /// <summary>Title of the window, and name of the folder with the player's data.</summary>
    public const string Title = "Vorhal";

    private const int DefaultWidth = 1280;
    private const int DefaultHeight = 720;

    /// <returns>The exit code of the process: 1 if any error was logged.</returns>
    public static int Run(CommandLineArguments arguments)
    {
        var hasErrors = false;
        if (!arguments.ShowFullLog)
            GameConsole.Output = null;
        GameConsole.ErrorOutput = Console.Error;
        GameConsole.MessageWritten += (_, _, kind) => hasErrors |= kind is MessageKind.Error or MessageKind.Exception;

        NativeHeap.SetAllocationThresholds();
        MainThread.RaiseStackLimit();
        CheckLibraries();
        var folders = CreateFolders(arguments);
        using var dataLock = LockDataFolder(arguments.DataFolder);
        using var screenshot = OpenOutputFile(arguments.ScreenshotPath);
        using var recording = OpenOutputFile(arguments.RecordingPath);
        WarmUp(folders);
        using var window = OpenWindow(arguments);
        using var signals = new ShutdownSignals();
        using (var engine = new Engine(new EngineOptions
        {
            Window = window,
            Graphics = GraphicsDevice.CreateOpenGl(window),
            Sound = recording == null ? SoundOutput.OpenDevice() : SoundOutput.CreateFile(Truncate(recording)),
            RandomSeed = Environment.TickCount,
            Language = SystemLanguage.Read(Environment.GetEnvironmentVariable),
            Folders = folders,
        }))
        {
            // From here on, errors also go to the log file.
            BaseLogger.Init();
            DesktopBootstrapper.Run(engine, arguments.CheckForUpdates, arguments.FrameLimit == null ? null : Console.Out);
            RunMainLoop(engine, signals, arguments);
            if (arguments.IsTestRun && !LuaScriptMgr.IsValue())
                GameConsole.Error("The scripts didn't start.");
            if (screenshot != null || arguments.IsTestRun)
                TakeScreenshot(window, screenshot, arguments.IsTestRun);
        }

        return hasErrors ? 1 : 0;
    }

    /// <summary>Reports missing native libraries: some players copy only the program file out of its folder.</summary>
    private static void CheckLibraries()
    {
        string[] libraries = ["libSkiaSharp", "SDL3"];
        if (Array.Find(libraries, static name => !NativeLibrary.TryLoad(name, typeof(Game).Assembly, null, out _)) is { } missing)
            throw new StartupException($"{missing} can't be loaded. Copy the complete game again, not only the program file.");
        if (!DesktopBootstrapper.CanRunScripts)
            throw new StartupException(
                "LuaJIT is missing. Copy the complete game again, or run: sudo apt install libluajit-5.1-2 lua-cjson lua-lpeg lua-socket");
    }

    private static AppFolders CreateFolders(CommandLineArguments arguments)
    {
        var cache = Path.Combine(arguments.DataFolder, "cache");
        try
        {
            Directory.CreateDirectory(cache);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            throw new StartupException($"{Title} can't create the folder {cache}; choose another folder with --data DIR. {exception.Message}");
        }

        return new AppFolders(arguments.DataFolder, arguments.PackageFolder, cache);
    }

    /// <summary>
    /// Opens an output file at startup so that a wrong path fails now and not after an hour of play. An existing file keeps its
    /// content until the game writes.
    /// </summary>
    private static FileStream? OpenOutputFile(string? path)
    {
        try
        {
            if (Path.GetDirectoryName(path) is { } folder)
                Directory.CreateDirectory(folder);

            // Unbuffered: with a full disk, the last bytes would otherwise fail on closing, when the log file is already closed.
            return path == null ? null : new FileStream(path, FileMode.OpenOrCreate, FileAccess.Write, FileShare.Read, bufferSize: 0);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            throw new StartupException($"{Title} can't write {path}: {exception.Message}");
        }
    }

    /// <summary>Clears the file, unless it is a device or a pipe.</summary>
    private static FileStream Truncate(FileStream file)
    {
        if (file is { CanSeek: true, Length: > 0 })
            file.SetLength(0);
        return file;
    }

    /// <summary>Prevents a second game with the same data folder: each would overwrite the other's progress.</summary>
    private static FileStream LockDataFolder(string folder)
    {
        var path = Path.Combine(folder, "running");
        try
        {
            return new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 1, FileOptions.DeleteOnClose);
        }
        catch (UnauthorizedAccessException)
        {
            throw new StartupException($"{Title} can't save in {folder}; choose another folder with --data DIR.");
        }
        catch (IOException exception)
        {
            throw new StartupException(File.Exists(path)
                ? $"{Title} is already running; use --data DIR for a second game."
                : $"{Title} can't save in {folder}; choose another folder with --data DIR. {exception.Message}");
        }
    }

    private static IWindow OpenWindow(CommandLineArguments arguments)
    {
        var icon = new Texture2D(1, 1, TextureFormat.Rgba32);
        using var file = new MemoryStream();
        typeof(Game).Assembly.GetManifestResourceStream("icon.png")!.CopyTo(file);
        icon.LoadImage(file.GetBuffer().AsSpan(0, (int)file.Length));
        try
        {
            var (width, height) = arguments.Size ?? (DefaultWidth, DefaultHeight);

            // The desktop's scale only applies to the default size, so that screenshots have the requested size on every screen.
            var isExactSize = arguments.Size != null;
            var window = NativeWindow.Open(Title, width, height, icon, isExactSize);

            // Wayland measures new windows in the desktop's coordinates, not in pixels.
            if (isExactSize)
                window.Resize(width, height, fullScreen: false);
            return window;
        }
        catch (InvalidOperationException exception)
        {
            throw new StartupException($"{Title} can't open a window ({exception.Message}).");
        }
    }

    /// <summary>Starts background work that would otherwise delay the first frames.</summary>
    private static void WarmUp(AppFolders folders)
    {
        // Compiles the methods that the last run used.
        ProfileOptimization.SetProfileRoot(folders.TemporaryCache);
        ProfileOptimization.StartProfile("start.profile");

        // Loads the native image library.
        Task.Run(static () => new Texture2D(1, 1, TextureFormat.Rgb24).EncodePng());
    }

    private static void RunMainLoop(Engine engine, ShutdownSignals signals, CommandLineArguments arguments)
    {
        var pacer = new FramePacer(engine.Clock.TimeProvider);
        while (!engine.IsQuitting && !engine.Window.IsCloseRequested && !signals.IsReceived && engine.Clock.FrameCount != arguments.FrameLimit)
        {
            engine.RunFrame();
            pacer.WaitForNextFrame(engine.TargetFrameRate);
        }
    }

    private static void TakeScreenshot(IWindow window, FileStream? file, bool isTestRun)
    {
        var frame = new Texture2D(window.Width, window.Height, TextureFormat.Rgb24);
        frame.ReadPixels(new Rect(0, 0, window.Width, window.Height));
        if (file != null)
            Truncate(file).Write(frame.EncodePng());
        if (isTestRun && !frame.Pixels.ContainsAnyExcept(frame.Pixels[0]))
            GameConsole.Error("The last frame has only one color.");
    }
}

/// <summary>Catches the signals that end the game, such as Ctrl+C, so it can save first.</summary>
internal sealed class ShutdownSignals : IDisposable
{
    private readonly PosixSignalRegistration[] _registrations;
    private volatile bool _isReceived;

    public ShutdownSignals() => _registrations =
        Array.ConvertAll([PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP], signal => PosixSignalRegistration.Create(signal, HandleSignal));

    public bool IsReceived => _isReceived;

    public void Dispose() => Array.ForEach(_registrations, static registration => registration.Dispose());

    private void HandleSignal(PosixSignalContext context)
    {
        // A second Ctrl+C ends the game at once. Other signals don't, since the system may send two of them in a row.
        context.Cancel = !_isReceived || context.Signal != PosixSignal.SIGINT;
        _isReceived = true;
    }
}

/// <summary>Reads the user's language from the environment variables.</summary>
internal static class SystemLanguage
{
    /// <summary>Returns a locale such as "zh_CN", or an empty string if none is set.</summary>
    /// <param name="getVariable">Returns the value of an environment variable, or null.</param>
    public static string Read(Func<string, string?> getVariable)
    {
        string[] names = ["LC_ALL", "LC_MESSAGES", "LANG"];
        var locale = names.Select(getVariable).FirstOrDefault(static value => !string.IsNullOrEmpty(value)) ?? "";

        // Removes the encoding and the modifier, as in "de_DE.UTF-8@euro".
        return locale.Split('.', '@')[0];
    }
}

/// <summary>Thrown if the game can't start. The message is for the player.</summary>
internal sealed class StartupException(string reason) : Exception(reason);
