using GameEngine.Utils;

namespace AppCode.Tests.core.Constants;

public sealed class ConstantsTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void InternalTestFlag_IsReadOnce()
    {
        _game.Engine.Settings.Set("#internal_test_update", 1);

        Assert.True(Global.IsInternalUpdateText());
        _game.Engine.Settings.Set("#internal_test_update", 2);
        Assert.True(Global.IsInternalUpdateText());
    }

    [Fact]
    public void GetComponentType_SearchesGameAssembly()
    {
        Assert.Null(Global.GetComponentType("Plugins.Base.CoroutineCore"));
        Assert.Contains("AssemblyKestrel 为空！！！", _game.Messages.Single().Text);

        Global.AssemblyKestrel = typeof(Global).Assembly;
        Assert.Equal("CoroutineCore", Global.GetComponentType("Plugins.Base.CoroutineCore")?.Name);
        Assert.All(["Nobody", "", null], static name => Assert.Null(Global.GetComponentType(name!)));
        Global.AssemblyKestrel = null;
    }

    [Fact]
    public void EnumValues_AreFoundByName()
    {
        var value = Global.GetEnumValue(typeof(Global), "Plugins.Base.LogLevel", "ERROR");

        Assert.Equal(8, Global.EnumValueToInt(value));
        Assert.Equal(0, Global.EnumValueToInt(null));
        Assert.All(["Nobody", "", null], static name => Assert.Null(Global.GetEnumValue(typeof(Global), name!, "ERROR")));
        Assert.Throws<ArgumentException>(() => Global.GetEnumValue(typeof(Global), "Plugins.Base.LogLevel", "8"));
    }

    [Fact]
    public void GetLayerMask_ReturnsMask_OrMinValueForUnknownLayer()
    {
        Assert.Equal(1 << Layers.IndexOf("UI"), LayerType.GetLayerMask("UI"));
        Assert.InRange(Layers.IndexOf("T4M"), 1, 31);
        Assert.Equal(int.MinValue, LayerType.GetLayerMask("starSoulUI"));
    }

    [Fact]
    public void SceneAndLogicCoordinates_ConvertBothWays()
    {
        Assert.Equal(new Vector2(150, -200), GameSceneDefine.Scene2Logic(new Vector3(1.5f, 7, -2)));
        Assert.Equal(new Vector3(1.5f, 0, -2), GameSceneDefine.Logic2Scene(150, -200));
    }
}
