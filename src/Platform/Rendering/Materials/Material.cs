namespace Platform;

/// <summary>A shader with values for its properties.</summary>
public sealed class Material : Asset
{
    private static Material? s_default;

    private bool _hasLoggedShaderWarning;

    /// <param name="shader">Null draws everything in the bright pink of the "Error" shader.</param>
    public Material(Shader? shader) => Shader = shader;

    public Material(Material other)
    {
        Name = other.Name;
        Shader = other.Shader;
        RenderQueue = other.RenderQueue;
        Properties.CopyFrom(other.Properties);
    }

    public Shader? Shader { get; set; }

    public PropertyBlock Properties { get; } = new();

    /// <summary>Higher queues are drawn later. -1 uses the shader's queue.</summary>
    public int RenderQueue { get; set; } = -1;

    /// <summary>The property "_MainTex".</summary>
    public Texture? MainTexture
    {
        get => Properties.GetTexture(Shader.PropertyId("_MainTex"));
        set => Properties.SetTexture(Shader.PropertyId("_MainTex"), value);
    }

    /// <summary>Used by renderers without a material.</summary>
    internal static Material Default
    {
        get
        {
            if (s_default == null)
                s_default = new Material(Shader.Find("Lit")) { Name = "none" };
            return s_default;
        }
    }

    /// <summary>The renderer that this copy belongs to. Null for shared materials.</summary>
    internal Renderer? Owner { get; set; }

    internal int EffectiveQueue => RenderQueue >= 0 ? RenderQueue : EffectiveShader.RenderQueue;

    /// <summary>The material's shader, or a bright pink one if it is missing or unsupported.</summary>
    internal Shader EffectiveShader
    {
        get
        {
            if (Shader != null && Shader.IsSupported)
                return Shader;

            if (!_hasLoggedShaderWarning)
            {
                _hasLoggedShaderWarning = true;
                GameConsole.Warn($"Material {Name} has no usable shader.");
            }

            return Shader.Find("Error")!;
        }
    }

    public bool HasProperty(string name) => HasProperty(Shader.PropertyId(name));

    public bool HasProperty(int propertyId) => Shader != null && Shader.HasProperty(propertyId);

    public void SetFloat(string name, float value) => Properties.SetFloat(name, value);

    public void SetFloat(int propertyId, float value) => Properties.SetFloat(propertyId, value);

    public void SetVector(string name, Vector4 value) => Properties.SetVector(name, value);

    public void SetVector(int propertyId, Vector4 value) => Properties.SetVector(propertyId, value);

    /// <summary>Returns the material's value, or the shader's default if it has none.</summary>
    public Vector4 GetVector(int propertyId)
    {
        if (Properties.Vectors.TryGetValue(propertyId, out var value) || Shader == null)
            return value;
        return Shader.FindProperty(propertyId)?.Default ?? default;
    }

    public void SetColor(string name, Color value) => Properties.SetColor(name, value);

    public void SetColor(int propertyId, Color value) => Properties.SetVector(propertyId, value.ToVector4());

    public void SetMatrix(string name, Matrix4x4 value) => Properties.SetMatrix(Shader.PropertyId(name), value);

    public void SetMatrix(int propertyId, Matrix4x4 value) => Properties.SetMatrix(propertyId, value);

    public void SetTexture(string name, Texture? value) => Properties.SetTexture(name, value);

    public void SetTexture(int propertyId, Texture? value) => Properties.SetTexture(propertyId, value);

    /// <summary>Sets a texture's scale and offset on the surface: uv × scale + offset.</summary>
    public void SetTextureScaleOffset(string name, Vector2 scale, Vector2 offset) =>
        Properties.SetVector(Shader.GetScaleOffsetId(name), new Vector4(scale, offset.X, offset.Y));

    public (Vector2 Scale, Vector2 Offset) GetTextureScaleOffset(string name)
    {
        var scaleOffset = Properties.Vectors.GetValueOrDefault(Shader.GetScaleOffsetId(name), new Vector4(1, 1, 0, 0));
        return (new Vector2(scaleOffset.X, scaleOffset.Y), new Vector2(scaleOffset.Z, scaleOffset.W));
    }
}
