/*
 * Renders the same content twice, once through the engine and once with direct OpenGL calls, and
 * reports the ratio of the times. Run sets up a hidden window, an engine and a tube mesh, which
 * both comparisons use. Each comparison first lets the engine draw, then gets a bare counterpart
 * from CreateBareDraw, which borrows the engine's compiled program and mesh buffers. Measure.Ratio
 * then alternates between the two.
 */
using Silk.NET.OpenGL;
using Shader = Platform.Shader;

namespace Bench.Animation;

/// <summary>Compares rendering figures with the minimal OpenGL calls. Both use the same shader program and buffers.</summary>
internal static unsafe class FigureBenchmarks
{
    private const int SkinnedCount = 100;
    private const int BoneCount = 30;
    private const int RingCount = 50;
    private const int InstancedCount = 1000;
    private const int InstanceFloats = 32;

    public static void Run()
    {
        using var window = NativeWindow.OpenHidden(64, 64);
        using var engine = new Engine(new EngineOptions { Window = window, Graphics = GraphicsDevice.CreateOpenGl(window) });
        new SceneObject("camera").AddComponent<Camera>().Transform.Position = new Vector3(0, 0, -60);
        // These functions come from the engine's own window, so handles of the engine's buffers
        // and programs are valid in the bare calls.
        var gl = GL.GetApi(((IGlSurface)window).GetFunction);
        var mesh = CreateTube();
        // This has to come first: the tubes that CompareSkinned adds stay in the scene, and
        // DrawFrame would render them here too.
        CompareInstanced(engine, gl, mesh);
        CompareSkinned(engine, gl, mesh);
    }

