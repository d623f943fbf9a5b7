using System.Runtime.ExceptionServices;
using Desktop;

if (args.Contains("--help"))
{
    Console.WriteLine(CommandLineArguments.Help);
    return 0;
}

// An exception on another thread also ends the game, but with a regular shutdown.
ExceptionHandling.SetUnhandledExceptionHandler(static exception =>
{
    GameConsole.LogException(exception);
    if (Engine.IsRunning)
        Engine.Current.Quit();
    return true;
});

try
{
    return Desktop.Game.Run(CommandLineArguments.Parse(args));
}
catch (StartupException reason)
{
    GameConsole.Print(Console.Error, reason.Message);
    return 2;
}
catch (Exception exception) when (Log(exception))
{
    return 1;
}

// Called as an exception filter: the engine and its log still exist then.
static bool Log(Exception exception)
{
    GameConsole.LogException(exception);
    return true;
}
