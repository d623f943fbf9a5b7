using System.Collections.Concurrent;
using Silk.NET.OpenGL;

namespace Platform;

/// <summary>A queue of GL objects to delete. Any thread may add objects, and the main thread deletes them.</summary>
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

    /// <summary>Deletes all queued objects. Returns whether there were textures among them.</summary>
    public bool Empty(GL gl)
    {
        // Reset before the loop, so that a texture which is added meanwhile counts for the next call.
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
