/*
 * Places a block of soldiers in a FigureBatch, then assembles a single walker from a skeleton, a
 * shadow and a controller with one clip, and hands it to PathfindingExhibit, which moves it.
 */
namespace Bench.Showcase;

/// <summary>A soldier with an animated skeleton walks around a wall, in front of 1,000 soldiers that are animated by the GPU.</summary>
internal static class FigureExhibit
{
    private const int ModelId = 10001;
    private const int Columns = 40;

    public static void Build()
    {
        string[] clips = ["walk", "stand", "run", "attack2", "skill3"];
        var batch = FigureBatch.Create(ModelId);
        for (var i = 0; i < RenderSystem.MaxInstancesPerDraw; i++)
        {
            // The integer division comes first, so 40 figures share a row: figure 85 is in column
            // 5 of row 2, at z = 3.
            var position = new Vector3((i % Columns - (Columns - 1) / 2f) * 1.1f, 0, i / Columns * 1.5f);
            // Each clip gets 200 figures in a row, so the five clips suffice for 1,000. The factor
            // 0.37 spreads the times, so that neighbors do not move in step.
            batch.Add(position, 180, clips[i / 200], i * 0.37f % 1, i / 4 % 4);
        }

        var bones = Showcase.Load<Model>($"Model/Normal/{ModelId}/{ModelId}:{ModelId}_bones");
        var template = new SceneObject("walker", new Transform(), isTemplate: true);
        bones.CreateObjects(template.Transform);
        var walker = template.Instantiate();
        Showcase.Load<SceneObject>("Model/Shadow/Yingzi_01:Yingzi_01").Instantiate(parent: walker.Transform);
        var animator = walker.AddComponent<Animator>();
        animator.Controller = new AnimatorController(
            [.. bones.Clips.Where(static clip => clip.Name == "walk")], [new ControllerState("walk", 0, -1, -1, -1, 0, -1, 0)], [], []);
        PathfindingExhibit.Build(walker);
    }
}
