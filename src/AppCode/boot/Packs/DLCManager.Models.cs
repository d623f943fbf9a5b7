using System.Globalization;

namespace GameEngine.UpdateSys;

// Placeholder models, used until the pack with the real models is downloaded.
public sealed partial class DLCManager
{
    private const int ModelPack = 5;

    private static Dictionary<int, int>? s_defaultModels;

    /// <param name="table">Maps the IDs of models to the IDs of their placeholders.</param>
    public static void SetDefaultModelMap(ILuaTable? table)
    {
        if (table == null)
            return;

        s_defaultModels = [];
        foreach (var (model, other) in table.Pairs())
            s_defaultModels[ReadNumber(model)] = ReadNumber(other);
    }

    public static int GetDefaultModelID(int modelId) =>
        Instance.GetDLCState(ModelPack) != DLC_STATE_DOWNLOADED && s_defaultModels?.TryGetValue(modelId, out var other) == true
            ? other
            : modelId;

    private static int ReadNumber(object? value) =>
        int.TryParse(
            Convert.ToString(value, CultureInfo.InvariantCulture), NumberStyles.Integer, CultureInfo.InvariantCulture, out var number)
            ? number
            : 0;
}
