using GameEngine.GameData;
using Plugins.Base;

namespace GameEngine.SceneNS;

/// <summary>A scene's fog file, of 36 bytes.</summary>
internal sealed record SceneFog(bool IsOn, int Mode, Color Color, float Start, float End, float Density)
{
    private const int FileSize = 36;

    /// <summary>None for a missing file, and for what is no fog file, with a line in the log.</summary>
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

    /// <summary>Makes it the whole scene's fog. A file without a known mode keeps the one that was there.</summary>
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
