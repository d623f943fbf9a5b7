/*
 * Sets up a map and a Lua table GridSceneMgr whose functions append each call to a global string,
 * so that tests can check which notifications an edit sends, and in which order. Placing city 12
 * at cell 150050, for example, is recorded as "+12@150050".
 */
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
            notifications = ''
            GridSceneMgr = {
              NpcCityAddFunc = function(id, cell) notifications = notifications .. '+' .. id .. '@' .. cell .. ' ' end,
              NpcCityDelFunc = function(id, cell) notifications = notifications .. '-' .. id .. '@' .. cell .. ' ' end,
              EditorDeleteClientResInfo = function(cell) notifications = notifications .. '-' .. cell .. ' ' end,
            }
            """);
    }

    /// <summary>
    /// Reading also clears the record, so a test sees only the notifications since its previous
    /// read.
    /// </summary>
    private protected static string Notifications => ((string)Run("local all = notifications; notifications = ''; return all")!).TrimEnd();

    private protected static int Cell(int row, int col) => GridSceneDefine.GetDataIDByRC(row, col);

    private protected bool HasLogged(string text) => Game.Messages.Any(message => message.Text.Contains(text));
}
