namespace Platform;

/// <summary>
/// What a .glb file holds. An object of a template gets it by "model": its parts, with their materials and bones, are built below.
/// </summary>
public sealed class Model : Asset
{
    internal Model(Mesh[] meshes, AnimationClip[] clips)
    {
        Meshes = meshes;
        Clips = clips;
    }

    public IReadOnlyList<Mesh> Meshes { get; }

    public IReadOnlyList<AnimationClip> Clips { get; }
}
