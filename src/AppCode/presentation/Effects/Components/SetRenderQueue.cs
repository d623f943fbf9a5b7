namespace Game.Extend.Effect;

/// <summary>Draws its object's materials earlier or later.</summary>
public sealed class SetRenderQueue : Component
{
    /// <summary>For the first material, unless the list has a number for it.</summary>
    public int queue = 1;
    public int[]? queues;

    // Who adds it to an object that is shown sets the numbers after that.
    protected override void OnStart() => Order();

    // An effect's copy gets its asset's materials back between two uses.
    protected override void OnEnabled() => Order();

    private void Order()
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
