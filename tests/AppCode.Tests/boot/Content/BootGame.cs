using GameEngine.Utils;
using Plugins.Base;
using Plugins.Common;
using Plugins.Utils;

namespace AppCode.Tests.boot.Content;

/// <summary>A game that starts from a small package, with a server that may have newer files.</summary>
internal sealed class BootGame : IDisposable
{
    private const string Script = """
        runs = true
        MainLua = {
            main = function() print("main") end,
            OnApplicationPause = function(paused) print("paused " .. tostring(paused)) end,
            OnApplicationFocus = function(focused) print("focused " .. tostring(focused)) end,
            OnDestroy = function() print("over") end,
        }
        """;

    public TestGame Game { get; } = new();

    public ContentFolder Package { get; } = ContentFolder.WithGame(Script);

    public ContentServer Server { get; } = new();

    public string Downloads => Game.Engine.Folders.Persistent + "/res/";

    /// <summary>The message of the open dialog, or null.</summary>
    public string? DialogText => Texts("ConfirmDialog") is { Count: > 1 } texts ? texts[1] : null;

    /// <param name="backup">The address of a second server with the same files.</param>
    public void Start(bool checksUpdates, string? backup = null)
    {
        var pair = backup == null ? "" : $"{Server.Address}|{backup}";
        Package.Add("UrlList_Android.txt", $$"""
            {
              "configFileUrl": "{{Server.Address}}/config?v={0}", "updateUrl": "{{Server.Address}}/{1}", "updatePacakgeUrl": "{{Server.Address}}/packages",
              "useBackup": "{{pair}}"
            }
            """);
        Package.AddLists();
        Package.WriteTo(Game.Engine.Folders.Package);
        Game.Engine.Settings.Set(LanguageDefine.prefsKey, (int)LanguageDefine.LanguageType.CHN);
        DesktopBootstrapper.Run(Game.Engine, checksUpdates);
    }

    /// <summary>Copies the package to the server, with some newer files.</summary>
    public ContentFolder Publish(Action<ContentFolder> change)
    {
        var content = new ContentFolder();
        foreach (var (path, bytes) in Package.Files)
            content.Files[path] = bytes;
        change(content);
        content.AddLists();
        Server.Files["config"] = """{ "Default": "5" }"""u8.ToArray();
        foreach (var (path, bytes) in content.Files)
            Server.Files["5/" + path] = bytes;
        return content;
    }

    /// <summary>Runs frames until the scripts have started.</summary>
    public void RunToScripts() => Game.RunFramesUntil(static () => LuaScriptMgr.IsValue() && LuaScriptMgr.Instance.DoString("return runs")[0] is true, speed: 10);

    /// <summary>Runs frames until a dialog is open.</summary>
    public void RunToDialog() => Game.RunFramesUntil(() => DialogText != null, speed: 10);

    /// <summary>Clicks the first button of the dialog.</summary>
    public void Retry()
    {
        var button = (UIRect)SceneObject.Find("ConfirmDialog")!.GetInChildren<Button>()!.Transform;
        var position = button.Position;
        Game.Window.PendingEvents.Enqueue(sink => sink.OnPointerMoved(new Vector2(position.X, position.Y)));
        foreach (var isDown in new[] { true, false })
        {
            Game.Window.PendingEvents.Enqueue(sink => sink.OnPointerButtonChanged(0, isDown));
            Game.RunFrames();
        }
    }

    /// <summary>All texts of an object and its descendants.</summary>
    public List<string> Texts(string name)
    {
        var texts = new List<Text>();
        if (SceneObject.Find(name) is SceneObject found)
            found.GetAllInChildren(texts);
        return [.. texts.Select(static text => text.Content)];
    }

    public bool HasLogged(string text) => Game.Messages.Any(message => message.Text.Contains(text));

    public void Dispose()
    {
        Game.Dispose();
        Server.Dispose();
        (DriverConfig.urlList, NativeBridge.AppServices, Global.AssemblyKestrel) = (null, null, null);
        BaseLogger.Init();
        BaseLogger.currentLogLevels = 63;
        LuaScriptMgr.UseJit = true;
        // Resets TimeHelper, which would keep this game's time during the next test.
        using var next = new TestGame();
        TimeHelper.Update();
    }
}
