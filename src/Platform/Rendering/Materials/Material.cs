namespace Platform;

/// <summary>A shader with values for its properties.</summary>
public sealed class Material : Asset
{
    private static Material? s_missing;

    private bool _hasWarned;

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
    internal static Material Missing
    {
        get
        {
            if (s_missing == null)
                s_missing = new Material(Shader.Find("Lit")) { Name = "none" };
            return s_missing;
        }
    }

    /// <summary>The only renderer that uses this copy. Null for shared materials.</summary>
    internal Renderer? Owner { get; set; }

    internal int EffectiveQueue => RenderQueue >= 0 ? RenderQueue : EffectiveShader.RenderQueue;

    /// <summary>The material's shader, or a bright pink one if it is missing or unsupported.</summary>
    internal Shader EffectiveShader
    {
        get
        {
            if (Shader != null && Shader.IsSupported)
                return Shader;

            if (!_hasWarned)
            {
                _hasWarned = true;
                GameConsole.Warn($"Material {Name} has no usable shader.");
            }

            return Shader.Find("Error")!;
        }
    }

    public bool HasProperty(string name) => HasProperty(Shader.PropertyId(name));

    public bool HasProperty(int id) => Shader != null && Shader.HasProperty(id);

    public void SetFloat(string name, float value) => Properties.SetFloat(name, value);

    public void SetFloat(int id, float value) => Properties.SetFloat(id, value);

    public void SetVector(string name, Vector4 value) => Properties.SetVector(name, value);

    public void SetVector(int id, Vector4 value) => Properties.SetVector(id, value);

    /// <summary>Returns the material's value, or the shader's default if it has none.</summary>
    public Vector4 GetVector(int id)
    {
        if (Properties.Vectors.TryGetValue(id, out var value) || Shader == null)
            return value;
        return Shader.FindProperty(id)?.Default ?? default;
    }

    public void SetColor(string name, Color value) => Properties.SetColor(name, value);

    public void SetColor(int id, Color value) => Properties.SetVector(id, value.ToVector4());

    public void SetMatrix(string name, Matrix4x4 value) => Properties.SetMatrix(Shader.PropertyId(name), value);

    public void SetMatrix(int id, Matrix4x4 value) => Properties.SetMatrix(id, value);

    public void SetTexture(string name, Texture? value) => Properties.SetTexture(name, value);

    public void SetTexture(int id, Texture? value) => Properties.SetTexture(id, value);

    /// <summary>Sets a texture's scale and offset on the surface: uv × scale + offset.</summary>
    public void SetTextureScaleOffset(string name, Vector2 scale, Vector2 offset) =>
        Properties.SetVector(Shader.ScaleOffsetId(name), new Vector4(scale, offset.X, offset.Y));

    public (Vector2 Scale, Vector2 Offset) GetTextureScaleOffset(string name)
    {
        var scaleOffset = Properties.Vectors.GetValueOrDefault(Shader.ScaleOffsetId(name), new Vector4(1, 1, 0, 0));
        return (new Vector2(scaleOffset.X, scaleOffset.Y), new Vector2(scaleOffset.Z, scaleOffset.W));
    }
}
