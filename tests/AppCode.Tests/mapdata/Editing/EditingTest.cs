using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata.Editing;

/// <summary>Base of tests that edit an empty map.</summary>
public abstract class EditingTest : IDisposable
{
    private protected readonly TestGame _game = new();
    private protected readonly GridSceneData _map = new();

    protected EditingTest() => _map.InitDefault(100);

    /// <summary>The squares that the minimap will repaint.</summary>
    private protected static List<GridRCInfo> ChangedCells => GridMinimapHelper.instance.rc_change_set;

    public void Dispose() => _game.Dispose();
}
