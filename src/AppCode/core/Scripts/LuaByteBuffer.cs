namespace LuaInterface;

/// <summary>Bytes that reach a script as a string of exactly these bytes, zeros included.</summary>
public readonly struct LuaByteBuffer(byte[]? buffer, int length)
{
    public readonly byte[] buffer = buffer ?? [];
    public readonly int length = length;

    public LuaByteBuffer(byte[]? buffer) : this(buffer, buffer?.Length ?? 0)
    {
    }

    public ReadOnlySpan<byte> Span => buffer.AsSpan(0, length);
}
