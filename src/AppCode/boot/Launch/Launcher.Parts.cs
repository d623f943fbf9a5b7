// Steps that run when the scripts start or end. Other folders implement them.
public sealed partial class Launcher
{
    partial void LoadPathLineMaterials();

    partial void LoadArmyAnimations();

    partial void InitArmies();

    /// <summary>Starts the remote script console, which uses <see cref="LuaConsoleCommands"/>.</summary>
    /// <param name="projectName">Shown in the console.</param>
    /// <param name="key">Required from clients on other machines.</param>
    partial void InitLuaMon(string projectName, string key);

    /// <summary>Starts the server for test drivers if the settings enable it.</summary>
    partial void StartQaServer();

    partial void ReleasePostProcessing();

    partial void ReleasePathLineMaterials();

    partial void ReleaseTextureCameras();
}
