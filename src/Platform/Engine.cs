namespace Platform;

/// <summary>One run of the game: its window, clock, input and scene. One at a time, on the main thread.</summary>
public sealed partial class Engine : IDisposable
{
    private static Engine? s_current;

    /// <summary>None when the folders were given.</summary>
    private readonly TemporaryFolder? _ownFolder;
    private readonly string _language;

    public Engine(EngineOptions options)
    {
        if (s_current != null)
            throw new InvalidOperationException("An engine is already running.");

        s_current = this;
        MainThread.Claim();
        _language = options.Language;
        Window = options.Window;
        Folders = options.Folders ?? (_ownFolder = new TemporaryFolder()).Folders;
        Clock = new GameClock(options.Time);
        Random = new GameRandom(options.RandomSeed);
        World = new World(Clock);
        Settings = new SettingsStore(Path.Combine(Folders.Persistent, "settings.json"), options.Time);
        Graphics = new RenderSystem(options.Graphics, Window, Clock);
        Ui = new UiSystem(Graphics);
        Graphics.Screens = Ui;
        Sound = new SoundSystem(options.Sound);
    }

    /// <summary>Told when all scene objects are gone, and before the graphics go.</summary>
    public static event Action? Ended;

    /// <summary>The running engine.</summary>
    public static Engine Current => s_current ?? throw new InvalidOperationException("No engine is running.");

    public static bool IsRunning => s_current != null;

    public IWindow Window { get; }

    public AppFolders Folders { get; }

    public GameClock Clock { get; }

    public GameRandom Random { get; }

    public GameInput Input { get; } = new();

    public World World { get; }

    public Tweens Tweens { get; } = new();

    /// <summary>Frames a second that the program aims at; 0 or less: as many as the screen shows.</summary>
    public int TargetFrameRate { get; set; } = 60;

    /// <summary>Whether the player is in the game's window.</summary>
    public bool IsFocused { get; private set; } = true;

    /// <summary>Whether the player has minimised the game's window.</summary>
    public bool IsPaused { get; private set; }

    /// <summary>Whether the game has asked to end after this frame.</summary>
    public bool IsQuitting { get; private set; }

    /// <summary>Whether the player's system speaks a language, such as "zh", or "zh_TW" for that of one country.</summary>
    public bool Speaks(string language) => $"{_language}_".StartsWith($"{language}_", StringComparison.Ordinal);

    public void Quit() => IsQuitting = true;

    /// <summary>Runs one frame, in the order in which its parts need each other.</summary>
    public void RunFrame()
    {
        Clock.BeginFrame();
        Input.BeginFrame();
        Window.Pump(Input);
        TellWindowState();
        Ui.Events.Step(Input);

        Tweens.Step(Clock.DeltaTime);
        World.RunSteps();
        World.RunAnimations();
        World.RunLateSteps();
        World.RunEffects();

        Ui.UpdateCanvases();
        Sound.Step(Clock.Frame);
        Graphics.DrawFrame();
        World.EndFrame();
    }

    public void Dispose()
    {
        if (s_current != this)
            return;

        // First of all, since the rest may fail.
        Settings.Save();
        try
        {
            World.Tell(static component => component.OnAppQuit());
            World.Dispose();
            Ended?.Invoke();
            Sound.Dispose();
            Fonts.Dispose();
            Graphics.Dispose();
        }
        finally
        {
            Settings.Dispose();
            s_current = null;
            _ownFolder?.Dispose();
        }
    }

    private void TellWindowState()
    {
        if (IsFocused != Window.IsFocused)
        {
            IsFocused = Window.IsFocused;
            World.Tell(IsFocused ? static component => component.OnAppFocus(true) : static component => component.OnAppFocus(false));
        }

        if (IsPaused != Window.IsMinimised)
        {
            IsPaused = Window.IsMinimised;
            World.Tell(IsPaused ? static component => component.OnAppPause(true) : static component => component.OnAppPause(false));
        }
    }
}
