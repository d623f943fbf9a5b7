namespace Platform;

/// <summary>A named thing in the scene: a place in the tree that carries components. Main thread only.</summary>
public sealed partial class SceneObject : EngineObject
{
    /// <summary>New things that may come while others are destroyed, and go with them.</summary>
    private const int MostLate = 10_000;

    private bool _activeSelf = true;

    /// <summary>Makes an object at the root of the active scene.</summary>
    public SceneObject(string name = "New Object") : this(name, new Transform(), isTemplate: false)
    {
    }

    /// <param name="isTemplate">Whether the object sleeps until it is copied or awakened: no callback runs.</param>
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

    /// <summary>The object's own switch.</summary>
    public bool ActiveSelf => _activeSelf;

    /// <summary>Whether the object and all above it are active.</summary>
    public bool ActiveInHierarchy { get; private set; }

    /// <summary>0 to 31; children keep their own.</summary>
    public int Layer { get; set; }

    /// <summary>The scene that the object goes with; none for one below another object's root or a template.</summary>
    public Scene? Scene { get; internal set; }

    /// <summary>The id of the last object that may go with those that are destroyed from now on.</summary>
    internal static int LastToGo => LatestId + MostLate;

    internal World World { get; }

    /// <summary>Whether the object sleeps as part of a template.</summary>
    internal bool IsTemplate { get; private set; }

    /// <summary>Whether it is flagged as active or not, but its components haven't heard of that yet.</summary>
    private bool AwaitsCallbacks => ActiveInHierarchy != Transform.IsRunning;

    public void SetActive(bool active)
    {
        if (_activeSelf == active)
            return;

        _activeSelf = active;
        RefreshActive();
    }

    /// <summary>Keeps a root object when the next scene replaces this one.</summary>
    public void KeepAcrossScenes()
    {
        if (Transform.Parent == null)
            World.Persistent.Add(this);
        else
            GameConsole.Warn($"{Name} goes with its scene: only root objects can be kept.");
    }

    /// <summary>Calls a method by name with one text on every component that has it, private and inherited ones too.</summary>
    public bool SendMessage(string method, string text) => MessageSender.Send(this, method, text);

    /// <summary>Lets a template's tree live: it joins the active scene, or its parent's, and its callbacks run.</summary>
    internal void Awaken(Scene? scene = null)
    {
        ClearTemplate();
        if (Transform.Parent == null && Scene == null)
            (scene ?? World.ActiveScene).Add(this);
        RefreshActive();
    }

    /// <summary>Destroys the object, unless its id is higher: then its kind would make itself anew for ever.</summary>
    internal void DestroyUpTo(int last)
    {
        if (InstanceId <= last)
        {
            DestroyNow();
            return;
        }

        SetActive(false);
        GameConsole.Error($"{Name} is made anew whenever it is destroyed.");
    }

    /// <summary>Takes over the active state of the ancestors and runs the callbacks that follow from it.</summary>
    internal void RefreshActive()
    {
        var parent = Transform.Parent;
        var active = _activeSelf && !IsTemplate && !IsLeaving && (parent == null || parent.SceneObject.ActiveInHierarchy);

        // What a callback moves may still wait for its own: they come now, unless its new parent waits, too.
        if (active == ActiveInHierarchy && (!AwaitsCallbacks || (parent != null && parent.SceneObject.AwaitsCallbacks)))
            return;

        MarkActive(active);
        if (active)
            RunCreated();
        else
            RunDisabled();
    }

    private void ClearTemplate()
    {
        IsTemplate = false;
        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.GetChild(i).SceneObject.ClearTemplate();
    }

    /// <summary>Flags the whole tree first, so that callbacks find each other active.</summary>
    private void MarkActive(bool active)
    {
        ActiveInHierarchy = active;
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var child = Transform.GetChild(i).SceneObject;
            if (child._activeSelf)
                child.MarkActive(active);
        }
    }

    private void RunCreated()
    {
        for (var i = 0; i < _components.Count && ActiveInHierarchy; i++)
        {
            var component = _components[i];
            component.Create();
            i = PlaceAfterCallback(_components, component, i);
        }

        for (var i = 0; i < Transform.ChildCount && ActiveInHierarchy; i++)
        {
            var child = Transform.GetChild(i);
            if (child.SceneObject.ActiveInHierarchy)
                child.SceneObject.RunCreated();
            else if (child.IsRunning)
                child.SceneObject.RunDisabled();        // another callback has hidden it before it was called
            i = PlaceAfterCallback(Transform.Children, child, i);
        }
    }

    private void RunDisabled()
    {
        for (var i = 0; i < _components.Count && !ActiveInHierarchy; i++)
        {
            var component = _components[i];
            component.SetRunning(false);
            World.Tasks.StopAll(component);
            i = PlaceAfterCallback(_components, component, i);
        }

        for (var i = 0; i < Transform.ChildCount && !ActiveInHierarchy; i++)
        {
            var child = Transform.GetChild(i);
            if (!child.SceneObject.ActiveInHierarchy)
                child.SceneObject.RunDisabled();
            i = PlaceAfterCallback(Transform.Children, child, i);
        }
    }

    /// <summary>
    /// Where a walk goes on from. A callback that has removed or moved something lets it begin again: those that were
    /// called already are not called twice.
    /// </summary>
    private static int PlaceAfterCallback<T>(List<T> list, T called, int place) where T : Component =>
        place < list.Count && ReferenceEquals(list[place], called) ? place : -1;

    private protected override void OnDestroying()
    {
        _activeSelf = false;
        RefreshActive();

        // The transform is the first component and goes last: callbacks may still ask for the place, or put something below it.
        for (var i = _components.Count - 1; i >= 0; i--)
        {
            DestroyChildren();
            if (i < _components.Count)
                _components[i].DestroyNow();
        }

        Scene?.Remove(this);
    }

    private void DestroyChildren()
    {
        var last = LastToGo;
        while (Transform.ChildCount > 0)
        {
            var child = Transform.GetChild(Transform.ChildCount - 1);
            child.SceneObject.DestroyUpTo(last);

            // One whose own callback destroys this object is still on its way.
            child.MoveBelow(null);
        }
    }
}
