using System.Reflection;
using GameEngine.Utils;
using Plugins.Base;

/// <summary>What boot, game and scripts share, and types by their names.</summary>
[LuaVisible]
public static class Global
{
    private const string TestDeviceKey = "#internal_test";
    private const string TestUpdateKey = "#internal_test_update";

    private static bool s_isInternalTest;
    private static bool s_isInternalUpdateTest;
    private static SettingsStore? s_testReadFrom;
    private static SettingsStore? s_updateTestReadFrom;

    public static string GameVersion { get; set; } = "0.1.0.0";

    /// <summary>The game's code; none until the boot has loaded it.</summary>
    public static Assembly? AssemblyKestrel { get; set; }

    /// <summary>Whether this is a tester's device: 1 under its key in the settings, or set by the boot.</summary>
    public static bool IsInternalTest
    {
        get => ReadOnce(TestDeviceKey, ref s_testReadFrom, ref s_isInternalTest);
        set => s_isInternalTest = value;
    }

    public static bool IsInternalUpdateText() =>
        ReadOnce(TestUpdateKey, ref s_updateTestReadFrom, ref s_isInternalUpdateTest);

    /// <summary>A component type of the game's code by its full name.</summary>
    public static Type? GetComponentType(string name)
    {
        if (AssemblyKestrel == null)
        {
            BaseLogger.Error("AssemblyKestrel 为空！！！");
            return null;
        }

        BaseLogger.Info("挂载ComponentType:{0}", name);
        var type = string.IsNullOrEmpty(name) ? null : AssemblyKestrel.GetType(CMixHelper.GetMixedClassName(name));
        if (type == null)
            BaseLogger.Info("找不到类：{0}", name);
        return type;
    }

    /// <summary>A member of an enumeration that stands in the same code as the reference type; none without that enumeration.</summary>
    public static object? GetEnumValue(Type? reference, string typeName, string value)
    {
        var type = string.IsNullOrEmpty(typeName) ? null : reference?.Assembly.GetType(typeName);
        if (type is not { IsEnum: true })
            return null;
        if (!Enum.GetNames(type).Contains(value))
            throw new ArgumentException($"{typeName} has no member {value}.");
        return Enum.Parse(type, value);
    }

    public static int EnumValueToInt(object? value) => value == null ? 0 : Convert.ToInt32(value);

    /// <summary>Reads a switch the first time only; without its key it keeps its value.</summary>
    private static bool ReadOnce(string key, ref SettingsStore? readFrom, ref bool value)
    {
        var settings = Engine.Current.Settings;
        if (readFrom != settings && settings.Has(key))
            value = settings.GetInt(key) == 1;
        readFrom = settings;
        return value;
    }
}
