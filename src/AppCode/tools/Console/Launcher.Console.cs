// Starts the developers' console.
public sealed partial class Launcher
{
    private const string ConsoleProbeSetting = "lua_console_probe";
    private const string ConsoleMonitorSetting = "lua_console_monitor";

    partial void InitLuaMon(string projectName, string key)
    {
        var settings = Engine.Current.Settings;
        if (settings.GetString(ConsoleProbeSetting) is not { Length: > 0 } probe)
            return;

        var console = SceneObject.AddComponent<LuaMon.LuaMon>();
        (console.projectName, console.key) = (projectName, key);
        (console.ProbeUrl, console.MonitorHost) = (probe, settings.GetString(ConsoleMonitorSetting));
        LuaMon.LuaMon.LuaMonRunFun = static (_, path, code, client) => LuaConsoleCommands.RunOrReloadScript(path, code, client.hotload);
        LuaMon.LuaMon.LuaMonLogSetting = LuaConsoleCommands.SetLogLevels;
    }
}
