namespace Platform;

public sealed partial class Mesh
{
    /// <summary>Maximum number of bones per mesh. All GPUs support it.</summary>
    public const int MostBones = 75;

    private Values<Vector4> _bones;
    private Values<Vector4> _boneWeights;

    /// <summary>Indices of the four bones that move each vertex.</summary>
    public ReadOnlySpan<Vector4> Bones => _bones.Span;

    /// <summary>Weights of each vertex's four bones. They add up to 1.</summary>
    public ReadOnlySpan<Vector4> BoneWeights => _boneWeights.Span;

    public void SetBones(Vector4[] bones, Vector4[] weights)
    {
        Set(ref _bones, bones, null);
        Set(ref _boneWeights, weights, null);
    }

    private void ClearBones()
    {
        _bones = default;
        _boneWeights = default;
    }
}
