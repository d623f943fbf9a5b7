namespace Platform;

/// <summary>Base class of components that cameras draw.</summary>
public abstract class Renderer : Component
{
    private readonly PropertyBlock _propertyBlock = new();
    private bool _hasPropertyBlock;
    private Material?[] _materials = [];

    /// <summary>Property values for this renderer only. Setting a block copies its values and discards all earlier ones.</summary>
    public PropertyBlock? PropertyBlock
    {
        get => _hasPropertyBlock ? _propertyBlock : null;
        set
        {
            OnBatchKeyChanged();
            _hasPropertyBlock = value != null;
            if (value != null)
                _propertyBlock.CopyFrom(value);
        }
    }

    /// <summary>Higher orders are drawn later within the sorting layer, regardless of queue and distance.</summary>
    [Saved]
    public int SortingOrder
    {
        get;
        set => SetBatchProperty(ref field, value);
    }

    /// <summary>One of the names in <see cref="SortingLayers"/>.</summary>
    [Saved]
    public string SortingLayer
    {
        get;
        set => SetBatchProperty(ref field, value);
    }
        = SortingLayers.Default;

    /// <summary>Index into <see cref="SceneEnvironment.Lightmaps"/>. -1 for none.</summary>
    [Saved]
    public int LightmapIndex
    {
        get;
        set => SetBatchProperty(ref field, value);
    }
        = -1;

    /// <summary>The object's area of the lightmap, from 0 to 1: the scale in x and y, the offset in z and w.</summary>
    [Saved]
    public Vector4 LightmapScaleOffset
    {
        get;
        set => SetBatchProperty(ref field, value);
    }
        = new(1, 1, 0, 0);

    /// <summary>World-space bounds of everything that is drawn.</summary>
    public abstract Bounds WorldBounds { get; }

    /// <summary>The first material. Other renderers may use it, too.</summary>
    [Saved]
    public Material? SharedMaterial
    {
        get => GetSubmeshMaterial(0);
        set
        {
            if (_materials.Length == 0)
                _materials = new Material?[1];
            _materials[0] = value;
            OnBatchKeyChanged();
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
            OnBatchKeyChanged();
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

    /// <summary>Index in the <see cref="RendererList"/>. -1 if it isn't in the list.</summary>
    internal int ListIndex { get; set; } = -1;

    /// <summary>The last frame in which the bounds were in a camera's view.</summary>
    internal int LastVisibleFrame { get; set; } = -1;

    /// <summary>Returns this renderer's own copy of a material, created on first use. Null if the index is out of range.</summary>
    public Material? GetMaterial(int index)
    {
        var material = (uint)index < (uint)_materials.Length ? _materials[index] : null;
        if (material == null || material.Owner == this)
            return material;

        OnBatchKeyChanged();
        return _materials[index] = new Material(material) { Name = material.Name + " (Instance)", Owner = this };
    }

    internal virtual bool IsDrawnBy(Camera camera) => camera.IsLayerVisible(SceneObject.Layer);

    /// <summary>Adds the draws for a camera that sees the bounds.</summary>
    internal abstract void CollectDraws(Camera camera, DrawQueue queue);

    internal void NotifyBeforeDrawing(Camera camera)
    {
        var components = SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not IBeforeDrawListener listener || !components[i].IsRunning)
                continue;

            try
            {
                listener.OnBeforeDraw(camera);
            }
            catch (Exception exception)
            {
                GameConsole.LogException(exception);
            }
        }
    }

    /// <summary>Returns a submesh's material, or the first material if it has none.</summary>
    internal Material? GetSubmeshMaterial(int submeshIndex)
    {
        if (_materials.Length == 0)
            return null;
        var material = submeshIndex < _materials.Length ? _materials[submeshIndex] : null;
        return material == null ? _materials[0] : material;
    }

    protected internal override void OnEnabled() => Engine.Current.Graphics.Renderers.Add(this);

    protected internal override void OnDisabled() => Engine.Current.Graphics.Renderers.Remove(this);

    /// <summary>Called when a property changes that batching depends on, such as the material.</summary>
    private protected virtual void OnBatchKeyChanged()
    {
    }

    private protected void SetBatchProperty<T>(ref T field, T value)
    {
        if (TrySetField(ref field, value))
            OnBatchKeyChanged();
    }
}
