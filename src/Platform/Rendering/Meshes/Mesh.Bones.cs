namespace Platform;

public sealed partial class Mesh
{
    /// <summary>Maximum number of bones per mesh. All GPUs support it.</summary>
    public const int MaxBones = 75;

    private ArrayPrefix<Vector4> _boneIndices;
    private ArrayPrefix<Vector4> _boneWeights;

    /// <summary>Indices of the four bones that move each vertex.</summary>
    public ReadOnlySpan<Vector4> BoneIndices => _boneIndices.Span;

    /// <summary>Weights of each vertex's four bones. They add up to 1.</summary>
    public ReadOnlySpan<Vector4> BoneWeights => _boneWeights.Span;

    /// <summary>For each bone, the matrix from mesh space to bone space in the bind pose.</summary>
    internal Matrix4x4[] InverseBindMatrices { get; private set; } = [];

    /// <summary>Maximum distance of a vertex from the bone that moves it most.</summary>
    internal float MaxDistanceFromBone { get; private set; }

    public void SetBones(Vector4[] boneIndices, Vector4[] weights)
    {
        SetAttribute(ref _boneIndices, boneIndices, null);
        SetAttribute(ref _boneWeights, weights, null);
    }

    /// <summary>Sets the bones and their bind pose. Call this after setting the vertices.</summary>
    internal void SetSkin(Vector4[] boneIndices, Vector4[] weights, Matrix4x4[] inverseBindMatrices)
    {
        SetBones(boneIndices, weights);
        InverseBindMatrices = inverseBindMatrices;
        MaxDistanceFromBone = 0;
        for (var i = 0; i < boneIndices.Length; i++)
        {
            var strongest = 0;
            for (var j = 1; j < 4; j++)
                strongest = weights[i][j] > weights[i][strongest] ? j : strongest;
            MaxDistanceFromBone = Math.Max(
                MaxDistanceFromBone, Vector3.Transform(Vertices[i], inverseBindMatrices[(int)boneIndices[i][strongest]]).Length());
        }
    }

    private void ClearBones()
    {
        _boneIndices = default;
        _boneWeights = default;
    }
}
