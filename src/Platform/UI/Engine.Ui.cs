namespace Platform;

public sealed partial class Engine
{
    /// <summary>The screens: their canvases, layout and pointer events.</summary>
    public UiSystem Ui { get; } = new();

    partial void StartUi()
    {
        Graphics.ScreenBatches = () => Ui.Batches;
        Graphics.CameraBatches = Ui.CollectBatches;
    }

    partial void SendUiEvents() => Ui.Events.Step(Input);

    partial void RebuildUi() => Ui.UpdateCanvases();

    partial void StopUi() => Ui.Fonts.Dispose();
}
