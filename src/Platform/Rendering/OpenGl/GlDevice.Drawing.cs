using Silk.NET.OpenGL;

namespace Platform;

internal sealed unsafe partial class GlDevice
{
    /// <summary>
    /// With this many instances, earlier draws are flushed first so that the GPU renders them while the instances are prepared.
    /// </summary>
    private const int MinInstancesToFlush = 100;

    /// <summary>Draws per flush for a software renderer, which renders them while the next draws are prepared.</summary>
    private const int DrawsPerFlush = 100;

    private readonly Dictionary<Vector4, Texture2D> _solidTextures = [];
    private uint _currentProgram;
    private int _unflushedDrawCount;

    internal override void Draw(in DrawCall call)
    {
        var variant = (call.InstanceMatrices.Length > 0 ? ShaderVariant.Instanced : 0)
            | (call.BoneMatrices.Length > 0 ? ShaderVariant.Skinned : 0)
            | (call.Lightmap != null ? ShaderVariant.Baked : 0)
            | (call.Mask != null ? ShaderVariant.Masked : 0);
        if (call.IndexCount == 0 || !call.Mesh.HasValidIndices || _target == null)
            return;

        var program = GetProgram(call.Pass, variant) ?? GetProgram(Shader.Find("Error")!.Passes[0], variant);
        if (program == null)
            return;

        if (_currentProgram != program.Handle)
            _gl.UseProgram(_currentProgram = program.Handle);
        SetTextures(program, call);
        SetUniforms(program, call);
        if (call.Lightmap != null)
            SetBuiltInTexture(program.Lightmap, call.Lightmap, call.LightmapScaleOffset);
        if (call.Mask != null)
            SetBuiltInTexture(program.Mask, call.Mask, call.MaskScaleOffset);
        SetMatrixUniform(program.WorldMatrixLocation, call.WorldMatrix);
        if (program.BoneMatricesLocation >= 0)
            SetBoneMatrices(program.BoneMatricesLocation, call.BoneMatrices);

        SetBlendMode(call.Pass.BlendMode);
        SetCullMode(call.Is2D ? CullMode.None : call.Pass.CullMode, IsMirrored(call));
        SetDepthState(call.Is2D ? DepthTest.Always : call.Pass.DepthTest, call.Pass.WritesDepth && !call.Is2D);
        SetClipRect(call.ClipRect);

        GetMesh(call.Mesh).Bind(call.Mesh);
        var first = (void*)(call.FirstIndex * sizeof(int));
        if (program.InstanceLayout != null)
        {
            if (call.InstanceMatrices.Length >= MinInstancesToFlush)
                _gl.Flush();
            UploadInstances(program.InstanceLayout, call);
            _gl.DrawElementsInstanced(PrimitiveType.Triangles, (uint)call.IndexCount, DrawElementsType.UnsignedInt, first,
                (uint)call.InstanceMatrices.Length);
        }
        else
        {
            _gl.DrawElements(PrimitiveType.Triangles, (uint)call.IndexCount, DrawElementsType.UnsignedInt, first);
        }

        if (IsSoftwareRenderer && ++_unflushedDrawCount >= DrawsPerFlush)
        {
            _unflushedDrawCount = 0;
            _gl.Flush();
        }
    }

    /// <summary>Whether a negative scale turns front faces into back faces. Checks only the first of several instances.</summary>
    private static bool IsMirrored(in DrawCall call)
    {
        var toWorld = call.InstanceMatrices.Length > 0 ? call.InstanceMatrices[0]
            : call.BoneMatrices.Length > 0 ? call.BoneMatrices[0]
            : call.WorldMatrix;
        return toWorld.GetDeterminant() < 0;
    }

    private GlMesh GetMesh(Mesh mesh)
    {
        if (mesh.GpuCopy is GlMesh existing && existing.IsValidFor(_deletions))
            return existing;

        var glMesh = new GlMesh(_gl, _deletions);
        mesh.GpuCopy = glMesh;
        return glMesh;
    }

    private GlProgram? GetProgram(ShaderPass pass, ShaderVariant variant)
    {
        if (pass.CompiledPrograms is not GlPass compiled || !compiled.IsValidFor(_deletions))
            pass.CompiledPrograms = compiled = new GlPass(_deletions);

        var index = (int)variant;
        if (!compiled.WasCompiled[index])
        {
            compiled.WasCompiled[index] = true;
            compiled.Programs[index] = GlProgram.Create(_gl, _deletions, pass, variant);
            _currentProgram = 0;
        }

        return compiled.Programs[index];
    }

    private void SetTextures(GlProgram program, in DrawCall call)
    {
        for (var unit = 0; unit < program.Samplers.Length; unit++)
        {
            var sampler = program.Samplers[unit];
            var texture = FindTexture(call, sampler.PropertyId);
            if (texture == null)
                texture = GetSolidTexture(sampler.DefaultColor);

            _gl.ActiveTexture(TextureUnit.Texture0 + unit);
            Bind(texture);
            if (sampler.TexelSizeLocation >= 0)
                _gl.Uniform4(sampler.TexelSizeLocation, 1f / texture.Width, 1f / texture.Height, texture.Width, texture.Height);
        }
    }

    private void SetBuiltInTexture(GlBuiltInSampler sampler, Texture texture, Vector4 scaleOffset)
    {
        if (sampler.ScaleOffsetLocation < 0)
            return;

        _gl.Uniform4(sampler.ScaleOffsetLocation, scaleOffset.X, scaleOffset.Y, scaleOffset.Z, scaleOffset.W);
        _gl.ActiveTexture(TextureUnit.Texture0 + sampler.Unit);
        Bind(texture);
    }

