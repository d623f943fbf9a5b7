using System.Runtime.ExceptionServices;
using Desktop;

if (args.Contains("--help"))
{
    Console.WriteLine(StartArguments.Help);
    return 0;
}

// An exception on another thread also ends the game, but with a regular shutdown.
ExceptionHandling.SetUnhandledExceptionHandler(static exception =>
{
    GameConsole.Exception(exception);
    if (Engine.IsRunning)
        Engine.Current.Quit();
    return true;
});

try
{
    return Desktop.Game.Run(StartArguments.Read(args));
}
catch (StartException reason)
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
    GameConsole.Exception(exception);
    return true;
}
