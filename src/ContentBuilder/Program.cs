using ContentBuilder;

// ContentBuilder GAME PACKAGE: packs the game folder into the package folder, as described in game/README.md.
// ContentBuilder GAME --project FOLDER: writes the game's map, stories and guides into a new project for designers.
if (args.Length != 2 && args is not [_, "--project", _])
{
    Console.Error.WriteLine("Usage: ContentBuilder GAME PACKAGE, or ContentBuilder GAME --project FOLDER");
    return 2;
}

// Hide the log of the game's code, which is only useful when playing.
GameConsole.Output = null;
try
{
    if (args.Length == 2)
        return PackageBuilder.Build(args[0], args[1]) ? 0 : 1;

    MapProject.Write(args[0], args[2]);
    RecordProject.Write(args[0], args[2]);
    return 0;
}
catch (BuildException error)
{
    Console.Error.WriteLine(error.Message);
    return 1;
}
