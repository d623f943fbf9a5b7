using AppCode.Tests.lua;
using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata.Editing;

/// <summary>Base of tests that edit an empty map, while scripts record the notifications.</summary>
public abstract class EditingNotificationTest : ScriptTest
{
    private protected readonly GridSceneData _map = new();

    protected EditingNotificationTest()
    {
        _map.InitDefault(200);
        Run("""
            told = ''
            GridSceneMgr = {
              NpcCityAddFunc = function(id, cell) told = told .. '+' .. id .. '@' .. cell .. ' ' end,
              NpcCityDelFunc = function(id, cell) told = told .. '-' .. id .. '@' .. cell .. ' ' end,
              EditorDeleteClientResInfo = function(cell) told = told .. '-' .. cell .. ' ' end,
            }
            """);
    }

    private protected static string Notifications => ((string)Run("local all = told; told = ''; return all")!).TrimEnd();

    private protected static int Cell(int row, int col) => GridSceneDefine.GetDataIDByRC(row, col);

    private protected bool HasLogged(string text) => Game.Messages.Any(message => message.Text.Contains(text));
}
