using System.Reflection;
using System.Reflection.Emit;
using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Tests;

/// <summary>All parts hear of a deed in one step. That one of them fails is nobody else's loss, and nobody's gain.</summary>
public sealed class HearingTest
{
    /// <summary>Counts the fish, and says so.</summary>
    public abstract class Counting : PlayerPart
    {
        public int Fish { get; set; }

        public override void Hear(Deed deed)
        {
            if (deed.Kind == DeedKind.FishCaught)
                Player.Send(new BattlePassMissionProgressNotification { battlePassId = "count", progress = ++Fish });
        }
    }

    /// <summary>Hears after the others, and fails at the second fish.</summary>
    public abstract class Dozing : PlayerPart
    {
        public int Fish { get; set; }

        public override void Hear(Deed deed)
        {
            if (deed.Kind == DeedKind.FishCaught && ++Fish == 2)
                throw new InvalidOperationException("dozed off");
        }
    }

    [Fact]
    public void What_others_make_of_a_deed_happens_once_though_the_last_to_hear_of_it_fails()
    {
        using var played = new PlayedServer(Make(typeof(Counting), typeof(Dozing)));
        using (var client = played.Connect())
        {
            client.LogIn("anna");
            for (int fish = 0; fish < 4; fish++)
                Land(client);
            Assert.Equal([1, 2, 3, 4], Told(client));
            Assert.Contains(played.Log, line => line.Contains("dozed off"));
        }
        played.Restart();
        using var again = played.Connect();
        again.LogIn("anna");
        Land(again);
        Assert.Equal([5], Told(again));

        void Land(BareClient client)
        {
            client.Ask<StartFishingReply>(new StartFishingRequest());
            played.Clock.Advance(60);
            Assert.NotNull(client.Ask<FinishFishingReply>(FirstHourTest.Success(0.5f)).successInfo);
        }
    }

    static IEnumerable<int> Told(BareClient client) =>
        client
            .Heard.OfType<BattlePassMissionProgressNotification>()
            .Where(told => told.battlePassId == "count")
            .Select(told => (int)told.progress);

    /// <summary>An assembly with one part of each, in this order.</summary>
    static Assembly Make(params Type[] parts)
    {
        var module = AssemblyBuilder
            .DefineDynamicAssembly(new("Hearing"), AssemblyBuilderAccess.Run)
            .DefineDynamicModule("Hearing");
        foreach (var part in parts)
            module.DefineType($"{part.Name}Part", TypeAttributes.Public | TypeAttributes.Class, part).CreateType();
        return module.GetTypes()[0].Assembly;
    }
}
