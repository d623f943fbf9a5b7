using System.Text;
using LuaInterface.Binding;
using LuaInterface.Native;

namespace LuaFramework;

/// <summary>
/// A developer's aid: lists every table, function, thread and userdata of the scripts with all references to it. What is
/// kept meanwhile lies outside of the scripts' heap, and found objects wait in a list, so that long chains need no deep calls.
/// </summary>
public static partial class LuaSnapshot
{
    /// <summary>Leaves a table on top of the scripts' stack: address of an object → text of several lines.</summary>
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
