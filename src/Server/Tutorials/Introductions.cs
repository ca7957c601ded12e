using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Tutorials;

/// <summary>How often each window has introduced itself to the player.</summary>
public sealed class Introductions : PlayerPart
{
    public Dictionary<string, int> Seen { get; set; } = [];

    [Command("Windows are introduced to the player again")]
    public void Forget() => Seen.Clear();

    public override void Tell(PlayerInfo info) =>
        info.windowIntroductions.AddRange(
            World.Content.Root.windowIntroductionTable.Select(each => new WindowIntroduction
            {
                id = each.id,
                timesToShow = Math.Max(0, each.times - Seen.GetValueOrDefault(each.id)),
            })
        );
}

/// <summary>Hears of each introduction.</summary>
public sealed class IntroductionHandler : Handler
{
    public MarkSeenWindowIntroductionReply See(Player player, MarkSeenWindowIntroductionRequest request)
    {
        var seen = player.Part<Introductions>().Seen;
        if (World.Content.Root.windowIntroductionTable.Exists(each => each.id == request.id))
            seen[request.id!] = seen.GetValueOrDefault(request.id!) + 1;
        return new();
    }
}
