namespace GameEngine.CharaSLG;

/// <summary>What a crowd's bundle holds: the mesh and material that are drawn for each figure.</summary>
public sealed class SLGUnitInstRenderer : Component
{
    public Mesh? mesh;

    /// <summary>Has fewer triangles, for figures that are small on the screen; none: the mesh serves for all.</summary>
    public Mesh? far_mesh;
    public Material? material;
    public float scale = 1;

    /// <summary>The mesh's own turn, in degrees.</summary>
    public Vector3 org_euler;
}
