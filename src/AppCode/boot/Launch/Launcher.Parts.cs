// What begins and ends with the scripts. Each step is written in its part's folder and does nothing until then.
public sealed partial class Launcher
{
    partial void LoadPathLineMaterials();

    partial void LoadArmyAnimations();

    partial void InitArmies();

    /// <summary>Lets developers run scripts from afar, by <see cref="LuaConsoleCommands"/>.</summary>
    /// <param name="projectName">What the console shows.</param>
    /// <param name="key">What developers must know.</param>
    partial void InitLuaMon(string projectName, string key);

    /// <summary>Lets test drivers play the game when the settings allow it.</summary>
    partial void StartQaServer();

    partial void ReleasePostProcessing();

    partial void ReleasePathLineMaterials();

    partial void ReleaseTextureCameras();
}
