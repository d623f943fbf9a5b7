using LuaInterface.Binding;
using LuaInterface.Native;

namespace LuaInterface;

// Runs texts and files, and lets "require" find the packages' files.
public sealed unsafe partial class LuaState
{
    /// <summary>Stands before the line in the errors of a text; the sign in front says that it is no file.</summary>
    private const string TextName = "=text";

    /// <summary>Runs a text and returns its results.</summary>
    [LuaVisible(false)]
    public object?[] DoString(string chunk) => Run(System.Text.Encoding.UTF8.GetBytes(chunk), TextName);

    /// <summary>Runs a file of the packages and returns its results.</summary>
    [LuaVisible(false)]
    public object?[] DoFile(string fileName)
    {
        var text = LuaLoader.ReadFile(fileName) ?? throw new LuaException(
            $"cannot open {fileName}: No such file or directory{LuaLoader.FindFileError(fileName)}");
        return Run(text, "@" + fileName);
    }

    /// <summary>Opens a C module so that "require" gives it.</summary>
    /// <param name="module">Its dotted name.</param>
    /// <param name="file">The file that holds it, when that is named otherwise.</param>
    internal void OpenModule(string module, string? file = null)
    {
        var opener = CModules.Find(CModulePath(), module, file ?? module);
        if (opener == 0)
        {
            GameConsole.Error($"The Lua module {module} is not installed.");
            return;
        }

        using var call = LuaCall.Begin(1);
        Lua.PushFunction(call.L, (void*)opener, 0);
        call.Run(0, 1);
        SetLoaded(call.L, module);
    }

    /// <summary>Stores the value on top of the stack as the module that "require" gives.</summary>
    internal void SetLoaded(nint L, string module)
    {
        var value = Lua.Top(L);
        PushNamed(L, "package.loaded");
        LuaPush.Text(L, module);
        Lua.PushCopy(L, value);
        Lua.SetRaw(L, -3);
        Lua.SetTop(L, value);
    }

    /// <summary>Puts a chunk on the stack as a function.</summary>
    internal static void Load(nint L, ReadOnlySpan<byte> text, string name)
    {
        Span<byte> nameBytes = stackalloc byte[512];
        if (!System.Text.Encoding.UTF8.TryGetBytes(name, nameBytes[..^1], out var length))
            length = 0;
        nameBytes[length] = 0;
        fixed (byte* textStart = text, nameStart = nameBytes)
        {
            if (Lua.Load(L, textStart, (nuint)text.Length, nameStart, null) != Status.Done)
                throw Current!.TakeError(L);
        }
    }

    private static object?[] Run(byte[] text, string name)
    {
        using var call = LuaCall.Begin(0);
        Load(call.L, text, name);
        return call.RunForAll(0);
    }

    /// <summary>Runs a text of the host outside of a script's call and leaves its results on the stack.</summary>
    private void RunHostScript(byte[] text, string name, int results)
    {
        Load(_main, text, name);
        if (Lua.Call(_main, 0, results, 0) != Status.Done)
            throw TakeError(_main);
    }

    private string CModulePath()
    {
        using var call = LuaCall.Begin(1);
        PushNamed(call.L, "package.cpath");
        return LuaRead.Text(call.L, -1) ?? "";
    }

    /// <summary>Puts the packages' loader in the place of Lua's own search on the disk.</summary>
    private void UseLoader()
    {
        using var call = LuaCall.Begin(4);
        var L = call.L;
        PushNamed(L, "package.path");
        const string anyFile = "/?.lua";
        foreach (var pattern in (LuaRead.Text(L, -1) ?? "").Split(';').Where(pattern => pattern.EndsWith(anyFile)))
            LuaLoader.AddSearchPath(pattern[..^anyFile.Length], false);

        PushNamed(L, "package");
        LuaPush.Text(L, "path");
        LuaPush.Text(L, "");
        Lua.SetRaw(L, -3);

        PushNamed(L, "package.loaders");
        PushWrapped(L, "require", &FindModule, 1, LuaResult.Value);
        Lua.SetItem(L, -2, 2);
    }

    /// <summary>Gives "require" the module's chunk, or the text that says where it was looked for.</summary>
    private static int FindModule(nint L)
    {
        var name = (LuaRead.Text(L, 1) ?? "").Replace('.', '/');
        if (LuaLoader.ReadFile(name) is { } text)
            Load(L, text, "@" + name);
        else
            LuaPush.Text(L, LuaLoader.FindFileError(name));
        return 1;
    }
}
