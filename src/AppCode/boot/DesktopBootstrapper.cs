using LuaInterface.Native;
using Plugins.Common;
using Plugins.Utils;
using WordFilter;

/// <summary>Boots the game on the desktop.</summary>
public static class DesktopBootstrapper
{
    private const string PackageId = "game.vorhal.client";

    /// <summary>Settings key for the MD5 of the package's file list.</summary>
    private const string PackageHashKey = "package_list";

    /// <summary>Whether the Lua library is installed. Without it, the loading screen would never finish.</summary>
    public static bool CanRunScripts => LuaLibrary.IsInstalled;

    /// <param name="checkForUpdates">
    /// Whether to download updates from the content server. Otherwise only the package's files are used.
    /// </param>
    /// <param name="timelineOutput">Receives a line for each startup stage.</param>
    public static void Run(Engine engine, bool checkForUpdates, TextWriter? timelineOutput = null)
    {
        if (timelineOutput != null)
            BootTimeline.Start(timelineOutput);

        DeleteStaleDownloads(engine, checkForUpdates);
        ChooseLanguage(engine);

        var native = new DesktopNativeBridge
        {
            VersionName = typeof(DesktopBootstrapper).Assembly.GetName().Version!.ToString(3),
            PackageId = PackageId,
            ShowDialog = ConfirmDialogView.Show,
            Quit = engine.Quit,
            Restart = static () => GameConsole.Warn("A newer version of the game is ready. Restart the game to use it."),
        };
        NativeBridge.AppServices = native;
        NativeMessagePump.StartDelivery(native);

        if (OpenSceneBundle(engine.Folders.Package) is not Bundle scenes)
        {
            engine.Quit();
            return;
        }

        engine.World.SceneSources.Insert(0, new BuiltInScenes(scenes, checkForUpdates));
        engine.World.LoadScene("Driver");
    }

    private static Bundle? OpenSceneBundle(string packageFolder)
    {
        var path = packageFolder + "/Scenes.assetbundle";
        if (File.Exists(path))
            return Bundle.Open(path);

        GameConsole.Error($"{packageFolder} holds no packed game. Copy the complete game again, or see game/README.md for how to pack your own.");
        return null;
    }

    /// <summary>Selects the saved language or, on the first start, the system's. Dialogs need it long before the scripts run.</summary>
    private static void ChooseLanguage(Engine engine)
    {
        LanguageDefine.instance.language = engine.Settings.Has(LanguageDefine.prefsKey)
            ? (LanguageDefine.LanguageType)engine.Settings.GetInt(LanguageDefine.prefsKey)
            : LanguageDefine.GetSystemLanguages().FirstOrDefault(HasTexts, LanguageDefine.LanguageType.ENG);

        bool HasTexts(LanguageDefine.LanguageType language) =>
            File.Exists($"{engine.Folders.Package}/{PromptTexts.GetPath(language, PromptTexts.FilePath)}");
    }

    /// <summary>Deletes all downloads if the last start used another package or if updates are disabled.</summary>
    private static void DeleteStaleDownloads(Engine engine, bool checkForUpdates)
    {
        var list = DriverTPHelper.GetTPPath(DriverCommPaths.ServerDriverVerFilePath);
        var lastPackage = engine.Settings.GetString(PackageHashKey);
        var package = FileUtils.GenFileMD5($"{engine.Folders.Package}/{list}") ?? "";
        var areStale = !checkForUpdates || (lastPackage != "" && lastPackage != package);

        // If a file couldn't be deleted, "none" makes the next start try again.
        engine.Settings.Set(PackageHashKey, areStale && !TryDeleteDownloads() ? "none" : package);
    }

    /// <summary>
    /// Deletes the downloads. Keeps the lists of forbidden words, which come from other servers, and the testers' URL lists, which are
    /// directly in the root folder. Returns false if a file couldn't be deleted.
    /// </summary>
    private static bool TryDeleteDownloads()
    {
        if (!Directory.Exists(FileUtils.resRoot))
            return true;

        var areDeleted = true;
        foreach (var folder in Directory.GetDirectories(FileUtils.resRoot))
        {
            foreach (var file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Except(FWFilterAdapter.CachedListPaths))
                areDeleted &= FileUtils.DeleteFile(file);
        }

        return areDeleted;
    }
}
