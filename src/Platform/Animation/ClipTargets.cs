namespace Platform;

/// <summary>The objects that a set of clips animates, and their original poses.</summary>
internal sealed class ClipTargets
{
    private readonly AnimationClip[] _clips;
    private readonly List<Transform> _targets = [];
    private readonly List<Renderer> _renderers = [];
    private readonly Pose[] _originalPoses;

    /// <summary>For each target, the properties that any of the clips animates. Scripts and layouts may set the others.</summary>
    private readonly (bool Position, bool Rotation, bool Scale)[] _animatedProperties;

    /// <summary>For each clip and track, the index of the animated object in the targets. -1 if the object wasn't found.</summary>
    private readonly int[][] _targetIndices;

    public ClipTargets(Transform root, IReadOnlyList<AnimationClip> clips)
    {
        _clips = [.. clips];
        var indices = new Dictionary<string, int>();
        _targetIndices = Array.ConvertAll(_clips, clip => Array.ConvertAll(clip.Tracks, track => IndexOf(track.TargetPath)));
        _originalPoses = [.. _targets.Select(static target => target.LocalPose)];
        _animatedProperties = new (bool, bool, bool)[_targets.Count];
        for (var i = 0; i < _clips.Length; i++)
            MarkAnimatedProperties(_clips[i].Tracks, _targetIndices[i]);
        root.SceneObject.GetAllInChildren(_renderers, includeInactive: true);

        int IndexOf(string name)
        {
            if (indices.TryGetValue(name, out var index))
                return index;

            var target = name.Length == 0 ? root : root.Find(name);
            if (target == null)
                target = FindDescendant(root, name);
            indices[name] = index = target == null ? -1 : _targets.Count;
            if (target != null)
                _targets.Add(target);
            return index;
        }
    }

    public int Count => _targets.Count;

    /// <summary>Whether a camera saw any of the objects in the last frame. Always true if there are no renderers.</summary>
    public bool WasVisible(int currentFrame)
    {
        foreach (var renderer in _renderers)
        {
            if (renderer.LastVisibleFrame >= currentFrame - 1)
                return true;
        }

        return _renderers.Count == 0;
    }

    /// <summary>
    /// Computes the pose of each object at a time of a clip. Objects that the clip doesn't animate get their original pose.
    /// </summary>
    /// <param name="progress">From 0 to 1.</param>
    public void Sample(int clipIndex, float progress, Pose[] poses)
    {
        _originalPoses.CopyTo(poses, 0);
        var tracks = _clips[clipIndex].Tracks;
        var indices = _targetIndices[clipIndex];
        for (var i = 0; i < tracks.Length; i++)
        {
            if (indices[i] >= 0)
                tracks[i].Sample(progress, ref poses[indices[i]]);
        }
    }

    public void Apply(Pose[] poses)
    {
        for (var i = 0; i < _targets.Count; i++)
        {
            var pose = _targets[i].LocalPose;
            if (_animatedProperties[i].Position)
                pose.Position = poses[i].Position;
            if (_animatedProperties[i].Rotation)
                pose.Rotation = poses[i].Rotation;
            if (_animatedProperties[i].Scale)
                pose.Scale = poses[i].Scale;
            _targets[i].LocalPose = pose;
        }
    }

    public void Restore() => Apply(_originalPoses);

    /// <summary>Returns how far a clip has moved the first target horizontally at the given time, in world space.</summary>
    /// <param name="normalizedTime">Grows by 1 with each run through the clip.</param>
    public Vector3 GetRootMotion(int clipIndex, double normalizedTime)
    {
        var track = Array.IndexOf(_targetIndices[clipIndex], 0);
        if (track < 0 || _clips[clipIndex].Tracks[track].Positions is not { Length: > 1 } positions)
            return Vector3.Zero;

        Pose pose = default;
        _clips[clipIndex].Tracks[track].Sample(_clips[clipIndex].GetProgress(normalizedTime), ref pose);
        var offset = pose.Position - positions[0];
        if (_clips[clipIndex].Loops)
            offset += (float)Math.Floor(normalizedTime) * (positions[^1] - positions[0]);
        return _targets[0].Parent is Transform parent
            ? Vector3.TransformNormal(offset with { Y = 0 }, parent.LocalToWorld)
            : offset with { Y = 0 };
    }

    /// <summary>Removes the first target's horizontal movement from the poses.</summary>
    public void RemoveRootMotion(Pose[] poses)
    {
        if (poses.Length > 0)
            poses[0].Position = _originalPoses[0].Position with { Y = poses[0].Position.Y };
    }

    private void MarkAnimatedProperties(ClipTrack[] tracks, int[] targetIndices)
    {
        for (var i = 0; i < tracks.Length; i++)
        {
            if (targetIndices[i] < 0)
                continue;

            ref var animated = ref _animatedProperties[targetIndices[i]];
            animated.Position |= tracks[i].Positions.Length > 0;
            animated.Rotation |= tracks[i].Rotations.Length > 0;
            animated.Scale |= tracks[i].Scales.Length > 0;
        }
    }

    private static Transform? FindDescendant(Transform parent, string name)
    {
        foreach (var child in parent.Children)
        {
            if (child.SceneObject.Name == name)
                return child;
        }

        foreach (var child in parent.Children)
        {
            if (FindDescendant(child, name) is Transform found)
                return found;
        }

        return null;
    }
}
