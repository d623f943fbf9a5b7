/// <summary>Runs the game; its end ends all that it has started.</summary>
public sealed partial class Launcher : Component;
