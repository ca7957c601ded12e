using Tarnhook.Design.Bench;

if (args is ["play", ..])
    FirstHours.Print(args.Length > 1 ? int.Parse(args[1]) : 3);
return 0;
