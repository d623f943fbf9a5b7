using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// A file's texels on their way to the graphics card. They lie outside the collected heap, in which each large picture would
/// leave a hole.
/// </summary>
internal sealed unsafe class LoadedTexels(int count) : IDisposable
{
    private Color32* _start = (Color32*)NativeMemory.Alloc((nuint)count, (nuint)sizeof(Color32));

    ~LoadedTexels() => Dispose();

    public Span<Color32> Span => new(_start, _start == null ? 0 : count);

    public void Dispose()
    {
        NativeMemory.Free(_start);
        _start = null;
        GC.SuppressFinalize(this);
    }
}
