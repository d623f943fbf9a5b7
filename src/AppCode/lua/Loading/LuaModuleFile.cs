using Plugins.Utils;

namespace LuaInterface;

/// <summary>Writes and reloads the Lua modules that the map editor generates in the working directory. Main thread only.</summary>
internal static class LuaModuleFile
{
    private const string ScriptFolder = "Assets/Lua/";

    /// <summary>Writes a module. The folder must exist. If writing fails, this throws and the old file stays unchanged.</summary>
    /// <param name="relativePath">The path relative to the script folder, such as "Config/BaseData_Post_1.lua".</param>
    /// <param name="title">The first line of the header comment.</param>
    /// <param name="description">The second line of the header comment.</param>
    public static void Write(string relativePath, string title, string description, Action<TextWriter> writeContent) =>
        TextFile.Write(ScriptFolder + relativePath, text =>
        {
            text.WriteLine("--[[");
            text.WriteLine($"\t* {title} ");
            text.WriteLine($"\t* {description} ");
            text.WriteLine("--]]");
            writeContent(text);
        });

    /// <summary>Writes a table of constants, which the module exposes as "Config".</summary>
    /// <param name="moduleName">The module's file name without its extension.</param>
    public static void WriteConfig(string moduleName, Action<TextWriter> writeRows) =>
        Write($"Config/{moduleName}.lua", moduleName + "(auto generate, don't edit)", "场景编辑器生成", text =>
        {
            text.WriteLine("require \"BaseDataUtil\"");
            text.WriteLine($"module(\"{moduleName}\",package.seeall)");
            text.WriteLine("Config=MakeConst({");
            writeRows(text);
            text.WriteLine("})");
        });

    /// <summary>Converts a string to a quoted Lua literal.</summary>
    public static string Quote(string? text) =>
        $"\"{text?.Replace("\\", "\\\\").Replace("\"", "\\\"").Replace("\n", "\\n").Replace("\r", "\\r")}\"";

    /// <summary>Makes the running scripts load a module again.</summary>
    public static void Reload(string moduleName)
    {
        var scripts = LuaScriptMgr.Instance;
        scripts.CallFunction("MainLua.RemoveRequired", moduleName);
        scripts.LuaGC(true);
        scripts.DoString($"require('{moduleName}')");
    }
}
