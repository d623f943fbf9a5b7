using GameEngine.CharaSLG;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>The templates of all armies.</summary>
[LuaVisible]
public sealed class CharaSLGForceDataMgr() : ArmyDataMgr<SLGForceData>("SLGForce", "SLGFORCE_DATA")
{
    private static CharaSLGForceDataMgr? s_instance;

    public static CharaSLGForceDataMgr instance => s_instance ??= new CharaSLGForceDataMgr();

    private protected override bool CallsAfterDamage => true;

    /// <summary>A template by which armies can stand in a formation; else none, after an error line.</summary>
    internal SLGForceData? GetSoundData(int id, FORM_TYPE form_type)
    {
        var data = GetData(id);
        if (data?.FindFault(form_type) is not { } fault)
            return data;

        GameLogger.Error(fault);
        return null;
    }

    /// <summary>Stores a template, in place of any of that id.</summary>
    /// <param name="data">None: a new one with a single figure.</param>
    public SLGForceData SetData(int id, SLGForceData? data)
    {
        if (data == null)
        {
            data = new SLGForceData();
            data.InitDefault(id);
        }

        Store(id, data);
        SortData();
        return data;
    }
}
