using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// Texels of an image file until they are uploaded to the GPU. They use native memory, since large images would fragment the managed heap.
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
