/// <summary>Loads the scene that restarts the game.</summary>
public sealed class ResetToScene : Component
{
    protected override void OnStart()
    {
        GameConsole.Log("ResetToScene RestartScene");
        Engine.Current.World.LoadScene("Restart");
    }
}
