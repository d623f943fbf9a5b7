namespace GameEngine.EffectNS;

// What the effect hangs on or follows.
public sealed partial class Effect
{
    /// <summary>Where a follower waits while nobody sees what it follows.</summary>
    private static readonly Vector3 s_farAway = new(-10000, 0, -10000);

    private bool _follows;
    private Vector3 _mountOffset;
    private Transform? _mount;

    private bool HasLostMount => !ReferenceEquals(_mount, null) && _mount == null;

    /// <summary>Makes the effect a child of an object, at its origin. An effect that is already visible loses its own scale.</summary>
    public void mountToParent(Transform? parent)
    {
        if (parent != null)
            HangBelow(parent, Vector3.Zero);
    }

    /// <summary>
    /// Mounts on an object: with both flags as a part of it, with the first alone beside it wherever it goes, with the
    /// second alone only until it is gone, with neither just at its place.
    /// </summary>
    public Effect mountEffectTran(Transform? target_tran, bool isBind, bool syncDir, Vector3 posOffset)
    {
        if (target_tran == null)
            return this;

        _follows = isBind && !syncDir;
        _mountOffset = posOffset;
        _mount = isBind != syncDir ? target_tran : null;
        if (isBind && syncDir)
        {
            HangBelow(target_tran, posOffset);
        }
        else if (!syncDir)
        {
            Transform.Position = target_tran.Position + posOffset;
            Transform.LocalRotation = Quaternion.Identity;
        }

        return this;
    }

    /// <summary>Stays where it is from now on.</summary>
    public void BreakMount() => (_follows, _mount) = (false, null);

    private void HangBelow(Transform parent, Vector3 place)
    {
        Transform.SetParent(parent, false);
        Transform.LocalPosition = place;
        Transform.LocalRotation = Quaternion.Identity;
        Transform.LocalScale = _scale = Vector3.One;

        // A copy from the pool keeps its size as one does that is still being loaded.
        if (_needsShowing)
            ApplyScale();
    }

    private void Follow()
    {
        if (_follows && _mount != null)
            Transform.Position = _mount.SceneObject.ActiveInHierarchy ? _mount.Position + _mountOffset : s_farAway;
    }
}
