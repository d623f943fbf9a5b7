namespace LuaInterface.ProtocolBuffers;

/// <summary>The encoding of a value, stored in the low three bits of its tag.</summary>
internal enum WireType
{
    Varint = 0,
    EightBytes = 1,
    Length = 2,
    StartGroup = 3,
    EndGroup = 4,
    FourBytes = 5,
}
