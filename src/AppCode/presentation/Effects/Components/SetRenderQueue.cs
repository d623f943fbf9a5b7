namespace Game.Extend.Effect;

/// <summary>Changes the render queue of its object's materials.</summary>
public sealed class SetRenderQueue : Component
{
    /// <summary>
    /// Render queue of the first material, unless <see cref="queues"/> contains one for it. Ignored if <see cref="queues"/> is null.
    /// </summary>
    public int queue = 1;
    public int[]? queues;

    // If the component is added to an active object, OnEnabled runs before the caller can set its values, so apply them again.
    protected override void OnStart() => ApplyQueues();

    // The effect pool restores the original materials after each use.
    protected override void OnEnabled() => ApplyQueues();

    private void ApplyQueues()
    {
        var renderer = SceneObject.GetComponent<Renderer>();
        if (renderer == null || renderer.SharedMaterial == null || queues == null)
            return;

        var materials = renderer.SharedMaterials;
        renderer.SharedMaterial.RenderQueue = queue;
        for (var i = 0; i < queues.Length && i < materials.Length; i++)
        {
            if (materials[i] is Material material)
                material.RenderQueue = queues[i];
        }
    }
}
