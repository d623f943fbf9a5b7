using System.Globalization;
using System.Text;
using LuaInterface.Binding;
using LuaInterface.Native;

namespace LuaFramework;

/// <summary>
/// Lists every table, function, coroutine and userdata in the Lua state with all references to it, for finding leaks. The results are kept
/// on the .NET heap, so they don't appear in the snapshot. The search is iterative so that long reference chains don't overflow the stack.
/// </summary>
public static class LuaSnapshot
{
    /// <summary>Pushes a table that maps each object's address to a description with one line per reference.</summary>
    public static void LuaSnapShot()
    {
        LuaScriptMgr.Instance.GetLuaState();
        var L = LuaState.RunningCoroutine;
        var walk = new ObjectWalker(L);
        walk.Run();
        PushEntries(L, walk.EntriesByAddress);
    }

    private static unsafe void PushEntries(nint L, Dictionary<nint, SnapshotEntry> entries)
    {
        Lua.NewTable(L, 0, entries.Count);
        var text = new StringBuilder();
        foreach (var (address, entry) in entries)
        {
            text.Clear().Append(entry.Text).Append('\n');
            foreach (var (parent, description) in entry.ReferencesByParent)
                text.Append(parent).Append(" : ").Append(description).Append('\n');

            Lua.PushLightUserData(L, (void*)address);
            LuaPush.Text(L, text.ToString());
            Lua.RawSet(L, -3);
        }
    }

    /// <summary>Visits all objects that can be reached from the registry.</summary>
    private sealed unsafe class ObjectWalker(nint L)
    {
        private readonly int _initialTop = Lua.GetTop(L);

        /// <summary>Number of objects found so far. Unvisited ones are stored in the queue table.</summary>
        private int _foundObjectCount;

        /// <summary>The stack index of the queue table.</summary>
        private int QueueIndex => _initialTop + 1;

        public Dictionary<nint, SnapshotEntry> EntriesByAddress { get; } = [];

        public void Run()
        {
            Lua.CheckStack(L, 20);
            Lua.NewTable(L, 0, 0);
            var queue = (nint)Lua.ToPointer(L, QueueIndex);
            EntriesByAddress[queue] = new SnapshotEntry(LuaValueType.Table, "");

            Lua.PushValue(L, Lua.RegistryIndex);
            RecordReference(0, "[registry]");
            for (var next = 1; next <= _foundObjectCount; next++)
            {
                Lua.RawGetI(L, QueueIndex, next);
                Lua.PushNil(L);
                Lua.RawSetI(L, QueueIndex, next);
                VisitObject((nint)Lua.ToPointer(L, -1));
                Lua.SetTop(L, QueueIndex);
            }

            EntriesByAddress.Remove(queue);
            Lua.SetTop(L, _initialTop);
        }

        /// <summary>Pops a value. Records the reference to it, and queues the value if it is new.</summary>
        private void RecordReference(nint parentAddress, string description)
        {
            var kind = Lua.Type(L, -1);
            if (kind is not (LuaValueType.Table or LuaValueType.Function or LuaValueType.UserData or LuaValueType.Thread))
            {
                Lua.Pop(L, 1);
                return;
            }

            var address = (nint)Lua.ToPointer(L, -1);
            if (EntriesByAddress.TryGetValue(address, out var entry))
            {
                Lua.Pop(L, 1);
            }
            else
            {
                EntriesByAddress[address] = entry = new SnapshotEntry(kind, kind == LuaValueType.Table ? "table" : "userdata");
                Lua.RawSetI(L, QueueIndex, ++_foundObjectCount);
            }

            entry.ReferencesByParent[parentAddress] = description;
        }

        /// <summary>Records all references that the object on top of the stack holds.</summary>
        private void VisitObject(nint address)
        {
            var entry = EntriesByAddress[address];
            switch (entry.Kind)
            {
                case LuaValueType.Table:
                    VisitTable(address);
                    break;
                case LuaValueType.UserData:
                    VisitMetatable(address);
                    Lua.GetEnvironment(L, QueueIndex + 1);
                    RecordReference(address, "[uservalue]");
                    break;
                case LuaValueType.Function:
                    VisitFunction(address, entry);
                    break;
                default:
                    VisitThread(address, entry);
                    break;
            }
        }

