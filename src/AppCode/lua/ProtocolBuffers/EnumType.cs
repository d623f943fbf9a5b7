/*
 * Maps an enum's value names to numbers for defaults and encoding.
 */
namespace LuaInterface.ProtocolBuffers;

internal sealed class EnumType(string fullName)
{
    public string FullName { get; } = fullName;

    public Dictionary<string, int> Values { get; } = [];
}