    private void Bind(Texture texture)
    {
        if (texture is RenderTexture renderTexture)
        {
            var target = GetTarget(renderTexture);
            if (target.Resolve())
                BindTarget();
            target.Texture.Bind(texture, _anisotropy);
            return;
        }

        if (texture.GpuCopy is not GlTexture existing || !existing.IsValidFor(_deletions))
            texture.GpuCopy = existing = new GlTexture(_gl, _deletions);
        existing.Bind(texture, _anisotropy);
    }

    /// <summary>Returns a texture with a single texel of this color.</summary>
    private Texture2D GetSolidTexture(Vector4 color)
    {
        if (!_solidTextures.TryGetValue(color, out var texture))
        {
            _solidTextures[color] = texture = new Texture2D(1, 1);
            texture.Pixels[0] = new Color(color.X, color.Y, color.Z, color.W);
        }

        return texture;
    }

    private static Texture? FindTexture(in DrawCall call, int propertyId)
    {
        if (call.PropertyOverrides != null && call.PropertyOverrides.Textures.TryGetValue(propertyId, out var texture) && texture != null)
            return texture;
        if (call.MaterialProperties != null && call.MaterialProperties.Textures.TryGetValue(propertyId, out texture) && texture != null)
            return texture;
        return Shader.GlobalProperties.Textures.GetValueOrDefault(propertyId);
    }

    private void SetUniforms(GlProgram program, in DrawCall call)
    {
        foreach (var uniform in program.Uniforms)
        {
            if (uniform.Kind == ShaderValueKind.Matrix)
            {
                SetMatrixUniform(uniform.Location, FindMatrix(call, uniform.PropertyId));
                continue;
            }

            if (uniform.ArrayValues != null)
            {
                SetArrayUniform(uniform, FindArray(call, uniform.PropertyId));
                continue;
            }

            var value = FindVector(call, uniform.PropertyId, uniform.Default);
            if (uniform.LastValue == value)
                continue;

            uniform.LastValue = value;
            if (uniform.Kind == ShaderValueKind.Float)
                _gl.Uniform1(uniform.Location, value.X);
            else
                _gl.Uniform4(uniform.Location, value.X, value.Y, value.Z, value.W);
        }
    }

    /// <summary>Sets all values of an array. Missing ones become 0.</summary>
    private void SetArrayUniform(GlUniform uniform, ReadOnlySpan<float> values)
    {
        var floats = uniform.ArrayValues.AsSpan();
        values = values[..Math.Min(values.Length, floats.Length)];
        values.CopyTo(floats);
        floats[values.Length..].Clear();
        if (uniform.Kind == ShaderValueKind.Float)
            _gl.Uniform1(uniform.Location, floats);
        else
            _gl.Uniform4(uniform.Location, floats);
    }

    private static ReadOnlySpan<float> FindArray(in DrawCall call, int propertyId)
    {
        var values = call.PropertyOverrides == null ? default : call.PropertyOverrides.GetArray(propertyId);
        if (values.IsEmpty && call.MaterialProperties != null)
            values = call.MaterialProperties.GetArray(propertyId);
        return values.IsEmpty ? Shader.GlobalProperties.GetArray(propertyId) : values;
    }

    private static Vector4 FindVector(in DrawCall call, int propertyId, Vector4 fallback)
    {
        if (call.PropertyOverrides != null && call.PropertyOverrides.Vectors.TryGetValue(propertyId, out var value))
            return value;
        if (call.MaterialProperties != null && call.MaterialProperties.Vectors.TryGetValue(propertyId, out value))
            return value;
        return Shader.GlobalProperties.Vectors.TryGetValue(propertyId, out value) ? value : fallback;
    }

    private static Matrix4x4 FindMatrix(in DrawCall call, int propertyId)
    {
        if (call.PropertyOverrides != null && call.PropertyOverrides.Matrices.TryGetValue(propertyId, out var value))
            return value;
        if (call.MaterialProperties != null && call.MaterialProperties.Matrices.TryGetValue(propertyId, out value))
            return value;
        return Shader.GlobalProperties.Matrices.TryGetValue(propertyId, out value) ? value : Matrix4x4.Identity;
    }

    private void SetMatrixUniform(int location, Matrix4x4 value)
    {
        // Row-major matrices for row vectors have the same bytes as column-major ones for column vectors, so nothing is transposed.
        if (location >= 0)
            _gl.UniformMatrix4(location, 1, false, (float*)&value);
    }
}

/// <summary>The programs of one shader pass. Each is compiled on first use.</summary>
internal sealed class GlPass(GlDeletionQueue deletions) : IDisposable
{
    /// <summary>Number of combinations of <see cref="ShaderVariant"/>.</summary>
    private const int VariantCount = 16;

    /// <summary>Indexed by <see cref="ShaderVariant"/>.</summary>
    public GlProgram?[] Programs { get; } = new GlProgram?[VariantCount];

    /// <summary>Whether a program was compiled already. Its errors are logged only once.</summary>
    public bool[] WasCompiled { get; } = new bool[VariantCount];

    public bool IsValidFor(GlDeletionQueue deviceQueue) => deletions == deviceQueue;

    public void Dispose()
    {
        foreach (var program in Programs)
            program?.Dispose();
        Array.Clear(Programs);
        Array.Clear(WasCompiled);
    }
}
