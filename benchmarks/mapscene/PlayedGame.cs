/*
 * Starts the game with a temporary data folder and plays it up to the free map: the constructor
 * runs frames until the story opens, ends it, then waits for the guide and closes it. Scripts go
 * through the shared LuaScriptMgr.
 */
namespace Bench.mapscene;

/// <summary>The complete game in a hidden window, after the opening story.</summary>
internal sealed class PlayedGame : IDisposable
{
    /// <summary>
    /// Relative to the working folder, so the benchmark has to start where this path exists.
    /// </summary>
    private const string PackageFolder = "out/package";

    private readonly string _folder = Directory.CreateTempSubdirectory("frames-bench").FullName;
    private readonly IWindow _window = NativeWindow.OpenHidden(1280, 720);

    public PlayedGame()
    {
        Engine = new Engine(new EngineOptions
        {
            Window = _window,
            Graphics = GraphicsDevice.CreateOpenGl(_window),
            Folders = new AppFolders(_folder, Path.GetFullPath(PackageFolder), _folder),
        });
        DesktopBootstrapper.Run(Engine, checkForUpdates: false);
        // Looks in package.loaded, since require would load the view itself.
        RunUntil("return package.loaded['UI/StoryView'] and package.loaded['UI/StoryView'].isOpen");
        RunScript("require 'UI/StoryView':End()");
        RunUntil("return require 'UI/GuideView'.isOpen");
        RunScript("UIManager.Close(require 'UI/GuideView')");
    }

    public Engine Engine { get; }

    public static void RunScript(string script) => LuaScriptMgr.Instance.DoString(script);

    public void Resize(int width, int height) => _window.Resize(width, height, fullScreen: false);

    public void Dispose()
    {
        // The engine goes first, as its graphics device was created from the window.
        Engine.Dispose();
        _window.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    private void RunUntil(string condition)
    {
        // Checks for the manager first, as early frames may run before scripts start. Only a first
        // result of true ends the wait.
        while (!LuaScriptMgr.IsValue() || LuaScriptMgr.Instance.DoString(condition) is not [true, ..])
            Engine.RunFrame();
    }
}
