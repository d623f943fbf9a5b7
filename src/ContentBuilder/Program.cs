using ContentBuilder;

// ContentBuilder GAME PACKAGE: packs the game folder into the package folder, as game/README.md tells.
if (args.Length != 2)
{
    Console.Error.WriteLine("Usage: ContentBuilder GAME PACKAGE");
    return 2;
}

// The game's code logs for players, not for builders.
GameConsole.Output = null;
try
{
    return Build.Run(args[0], args[1]) ? 0 : 1;
}
catch (BuildException error)
{
    Console.Error.WriteLine(error.Message);
    return 1;
}
