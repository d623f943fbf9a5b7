namespace Platform;

public abstract partial class Renderer
{
    private Material?[] _materials = [];

    /// <summary>The first material. Other renderers may use it, too.</summary>
    [Saved]
    public Material? SharedMaterial
    {
        get => MaterialOf(0);
        set
        {
            if (_materials.Length == 0)
                _materials = new Material?[1];
            _materials[0] = value;
            OnLookChanged();
        }
    }

    /// <summary>One material per submesh. Getting and setting copies the array.</summary>
    [Saved]
    public Material?[] SharedMaterials
    {
        get => [.. _materials];
        set
        {
            _materials = [.. value];
            OnLookChanged();
        }
    }

    /// <summary>This renderer's own copy of the first material, created on first use.</summary>
    public Material? Material
    {
        get => GetMaterial(0);
        set
        {
            if (value != null)
                value.Owner = this;
            SharedMaterial = value;
        }
    }

    /// <summary>Returns this renderer's own copy of a material, created on first use. Null if the index is out of range.</summary>
    public Material? GetMaterial(int index)
    {
        var material = (uint)index < (uint)_materials.Length ? _materials[index] : null;
        if (material == null || material.Owner == this)
            return material;

        OnLookChanged();
        return _materials[index] = new Material(material) { Name = material.Name + " (Instance)", Owner = this };
    }

    /// <summary>Returns a submesh's material, or the first material if it has none.</summary>
    internal Material? MaterialOf(int submesh)
    {
        if (_materials.Length == 0)
            return null;
        var material = submesh < _materials.Length ? _materials[submesh] : null;
        return material == null ? _materials[0] : material;
    }
}
