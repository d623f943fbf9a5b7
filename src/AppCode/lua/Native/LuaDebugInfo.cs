using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace LuaInterface.Native;

/// <summary>The library's lua_Debug structure.</summary>
[StructLayout(LayoutKind.Sequential)]
internal unsafe struct LuaDebugInfo
{
    public int Event;
    public byte* Name;
    public byte* NameKind;
    public byte* FunctionKind;
    public byte* Source;
    public int CurrentLine;
    public int UpvalueCount;
    public int FirstLine;
    public int LastLine;
    public ShortText ShortSource;
    public int Private;

    [InlineArray(60)]
    public struct ShortText
    {
        private byte _first;
    }
}
