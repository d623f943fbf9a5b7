namespace LuaInterface.ProtocolBuffers;

/// <summary>How many bytes a value takes, as the low three bits of its tag say.</summary>
internal enum WireType
{
    Varint = 0,
    EightBytes = 1,
    Length = 2,
    StartGroup = 3,
    EndGroup = 4,
    FourBytes = 5,
}
