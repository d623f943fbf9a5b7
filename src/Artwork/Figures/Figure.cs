using System.Text.Json.Serialization;

namespace Artwork;

/// <summary>An animated person or animal that is built by code: a skeleton, a skinned body and clips.</summary>
/// <remarks>
/// Units are meters. A figure stands at height 0 and faces +z, so its right hand is at +x. A ".figure" file names the class and sets its
/// properties, such as { "figure": "Soldier" }.
/// </remarks>
internal abstract class Figure
{
    public const string Extension = ".figure";

    /// <summary>The number of triangles for a figure that is only a few pixels high.</summary>
    private const int CoarseTriangleCount = 90;

    private readonly List<Bone> _bones = [];
    private readonly List<FigureClip> _clips = [];

    /// <summary>
    /// Whether the figure is too rare for instancing, like a boss. Then it only gets a skinned model, and its material is a separate file.
    /// </summary>
    public bool IsSingle { get; set; }

    [JsonIgnore]
    public IReadOnlyList<Bone> Bones => _bones;

    [JsonIgnore]
    public FigureMesh Body { get; } = new();

    [JsonIgnore]
    public IReadOnlyList<FigureClip> Clips => _clips;

    public static Figure Read(string path)
    {
        var figure = ArtFile.Read<Figure>(path, "figure");
        figure.Build();
        return figure;
    }

    /// <summary>Adds bones, body and clips. Called after the properties are set.</summary>
    public abstract void Build();

    /// <param name="time">The time in the clip, from 0 to 1.</param>
    public SkeletonPose SamplePose(FigureClip clip, float time)
    {
        var pose = new SkeletonPose(_bones);
        clip.Animate(pose, time);
        return pose;
    }

    /// <summary>The triangles of a simplified body. Vertices that the clips need at knees and elbows remain.</summary>
    public IReadOnlyList<int> GetCoarseTriangles() =>
        new MeshSimplifier(Body.Triangles,
            [.. _clips.Take(5).Select(clip => Body.GetVertexPositions(SamplePose(clip, 0.3f), _bones))]).Simplify(CoarseTriangleCount);

    protected Bone AddBone(string name, Bone? parent, Vector3 position)
    {
        var bone = new Bone(name, _bones.Count, parent, position);
        _bones.Add(bone);
        return bone;
    }

    /// <param name="animate">Poses the figure for a time from 0 to 1. It starts in the bind pose.</param>
    protected void AddClip(string name, float seconds, ClipWrapMode wrapMode, Action<SkeletonPose, float> animate) =>
        _clips.Add(new FigureClip(name, seconds, wrapMode, animate));
}
