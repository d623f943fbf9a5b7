using System.Collections.Concurrent;
using Silk.NET.OpenGL;

namespace Platform;

/// <summary>What is to be deleted from the graphics card. Filled from any thread, emptied on the main thread.</summary>
internal sealed class GlTrash
{
    private readonly ConcurrentQueue<(Action<GL, uint> Delete, uint Number)> _items = new();
    private volatile bool _hasTextures;

    public void AddBuffer(uint number) => Add(static (gl, number) => gl.DeleteBuffer(number), number);

    public void AddVertexArray(uint number) => Add(static (gl, number) => gl.DeleteVertexArray(number), number);

    public void AddTexture(uint number)
    {
        Add(static (gl, number) => gl.DeleteTexture(number), number);
        _hasTextures = true;
    }

    public void AddFramebuffer(uint number) => Add(static (gl, number) => gl.DeleteFramebuffer(number), number);

    public void AddRenderbuffer(uint number) => Add(static (gl, number) => gl.DeleteRenderbuffer(number), number);

    public void AddProgram(uint number) => Add(static (gl, number) => gl.DeleteProgram(number), number);

    /// <summary>Deletes all; true when there were textures.</summary>
    public bool Empty(GL gl)
    {
        // Asked first: one that comes meanwhile counts for the next time.
        var hadTextures = _hasTextures;
        _hasTextures = false;
        while (_items.TryDequeue(out var item))
            item.Delete(gl, item.Number);
        return hadTextures;
    }

    private void Add(Action<GL, uint> delete, uint number)
    {
        if (number != 0)
            _items.Enqueue((delete, number));
    }
}
