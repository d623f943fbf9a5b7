namespace Platform;

/// <summary>A named node of a scene's hierarchy that holds components. Main thread only.</summary>
public sealed partial class SceneObject : EngineObject
{
    /// <summary>
    /// Objects that callbacks add to a tree or scene during its destruction are destroyed, too, but
    /// only up to this number. Further ones are deactivated, since they seem to be recreated endlessly.
    /// </summary>
    private const int MaxObjectsDuringDestruction = 10_000;

    private bool _activeSelf = true;

    /// <summary>Creates a root object in the active scene.</summary>
    public SceneObject(string name = "New Object") : this(name, new Transform(), isTemplate: false)
    {
    }

    /// <param name="isTemplate">Whether the object stays inactive, without any callbacks, until it is awakened.</param>
    internal SceneObject(string name, Transform transform, bool isTemplate)
    {
        MainThread.Assert();
        Name = name;
        World = Engine.Current.World;
        Transform = transform;
        transform.Attach(this);
        _components.Add(transform);
        IsTemplate = isTemplate;
        if (isTemplate)
            return;

        World.ActiveScene.Add(this);
        ActiveInHierarchy = true;
        transform.Create();
    }

    public Transform Transform { get; private set; }

    /// <summary>Whether the object itself is active, regardless of its ancestors.</summary>
    public bool ActiveSelf => _activeSelf;

    /// <summary>Whether the object and all its ancestors are active.</summary>
    public bool ActiveInHierarchy { get; private set; }

    /// <summary>0 to 31. Children have their own layer.</summary>
    public int Layer { get; set; }

    /// <summary>The scene that contains this root object. Null for child objects and templates.</summary>
    public Scene? Scene { get; internal set; }

    /// <summary>A destruction that starts now only deactivates objects with a higher ID.</summary>
    internal static int MaxDestroyableId => LastInstanceId + MaxObjectsDuringDestruction;

    internal World World { get; }

    /// <summary>Whether the object belongs to a template.</summary>
    internal bool IsTemplate { get; private set; }

    /// <summary>Whether the active state has changed but its callbacks haven't run.</summary>
    private bool HasPendingCallbacks => ActiveInHierarchy != Transform.IsRunning;

    public void SetActive(bool active)
    {
        if (_activeSelf == active)
            return;

        _activeSelf = active;
        UpdateActiveState();
    }

    /// <summary>Keeps a root object when its scene is replaced or unloaded.</summary>
    public void KeepAcrossScenes()
    {
        if (Transform.Parent == null)
            World.PersistentScene.Add(this);
        else
            GameConsole.Warn($"{Name} will be destroyed with its scene: only root objects can be kept.");
    }

    /// <summary>Calls the named method, even a private one, on each component that has it. Returns false if none has it.</summary>
    public bool SendMessage(string methodName, string argument) => MessageSender.Send(this, methodName, argument);

    /// <summary>Turns a template and its descendants into normal objects, which join the scene and receive callbacks.</summary>
    internal void Awaken(Scene? scene = null)
    {
        ClearTemplateFlags();
        if (Transform.Parent == null && Scene == null)
            (scene ?? World.ActiveScene).Add(this);
        UpdateActiveState();
    }

    /// <summary>
    /// Destroys the object if its ID is at most <paramref name="maxId"/>. A newer
    /// object is only deactivated, since it seems to be recreated endlessly.
    /// </summary>
    internal void DestroyOrDeactivate(int maxId)
    {
        if (InstanceId <= maxId)
        {
            DestroyNow();
            return;
        }

        SetActive(false);
        GameConsole.Error($"{Name} is recreated whenever it is destroyed.");
    }

    /// <summary>Updates the active state from the object's own flag and its ancestors, then runs the resulting callbacks.</summary>
    internal void UpdateActiveState()
    {
        var parent = Transform.Parent;
        var active = _activeSelf && !IsTemplate && !IsDestroying && (parent == null || parent.SceneObject.ActiveInHierarchy);

        // Objects that a callback has reparented may have pending callbacks. Run them now, unless the new parent's are pending, too.
        if (active == ActiveInHierarchy && (!HasPendingCallbacks || (parent != null && parent.SceneObject.HasPendingCallbacks)))
            return;

        SetActiveInHierarchy(active);
        if (active)
            RunActivationCallbacks();
        else
            RunDeactivationCallbacks();
    }

    private protected override void OnDestroying()
    {
        _activeSelf = false;
        UpdateActiveState();

        // The transform is the first component and is destroyed last: other components' callbacks may still read it or add children.
        for (var i = _components.Count - 1; i >= 0; i--)
        {
            DestroyChildren();
            if (i < _components.Count)
                _components[i].DestroyNow();
        }

        Scene?.Remove(this);
    }

    private void ClearTemplateFlags()
    {
        IsTemplate = false;
        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.GetChild(i).SceneObject.ClearTemplateFlags();
    }

    /// <summary>Updates the flags of the whole tree before any callback runs so that callbacks see a consistent state.</summary>
    private void SetActiveInHierarchy(bool active)
    {
        ActiveInHierarchy = active;
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var child = Transform.GetChild(i).SceneObject;
            if (child._activeSelf)
                child.SetActiveInHierarchy(active);
        }
    }

    private void RunActivationCallbacks()
    {
        for (var i = 0; i < _components.Count && ActiveInHierarchy; i++)
        {
            var component = _components[i];
            component.Create();
            i = GetIndexAfterCallback(_components, component, i);
        }

        for (var i = 0; i < Transform.ChildCount && ActiveInHierarchy; i++)
        {
            var child = Transform.GetChild(i);
            if (child.SceneObject.ActiveInHierarchy)
                child.SceneObject.RunActivationCallbacks();
            else if (child.IsRunning)
                child.SceneObject.RunDeactivationCallbacks();       // deactivated by another callback, and OnDisabled is still pending
            i = GetIndexAfterCallback(Transform.Children, child, i);
        }
    }

    private void RunDeactivationCallbacks()
    {
        for (var i = 0; i < _components.Count && !ActiveInHierarchy; i++)
        {
            var component = _components[i];
            component.SetRunning(false);
            component.StopAllCoroutines();
            i = GetIndexAfterCallback(_components, component, i);
        }

        for (var i = 0; i < Transform.ChildCount && !ActiveInHierarchy; i++)
        {
            var child = Transform.GetChild(i);
            if (!child.SceneObject.ActiveInHierarchy)
                child.SceneObject.RunDeactivationCallbacks();
            i = GetIndexAfterCallback(Transform.Children, child, i);
        }
    }

    /// <summary>
    /// Returns the index from which a loop continues after a callback. If the callback has removed or
    /// moved an item, the loop starts over; items that were already called ignore the second call.
    /// </summary>
    private static int GetIndexAfterCallback<T>(List<T> list, T called, int index) where T : Component =>
        index < list.Count && ReferenceEquals(list[index], called) ? index : -1;

    private void DestroyChildren()
    {
        var maxId = MaxDestroyableId;
        while (Transform.ChildCount > 0)
        {
            var child = Transform.GetChild(Transform.ChildCount - 1);
            child.SceneObject.DestroyOrDeactivate(maxId);

            // If the child's own callback destroys this object, the call above does nothing, and the child would stay forever.
            child.Reparent(null);
        }
    }
}
