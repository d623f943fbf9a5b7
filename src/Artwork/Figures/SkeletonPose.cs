namespace Artwork;

/// <summary>The rotations and positions of a figure's bones at one time in a clip.</summary>
/// <remarks>Angles are in degrees around the figure's own axes: x bends forward, y turns to the right, z leans to the left.</remarks>
internal sealed class SkeletonPose(IReadOnlyList<Bone> bones)
{
    private readonly Quaternion[] _rotations = [.. bones.Select(static _ => Quaternion.Identity)];
    private readonly Vector3[] _translations = new Vector3[bones.Count];

    public Quaternion GetRotation(Bone bone) => _rotations[bone.Index];

    /// <summary>The position of the joint in its parent's space.</summary>
    public Vector3 GetOffset(Bone bone) => bone.Offset + _translations[bone.Index];

    /// <summary>The transform from the bone's space to the figure's.</summary>
    public Matrix4x4 GetTransform(Bone bone)
    {
        var transform = Matrix4x4.CreateFromQuaternion(GetRotation(bone)) * Matrix4x4.CreateTranslation(GetOffset(bone));
        return bone.Parent == null ? transform : transform * GetTransform(bone.Parent);
    }

    /// <summary>The position of a point that is attached to a bone. The point is given in the bind pose.</summary>
    public Vector3 TransformPoint(Bone bone, Vector3 point) => Vector3.Transform(point - bone.Position, GetTransform(bone));

    /// <summary>Rotates a bone, in addition to earlier rotations.</summary>
    public void Rotate(Bone bone, float x = 0, float y = 0, float z = 0) =>
        _rotations[bone.Index] = Quaternion.Euler(x, y, z) * _rotations[bone.Index];

    /// <summary>Sets the rotation of a bone in the figure's space, regardless of its parents.</summary>
    public void SetRotation(Bone bone, float x = 0, float y = 0, float z = 0) => SetRotation(bone, Quaternion.Euler(x, y, z));

    public void SetRotation(Bone bone, Quaternion rotation) => _rotations[bone.Index] = Quaternion.Conjugate(GetWorldRotation(bone.Parent)) * rotation;

    /// <summary>Moves a joint from its position in the bind pose, in its parent's space.</summary>
    public void Move(Bone bone, float x = 0, float y = 0, float z = 0) => _translations[bone.Index] += new Vector3(x, y, z);

    /// <summary>Moves a joint to a position in the figure's space, regardless of its parents.</summary>
    public void SetPosition(Bone bone, Vector3 position)
    {
        var parent = bone.Parent == null ? Matrix4x4.Identity : GetTransform(bone.Parent);
        Matrix4x4.Invert(parent, out var back);
        _translations[bone.Index] = Vector3.Transform(position, back) - bone.Offset;
    }

    /// <summary>Bends an arm or a leg so that its end reaches a position in the figure's space, or gets as close as possible.</summary>
    /// <remarks>This is two-bone inverse kinematics: it rotates the parent and the grandparent of the end.</remarks>
    /// <param name="bendDirection">The direction in which the elbow or knee points.</param>
    public void Reach(Bone end, Vector3 position, Vector3 bendDirection)
    {
        var (middle, start) = (end.Parent!, end.Parent!.Parent!);
        var from = GetTransform(start).Translation;
        var (upper, lower) = (middle.Offset.Length(), end.Offset.Length());
        var offset = position - from;
        var distance = Math.Clamp(offset.Length(), Math.Abs(upper - lower) + 0.001f, upper + lower - 0.001f);
        var direction = Vector3.Normalize(offset);
        var along = (upper * upper - lower * lower + distance * distance) / (2 * distance);
        var side = Vector3.Normalize(bendDirection - direction * Vector3.Dot(bendDirection, direction));
        var joint = from + direction * along + side * MathF.Sqrt(Math.Max(upper * upper - along * along, 0));
        AimBone(start, middle.Offset, joint - from);
        AimBone(middle, end.Offset, from + direction * distance - joint);
    }

    /// <summary>Rotates a bone to point it in a direction.</summary>
    /// <param name="bindDirection">The direction in which the bone points in the bind pose.</param>
    /// <param name="direction">The new direction, in the figure's space.</param>
    public void AimBone(Bone bone, Vector3 bindDirection, Vector3 direction)
    {
        var localDirection = Vector3.Transform(direction, Quaternion.Conjugate(GetWorldRotation(bone.Parent)));
        _rotations[bone.Index] = Quaternion.FromTo(bindDirection, localDirection);
    }

    private Quaternion GetWorldRotation(Bone? bone) => bone == null ? Quaternion.Identity : GetWorldRotation(bone.Parent) * GetRotation(bone);
}
