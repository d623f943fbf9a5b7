using Desktop;

StartArguments arguments;
try
{
    arguments = StartArguments.Read(args);
}
catch (ArgumentException exception)
{
    Console.Error.WriteLine(exception.Message);
    return 2;
}

return Desktop.Game.Run(arguments);
