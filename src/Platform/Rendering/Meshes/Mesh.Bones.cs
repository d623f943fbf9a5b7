namespace Platform;

public sealed partial class Mesh
{
    /// <summary>Maximum number of bones per mesh. All GPUs support it.</summary>
    public const int MaxBones = 75;

    private Values<Vector4> _bones;
    private Values<Vector4> _boneWeights;

    /// <summary>Indices of the four bones that move each vertex.</summary>
    public ReadOnlySpan<Vector4> BoneIndices => _bones.Span;

    /// <summary>Weights of each vertex's four bones. They add up to 1.</summary>
    public ReadOnlySpan<Vector4> BoneWeights => _boneWeights.Span;

    /// <summary>For each bone, the matrix from mesh space to bone space in the bind pose.</summary>
    internal Matrix4x4[] InverseBindMatrices { get; private set; } = [];

    /// <summary>Maximum distance of a vertex from the bone that moves it most.</summary>
    internal float MaxBoneDistance { get; private set; }

    public void SetBones(Vector4[] bones, Vector4[] weights)
    {
        Set(ref _bones, bones, null);
        Set(ref _boneWeights, weights, null);
    }

    /// <summary>Sets the bones and their bind pose. Call this after setting the vertices.</summary>
    internal void SetSkin(Vector4[] bones, Vector4[] weights, Matrix4x4[] inverseBindMatrices)
    {
        SetBones(bones, weights);
        InverseBindMatrices = inverseBindMatrices;
        MaxBoneDistance = 0;
        for (var i = 0; i < bones.Length; i++)
        {
            var strongest = 0;
            for (var j = 1; j < 4; j++)
                strongest = weights[i][j] > weights[i][strongest] ? j : strongest;
            MaxBoneDistance = Math.Max(MaxBoneDistance, Vector3.Transform(Vertices[i], inverseBindMatrices[(int)bones[i][strongest]]).Length());
        }
    }

    private void ClearBones()
    {
        _bones = default;
        _boneWeights = default;
    }
}
