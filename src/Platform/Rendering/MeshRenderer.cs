namespace Platform;

/// <summary>Draws a mesh at its object's place.</summary>
public sealed partial class MeshRenderer : Component
{
    private Material? _ownMaterial;

    [Saved]
    public Mesh? Mesh { get; set; }

    /// <summary>The material that others may draw with too.</summary>
    [Saved]
    public Material? SharedMaterial { get; set; }

    /// <summary>This renderer's own copy, made at first use.</summary>
    public Material? Material
    {
        get
        {
            if (_ownMaterial == null && SharedMaterial != null)
                SharedMaterial = _ownMaterial = new Material(SharedMaterial) { Name = SharedMaterial.Name + " (Instance)" };
            return _ownMaterial;
        }
        set => SharedMaterial = _ownMaterial = value;
    }

    /// <summary>Values for this renderer alone; a new block replaces the earlier one.</summary>
    public PropertyBlock? PropertyBlock { get; set; }
}
