using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Tests.Features;

/// <summary>The legend of each water bites from eight to nine in the evening, until it is landed.</summary>
public sealed class EveningBoss : RunPart<EveningBoss.Hour>
{
    public sealed class Hour : RunState
    {
        public bool IsCaught { get; set; }
    }

    const string Boss = "boss";

    protected override IEnumerable<Schedule> Schedules => [Schedule.Daily(Boss, hour: 20, hours: 1)];

    public override Bite? Bite(FisheryProto water) =>
        Current(Boss) is { IsCaught: false }
            ? new(World.Content.FishIn(water).Last(), 0.9f) { By = nameof(EveningBoss) }
            : null;

    public override void Hear(Deed deed)
    {
        if (deed is not { Kind: DeedKind.FishCaught, In: nameof(EveningBoss) } || Current(Boss) is not { } hour)
            return;
        hour.IsCaught = true;
        Player.RewardBook.Grant("free", nameof(EveningBoss));
    }
}
