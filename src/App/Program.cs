using Tarnhook.Engine;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Root;
using Tarnhook.Loading;
using Tarnhook.Options;

namespace Tarnhook.App;

static class Program
{
    static int Main(string[] args) =>
        args switch
        {
            [] => Play(),
            ["gallery", .. var page] => new Host("Tarnhook gallery").Run(() =>
                Gallery.Gallery.Open(string.Join(' ', page))
            ),
            ["shots", var folder, .. var names] => Shots.Draw(folder, names),
            _ => Explain(),
        };

    static int Play()
    {
        EngineLog.IsQuiet = true;
        Log.Logger.AddLogProcessor(new FileLogProcessor());
        Log.Logger.Initialize(LogLevel.Info);
        OwnServer.Offer();
        LoadingScreenLayout.ReadAhead();
        try
        {
            return new Host("Tarnhook").Run(() =>
            {
                Display.Restore();
                GameScenes.Play();
            });
        }
        finally
        {
            OwnServer.Close();
        }
    }

    static int Explain()
    {
        Console.Error.WriteLine(
            """
            play                       the game
            play gallery [PAGE]        every feature of the engine, to look at and try
            play shots FOLDER [NAME]   a picture of every window and part, or of those with this in their name
            """
        );
        return 2;
    }
}
