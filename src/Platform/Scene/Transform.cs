namespace Platform;

/// <summary>
/// An object's place: position, turn and scale in its parent's space. Left-handed, y up, z forward; angles in degrees.
/// </summary>
public partial class Transform : Component
{
    private Vector3 _localPosition;
    private Quaternion _localRotation = Quaternion.Identity;
    private Vector3 _localScale = Vector3.One;
    private Matrix4x4 _localToWorld = Matrix4x4.Identity;
    private bool _isStale = true;

    /// <summary>Told of the first move after the place in the world was read.</summary>
    internal event Action? Moved;

    [Saved]
    public Vector3 LocalPosition
    {
        get => _localPosition;
        set
        {
            _localPosition = value;
            MarkMoved();
            OnLocalPositionSet();
        }
    }

    [Saved]
    public Quaternion LocalRotation
    {
        get => _localRotation;
        set
        {
            _localRotation = value;
            MarkMoved();
        }
    }

    [Saved]
    public Vector3 LocalScale
    {
        get => _localScale;
        set
        {
            _localScale = value;
            MarkMoved();
        }
    }

    /// <summary>Degrees, turned about z, then x, then y; read back from 0 to 360.</summary>
    public Vector3 LocalEulerAngles
    {
        get => _localRotation.ToEuler();
        set => LocalRotation = Quaternion.Euler(value);
    }

    /// <summary>Local position, turn and scale in one go.</summary>
    internal Pose Pose
    {
        get => new(_localPosition, _localRotation, _localScale);
        set
        {
            (_localPosition, _localRotation, _localScale) = value;
            MarkMoved();
            OnLocalPositionSet();
        }
    }

    public Vector3 Position
    {
        get => LocalToWorld.Translation;
        set => LocalPosition = _parent == null ? value : _parent.InverseTransformPoint(value);
    }

    public Quaternion Rotation
    {
        get => _parent == null ? _localRotation : _parent.Rotation * _localRotation;
        set => LocalRotation = _parent == null ? value : Quaternion.Normalize(Quaternion.Conjugate(_parent.Rotation) * value);
    }

    public Vector3 EulerAngles
    {
        get => Rotation.ToEuler();
        set => Rotation = Quaternion.Euler(value);
    }

    /// <summary>The scale in the world along the object's own axes; negative where it is mirrored.</summary>
    public Vector3 WorldScale
    {
        get
        {
            var unturned = LocalToWorld * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Rotation));
            return new Vector3(unturned.M11, unturned.M22, unturned.M33);
        }
    }

    public Vector3 Forward
    {
        get => Vector3.Transform(Vector3.UnitZ, Rotation);
        set => Rotation = Quaternion.LookRotation(value);
    }

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    /// <summary>For row vectors: point × matrix.</summary>
    public Matrix4x4 LocalToWorld
    {
        get
        {
            if (_isStale)
            {
                _localToWorld = Matrix4x4.CreateScale(_localScale) * Matrix4x4.CreateFromQuaternion(_localRotation);
                _localToWorld.Translation = _localPosition;
                if (_parent != null)
                    _localToWorld *= _parent.LocalToWorld;
                _isStale = false;
            }

            return _localToWorld;
        }
    }

    /// <summary>All zero when a scale of 0 leaves no way back.</summary>
    public Matrix4x4 WorldToLocal => Matrix4x4.Invert(LocalToWorld, out var inverse) ? inverse : default;

    /// <summary>Counts the moves of this object and its ancestors, for those that keep results.</summary>
    internal int MoveCount { get; private set; }

    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, LocalToWorld);

    public Vector3 InverseTransformPoint(Vector3 world) => Vector3.Transform(world, WorldToLocal);

    /// <summary>Moves by an amount in the world's directions.</summary>
    public void Translate(Vector3 amount) => Position += amount;

    /// <summary>Turns the forward direction towards a point.</summary>
    public void LookAt(Vector3 point) => LookAt(point, Vector3.UnitY);

    public void LookAt(Vector3 point, Vector3 up) => Rotation = Quaternion.LookRotation(point - Position, up);

    /// <summary>Turns about an axis in the world's directions.</summary>
    public void Rotate(Vector3 axis, float degrees) => Rotation = Quaternion.AngleAxis(degrees, axis) * Rotation;

    /// <summary>Stores a position that the layout has worked out, without telling the layout.</summary>
    internal void PlaceLocally(Vector3 position)
    {
        _localPosition = position;
        MarkMoved();
    }

    /// <summary>Called after code has set the local position.</summary>
    private protected virtual void OnLocalPositionSet()
    {
    }

    private void MarkMoved()
    {
        MoveCount++;
        if (_isStale)
            return;

        // What is stale has only stale descendants, so the walk ends there.
        _isStale = true;
        Moved?.Invoke();
        foreach (var child in _children)
            child.MarkMoved();
    }
}
