using Plugins.Utils;

namespace LuaInterface;

/// <summary>Modules that the editors write into the scripts of the project in the working folder. Main thread only.</summary>
internal static class LuaModuleFile
{
    private const string Scripts = "Assets/Lua/";

    /// <summary>Writes a whole module into a folder that is there; on a failure, which is thrown, the old one stays.</summary>
    /// <param name="name">Below the folder of the scripts: "Config/BaseData_Post_1.lua".</param>
    /// <param name="title">The first line of the comment with which it begins.</param>
    /// <param name="about">The second one.</param>
    public static void Write(string name, string title, string about, Action<TextWriter> write) => TextFile.Write(Scripts + name, text =>
    {
        text.WriteLine("--[[");
        text.WriteLine($"\t* {title} ");
        text.WriteLine($"\t* {about} ");
        text.WriteLine("--]]");
        write(text);
    });

    /// <summary>Writes a table of constants, which scripts read as the module's "Config".</summary>
    /// <param name="module">Its name below "Config".</param>
    public static void WriteConfig(string module, Action<TextWriter> writeRows) =>
        Write($"Config/{module}.lua", module + "(auto generate, don't edit)", "场景编辑器生成", text =>
        {
            text.WriteLine("require \"BaseDataUtil\"");
            text.WriteLine($"module(\"{module}\",package.seeall)");
            text.WriteLine("Config=MakeConst({");
            writeRows(text);
            text.WriteLine("})");
        });

    /// <summary>A text between quotes, as scripts write it.</summary>
    public static string Quote(string? text) =>
        $"\"{text?.Replace("\\", "\\\\").Replace("\"", "\\\"").Replace("\n", "\\n").Replace("\r", "\\r")}\"";

    /// <summary>Lets the running scripts read a module anew.</summary>
    public static void Reload(string module)
    {
        var scripts = LuaScriptMgr.Instance;
        scripts.CallFunction("MainLua.RemoveRequired", module);
        scripts.LuaGC(true);
        scripts.DoString($"require('{module}')");
    }
}
