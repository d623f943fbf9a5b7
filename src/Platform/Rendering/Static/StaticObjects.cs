namespace Platform;

/// <summary>Objects that stand still beside each other, such as the houses of a town.</summary>
public static class StaticObjects
{
    /// <summary>
    /// Draws the solid meshes below an object together: those of one material and lightmap take few draws. They move with the
    /// object only, so what an animation moves is left out. Each can still be hidden, and one that gets another mesh or look is drawn
    /// by itself again.
    /// </summary>
    public static void Combine(SceneObject root)
    {
        var found = new List<MeshRenderer>();
        root.GetAllInChildren(found, includeInactive: true);
        found.RemoveAll(static renderer => !CanJoin(renderer));
        if (found.Count > 1)
            root.AddComponent<StaticBatch>().Take(found);
    }

    private static bool CanJoin(MeshRenderer renderer)
    {
        if (renderer.Batch != null || renderer.Mesh == null || renderer.Mesh.VertexCount == 0 || renderer.PropertyBlock != null
            || renderer.GetComponent<IBeforeDrawing>() != null || renderer.SceneObject.GetInParents<IAnimationStep>() != null)
        {
            return false;
        }

        for (var part = 0; part < renderer.Mesh.PartCount; part++)
        {
            // See-through ones are drawn from back to front, each at its place.
            var material = renderer.MaterialOf(part);
            if (material != null && material.DrawnQueue > RenderQueues.LastOpaque)
                return false;
        }

        return true;
    }
}
