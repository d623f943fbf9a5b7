namespace Platform.Tests.UI;

internal static class ScreenBatches
{
    extension(Screen screen)
    {
        /// <summary>All that the running canvases draw, in order.</summary>
        public IReadOnlyList<CanvasBatch> Batches => [.. screen.Game.Engine.Ui.Canvases.SelectMany(canvas => canvas.Batches)];
    }
}
