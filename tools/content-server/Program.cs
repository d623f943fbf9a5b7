using ContentServer;

if (args.Length == 0 || args.Length % 2 != 1)
{
    Console.Error.WriteLine("""
        Usage: ContentServer PACKAGE [--old PACKAGE] [--wrong TEXT] [--slow KB]
          PACKAGE      the newest content, as the content builder packs it; it may change at any time
          --old        what players have: the changed files are offered as an update package too
          --wrong      files whose path holds the text arrive damaged
          --slow       kilobytes a second
        """);
    return 2;
}

var options = args[1..].Chunk(2).ToDictionary(static pair => pair[0], static pair => pair[1]);
var files = new PublishedFiles(args[0]);
if (options.TryGetValue("--old", out var old))
    UpdatePackage.Add(files, old);

var server = new FileServer(files)
{
    DamagedPathPart = options.GetValueOrDefault("--wrong"),
    KilobytesPerSecond = int.Parse(options.GetValueOrDefault("--slow", "0")),
};
server.Run("http://127.0.0.1:8734/");
return 0;
