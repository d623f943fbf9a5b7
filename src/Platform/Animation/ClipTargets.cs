namespace Platform;

/// <summary>The objects that some clips move, and the places that they had before.</summary>
internal sealed class ClipTargets
{
    private readonly AnimationClip[] _clips;
    private readonly List<Transform> _targets = [];
    private readonly List<Renderer> _renderers = [];
    private readonly Pose[] _rest;

    /// <summary>For each clip the place of each track's object among the targets; -1 for none.</summary>
    private readonly int[][] _places;

    public ClipTargets(Transform root, IReadOnlyList<AnimationClip> clips)
    {
        _clips = [.. clips];
        var places = new Dictionary<string, int>();
        _places = Array.ConvertAll(_clips, clip => Array.ConvertAll(clip.Tracks, track => PlaceOf(track.Target)));
        _rest = [.. _targets.Select(static target => target.Pose)];
        root.SceneObject.GetAllInChildren(_renderers, includeInactive: true);

        int PlaceOf(string name)
        {
            if (places.TryGetValue(name, out var place))
                return place;

            var target = name.Length == 0 ? root : root.Find(name);
            if (target == null)
                target = FindBelow(root, name);
            places[name] = place = target == null ? -1 : _targets.Count;
            if (target != null)
                _targets.Add(target);
            return place;
        }
    }

    public int Count => _targets.Count;

    /// <summary>Whether a camera has seen something of it in the last picture; what has no renderers always counts as seen.</summary>
    public bool IsSeen(int frame)
    {
        foreach (var renderer in _renderers)
        {
            if (renderer.SeenFrame >= frame - 1)
                return true;
        }

        return _renderers.Count == 0;
    }

    /// <summary>Fills in where a clip puts each object; those that it doesn't move stand where they stood before.</summary>
    /// <param name="time">From 0 to 1.</param>
    public void Sample(int clip, float time, Pose[] poses)
    {
        _rest.CopyTo(poses, 0);
        var tracks = _clips[clip].Tracks;
        var places = _places[clip];
        for (var i = 0; i < tracks.Length; i++)
        {
            if (places[i] >= 0)
                tracks[i].Sample(time, ref poses[places[i]]);
        }
    }

    public void Apply(Pose[] poses)
    {
        for (var i = 0; i < _targets.Count; i++)
            _targets[i].Pose = poses[i];
    }

    /// <summary>Puts all back.</summary>
    public void Restore() => Apply(_rest);

    /// <summary>How far a clip has carried its first object over the ground, as a way in the world.</summary>
    /// <param name="runs">Runs through the clip.</param>
    public Vector3 WayOf(int clip, float runs)
    {
        var track = Array.IndexOf(_places[clip], 0);
        if (track < 0 || _clips[clip].Tracks[track].Positions is not { Length: > 1 } places)
            return Vector3.Zero;

        Pose pose = default;
        _clips[clip].Tracks[track].Sample(_clips[clip].TimeAt(runs), ref pose);
        var way = pose.Position - places[0];
        if (_clips[clip].Loops)
            way += MathF.Floor(runs) * (places[^1] - places[0]);
        return _targets[0].Parent is Transform parent
            ? Vector3.TransformNormal(way with { Y = 0 }, parent.LocalToWorld)
            : way with { Y = 0 };
    }

    /// <summary>Takes the way over the ground out of the poses.</summary>
    public void StayOnSpot(Pose[] poses)
    {
        if (poses.Length > 0)
            poses[0].Position = _rest[0].Position with { Y = poses[0].Position.Y };
    }

    private static Transform? FindBelow(Transform parent, string name)
    {
        foreach (var child in parent.Children)
        {
            if (child.SceneObject.Name == name)
                return child;
        }

        foreach (var child in parent.Children)
        {
            if (FindBelow(child, name) is Transform found)
                return found;
        }

        return null;
    }
}
