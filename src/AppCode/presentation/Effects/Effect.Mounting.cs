namespace GameEngine.EffectNS;

// Attaches the effect to an object, or makes it follow one.
public sealed partial class Effect
{
    /// <summary>Off-screen position of an effect that follows an inactive object.</summary>
    private static readonly Vector3 s_offscreen = new(-10000, 0, -10000);

    private bool _follows;
    private Vector3 _mountOffset;
    private Transform? _mount;

    private bool HasLostMount => !ReferenceEquals(_mount, null) && _mount == null;

    /// <summary>Makes the effect a child of an object, at its origin. An effect that is already visible loses its own scale.</summary>
    public void mountToParent(Transform? parent)
    {
        if (parent != null)
            AttachTo(parent, Vector3.Zero);
    }

    /// <summary>Attaches the effect to an object. If both flags are false, the effect is only moved to the object's position.</summary>
    /// <param name="isBind">
    /// Whether the effect follows the object's position. If <paramref name="syncDir"/> is true as well, it becomes the object's child.
    /// </param>
    /// <param name="syncDir">If only this flag is true, the effect isn't moved, but ends with the object.</param>
    public Effect mountEffectTran(Transform? target_tran, bool isBind, bool syncDir, Vector3 posOffset)
    {
        if (target_tran == null)
            return this;

        _follows = isBind && !syncDir;
        _mountOffset = posOffset;
        _mount = isBind != syncDir ? target_tran : null;
        if (isBind && syncDir)
        {
            AttachTo(target_tran, posOffset);
        }
        else if (!syncDir)
        {
            Transform.Position = target_tran.Position + posOffset;
            Transform.LocalRotation = Quaternion.Identity;
        }

        return this;
    }

    /// <summary>Stops following the object. The effect stays where it is.</summary>
    public void BreakMount() => (_follows, _mount) = (false, null);

    private void AttachTo(Transform parent, Vector3 position)
    {
        Transform.SetParent(parent, false);
        Transform.LocalPosition = position;
        Transform.LocalRotation = Quaternion.Identity;
        Transform.LocalScale = _scale = Vector3.One;

        // Apply the requested scale again if the asset came from the pool. Otherwise, it is applied once the asset has been loaded.
        if (_needsShowing)
            ApplyScale();
    }

    private void Follow()
    {
        if (_follows && _mount != null)
            Transform.Position = _mount.SceneObject.ActiveInHierarchy ? _mount.Position + _mountOffset : s_offscreen;
    }
}
