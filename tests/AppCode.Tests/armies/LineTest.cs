namespace AppCode.Tests.armies;

/// <summary>Base of tests with march lines, whose materials are already loaded.</summary>
public abstract class LineTest : ArmyTest
{
    protected LineTest()
    {
        foreach (var name in (string[])["linepoint", "linepoint2", "linepoint3"])
            Pack($"UI/Mat/{name}.assetbundle", ($"{name}.material", """{ "shader": "Line" }"""));
        var load = Plugins.Base.BaseCoroutineHelper.Instance.StartCoroutine(PathLineMaterialCache.Load());
        Until(() => load.IsDone);
    }

    public override void Dispose()
    {
        PathLineMaterialCache.Dispose();
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    protected static Vector3 CellAt(int row, int column) => GameEngine.SceneNS.HexCoordinates.RCToWorld(row, column);
}
