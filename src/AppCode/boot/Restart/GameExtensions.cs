using Plugins.UI;

/// <summary>Quits the game or restarts it within the process.</summary>
[LuaVisible]
public static class GameExtensions
{
    public static void CloseGame() => Engine.Current.Quit();

    public static void ResetToLogin()
    {
        var game = SceneObject.Find("MonoObject")!;
        var launcher = game.GetComponent<Launcher>();
        if (launcher != null)
            launcher.Destroy();
        if (SceneObject.Find("UIRoot/Canvas") is SceneObject canvas)
            CommonBG.Instance.AddBG(canvas.Transform).Transform.SetAsLastSibling();     // hides what the scripts leave behind
        if (game.GetComponent<ResetToScene>() == null)
            game.AddComponent<ResetToScene>();
    }

    public static void ResetToDriver()
    {
        GameConsole.Log("ResetToDriver");
        ResetToLogin();
    }

    /// <summary>Does nothing; kept for the scripts.</summary>
    public static void DisplayProgressBar(string title, string info, float progress)
    {
    }

    /// <summary>Does nothing; kept for the scripts.</summary>
    public static void ClearProgressBar()
    {
    }
}

/// <summary>Loads the scene that restarts the game.</summary>
public sealed class ResetToScene : Component
{
    protected override void OnStart()
    {
        GameConsole.Log("ResetToScene RestartScene");
        Engine.Current.World.LoadScene("Restart");
    }
}
