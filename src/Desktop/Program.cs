using System.Runtime.ExceptionServices;
using Desktop;

if (args.Contains("--help"))
{
    Console.WriteLine(StartArguments.Help);
    return 0;
}

// A failure on another thread ends the game, too, but in order.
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
catch (Exception exception) when (Tell(exception))
{
    return 1;
}

// As a filter it runs before the engine ends, and the log with it.
static bool Tell(Exception exception)
{
    GameConsole.Exception(exception);
    return true;
}