        /// <summary>Returns the "__mode" of the metatable, which is empty unless the table is weak.</summary>
        private string VisitMetatable(nint address)
        {
            if (Lua.GetMetatable(L, QueueIndex + 1) == 0)
                return "";

            LuaPush.Text(L, "__mode"u8);
            Lua.RawGet(L, -2);
            var mode = Lua.Type(L, -1) == LuaValueType.String ? LuaRead.Text(L, Lua.GetTop(L))! : "";
            Lua.Pop(L, 1);
            RecordReference(address, "[metatable]");
            return mode;
        }

        private void VisitTable(nint address)
        {
            var table = QueueIndex + 1;
            var mode = VisitMetatable(address);
            Lua.PushNil(L);
            while (Lua.Next(L, table) != 0)
            {
                if (mode.Contains('v'))
                    Lua.Pop(L, 1);
                else
                    RecordReference(address, DescribeKey(table + 1));

                if (mode.Contains('k'))
                    continue;
                Lua.PushValue(L, -1);
                RecordReference(address, "[key]");
            }
        }

        private void VisitFunction(nint address, SnapshotEntry entry)
        {
            var function = QueueIndex + 1;
            Lua.GetEnvironment(L, function);
            RecordReference(address, "[environment]");
            var count = 0;
            while (Lua.GetUpvalue(L, function, count + 1) is var name && name != null)
            {
                count++;
                RecordReference(address, Text(name));
            }

            if (Lua.IsCFunction(L, function) != 0)
            {
                // Ignore plain C functions without upvalues.
                entry.Text = "cfunction";
                if (count == 0)
                    EntriesByAddress.Remove(address);
                return;
            }

            var info = default(LuaDebugInfo);
            fixed (byte* what = ">S"u8)
                Lua.GetDebugInfo(L, what, &info);
            entry.Text = $"{Text((byte*)&info.ShortSource)}:{info.FirstLine}";
        }

        private void VisitThread(nint address, SnapshotEntry entry)
        {
            var thread = Lua.ToThread(L, QueueIndex + 1);
            if (Lua.CheckStack(thread, 1) == 0)
                return;

            var isRunning = thread == L;
            for (var i = 1; !isRunning && i <= Lua.GetTop(thread); i++)
            {
                Lua.PushValue(thread, i);
                Lua.MoveValues(thread, L, 1);
                RecordReference(address, i.ToString());
            }

            entry.Text = "";
            var info = default(LuaDebugInfo);
            for (var level = isRunning ? 1 : 0; Lua.GetStack(thread, level, &info) != 0; level++)
            {
                fixed (byte* what = "Sl"u8)
                    Lua.GetDebugInfo(thread, what, &info);
                var source = Text((byte*)&info.ShortSource);
                entry.Text += info.CurrentLine >= 0 ? $"{source}:{info.CurrentLine} " : source;
                for (var i = 1; Lua.GetLocal(thread, &info, i) is var name && name != null; i++)
                {
                    if (!isRunning)
                        Lua.MoveValues(thread, L, 1);
                    RecordReference(address, $"{Text(name)} : {source}:{info.CurrentLine}");
                }
            }
        }

        private string DescribeKey(int keyIndex) => Lua.Type(L, keyIndex) switch
        {
            LuaValueType.String => LuaRead.Text(L, keyIndex)!,
            LuaValueType.Boolean => LuaRead.Boolean(L, keyIndex) ? "true" : "false",
            LuaValueType.Number => Lua.ToNumber(L, keyIndex).ToString(CultureInfo.InvariantCulture),
            var kind => $"{Text(Lua.GetTypeName(L, kind))}:{(nint)Lua.ToPointer(L, keyIndex)}",
        };

        private static string Text(byte* text) => System.Runtime.InteropServices.Marshal.PtrToStringUTF8((nint)text) ?? "";
    }
}

/// <summary>An object in the Lua state, with all references to it.</summary>
internal sealed class SnapshotEntry(LuaValueType kind, string text)
{
    public LuaValueType Kind { get; } = kind;

    /// <summary>The object's type, a function's source location or a coroutine's call stack.</summary>
    public string Text { get; set; } = text;

    /// <summary>A description of each reference, by the address of the object that holds it. The root's address is 0.</summary>
    public Dictionary<nint, string> ReferencesByParent { get; } = [];
}
