using System.Collections.Concurrent;
using Silk.NET.OpenGL;

namespace Platform;

/// <summary>A queue of GL objects to delete. Any thread may add objects, and the main thread deletes them.</summary>
internal sealed class GlDeletionQueue
{
    private readonly ConcurrentQueue<(Action<GL, uint> Delete, uint Handle)> _pendingDeletions = new();
    private volatile bool _hasTextures;

    public void AddBuffer(uint handle) => Add(static (gl, handle) => gl.DeleteBuffer(handle), handle);

    public void AddVertexArray(uint handle) => Add(static (gl, handle) => gl.DeleteVertexArray(handle), handle);

    public void AddTexture(uint handle)
    {
        Add(static (gl, handle) => gl.DeleteTexture(handle), handle);
        _hasTextures = true;
    }

    public void AddFramebuffer(uint handle) => Add(static (gl, handle) => gl.DeleteFramebuffer(handle), handle);

    public void AddRenderbuffer(uint handle) => Add(static (gl, handle) => gl.DeleteRenderbuffer(handle), handle);

    public void AddProgram(uint handle) => Add(static (gl, handle) => gl.DeleteProgram(handle), handle);

    /// <summary>Deletes all queued objects. Returns whether there were textures among them.</summary>
    public bool DeleteAll(GL gl)
    {
        // Reset before the loop so that a texture added meanwhile counts for the next call.
        var hadTextures = _hasTextures;
        _hasTextures = false;
        while (_pendingDeletions.TryDequeue(out var item))
            item.Delete(gl, item.Handle);
        return hadTextures;
    }

    private void Add(Action<GL, uint> delete, uint handle)
    {
        if (handle != 0)
            _pendingDeletions.Enqueue((delete, handle));
    }
}
