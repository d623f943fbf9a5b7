namespace Platform;

/// <summary>Combines objects that rarely move relative to each other, such as the houses of a town.</summary>
public static class StaticBatching
{
    /// <summary>
    /// Draws the opaque meshes below an object together, which takes few draws per material and
    /// lightmap. Animated objects are left out. Renderers can still be disabled, and a renderer
    /// that moves on its own, or whose mesh or material changes, draws itself again.
    /// </summary>
    public static void Combine(SceneObject root)
    {
        var found = new List<MeshRenderer>();
        root.GetAllInChildren(found, includeInactive: true);
        found.RemoveAll(static renderer => !CanCombine(renderer));
        if (found.Count > 1)
            root.AddComponent<StaticBatch>().Combine(found);
    }

    private static bool CanCombine(MeshRenderer renderer)
    {
        if (renderer.Batch != null || renderer.Mesh == null || renderer.Mesh.VertexCount == 0 || renderer.PropertyBlock != null
            || renderer.GetComponent<IBeforeDrawListener>() != null || renderer.SceneObject.GetInParents<IAnimationStep>() != null)
        {
            return false;
        }

        for (var submesh = 0; submesh < renderer.Mesh.SubmeshCount; submesh++)
        {
            // Transparent objects are sorted by distance, so each needs its own draw.
            var material = renderer.GetSubmeshMaterial(submesh);
            if (material != null && material.EffectiveQueue > RenderQueues.LastOpaque)
                return false;
        }

        return true;
    }
}
