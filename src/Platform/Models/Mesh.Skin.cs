namespace Platform;

public sealed partial class Mesh
{
    /// <summary>For each bone, the matrix from mesh space to bone space in the bind pose.</summary>
    internal Matrix4x4[] InverseBindMatrices { get; private set; } = [];

    /// <summary>Maximum distance of a vertex from the bone that moves it most.</summary>
    internal float MaxBoneDistance { get; private set; }

    /// <summary>Sets the bones that move the vertices. Call this after setting the vertices.</summary>
    internal void SetSkin(Vector4[] bones, Vector4[] weights, Matrix4x4[] bonesFromMesh)
    {
        SetBones(bones, weights);
        InverseBindMatrices = bonesFromMesh;
        MaxBoneDistance = 0;
        for (var i = 0; i < bones.Length; i++)
        {
            var strongest = 0;
            for (var j = 1; j < 4; j++)
                strongest = weights[i][j] > weights[i][strongest] ? j : strongest;
            MaxBoneDistance = Math.Max(MaxBoneDistance, Vector3.Transform(Vertices[i], bonesFromMesh[(int)bones[i][strongest]]).Length());
        }
    }
}
