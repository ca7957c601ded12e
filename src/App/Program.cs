using Tarnhook.Engine;
using Tarnhook.Net;

namespace Tarnhook.App;

static class Program
{
    static int Main(string[] args)
    {
        ConfigManager.StartLocalServer = OwnServer.Start;
        return args switch
        {
            [] => new Host("Tarnhook").Run(Title.Open),
            ["gallery", .. var page] => new Host("Tarnhook gallery").Run(() =>
                Gallery.Gallery.Open(string.Join(' ', page))
            ),
            _ => Explain(),
        };
    }

    static int Explain()
    {
        Console.Error.WriteLine("play: the game; play gallery [PAGE]: every feature of the engine.");
        return 2;
    }
}
