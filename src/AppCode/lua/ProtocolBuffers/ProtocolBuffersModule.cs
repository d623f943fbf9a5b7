using LuaInterface.Binding;
using LuaInterface.Native;

namespace LuaInterface.ProtocolBuffers;

/// <summary>The Lua module "pb", which is also registered as "protobuf_c".</summary>
internal static unsafe class ProtocolBuffersModule
{
    private static readonly WireWriter s_writer = new();
    private static Schema s_schema = new();

    public static void Open(LuaState state)
    {
        // Schemas hold registry references, so each Lua state needs its own.
        s_schema = new Schema();
        using var call = LuaCall.Begin(8);
        var L = call.L;
        Lua.NewTable(L, 0, 4);
        Add(state, L, "load", &Load, 1, LuaResultKind.Nothing);
        Add(state, L, "parse", &Parse, 1, LuaResultKind.Nothing);
        Add(state, L, "encode", &Encode, 2, LuaResultKind.Value);
        Add(state, L, "decode", &Decode, 2, LuaResultKind.Value);
        Add(state, L, "enum", &GetEnumValues, 1, LuaResultKind.Value);
        state.RegisterModule(L, "pb");
        state.RegisterModule(L, "protobuf_c");
    }

    private static void Add(LuaState state, nint L, string name, delegate*<nint, int> function, int argumentCount, LuaResultKind result)
    {
        LuaPush.Text(L, name);
        state.PushWrappedFunction(L, "pb." + name, function, argumentCount, result);
        Lua.RawSet(L, -3);
    }

    /// <summary>load(bytes): adds the types of a compiled schema.</summary>
    private static int Load(nint L)
    {
        DescriptorSetReader.Load(s_schema, LuaRead.Bytes(L, 1));
        return 0;
    }

    /// <summary>parse(text): adds the types of a schema in source form.</summary>
    private static int Parse(nint L)
    {
        SchemaParser.Load(s_schema, LuaRead.Text(L, 1) ?? "");
        return 0;
    }

    /// <summary>encode(type, table): returns the encoded message.</summary>
    private static int Encode(nint L)
    {
        s_writer.Clear();
        MessageWriter.Write(L, 2, s_schema.GetMessageType(LuaRead.Text(L, 1)), s_writer);
        LuaPush.Text(L, s_writer.WrittenSpan);
        return 1;
    }

    /// <summary>decode(type, bytes): returns the message as a table.</summary>
    private static int Decode(nint L)
    {
        MessageReader.PushMessage(L, s_schema.GetMessageType(LuaRead.Text(L, 1)), LuaRead.Bytes(L, 2));
        return 1;
    }

    /// <summary>enum(type): returns a table that maps the enum's names to their values.</summary>
    private static int GetEnumValues(nint L)
    {
        Lua.NewTable(L, 0, 0);
        foreach (var (name, value) in s_schema.GetEnumType(LuaRead.Text(L, 1)).Values)
        {
            LuaPush.Text(L, name);
            Lua.PushNumber(L, value);
            Lua.RawSet(L, -3);
        }

        return 1;
    }
}
