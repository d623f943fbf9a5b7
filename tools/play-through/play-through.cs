#:property PublishAot=false
// Plays the running game as a person would: from its start into the city and back to the world map. The game must have been
// started with the setting qa_server = 1. Takes the name of a file for its last picture.
using System.Buffers.Binary;
using System.Net.Sockets;
using System.Text.Json;

const int Port = 43801;
const int MostSeconds = 90;

using var game = Connect();
foreach (var button in (string[])["Buttons/city", "List/Content/farm/Upgrade", "Panel/Close", "Buttons/home"])
    Press(button);

Thread.Sleep(2000);
var picture = Convert.FromBase64String(Ask("Screenshot")[0].GetString()!);
if (args.Length > 0)
    File.WriteAllBytes(args[0], picture);
Console.WriteLine("Played from the start to the world map.");

static TcpClient Connect()
{
    for (var second = 0; second < MostSeconds; second++)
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

    throw new TimeoutException("The game does not answer.");
}

JsonElement Ask(string method, params object[] parameters)
{
    var request = JsonSerializer.SerializeToUtf8Bytes(new { jsonrpc = "2.0", method, @params = parameters, id = 1 });
    var head = new byte[4];
    BinaryPrimitives.WriteInt32LittleEndian(head, request.Length);
    var stream = game.GetStream();
    stream.Write([.. head, .. request]);
    stream.ReadExactly(head);
    var answer = new byte[BinaryPrimitives.ReadInt32LittleEndian(head)];
    stream.ReadExactly(answer);
    var reply = JsonDocument.Parse(answer).RootElement;
    return reply.TryGetProperty("result", out var result) ? result : throw new InvalidOperationException(reply.ToString());
}

bool PressIfThere(string path) => Ask("InvokeBtn", path, true, 0.5, 0.5).GetBoolean();

void Press(string path)
{
    for (var tries = 0; tries < MostSeconds * 5; tries++)
    {
        if (PressIfThere(path))
        {
            Console.WriteLine($"pressed {path}");
            return;
        }

        // A new player sees a story first.
        PressIfThere("Skip");
        Thread.Sleep(200);
    }

    throw new TimeoutException($"{path} can't be pressed.");
}
