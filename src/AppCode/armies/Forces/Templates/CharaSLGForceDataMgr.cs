using GameEngine.CharaSLG;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>The templates of all armies.</summary>
[LuaVisible]
public sealed class CharaSLGForceDataMgr() : ArmyDataMgr<SLGForceData>("SLGForce", "SLGFORCE_DATA")
{
    private static CharaSLGForceDataMgr? s_instance;

    public static CharaSLGForceDataMgr instance => s_instance ??= new CharaSLGForceDataMgr();

    private protected override bool InvokesCallbackIfDamaged => true;

    /// <summary>Returns a template, or null if it is unknown. If the given formation is invalid, logs an error and returns null.</summary>
    internal SLGForceData? GetValidData(int templateId, FORM_TYPE formationType)
    {
        var data = GetData(templateId);
        if (data?.FindFormationError(formationType) is not { } error)
            return data;

        GameLogger.Error(error);
        return null;
    }

    /// <summary>Stores a template and replaces any with the same ID.</summary>
    /// <param name="data">Null to create a template with a single unit.</param>
    public SLGForceData SetData(int id, SLGForceData? data)
    {
        if (data == null)
        {
            data = new SLGForceData();
            data.InitDefault(id);
        }

        SetRecord(id, data);
        SortData();
        return data;
    }
}
