/// <summary>Forwards an object's lifecycle events to scripts.</summary>
[LuaVisible]
public sealed class UIMonoEventListener : Component, IStep, ILateStep, IFixedStep
{
    public MonoEvent? StartMono;
    public MonoEvent? UpdateMono;
    public MonoEvent? LateUpdateMono;
    public MonoEvent? FixedUpdateMono;
    public MonoEvent? OnDestroyMono;
    public MonoEvent? OnEnableMono;
    public MonoEvent? OnDisableMono;

    /// <summary>
    /// Returns the listener of a scene object or component, adding it if necessary. Returns null for a <see cref="UIRect"/> and for all
    /// other values.
    /// </summary>
    public static UIMonoEventListener? Get(object? obj) => SetMonoEvent(obj);

    /// <summary>Returns the existing listener, or null.</summary>
    [LuaVisible(false)]
    public static UIMonoEventListener? GetMonoEvent(object? obj)
    {
        var owner = GetSceneObject(obj);
        return owner == null ? null : owner.GetComponent<UIMonoEventListener>();
    }

    /// <summary>Does the same as <see cref="Get"/>.</summary>
    [LuaVisible(false)]
    public static UIMonoEventListener? SetMonoEvent(object? obj)
    {
        var (listener, owner) = (GetMonoEvent(obj), GetSceneObject(obj));
        return listener != null || owner == null ? listener : owner.AddComponent<UIMonoEventListener>();
    }

    void IStep.Step(in FrameTime time) => UpdateMono?.Invoke(SceneObject);

    void ILateStep.LateStep(in FrameTime time) => LateUpdateMono?.Invoke(SceneObject);

    void IFixedStep.FixedStep(in FrameTime time) => FixedUpdateMono?.Invoke(SceneObject);

    protected override void OnStart() => StartMono?.Invoke(SceneObject);

    protected override void OnEnabled() => OnEnableMono?.Invoke(SceneObject);

    protected override void OnDisabled() => OnDisableMono?.Invoke(SceneObject);

    protected override void OnDestroyed() => OnDestroyMono?.Invoke(SceneObject);

    private static SceneObject? GetSceneObject(object? obj) => obj switch
    {
        EngineObject { IsDestroyed: true } => null,
        SceneObject found => found,
        Transform transform => transform.GetType() == typeof(Transform) ? transform.SceneObject : null,
        Component component => component.SceneObject,
        _ => null,
    };

    [LuaVisible]
    public delegate void MonoEvent(SceneObject go);
}
