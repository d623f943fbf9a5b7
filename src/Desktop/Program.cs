Console.WriteLine("nothing to show yet");
