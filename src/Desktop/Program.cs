using Desktop;

if (args.Contains("--help"))
{
    Console.WriteLine(StartArguments.Help);
    return 0;
}

try
{
    return Desktop.Game.Run(StartArguments.Read(args));
}
catch (StartException reason)
{
    Console.Error.WriteLine(reason.Message);
    return 2;
}
