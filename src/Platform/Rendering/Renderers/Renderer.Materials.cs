namespace Platform;

public abstract partial class Renderer
{
    private Material?[] _materials = [];

    /// <summary>The material that others may draw with too.</summary>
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

    /// <summary>One for each part of the mesh; reading and writing copy the list.</summary>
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

    /// <summary>This renderer's own copy, made at first use.</summary>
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

    /// <summary>This renderer's own copy of one of its materials, made at first use; none past the last.</summary>
    public Material? GetMaterial(int index)
    {
        var material = (uint)index < (uint)_materials.Length ? _materials[index] : null;
        if (material == null || material.Owner == this)
            return material;

        OnLookChanged();
        return _materials[index] = new Material(material) { Name = material.Name + " (Instance)", Owner = this };
    }

    /// <summary>The material of a part; those without one take the first.</summary>
    internal Material? MaterialOf(int part)
    {
        if (_materials.Length == 0)
            return null;
        var material = part < _materials.Length ? _materials[part] : null;
        return material == null ? _materials[0] : material;
    }
}
