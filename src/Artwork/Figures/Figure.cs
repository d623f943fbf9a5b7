using System.Text.Json.Serialization;

namespace Artwork;

/// <summary>
/// Something that lives and moves, built by code: bones, a body that hangs on them, and clips. In metres; it stands on height 0 and
/// looks along +z, its right hand is at +x. A ".figure" file names it and sets its properties, such as { "figure": "Soldier" }.
/// </summary>
internal abstract class Figure
{
    public const string Extension = ".figure";

    /// <summary>Enough triangles for a figure that is a few pixels high.</summary>
    private const int CoarseSize = 90;

    private readonly List<Bone> _bones = [];
    private readonly List<FigureClip> _clips = [];

    /// <summary>Whether it is never one of a crowd, such as a boss: it has bones only, and a material of its own lies beside it.</summary>
    public bool IsSingle { get; set; }

    [JsonIgnore]
    public IReadOnlyList<Bone> Bones => _bones;

    [JsonIgnore]
    public Body Body { get; } = new();

    [JsonIgnore]
    public IReadOnlyList<FigureClip> Clips => _clips;

    public static Figure Read(string path)
    {
        var figure = ArtFile.Read<Figure>(path, "figure");
        figure.Build();
        return figure;
    }

    /// <summary>Adds bones, body and clips, once its properties are set.</summary>
    public abstract void Build();

    /// <summary>The figure at a moment of a clip.</summary>
    /// <param name="time">From 0 to 1.</param>
    public Posture PoseAt(FigureClip clip, float time)
    {
        var posture = new Posture(_bones);
        clip.Pose(posture, time);
        return posture;
    }

    /// <summary>The body's surface with fewer triangles, which leave knees and elbows where clips need them.</summary>
    public IReadOnlyList<int> CoarseTriangles() =>
        new Coarsening(Body.Triangles, [.. _clips.Take(5).Select(clip => Body.PlacesIn(PoseAt(clip, 0.3f), _bones))]).Run(CoarseSize);

    protected Bone AddBone(string name, Bone? parent, Vector3 place)
    {
        var bone = new Bone(name, _bones.Count, parent, place);
        _bones.Add(bone);
        return bone;
    }

    /// <param name="pose">Poses the figure for a moment from 0 to 1; it is at rest before.</param>
    protected void AddClip(string name, float seconds, ClipEnd end, Action<Posture, float> pose) =>
        _clips.Add(new FigureClip(name, seconds, end, pose));
}
