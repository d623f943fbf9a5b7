#:property PublishAot=false
// Plays the running game like a player: builds the market and buys there, visits the city, and sends an army against the robbers. The game
// must have been started with the setting qa_server = 1. The optional argument is a file for the final screenshot.
using System.Buffers.Binary;
using System.Net.Sockets;
using System.Text.Json;

const int Port = 43801;
const int MaxSeconds = 180;

using var game = Connect();
Press("Buttons/city");
Press("List/Content/market/Upgrade");
Press("List/Content/farm/Upgrade");
Press("List/Content/market/Enter");
WaitFor("require('UI/MarketView').isOpen");
Ask("CallLua", "require('UI/MarketView'):Get('Buy', UAccelerateButton).onClick:Invoke()");
WaitFor("require('Game/Quests').DeedCount 'buy' == 1");
Press("Back");

Ask("CallLua", "require('UI/PlaceView').Enter(require 'Places/Town')");
Press("Back");
Press("Buttons/home");

Press("Buttons/letters");
Press("Letters/Panel/Close");
WaitFor("not require('UI/LetterView').isOpen");

WaitFor("require('GridScene/MapArmies').Send(require('Game/Armies')[1], require('GridScene/MapEnemies').CellOf 'robbers')");
WaitFor("require('Game/Quests').DeedCount 'robbers' == 1");
var screenshot = Convert.FromBase64String(Ask("Screenshot")[0].GetString()!);
if (args.Length > 0)
    File.WriteAllBytes(args[0], screenshot);
Console.WriteLine("Visited the market and the city, and won a fight.");

static TcpClient Connect()
{
    for (var second = 0; second < MaxSeconds; second++)
    {
        try
        {
            return new TcpClient("127.0.0.1", Port);
        }
        catch (SocketException)
        {
            Thread.Sleep(1000);
        }
    }

    throw new TimeoutException("The game is not responding.");
}

JsonElement Ask(string method, params object[] parameters)
{
    var request = JsonSerializer.SerializeToUtf8Bytes(new { jsonrpc = "2.0", method, @params = parameters, id = 1 });
    var header = new byte[4];
    BinaryPrimitives.WriteInt32LittleEndian(header, request.Length);
    var stream = game.GetStream();
    stream.Write([.. header, .. request]);
    stream.ReadExactly(header);
    var content = new byte[BinaryPrimitives.ReadInt32LittleEndian(header)];
    stream.ReadExactly(content);
    var response = JsonDocument.Parse(content).RootElement;
    return response.TryGetProperty("result", out var result) ? result : throw new InvalidOperationException(response.ToString());
}

// Waits until a Lua condition is true.
void WaitFor(string condition)
{
    for (var tries = 0; tries < MaxSeconds * 5; tries++)
    {
        if (Ask("CallLua", $"return {condition}").ToString().Equals("true", StringComparison.OrdinalIgnoreCase))
        {
            Console.WriteLine($"true: {condition}");
            return;
        }

        Thread.Sleep(200);
    }

    throw new TimeoutException($"Still not true: {condition}");
}

bool PressIfThere(string path) => Ask("InvokeBtn", path, true, 0.5, 0.5).GetBoolean();

void Press(string path)
{
    for (var tries = 0; tries < MaxSeconds * 5; tries++)
    {
        if (PressIfThere(path))
        {
            Console.WriteLine($"pressed {path}");
            return;
        }

        // New players see a story first.
        PressIfThere("Skip");
        Thread.Sleep(200);
    }

    throw new TimeoutException($"{path} can't be pressed.");
}
