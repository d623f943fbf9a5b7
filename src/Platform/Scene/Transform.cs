namespace Platform;

/// <summary>Position, rotation and scale of an object, relative to its parent. Left-handed, y up, z forward; angles in degrees.</summary>
public partial class Transform : Component
{
    /// <summary>Maximum rounding error of a rotation's squared length.</summary>
    private const float RotationTolerance = 1e-3f;

    private Vector3 _localPosition;
    private Quaternion _localRotation = Quaternion.Identity;
    private Vector3 _localScale = Vector3.One;
    private Matrix4x4 _localToWorld = Matrix4x4.Identity;
    private bool _isMatrixStale = true;

    /// <summary>
    /// Raised when the object or an ancestor is moved, rotated or scaled, but only once until <see cref="LocalToWorld"/> is read again.
    /// </summary>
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
            _localRotation = ToUnitQuaternion(value);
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

    /// <summary>Degrees, applied around z, then x, then y. The getter returns 0 to 360.</summary>
    public Vector3 LocalEulerAngles
    {
        get => _localRotation.ToEuler();
        set => LocalRotation = Quaternion.Euler(value);
    }

    /// <summary>Local position, rotation and scale.</summary>
    internal Pose LocalPose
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

    /// <summary>World scale along the object's own axes; negative if mirrored.</summary>
    public Vector3 WorldScale
    {
        get
        {
            var unrotated = LocalToWorld * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Rotation));
            return new Vector3(unrotated.M11, unrotated.M22, unrotated.M33);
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
            if (_isMatrixStale)
            {
                _localToWorld = LocalToParent;
                if (_parent != null)
                    _localToWorld *= _parent.LocalToWorld;
                _isMatrixStale = false;
            }

            return _localToWorld;
        }
    }

    /// <summary>All zero if a scale is 0, since the matrix has no inverse.</summary>
    public Matrix4x4 WorldToLocal => Matrix4x4.Invert(LocalToWorld, out var inverse) ? inverse : default;

    /// <summary>Incremented when <see cref="LocalToWorld"/> may have changed, for code that caches values computed from it.</summary>
    internal int MatrixVersion { get; private set; }

    private Matrix4x4 LocalToParent
    {
        get
        {
            var matrix = Matrix4x4.CreateScale(_localScale) * Matrix4x4.CreateFromQuaternion(_localRotation);
            matrix.Translation = _localPosition;
            return matrix;
        }
    }

    public Vector3 TransformPoint(Vector3 localPoint) => Vector3.Transform(localPoint, LocalToWorld);

    public Vector3 InverseTransformPoint(Vector3 worldPoint) => Vector3.Transform(worldPoint, WorldToLocal);

    /// <summary>Moves by an offset in world space.</summary>
    public void Translate(Vector3 offset) => Position += offset;

    /// <summary>Rotates the object so that its forward axis points at a position.</summary>
    public void LookAt(Vector3 point) => LookAt(point, Vector3.UnitY);

    public void LookAt(Vector3 point, Vector3 up) => Rotation = Quaternion.LookRotation(point - Position, up);

    /// <summary>Rotates the object around an axis in world space.</summary>
    public void Rotate(Vector3 axis, float degrees) => Rotation = Quaternion.AngleAxis(degrees, axis) * Rotation;

    /// <summary>
    /// Returns the matrix from this object's local space to another's. If that is a parent, it may be scaled to 0.
    /// </summary>
    internal Matrix4x4 GetMatrixTo(Transform space)
    {
        var matrix = Matrix4x4.Identity;
        for (Transform? transform = this; transform != space; transform = transform._parent)
        {
            if (transform == null)
                return LocalToWorld * space.WorldToLocal;
            matrix *= transform.LocalToParent;
        }

        return matrix;
    }

    /// <summary>Sets a position that the UI layout has computed, without notifying the layout.</summary>
    internal void SetLayoutPosition(Vector3 position)
    {
        _localPosition = position;
        MarkMoved();
    }

    /// <summary>Called when code sets the local position, but not when the UI layout does.</summary>
    private protected virtual void OnLocalPositionSet()
    {
    }

    /// <summary>
    /// Normalizes a quaternion if necessary. Scripts may interpolate without doing so, and a length other than 1 would distort the object.
    /// </summary>
    private static Quaternion ToUnitQuaternion(Quaternion value)
    {
        var lengthSquared = value.LengthSquared();
        if (MathF.Abs(lengthSquared - 1) < RotationTolerance)
            return value;
        return lengthSquared > 0 ? Quaternion.Normalize(value) : Quaternion.Identity;
    }

    private void MarkMoved()
    {
        MatrixVersion++;
        if (_isMatrixStale)
            return;

        // All descendants of a stale transform are stale already.
        _isMatrixStale = true;
        Moved?.Invoke();
        foreach (var child in _children)
            child.MarkMoved();
    }
}
