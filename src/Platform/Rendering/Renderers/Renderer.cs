namespace Platform;

/// <summary>A component that cameras draw.</summary>
public abstract partial class Renderer : Component
{
    private readonly PropertyBlock _block = new();
    private bool _hasBlock;

    /// <summary>Values for this renderer alone. It keeps a copy of what is set; a new block replaces the earlier one.</summary>
    public PropertyBlock? PropertyBlock
    {
        get => _hasBlock ? _block : null;
        set
        {
            OnLookChanged();
            _hasBlock = value != null;
            if (value != null)
                _block.CopyFrom(value);
        }
    }

    /// <summary>Greater draws later within the sorting layer, whatever the queue and the distance.</summary>
    [Saved]
    public int SortingOrder
    {
        get;
        set => SetLook(ref field, value);
    }

    /// <summary>One of <see cref="SortingLayers"/>.</summary>
    [Saved]
    public string SortingLayer
    {
        get;
        set => SetLook(ref field, value);
    }
        = SortingLayers.Default;

    /// <summary>The scene's lightmap that shines on it; -1 for none.</summary>
    [Saved]
    public int LightmapIndex
    {
        get;
        set => SetLook(ref field, value);
    }
        = -1;

    /// <summary>The object's part of the lightmap: width, height, left and bottom, from 0 to 1.</summary>
    [Saved]
    public Vector4 LightmapPlace
    {
        get;
        set => SetLook(ref field, value);
    }
        = new(1, 1, 0, 0);

    /// <summary>The box in the world that holds all that is drawn.</summary>
    public abstract Bounds WorldBounds { get; }

    /// <summary>The place among the running renderers.</summary>
    internal int ListIndex { get; set; } = -1;

    protected internal override void OnEnabled() => Engine.Current.Graphics.Renderers.Add(this);

    protected internal override void OnDisabled() => Engine.Current.Graphics.Renderers.Remove(this);

    /// <summary>The last frame in which a camera saw the box.</summary>
    internal int SeenFrame { get; set; } = -1;

    /// <summary>Hands over what is to be drawn for a camera that sees the box.</summary>
    internal abstract void Collect(Camera camera, DrawQueue queue);

    /// <summary>Called when what tells the renderer from others of its kind changes.</summary>
    private protected virtual void OnLookChanged()
    {
    }

    private protected void SetLook<T>(ref T field, T value)
    {
        if (TrySet(ref field, value))
            OnLookChanged();
    }

    internal void TellBeforeDrawing(Camera camera)
    {
        var components = SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not IBeforeDrawing listener || !components[i].IsRunning)
                continue;

            try
            {
                listener.BeforeDrawing(camera);
            }
            catch (Exception exception)
            {
                GameConsole.Exception(exception);
            }
        }
    }
}