    private static void CompareInstanced(Engine engine, GL gl, Mesh mesh)
    {
        // The path is relative, so the benchmark must be started in the folder that contains
        // "game".
        var material = new Material(new Shader("Figure", File.ReadAllText("game/Model/Figure.assetbundle/Figure.shader")));
        var body = new Mesh();
        // Takes the first 10 rings. The first 1,500 indices belong to the quads of vertices 0 to
        // 249, whose highest index is 249 + 31 = 280, so none points outside these 300 vertices.
        body.SetVertices([.. mesh.Vertices[..300]]);
        body.SetTriangles([.. mesh.Triangles[..1500]]);
        var transforms = Enumerable.Range(0, InstancedCount).Select(i => Matrix4x4.CreateTranslation(i % 40 - 20, i / 40, 0)).ToArray();
        var values = new PropertyBlock();
        values.SetFloats(Shader.PropertyId("_InitTime"), new float[InstancedCount]);
        void Draw()
        {
            engine.Graphics.DrawInstanced(body, material, transforms, values);
            engine.Graphics.DrawFrame();
        }

        // Fills the buffer with the instance data.
        Draw();
        // Finds the engine's instance buffer through the attribute that reads from it. This works
        // only after a draw has set up the attribute. The contents are then copied, so that the
        // bare version uploads the same data.
        gl.GetVertexAttrib(VertexAttributes.InstanceMatrix[0].Slot, VertexAttribPropertyARB.VertexAttribArrayBufferBinding, out int buffer);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, (uint)buffer);
        var data = new float[InstancedCount * InstanceFloats];
        gl.GetBufferSubData<float>(BufferTargetARB.ArrayBuffer, 0, data);
        var bare = CreateBareDraw(engine, gl, body, material, ShaderVariant.Instanced, _ =>
        {
            // BufferData writes to whichever buffer is bound. The upload of 32,000 floats is
            // repeated in each call, so the bare time includes it.
            gl.BindBuffer(BufferTargetARB.ArrayBuffer, (uint)buffer);
            fixed (float* start = data)
                gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(data.Length * sizeof(float)), start, BufferUsageARB.StreamDraw);
            // With an index buffer bound, null means offset 0 in that buffer.
            gl.DrawElementsInstanced(PrimitiveType.Triangles, (uint)body.Triangles.Length, DrawElementsType.UnsignedInt, null, InstancedCount);
        });
        Measure.ReportAtMost("1,000 figures with baked animation, compared with bare OpenGL", Measure.Ratio(Draw, bare, 3), "times", 1.5);
    }

    private static void CompareSkinned(Engine engine, GL gl, Mesh mesh)
    {
        var material = new Material(Shader.Find("Lit"));
        for (var i = 0; i < SkinnedCount; i++)
        {
            var renderer = new SceneObject("tube").AddComponent<SkinnedRenderer>();
            // Puts the tubes in a grid of 10 by 10. Tube 37 is at (2, -2, 0).
            renderer.Transform.Position = new Vector3(i % 10 - 5, i / 10 - 5, 0);
            renderer.Mesh = mesh;
            renderer.SharedMaterial = material;
            renderer.Bones = [.. Enumerable.Range(0, BoneCount).Select(bone =>
            {
                var joint = new SceneObject("bone").Transform;
                joint.SetParent(renderer.Transform, keepWorldPosition: false);
                return joint;
            })];
        }

        // Draws a frame before CreateBareDraw, which reads the material's compiled programs
        // immediately.
        engine.Graphics.DrawFrame();
        var data = new Vector4[SkinnedCount][];
        for (var i = 0; i < SkinnedCount; i++)
        {
            // The three rows of a matrix that only moves, with the offset in the last column. They
            // must match the position of the renderer above: tube 37 has 2, -2 and 0 there. All 30
            // bones of a tube repeat them, which makes 90 vectors.
            Vector4[] bone = [new(1, 0, 0, i % 10 - 5), new(0, 1, 0, i / 10 - 5), new(0, 0, 1, 0)];
            data[i] = [.. Enumerable.Repeat(bone, BoneCount).SelectMany(static rows => rows)];
        }

        var bare = CreateBareDraw(engine, gl, mesh, material, ShaderVariant.Skinned, program =>
        {
            foreach (var bones in data)
            {
                fixed (Vector4* start = bones)
                    gl.Uniform4(program.BoneMatricesLocation, BoneCount * 3, (float*)start);
                gl.DrawElements(PrimitiveType.Triangles, (uint)mesh.Triangles.Length, DrawElementsType.UnsignedInt, null);
            }
        });
        Measure.ReportAtMost("100 skinned figures of 1,500 vertices, compared with bare OpenGL", Measure.Ratio(engine.Graphics.DrawFrame, bare, 3), "times", 1.5);
    }

    /// <summary>
    /// Looks up the program of the variant in the first pass once, and returns an action that draws
    /// a whole frame with it. The action sets the target, program and mesh but no camera. A uniform
    /// that neither it nor the callback sets keeps the value it had in the program, so the engine
    /// must have drawn with this program before.
    /// </summary>
    private static Action CreateBareDraw(
        Engine engine, GL gl, Mesh mesh, Material material, ShaderVariant variant, Action<GlProgram> draw)
    {
        var graphics = engine.Graphics;
        var program = ((GlPass)material.Shader!.Passes[0].CompiledPrograms!).Programs[(int)variant]!;
        return () =>
        {
            graphics.Device.SetTarget(graphics.BackBuffer);
            graphics.Device.Clear(Color.Black);
            gl.UseProgram(program.Handle);
            ((GlMesh)mesh.GpuCopy!).Bind(mesh);
            draw(program);
            graphics.Device.CopyToWindow(graphics.BackBuffer, graphics.BackBuffer.Width, graphics.BackBuffer.Height);
        };
    }

    /// <summary>A tube of rings with 30 vertices each. Every vertex is weighted to two bones.</summary>
    private static Mesh CreateTube()
    {
        const int sides = 30;
        var mesh = new Mesh();
        var vertices = Enumerable.Range(0, RingCount * sides)
            .Select(i => (Ring: i / sides, Direction: MathF.SinCos(i % sides * MathF.Tau / sides))).ToArray();
        mesh.SetVertices([.. vertices.Select(vertex => new Vector3(vertex.Direction.Cos * 0.2f, vertex.Ring * 0.02f, vertex.Direction.Sin * 0.2f))]);
        // Each vertex except those of the last ring starts a quad of two triangles, which makes
        // 1,470 quads. Only the highest index, 1469 + 31 = 1500, exceeds the last vertex, and the
        // modulo turns it into 0.
        mesh.SetTriangles([.. Enumerable.Range(0, (RingCount - 1) * sides)
            .SelectMany(i => new[] { i, i + sides, i + 1, i + 1, i + sides, i + sides + 1 })
            .Select(i => i % (RingCount * sides))]);
        mesh.ComputeNormals();
        // Spreads 50 rings over 30 bones: ring 10 gets bones 6 and 7. Ring 49 gets bone 29 twice,
        // because the second index is capped. The two weights add up to 1 in any case.
        mesh.SetSkin(
            [.. vertices.Select(static vertex => vertex.Ring * BoneCount / RingCount).Select(static bone => new Vector4(bone, Math.Min(bone + 1, BoneCount - 1), 0, 0))],
            [.. vertices.Select(static _ => new Vector4(0.5f, 0.5f, 0, 0))],
            [.. Enumerable.Repeat(Matrix4x4.Identity, BoneCount)]);
        return mesh;
    }
}
