namespace Platform.Tests.UI;

internal static class ScreenBatches
{
    extension(Screen screen)
    {
        /// <summary>The batches of all canvases, in their order.</summary>
        public IReadOnlyList<CanvasBatch> Batches => [.. screen.Game.Engine.UI.Canvases.SelectMany(canvas => canvas.Batches)];
    }
}
