namespace GameEngine.CharaSLG;

/// <summary>A mesh and material to draw with instancing.</summary>
public sealed class SLGUnitInstRenderer : Component
{
    public Mesh? mesh;

    /// <summary>A mesh with fewer triangles for units that are small on the screen. Null to always use <see cref="mesh"/>.</summary>
    public Mesh? far_mesh;

    public Material? material;
    public float scale = 1;

    /// <summary>The mesh's own rotation, in degrees.</summary>
    public Vector3 org_euler;
}
