using Desktop;

return Game.Run(StartArguments.Read(args));
