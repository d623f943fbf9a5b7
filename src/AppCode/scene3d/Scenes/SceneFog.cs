using GameEngine.GameData;
using Plugins.Base;

namespace GameEngine.SceneNS;

/// <summary>The content of a scene's fog file.</summary>
internal sealed record SceneFog(bool IsOn, int Mode, Color Color, float Start, float End, float Density)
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
        var look = Engine.Current.Graphics.Look;
        look.HasFog = IsOn;
        if (!IsOn)
            return;

        (look.FogColor, look.FogStart, look.FogEnd, look.FogDensity) = (Color, Start, End, Density);
        if (Mode is >= (int)FogMode.Linear and <= (int)FogMode.ExponentialSquared)
            look.FogMode = (FogMode)Mode;
    }

    public static void Hide() => Engine.Current.Graphics.Look.HasFog = false;
}
