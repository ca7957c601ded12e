using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Rules.Guests;
using Tarnhook.Server;
using Tarnhook.Server.Account;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Guests;
using Tarnhook.Server.Tests;
using Visitor = Tarnhook.Server.State.Player;

namespace Tarnhook.Benchmarks.Server;

/// <summary>
/// What a token brings at each guest's, in minutes of fishing: on average, in the worst hundred tokens in a row, and how
/// often it brings something that one tells others about. No game may be better than all others, and none may disappoint
/// somebody for a whole evening.
/// </summary>
static class GuestTable
{
    const int Level = 30;

    /// <summary>From this on one tells others of it.</summary>
    const double Great = 8;

    /// <summary>How long somebody fishes for it, or for what it costs in the shop.</summary>
    static readonly Dictionary<string, double> packs = new()
    {
        ["pack.small"] = 1,
        ["pack.big"] = 3,
        ["pack.chest"] = 10,
    };
    const double Helper = .6,
        GoldenBait = 2.3,
        Look = 30;

    public static void Print(int plays)
    {
        Console.WriteLine($"{plays:N0} tokens      average   worst 100   best 100   great things in 100");
        Play("wheel of helpers", plays, player => Spin(player, "wheel.helpers"));
        Play("wheel of tackle", plays, player => Spin(player, "wheel.cards"));
        Play("lucky crab", plays, player => Pull(player, 0));
        Play("old shell", plays, player => Pull(player, 1));
        Play("bonanza", plays, Round);
        Play("bingo", plays, Draw);
    }

    static (int Tokens, IEnumerable<ClaimableReward> Won) Draw(Visitor player)
    {
        var reply = player.Bingos.Draw(player.Bingos.Instances.First(), isMulti: false, isJoker: false);
        return (
            1,
            new[] { reply.matrixFieldsReward, reply.specialFieldsReward, reply.mainReward }.OfType<ClaimableReward>()
        );
    }

    static (int Tokens, IEnumerable<ClaimableReward> Won) Pull(Visitor player, int machine)
    {
        var info = new PlayerInfo();
        player.Slots.Tell(info);
        var reply = player.Slots.Pull(info.slotMachineList[machine].instanceId, "tokens", 1);
        return (
            1,
            reply.scoreRewards.Append(reply.nonResourceReward).Append(reply.resourceReward).OfType<ClaimableReward>()
        );
    }

    static (int Tokens, IEnumerable<ClaimableReward> Won) Spin(Visitor player, string chain)
    {
        var wheel = player.Wheels.Tell(chain)!;
        var spins = player.Wheels.Play(chain, wheel.wheelId)!;
        return (1, spins.SelectMany(spin => spin.Sure.Prepend(spin.Reward)));
    }

    /// <summary>Takes what is turned, exchanges what is poor, and lands nine of ten.</summary>
    static (int Tokens, IEnumerable<ClaimableReward> Won) Round(Visitor player)
    {
        var dice = player.World.Dice;
        int id = player.Bonanza.Start("bonanza").roundId;
        int tokens = BonanzaRules.Price;
        while (player.Bonanza.Round!.Next is { } card)
        {
            var turned = player.Bonanza.Turn(id);
            if (turned.isEnabled && player.Bonanza.UsualPoints(turned.oldFishId!) < player.Bonanza.Round.Steps[0] / 2)
            {
                tokens++;
                turned = player.Bonanza.Exchange(id);
            }
            string Best(string? one, string? other) =>
                string.IsNullOrEmpty(other) || player.Bonanza.UsualPoints(one!) > player.Bonanza.UsualPoints(other)
                    ? one!
                    : other;
            var fish = Best(turned.oldFishId, turned.newFishId);
            player.Bonanza.Choose(id, fish);
            var content = player.World.Content;
            var bite = Bite.Of(player, content.Fish[fish], content.LureOf(content.Fish[fish]));
            float combo = dice.Between(.1f, .9f);
            player.Bonanza.Hear(
                new(dice.Chance(.9) ? DeedKind.FishCaught : DeedKind.FishLost, fish)
                {
                    In = Bonanza.Name,
                    Points = CatchScore.Of(content, bite.Fish, bite.Share, combo).Total,
                }
            );
        }
        return (tokens, player.Bonanza.Claim(id) is { } won ? [won] : []);
    }

    /// <param name="go">Plays once.</param>
    static void Play(string name, int plays, Func<Visitor, (int Tokens, IEnumerable<ClaimableReward> Won)> go)
    {
        var folder = Directory.CreateTempSubdirectory("tarnhook-guests-").FullName;
        var content = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        using (var world = new World(content, folder, new HandClock(), new SeededDice(11), _ => { }, []))
        {
            var player = world.PlayerOf("anna");
            player.Part<Maker>().Become(Level);
            foreach (var guest in (string[])["wheel", "slots", "bonanza", "bingo"])
                player.Welcome.Call(guest);
            player.Commit();
            player.Beat();
            var perToken = new List<double>(plays);
            while (perToken.Count < plays)
            {
                player.Wallet.Add(Wallet.Tokens, 10);
                var (tokens, won) = go(player);
                var rewards = won.ToList();
                double worth = rewards.Sum(WorthOf);
                perToken.AddRange(Enumerable.Repeat(worth / tokens, tokens));
                // Nobody wins a look twice.
                foreach (var look in rewards.SelectMany(each => each.mainPart!.vanityItems))
                    player.Looks.Add(look.type, look.id!);
                player.RewardBook.Pending.Clear();
            }
            double hundred = perToken.Take(100).Sum(),
                worst = hundred,
                best = hundred;
            for (int i = 100; i < perToken.Count; i++)
            {
                hundred += perToken[i] - perToken[i - 100];
                (worst, best) = (Math.Min(worst, hundred), Math.Max(best, hundred));
            }
            Console.WriteLine(
                $"{name, -20} {perToken.Average(), 7:0.00} {worst / 100, 11:0.00} {best / 100, 10:0.00} {perToken.Count(each => each >= Great) * 100.0 / perToken.Count, 12:0.0}"
            );
        }
        Directory.Delete(folder, recursive: true);
    }

    static double WorthOf(ClaimableReward reward) =>
        reward.mainPart!.buffs.Sum(each => each.amount * Helper)
        + reward.mainPart.baits.Sum(each => each.amount * GoldenBait)
        + reward.mainPart.resources.Sum(each => (double)each.amount / Stage.Purse(Level))
        + reward.mainPart.vanityItems.Count * Look
        + reward.boosters.Sum(each => packs[each.boosterInfo!.boosterId!]);
}
