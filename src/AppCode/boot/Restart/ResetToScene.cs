/// <summary>Leaves the game for the scene that starts it again.</summary>
public sealed class ResetToScene : Component
{
    protected override void OnStart()
    {
        GameConsole.Log("ResetToScene RestartScene");
        Engine.Current.World.LoadScene("Restart");
    }
}
