namespace Platform;

/// <summary>Owns the game's subsystems and runs its frames. Only one engine exists at a time. Main thread only.</summary>
public sealed partial class Engine : IDisposable
{
    private static Engine? s_current;

    /// <summary>Null if the options specified the folders.</summary>
    private readonly TemporaryFolder? _temporaryFolder;
    private readonly string _language;

    public Engine(EngineOptions options)
    {
        if (s_current != null)
            throw new InvalidOperationException("An engine is already running.");

        s_current = this;
        MainThread.RegisterCurrentThread();
        _language = options.Language;
        Window = options.Window;
        Folders = options.Folders ?? (_temporaryFolder = new TemporaryFolder()).Folders;
        Clock = new GameClock(options.Time);
        Random = new GameRandom(options.RandomSeed);
        World = new World(Clock);
        Settings = new SettingsStore(Path.Combine(Folders.Persistent, "settings.json"), options.Time);
        SavedGame = new SettingsStore(Path.Combine(Folders.Persistent, "saved-game.json"), options.Time);
        Graphics = new RenderSystem(options.Graphics, Window, Clock);
        UI = new UISystem(Graphics);
        Graphics.UI = UI;
        Sound = new SoundSystem(options.Sound);
    }

    /// <summary>Raised after all scene objects are destroyed, before sound and graphics are disposed.</summary>
    public static event Action? Ended;

    public static Engine Current => s_current ?? throw new InvalidOperationException("No engine is running.");

    public static bool IsRunning => s_current != null;

    public IWindow Window { get; }

    public AppFolders Folders { get; }

    public GameClock Clock { get; }

    public GameRandom Random { get; }

    public GameInput Input { get; } = new();

    public World World { get; }

    public Tweens Tweens { get; } = new();

    /// <summary>Maximum frames per second. 0 or less: only limited by vsync.</summary>
    public int TargetFrameRate { get; set; } = 60;

    /// <summary>Whether the game's window has the input focus.</summary>
    public bool IsFocused { get; private set; } = true;

    /// <summary>Whether the game's window is minimized.</summary>
    public bool IsPaused { get; private set; }

    /// <summary>Whether the engine stops after this frame.</summary>
    public bool IsQuitting { get; private set; }

    /// <summary>Whether the system's language is the given one, such as "zh", or "zh_TW" for a regional variant.</summary>
    public bool IsSystemLanguage(string language) => $"{_language}_".StartsWith($"{language}_", StringComparison.Ordinal);

    public void Quit() => IsQuitting = true;

    /// <summary>Runs one frame. The order matters, since each step relies on the results of the steps before it.</summary>
    public void RunFrame()
    {
        Clock.BeginFrame();
        Input.BeginFrame();
        Window.PumpEvents(Input);
        NotifyWindowState();
        UI.Events.ProcessInput(Input);

        Tweens.Step(Clock.DeltaTime);
        World.RunSteps();
        World.RunAnimationSteps();
        World.RunLateSteps();
        World.RunEffectSteps();

        UI.UpdateCanvases();
        Sound.Step(Clock.Frame);
        Graphics.DrawFrame();
        World.EndFrame();
    }

    public void Dispose()
    {
        if (s_current != this)
            return;

        // Saved first, in case the rest fails.
        SavedGame.Save();
        Settings.Save();
        try
        {
            World.NotifyAll(static component => component.OnAppQuit());
            World.Dispose();
            Ended?.Invoke();
            Sound.Dispose();
            Fonts.Dispose();
            Graphics.Dispose();
        }
        finally
        {
            SavedGame.Dispose();
            Settings.Dispose();
            s_current = null;
            _temporaryFolder?.Dispose();
        }
    }

    private void NotifyWindowState()
    {
        if (IsFocused != Window.IsFocused)
        {
            IsFocused = Window.IsFocused;
            World.NotifyAll(IsFocused ? static component => component.OnAppFocus(true) : static component => component.OnAppFocus(false));
        }

        if (IsPaused != Window.IsMinimized)
        {
            IsPaused = Window.IsMinimized;
            World.NotifyAll(IsPaused ? static component => component.OnAppPause(true) : static component => component.OnAppPause(false));
        }
    }
}
