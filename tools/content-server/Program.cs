using ContentServer;

if (ReadOptions(args) is not { } options)
{
    Console.Error.WriteLine("""
        Usage: ContentServer PACKAGE [--old PACKAGE] [--wrong TEXT] [--slow KB]
          PACKAGE      the newest content, packed by the content builder; it may change at any time
          --old        an older package; the changes since then are also offered as a single archive
          --wrong      damages files whose path contains the text
          --slow       limits the speed to this many kilobytes per second
        """);
    return 2;
}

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

// Returns the options after the package. Null if one is unknown, repeated or invalid.
static Dictionary<string, string>? ReadOptions(string[] args)
{
    if (args.Length % 2 != 1)
        return null;

    var options = new Dictionary<string, string>();
    foreach (var pair in args[1..].Chunk(2))
    {
        var isValid = pair[0] switch
        {
            "--old" => Directory.Exists(pair[1]),
            "--wrong" => true,
            "--slow" => int.TryParse(pair[1], out var speed) && speed > 0,
            _ => false,
        };
        if (!isValid || !options.TryAdd(pair[0], pair[1]))
        {
            Console.Error.WriteLine($"Invalid option: {pair[0]} {pair[1]}");
            return null;
        }
    }

    return options;
}
