using LuaInterface.Native;
using Plugins.Common;
using Plugins.Utils;
using WordFilter;

/// <summary>Starts the game in a desktop program's new engine.</summary>
public static class BootStart
{
    private const string PackageId = "game.vorhal.client";

    /// <summary>The setting that keeps the digest of the package's list of files.</summary>
    private const string PackageKey = "package_list";

    /// <summary>False where the system lacks the scripts' library; the loading screen would stand still for ever.</summary>
    public static bool CanRunScripts => LuaLibrary.IsInstalled;

    /// <param name="checksUpdates">Whether the game asks the content server for newer files; else it shows what the package holds.</param>
    /// <param name="timeline">Is told when the start reaches its stages.</param>
    public static void Run(Engine engine, bool checksUpdates, TextWriter? timeline = null)
    {
        if (timeline != null)
            BootTimeline.Show(timeline);

        DropOldDownloads(engine, checksUpdates);
        ChooseLanguage(engine);

        var native = new DesktopNativeSide
        {
            VersionName = typeof(BootStart).Assembly.GetName().Version!.ToString(3),
            PackageId = PackageId,
            ShowDialog = ConfirmDialogView.Show,
            Quit = engine.Quit,
            Restart = static () => GameConsole.Warn("The game has a newer program: it takes over at the next start."),
        };
        NativeSide.Activity = native;
        NativeMessages.DeliverFrom(native);

        if (OpenScenes(engine.Folders.Package) is not Bundle scenes)
        {
            // There is nothing to show, not even a dialog's way out.
            engine.Quit();
            return;
        }

        engine.World.SceneSources.Insert(0, new ShippedScenes(scenes, checksUpdates));
        engine.World.LoadScene("Driver");
    }

    private static Bundle? OpenScenes(string package)
    {
        var path = package + "/Scenes.assetbundle";
        if (File.Exists(path))
            return Bundle.Open(path);

        GameConsole.Error($"{package} holds no packed game; game/README.md tells how to pack one.");
        return null;
    }

    /// <summary>
    /// Speaks the player's language from the first dialog on; the scripts can take over only much later. The first start takes that of
    /// the system.
    /// </summary>
    private static void ChooseLanguage(Engine engine)
    {
        LanguageDefine.instance.language = engine.Settings.Has(LanguageDefine.prefsKey)
            ? (LanguageDefine.LanguageType)engine.Settings.GetInt(LanguageDefine.prefsKey)
            : LanguageDefine.GetSystemLanguages().FirstOrDefault(HasTexts, LanguageDefine.LanguageType.ENG);

        bool HasTexts(LanguageDefine.LanguageType language) =>
            File.Exists($"{engine.Folders.Package}/{PromptTexts.PathFor(language, PromptTexts.FilePath)}");
    }

    /// <summary>Deletes downloads that belong to another package, and all of them when only what the package holds is to be seen.</summary>
    private static void DropOldDownloads(Engine engine, bool checksUpdates)
    {
        var list = DriverTPHelper.GetTPPath(DriverCommPaths.ServerDriverVerFilePath);
        var (last, present) = (engine.Settings.GetText(PackageKey), FileUtils.GenFileMD5($"{engine.Folders.Package}/{list}") ?? "");
        var areStale = !checksUpdates || (last != "" && last != present);

        // What could not be deleted belongs to no package, so that the next start tries again.
        engine.Settings.Set(PackageKey, areStale && !DeleteDownloads() ? "none" : present);
    }

    /// <summary>
    /// False when some files could not be deleted. Testers' own lists lie beside their folders and stay, as do the lists of forbidden
    /// words, which have servers of their own.
    /// </summary>
    private static bool DeleteDownloads()
    {
        if (!Directory.Exists(FileUtils.resRoot))
            return true;

        var areGone = true;
        foreach (var folder in Directory.GetDirectories(FileUtils.resRoot))
        {
            foreach (var file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Except(FWFilterAdapter.CachedLists))
                areGone &= FileUtils.DeleteFile(file);
        }

        return areGone;
    }
}
