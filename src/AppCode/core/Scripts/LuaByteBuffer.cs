namespace LuaInterface;

/// <summary>Bytes that scripts receive unchanged as a string, including zeros.</summary>
public readonly struct LuaByteBuffer(byte[]? buffer, int length)
{
    public readonly byte[] buffer = buffer ?? [];
    public readonly int length = length;

    public LuaByteBuffer(byte[]? buffer) : this(buffer, buffer?.Length ?? 0)
    {
    }

    public ReadOnlySpan<byte> Span => buffer.AsSpan(0, length);
}
