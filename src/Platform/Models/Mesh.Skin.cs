namespace Platform;

public sealed partial class Mesh
{
    /// <summary>For each bone the way from the mesh's space to the bone's, as they stood when they were joined.</summary>
    internal Matrix4x4[] BonesFromMesh { get; private set; } = [];

    /// <summary>How far a vertex lies from the bone that moves it most.</summary>
    internal float BoneReach { get; private set; }

    /// <summary>Hangs the vertices on bones. Call it after they are set.</summary>
    internal void Join(Vector4[] bones, Vector4[] weights, Matrix4x4[] bonesFromMesh)
    {
        SetBones(bones, weights);
        BonesFromMesh = bonesFromMesh;
        BoneReach = 0;
        for (var i = 0; i < bones.Length; i++)
        {
            var main = 0;
            for (var j = 1; j < 4; j++)
                main = weights[i][j] > weights[i][main] ? j : main;
            BoneReach = Math.Max(BoneReach, Vector3.Transform(Vertices[i], bonesFromMesh[(int)bones[i][main]]).Length());
        }
    }
}
