/*
 * Draws the same figures as the renderer through direct OpenGL calls, as the lower bound for its
 * cost. The constructor compiles a program and records the vertex layout in a vertex array, and
 * needs the surface's context to be current. A frame is then Begin, one Draw per batch and End. It
 * shares the context and back buffer with the renderer, so Begin notes the renderer's program and
 * End puts it back.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Bench;

/// <summary>Renders instanced figures with the minimal OpenGL calls: one upload and one draw call per batch.</summary>
internal sealed unsafe class BareGl
{
    // Locations of the vertex attributes.
    private const int FloatSlot = 1;
    /// <summary>
    /// Follows from the sizes before it: three vec4 values take slots 1 to 3, and two vectors take
    /// 4 and 5. The matrix then takes four slots, 6 to 9.
    /// </summary>
    private const int VectorSlot = 4;
    private const int MatrixSlot = 6;

    private readonly GL _gl;
    private readonly RenderSystem _graphics;
    private readonly uint _program;
    private readonly uint _vertexArray;
    private readonly uint _instanceBuffer;
    /// <summary>
    /// Kept in memory after the first upload, because Draw sends it again for each batch.
    /// </summary>
    private readonly float[] _values;
    private readonly int _count;
    private int _rendererProgram;

    public BareGl(IGlSurface surface, RenderSystem graphics, InstancedFigures figures, Matrix4x4 view)
    {
        _gl = GL.GetApi(surface.GetFunction);
        _graphics = graphics;
        _count = figures.Transforms.Length;
        _program = CreateProgram();
        _gl.UseProgram(_program);
        // The matrix is stored by rows and sent without transposing, so GLSL sees it transposed.
        // That suits the shader, which multiplies with the vector on the right. The view is set
        // once, so later camera moves have no effect here.
        _gl.UniformMatrix4(_gl.GetUniformLocation(_program, "view"), 1, false, (float*)&view);
        _vertexArray = _gl.GenVertexArray();
        _gl.BindVertexArray(_vertexArray);
        Upload(BufferTargetARB.ArrayBuffer, figures.Mesh.Vertices);
        // A pointer refers to the buffer bound at that moment, so this must follow the upload of
        // the vertices and come before the next array buffer is bound.
        SetSlot(0, 3, 12, 0, perFigure: false);
        Upload(BufferTargetARB.ElementArrayBuffer, figures.Mesh.Triangles);

        // Per figure: 12 floats, 2 vectors and a matrix.
        const int stride = 12 + 8 + 16;
        // A figure takes 36 floats, or 144 bytes. Values and vectors stay zero; only the matrix is
        // filled in, at float 20, behind the 12 + 8 others.
        _values = new float[_count * stride];
        for (var i = 0; i < _count; i++)
            MemoryMarshal.Cast<Matrix4x4, float>(figures.Transforms.Slice(i, 1)).CopyTo(_values.AsSpan(i * stride + 20));
        _instanceBuffer = Upload<float>(BufferTargetARB.ArrayBuffer, _values);
        // Nine vec4 slots cover the 36 floats. For i = 5 this is slot 6 at byte 80, which is float
        // 20, the start of the matrix.
        for (var i = 0; i < 9; i++)
            SetSlot((uint)(FloatSlot + i), 4, stride * 4, i * 16, perFigure: true);
    }

    /// <summary>Starts a frame in the renderer's own target, so that both fill the same number of pixels.</summary>
    public void Begin()
    {
        _graphics.Device.SetTarget(_graphics.BackBuffer);
        _graphics.Device.Clear(Color.Black);
        _gl.DepthFunc(DepthFunction.Less);
        // Must be read before this class selects its own program.
        _gl.GetInteger(GetPName.CurrentProgram, out _rendererProgram);
        _gl.UseProgram(_program);
        _gl.BindVertexArray(_vertexArray);
        // The vertex array doesn't store this binding, and Draw uploads to whichever array buffer
        // is bound.
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _instanceBuffer);
    }

    public void Draw()
    {
        // Uploads for each batch even though the values don't change, to match a renderer that
        // gets new instance data per draw. The buffer keeps its name, so the recorded pointers
        // stay valid.
        fixed (float* data = _values)
            _gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(_values.Length * 4), data, BufferUsageARB.StreamDraw);
        _gl.DrawElementsInstanced(PrimitiveType.Triangles, 6, DrawElementsType.UnsignedInt, null, (uint)_count);
    }

    public void End()
    {
        // The renderer caches its current program, so restore it.
        _gl.UseProgram((uint)_rendererProgram);
        _graphics.Device.CopyToWindow(_graphics.BackBuffer, _graphics.BackBuffer.Width, _graphics.BackBuffer.Height);
    }

    private uint CreateProgram()
    {
        var program = _gl.CreateProgram();
        // The locations are written into the source from the slot constants, so the layout needs
        // no lookup after linking. The sum makes use of all twelve floats, which keeps the
        // compiler from removing them.
        Add(ShaderType.VertexShader, $$"""
            #version 330 core
            layout(location = 0) in vec3 position;
            layout(location = {{FloatSlot}}) in vec4 values[3];
            layout(location = {{VectorSlot}}) in vec4 vectors[2];
            layout(location = {{MatrixSlot}}) in mat4 world;
            uniform mat4 view;
            flat out float shade;
            void main()
            {
                shade = dot(values[0] + values[1] + values[2], vec4(1));
                gl_Position = view * (world * vec4(position + vectors[0].xyz + vectors[1].xyz * values[0].z, 1));
            }
            """);
        Add(ShaderType.FragmentShader, """
            #version 330 core
            flat in float shade;
            out vec4 pixel;
            void main() { pixel = vec4(shade); }
            """);
        _gl.LinkProgram(program);
        return program;

        void Add(ShaderType type, string text)
        {
            var shader = _gl.CreateShader(type);
            _gl.ShaderSource(shader, text);
            _gl.CompileShader(shader);
            _gl.AttachShader(program, shader);
        }
    }

    /// <summary>
    /// Leaves the new buffer bound to the target, which the attribute setup in the constructor
    /// relies on.
    /// </summary>
    private uint Upload<T>(BufferTargetARB target, ReadOnlySpan<T> data) where T : unmanaged
    {
        var buffer = _gl.GenBuffer();
        _gl.BindBuffer(target, buffer);
        fixed (T* start = data)
            _gl.BufferData(target, (nuint)(data.Length * sizeof(T)), start, BufferUsageARB.StaticDraw);
        return buffer;
    }

    private void SetSlot(uint slot, int size, int stride, int offset, bool perFigure)
    {
        _gl.EnableVertexAttribArray(slot);
        _gl.VertexAttribPointer(slot, size, VertexAttribPointerType.Float, false, (uint)stride, (void*)offset);
        // A divisor of 1 advances the attribute once per instance, and 0 once per vertex.
        _gl.VertexAttribDivisor(slot, perFigure ? 1u : 0u);
    }
}
