namespace Platform;

/// <summary>A shader with values for its properties.</summary>
public sealed partial class Material : Asset
{
    /// <param name="shader">None gives the visible error material.</param>
    public Material(Shader? shader) => Shader = shader;

    /// <summary>Copies shader and values.</summary>
    public Material(Material other)
    {
        Name = other.Name;
        Shader = other.Shader;
        RenderQueue = other.RenderQueue;
        foreach (var (id, value) in other.Properties.Vectors)
            Properties.SetVector(id, value);
        foreach (var (id, value) in other.Properties.Textures)
            Properties.SetTexture(id, value);
    }

    public Shader? Shader { get; set; }

    public PropertyBlock Properties { get; } = new();

    /// <summary>Greater draws later; -1 takes the shader's own.</summary>
    public int RenderQueue { get; set; } = -1;

    /// <summary>The property "_MainTex".</summary>
    public Texture? MainTexture
    {
        get => Properties.GetTexture(Shader.PropertyId("_MainTex"));
        set => Properties.SetTexture(Shader.PropertyId("_MainTex"), value);
    }

    public void SetFloat(string name, float value) => Properties.SetFloat(name, value);

    public void SetFloat(int id, float value) => Properties.SetFloat(id, value);

    public void SetVector(string name, Vector4 value) => Properties.SetVector(name, value);

    public void SetVector(int id, Vector4 value) => Properties.SetVector(id, value);

    public void SetColor(string name, Color value) => Properties.SetColor(name, value);

    public void SetTexture(string name, Texture? value) => Properties.SetTexture(name, value);

    public void SetTexture(int id, Texture? value) => Properties.SetTexture(id, value);
}
