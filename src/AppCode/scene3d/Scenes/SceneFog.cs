using GameEngine.GameData;
using Plugins.Base;

namespace GameEngine.SceneNS;

/// <summary>The content of a scene's fog file.</summary>
internal sealed record SceneFog(bool IsEnabled, int Mode, Color Color, float Start, float End, float Density)
{
    private const int FileSize = 36;

    /// <summary>Returns null if the file is missing. If it is invalid, logs a message and returns null.</summary>
    public static SceneFog? Read(EngineObject? asset)
    {
        if (asset == null)
            return null;

        if (asset is not TextAsset text || text.Bytes.Length < FileSize)
        {
            BaseLogger.Info("~~~~~~~~~~~~~~~~~~~~~~~~~~~FogData出错:");
            return null;
        }

        var reader = new DataReader(text.Bytes);
        return new SceneFog(
            reader.ReadInt32() == 1, reader.ReadInt32(),
            new Color(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle()),
            reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());
    }

    /// <summary>Applies the fog. If its mode is unknown, the current mode remains.</summary>
    public void Show()
    {
        var environment = Engine.Current.Graphics.Environment;
        environment.HasFog = IsEnabled;
        if (!IsEnabled)
            return;

        (environment.FogColor, environment.FogStart, environment.FogEnd, environment.FogDensity) = (Color, Start, End, Density);
        if (Mode is >= (int)FogMode.Linear and <= (int)FogMode.ExponentialSquared)
            environment.FogMode = (FogMode)Mode;
    }

    public static void Hide() => Engine.Current.Graphics.Environment.HasFog = false;
}
