using System.Text;
using LuaInterface.Binding;
using LuaInterface.Native;

namespace LuaFramework;

/// <summary>
/// Lists every table, function, coroutine and userdata in the Lua state with all references to it, for finding leaks. The results are kept
/// on the .NET heap, so they don't appear in the snapshot. The search is iterative, so that long reference chains don't overflow the stack.
/// </summary>
public static partial class LuaSnapshot
{
    /// <summary>Pushes a table that maps each object's address to a description with one line per reference.</summary>
    public static void LuaSnapShot()
    {
        LuaScriptMgr.Instance.GetLuaState();
        var L = LuaState.Running;
        var walk = new Walk(L);
        walk.Run();
        PushResult(L, walk.Entries);
    }

    private static unsafe void PushResult(nint L, Dictionary<nint, SnapshotEntry> entries)
    {
        Lua.NewTable(L, 0, entries.Count);
        var text = new StringBuilder();
        foreach (var (address, entry) in entries)
        {
            text.Clear().Append(entry.Text).Append('\n');
            foreach (var (parent, description) in entry.Parents)
                text.Append(parent).Append(" : ").Append(description).Append('\n');

            Lua.PushAddress(L, (void*)address);
            LuaPush.Text(L, text.ToString());
            Lua.SetRaw(L, -3);
        }
    }
}
