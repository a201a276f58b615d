Console.WriteLine("Dravolin");
