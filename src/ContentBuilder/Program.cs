Console.WriteLine("nothing to pack yet");
