/*
 * Compiles a shader pass for one variant, links it and records where its uniforms are, so that
 * values can later be set without lookups by name. Create returns null on failure and otherwise
 * hands the linked handle to the private constructor, which makes the program current and assigns
 * its texture units. Samplers of the pass get units from 0 in the order of Samplers, and the
 * lightmap and mask get the next two. Creation calls GL directly and so needs the context's
 * thread, while deletion just queues the handle.
 */
using Silk.NET.OpenGL;

namespace Platform;

/// <summary>A linked program with the locations of its uniforms.</summary>
internal sealed class GlProgram : GlObject
{
    private readonly GL _gl;

    private GlProgram(GL gl, GlDeletionQueue deletions, uint handle, ShaderPass pass, ShaderVariant variant) : base(deletions)
    {
        _gl = gl;
        Handle = handle;
        // Uniform1 in SetTextureUnit writes to the current program, so this must come before the
        // samplers are set up. The program stays current afterwards.
        gl.UseProgram(handle);
        // Connects the View block to binding point 0, where the buffer with camera, light and fog
        // values must be bound.
        gl.UniformBlockBinding(handle, gl.GetUniformBlockIndex(handle, GlslPreamble.ViewBlockName), 0);
        // Either location is -1 if the variant doesn't declare the uniform. An instanced program,
        // for example, has neither.
        WorldMatrixLocation = FindLocation("_World");
        BoneMatricesLocation = FindLocation("_Bones");

        var values = new List<GlUniform>();
        var textures = new List<GlSampler>();
        var isInstanced = variant.HasFlag(ShaderVariant.Instanced);
        foreach (var property in pass.Properties)
        {
            // In an instanced program, the preamble defines this name as a vertex attribute, so
            // there is no uniform to set.
            if (property.IsInstanced && isInstanced)
                continue;

            if (property.Kind == ShaderValueKind.Texture)
            {
                AddSampler(textures, property);
                // The default of scale 1 and offset 0 leaves texture coordinates unchanged. The
                // entry keeps the kind Texture although its value is a vector.
                AddUniform(values, property.Name + "_ST", property, Shader.GetScaleOffsetId(property.Name), new Vector4(1, 1, 0, 0));
            }
            else
            {
                AddUniform(values, property.Name, property, property.Id, property.Default);
            }
        }

        Uniforms = [.. values];
        Samplers = [.. textures];
        InstanceLayout = isInstanced ? InstanceLayout.Create(pass) : null;
        // Both units are reserved even if the program uses neither texture. With three samplers in
        // the list, the lightmap gets unit 3 and the mask unit 4.
        Lightmap = FindBuiltInSampler("_Lightmap", textures.Count);
        Mask = FindBuiltInSampler("_Mask", textures.Count + 1);
    }

    public uint Handle { get; }

    public int WorldMatrixLocation { get; }

    public int BoneMatricesLocation { get; }

    public GlUniform[] Uniforms { get; }

    /// <summary>Indexed by texture unit.</summary>
    public GlSampler[] Samplers { get; }

    /// <summary>Layout of the instance data. Null if the program isn't instanced.</summary>
    public InstanceLayout? InstanceLayout { get; }

    public GlBuiltInSampler Lightmap { get; }

    public GlBuiltInSampler Mask { get; }

    /// <summary>Compiles and links a program. Logs an error and returns null if the shader is invalid.</summary>
    public static GlProgram? Create(GL gl, GlDeletionQueue deletions, ShaderPass pass, ShaderVariant variant)
    {
        // Checked before any GL object exists, so there is nothing to delete on this path.
        if (variant.HasFlag(ShaderVariant.Instanced) && !InstanceLayout.Create(pass).IsSupported)
        {
            GameConsole.Error($"Shader {pass.ShaderName} has more instanced values than the GPU supports.");
            return null;
        }

        // The compile status isn't queried, because a stage that failed to compile also makes
        // linking fail, which is checked below.
        var vertex = Compile(gl, ShaderType.VertexShader, GlslPreamble.CreateVertexShaderSource(pass, variant));
        var fragment = Compile(gl, ShaderType.FragmentShader, GlslPreamble.CreateFragmentShaderSource(pass, variant));
        var program = gl.CreateProgram();
        gl.AttachShader(program, vertex);
        gl.AttachShader(program, fragment);
        gl.LinkProgram(program);
        gl.GetProgram(program, ProgramPropertyARB.LinkStatus, out var isLinked);
        if (isLinked == 0)
        {
            // The logs must be read before the objects are deleted. The vertex shader's log comes
            // first, so its errors are reported before those of the fragment shader.
            var log = $"{gl.GetShaderInfoLog(vertex)}\n{gl.GetShaderInfoLog(fragment)}\n{gl.GetProgramInfoLog(program)}";
            GameConsole.Error($"Shader {pass.ShaderName}, {GlslErrors.FormatFirstError(log, pass.SourceNames)}");
            gl.DeleteProgram(program);
        }

        // A linked program keeps working without its shader objects. While they are attached, GL
        // just marks them and frees them together with the program.
        gl.DeleteShader(vertex);
        gl.DeleteShader(fragment);
        return isLinked == 0 ? null : new GlProgram(gl, deletions, program, pass, variant);
    }

    protected override void QueueDeletion(GlDeletionQueue deletions) => deletions.AddProgram(Handle);

    private static uint Compile(GL gl, ShaderType type, string source)
    {
        var shader = gl.CreateShader(type);
        gl.ShaderSource(shader, source);
        gl.CompileShader(shader);
        return shader;
    }

    private int FindLocation(string name) => _gl.GetUniformLocation(Handle, name);

    private void AddUniform(List<GlUniform> uniforms, string name, ShaderProperty property, int propertyId, Vector4 defaultValue)
    {
        // The location is -1 if the compiler removed an unused uniform. Such a property gets no
        // entry.
        if (FindLocation(name) is >= 0 and var location)
            uniforms.Add(new GlUniform(location, propertyId, property.Kind, defaultValue, property.ArrayLength));
    }

    private void AddSampler(List<GlSampler> samplers, ShaderProperty property)
    {
        if (FindLocation(property.Name) is not (>= 0 and var location))
            return;

        // The count before adding is the index of the new sampler, which keeps units and indices
        // equal. If the second of three textures is unused, the third gets unit 1.
        SetTextureUnit(location, samplers.Count);
        samplers.Add(new GlSampler(property.Id, property.Default, FindLocation(GlslPreamble.GetTexelSizeName(property))));
    }

    private GlBuiltInSampler FindBuiltInSampler(string name, int unit)
    {
        SetTextureUnit(FindLocation(name), unit);
        return new GlBuiltInSampler(unit, FindLocation(name + "ScaleOffset"));
    }

    private void SetTextureUnit(int location, int unit)
    {
        // The unit is stored in the program, so setting it once is enough.
        if (location >= 0)
            _gl.Uniform1(location, unit);
    }
}

/// <summary>A program's sampler for a texture property.</summary>
/// <param name="DefaultColor">The color that is used if no texture is set.</param>
/// <param name="TexelSizeLocation">Uniform location of the texture's size, or -1.</param>
internal sealed record GlSampler(int PropertyId, Vector4 DefaultColor, int TexelSizeLocation);

/// <summary>A program's sampler for a texture that the renderer provides, such as the lightmap.</summary>
/// <param name="ScaleOffsetLocation">Uniform location of the texture's scale and offset. -1 if the program doesn't use the texture.</param>
internal readonly record struct GlBuiltInSampler(int Unit, int ScaleOffsetLocation);
