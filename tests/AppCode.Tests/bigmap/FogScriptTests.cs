using AppCode.Tests.lua;

namespace AppCode.Tests.bigmap;

/// <summary>The script interface of both types of fog.</summary>
public sealed class FogScriptTests : ScriptTest
{
    [Fact]
    public void Scripts_CanConfigureRevealersAndQueryTexels()
    {
        Assert.Equal(20.0, Run(
            "local scout = GameEngine.SceneNS.FOWManager.instance:CreateRevealer() scout.outer = 20 return scout.outer"));
        Assert.Equal(4.0, Run("return #GameEngine.SceneNS.FOBManager.instance:GetFogIndexsByPos(Vector3(0, 0, 0), 2, {})"));
    }
}
