/// <summary>Calls scripts at the moments of an object's life.</summary>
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

    [LuaVisible]
    public delegate void MonoEvent(SceneObject go);

    /// <summary>
    /// The listener of a scene object, a plain transform or another component, added at first use; none for anything else,
    /// a screen element's rectangle included.
    /// </summary>
    public static UIMonoEventListener? Get(object? obj) => SetMonoEvent(obj);

    /// <summary>The listener that is there already, or none.</summary>
    [LuaVisible(false)]
    public static UIMonoEventListener? GetMonoEvent(object? obj)
    {
        var owner = ObjectOf(obj);
        return owner == null ? null : owner.GetComponent<UIMonoEventListener>();
    }

    [LuaVisible(false)]
    public static UIMonoEventListener? SetMonoEvent(object? obj)
    {
        var (listener, owner) = (GetMonoEvent(obj), ObjectOf(obj));
        return listener != null || owner == null ? listener : owner.AddComponent<UIMonoEventListener>();
    }

    void IStep.Step(in FrameTime time) => UpdateMono?.Invoke(SceneObject);

    void ILateStep.LateStep(in FrameTime time) => LateUpdateMono?.Invoke(SceneObject);

    void IFixedStep.FixedStep(in FrameTime time) => FixedUpdateMono?.Invoke(SceneObject);

    protected override void OnStart() => StartMono?.Invoke(SceneObject);

    protected override void OnEnabled() => OnEnableMono?.Invoke(SceneObject);

    protected override void OnDisabled() => OnDisableMono?.Invoke(SceneObject);

    protected override void OnDestroyed() => OnDestroyMono?.Invoke(SceneObject);

    private static SceneObject? ObjectOf(object? obj) => obj switch
    {
        EngineObject { IsDestroyed: true } => null,
        SceneObject found => found,
        Transform place => place.GetType() == typeof(Transform) ? place.SceneObject : null,
        Component component => component.SceneObject,
        _ => null,
    };
}
