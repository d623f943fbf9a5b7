using LuaInterface.Binding;
using LuaInterface.Native;

namespace LuaInterface;

// Runs source code and script files, and makes "require" search the script packages.
public sealed unsafe partial class LuaState
{
    /// <summary>Replaces the file name in error messages about code from strings. The "=" makes Lua show the rest literally.</summary>
    private const string SourceChunkName = "=text";

    /// <summary>Runs Lua source code and returns its results.</summary>
    [LuaVisible(false)]
    public object?[] DoString(string chunk) => RunChunk(System.Text.Encoding.UTF8.GetBytes(chunk), SourceChunkName);

    /// <summary>Runs a script file and returns its results. The file is looked up as in "require".</summary>
    [LuaVisible(false)]
    public object?[] DoFile(string fileName)
    {
        var text = LuaLoader.ReadFile(fileName) ?? throw new LuaException(
            $"cannot open {fileName}: No such file or directory{LuaLoader.FindFileError(fileName)}");
        return RunChunk(text, "@" + fileName);
    }

    /// <summary>Loads a C module so that "require" returns it.</summary>
    /// <param name="moduleName">The module's dotted name.</param>
    /// <param name="fileName">The library's file name, if it differs from the module's name.</param>
    internal void LoadCModule(string moduleName, string? fileName = null)
    {
        var opener = CModuleFinder.FindOpenFunction(AppContext.BaseDirectory, GetCModulePath(), moduleName, fileName ?? moduleName);
        if (opener == 0)
        {
            GameConsole.Error($"The Lua module {moduleName} is not installed.");
            return;
        }

        using var call = LuaCall.Begin(1);
        Lua.PushCClosure(call.L, (void*)opener, 0);
        call.Run(0, 1);
        RegisterModule(call.L, moduleName);
    }

    /// <summary>Registers the value on top of the stack as a loaded module.</summary>
    internal void RegisterModule(nint L, string moduleName)
    {
        var value = Lua.GetTop(L);
        PushGlobal(L, "package.loaded");
        LuaPush.Text(L, moduleName);
        Lua.PushValue(L, value);
        Lua.RawSet(L, -3);
        Lua.SetTop(L, value);
    }

    /// <summary>Compiles a chunk and pushes it as a function.</summary>
    internal static void Load(nint L, ReadOnlySpan<byte> source, string chunkName)
    {
        Span<byte> nameBytes = stackalloc byte[512];
        if (!System.Text.Encoding.UTF8.TryGetBytes(chunkName, nameBytes[..^1], out var length))
            length = 0;
        nameBytes[length] = 0;
        fixed (byte* textStart = source, nameStart = nameBytes)
        {
            if (Lua.Load(L, textStart, (nuint)source.Length, nameStart, null) != LuaStatus.Ok)
                throw Current!.PopError(L);
        }
    }

    private static object?[] RunChunk(byte[] source, string chunkName)
    {
        using var call = LuaCall.Begin(0);
        Load(call.L, source, chunkName);
        return call.RunAndReadResults(0);
    }

    /// <summary>Runs an embedded script while the state is being created, and leaves its results on the stack.</summary>
    private void RunHostScript(byte[] source, string chunkName, int resultCount)
    {
        Load(_mainLuaThread, source, chunkName);
        if (Lua.Call(_mainLuaThread, 0, resultCount, 0) != LuaStatus.Ok)
            throw PopError(_mainLuaThread);
    }

    private string GetCModulePath()
    {
        using var call = LuaCall.Begin(1);
        PushGlobal(call.L, "package.cpath");
        return LuaRead.Text(call.L, -1) ?? "";
    }

    /// <summary>
    /// Replaces Lua's search for script files with <see cref="LuaLoader"/>. C modules are still found by Lua, but not in the working directory.
    /// </summary>
    private void InstallModuleLoader()
    {
        using var call = LuaCall.Begin(4);
        var L = call.L;
        PushGlobal(L, "package.path");
        const string anyFile = "/?.lua";
        foreach (var pattern in (LuaRead.Text(L, -1) ?? "").Split(';').Where(pattern => pattern.EndsWith(anyFile)))
            LuaLoader.AddSearchPath(pattern[..^anyFile.Length], false);

        PushGlobal(L, "package");
        LuaPush.Text(L, "path");
        LuaPush.Text(L, "");
        Lua.RawSet(L, -3);
        LuaPush.Text(L, "cpath");
        LuaPush.Text(L, string.Join(';', GetCModulePath().Split(';').Where(Path.IsPathRooted)));
        Lua.RawSet(L, -3);

        PushGlobal(L, "package.loaders");
        PushWrappedFunction(L, "require", &LoadModule, 1, LuaResultKind.Value);
        Lua.RawSetI(L, -2, 2);
    }

    /// <summary>Package searcher for "require": returns the module's chunk, or an error message that lists the searched paths.</summary>
    private static int LoadModule(nint L)
    {
        var name = (LuaRead.Text(L, 1) ?? "").Replace('.', '/');
        if (LuaLoader.ReadFile(name) is { } text)
            Load(L, text, "@" + name);
        else
            LuaPush.Text(L, LuaLoader.FindFileError(name));
        return 1;
    }
}
