/*
 * Shares its memory layout with native Lua code, so field order, types and sizes must match the C
 * declaration.
 */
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
    public ShortSourceBuffer ShortSource;
    public int CallInfoIndex;

    [InlineArray(60)]
    public struct ShortSourceBuffer
    {
        /// <summary>
        /// The attribute repeats this field 60 times, so the text lies inside the struct, not
        /// behind a pointer.
        /// </summary>
        private byte _first;
    }
}
