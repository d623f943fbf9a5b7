using System.Text;
using Plugins.Base;

/// <summary>Connects the script console to the game: runs and reloads scripts, and selects what is logged.</summary>
internal static class LuaConsoleCommands
{
    private const string TestSuffix = "@test.lua";
    private const string ScriptSuffix = ".lua";
    private const string SuccessPrefix = "03@";
    private const string FailurePrefix = "00@";

    private static readonly (string Digit, LogLevel Levels, string Name)[] s_logGroups =
    [
        ("0", LogLevel.ERROR, "错误"), ("1", LogLevel.WARNING, "警告"), ("2", LogLevel.DEBUG | LogLevel.INFO, "信息"),
    ];

    /// <summary>Folder of the developer's scripts, with a trailing slash.</summary>
    private static string SourceFolder =>
        Engine.Current.Settings.GetString("lua_console_sources", Engine.Current.Folders.Package + "/Lua").TrimEnd('/') + '/';

    /// <summary>Adds the console to the object if the settings contain its key and probe URL.</summary>
    public static void StartConsole(SceneObject owner)
    {
        var settings = Engine.Current.Settings;
        var (key, probe) = (settings.GetString("lua_console_key"), settings.GetString("lua_console_probe"));
        if (key == "" || probe == "")
            return;

        var console = owner.AddComponent<LuaMon.LuaMon>();
        (console.projectName, console.key) = (settings.GetString("lua_console_project", "Vorhal"), key);
        (console.ProbeUrl, console.MonitorHost) = (probe, settings.GetString("lua_console_monitor"));
        LuaMon.LuaMon.LuaMonRunFun = static (_, path, code, client) => RunOrReloadScript(path, code, client.hotload);
        LuaMon.LuaMon.LuaMonLogSetting = SetLogLevels;
    }

    /// <summary>Runs a test or reloads a changed script. Returns the results or the error.</summary>
    public static string RunOrReloadScript(string luaPath, string luaCode, bool isHotReload)
    {
        try
        {
            var sourceFolder = SourceFolder;
            var path = luaPath.Replace('\\', '/').Replace("//", "/");
            var isTest = path[^TestSuffix.Length..].Equals(TestSuffix, StringComparison.OrdinalIgnoreCase);
            if (isTest)
                return RunChunk(luaCode);
            if (!isHotReload || !path.StartsWith(sourceFolder, StringComparison.Ordinal))
                return SuccessPrefix;

            GameConsole.ForgetExceptions();
            var module = path[sourceFolder.Length..^ScriptSuffix.Length].Replace('/', '.');
            return RunChunk($"local reloader = require 'libutil/LuaHotReload' reloader.hotReload('{EscapeLuaString(module)}')");
        }
        catch (Exception exception)
        {
            return FailurePrefix + exception;
        }
    }

    /// <param name="option">Must be "--log"; anything else is ignored.</param>
    /// <param name="levelDigits">Contains "0" for errors, "1" for warnings, "2" for other messages. Exceptions are always logged.</param>
    public static void SetLogLevels(string option, string levelDigits)
    {
        var chosen = s_logGroups.Where(group => levelDigits.Contains(group.Digit)).ToArray();
        if (option != "--log" || chosen.Length == 0)
            return;

        BaseLogger.currentLogLevels = (int)chosen.Aggregate(
            LogLevel.EXCEPT | LogLevel.CRITICAL, static (levels, group) => levels | group.Levels);
        var names = chosen.Length == s_logGroups.Length ? "全部" : string.Join('、', chosen.Select(static group => group.Name));
        GameConsole.Log("LuaMon：日志类型 -> " + names);
    }

    private static string RunChunk(string chunk)
    {
        var answer = new StringBuilder(SuccessPrefix);
        foreach (var result in LuaScriptMgr.Instance.DoString(chunk))
            answer.Append($" {result} ");
        return answer.ToString();
    }

    private static string EscapeLuaString(string text) => text.Replace("\\", "\\\\").Replace("'", "\\'");
}
