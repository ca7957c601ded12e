using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Rewards;

/// <summary>The parts of windows that celebrate something won.</summary>
static class Winnings
{
    const float Width = 1680;
    const float Gap = 26;

    /// <summary>So few are shown with their names.</summary>
    const int Named = 5;

    /// <summary>The fewer things, the larger they are; many become smaller until all have room.</summary>
    static readonly (int Things, float Scale)[] sizes =
    [
        (1, 1.8f),
        (3, 1.55f),
        (6, 1.35f),
        (99, 1.15f),
        (99, 1),
        (99, .86f),
        (99, .74f),
        (99, .64f),
    ];

    /// <summary>A shade over the screen, rays of light, and the money that grows. Build into what it returns.</summary>
    public static Node Ground(Node ui, bool hasMoney = true)
    {
        ui.Add(new TakenByItself());
        ui.Box(Fill, Skin.Shade);
        if (hasMoney)
            ui.HeadShade();
        var all = ui.Stage().Child(Fill, "Winnings");
        var shine = all.Picture(Centre(1240, 1240), "ui/shine");
        shine.CatchesPointer = false;
        shine.Tint = Skin.Sun with { A = .5f };
        shine.Node.TurnsOnce(shine);
        if (hasMoney)
            all.Money(Spot(1, 1, 800, 56).Inset(0, 38, 46, 0));
        var particles = all.Flights();
        (particles.poolSize, particles.amount) = (40, 14);
        particles.Clear();
        all.Add(new ClaimResourceAnimation { particleAnimation = particles });
        return all;
    }

    /// <summary>One thing after another jumps into its place, and amounts count up.</summary>
    /// <param name="before">What the player had of a resource, where the server may have handed it out already.</param>
    public static void Appear(RewardListView list, float after = .15f, Func<string, int?>? before = null)
    {
        if (list.Above<ClaimResourceAnimation>() is { } flights)
            MainThread.Forget(flights.Hold(before ?? (static _ => null)));
        var elements = list.RewardsContainer.CreatedElements;
        // However many they are, nobody waits longer than for a dozen.
        var beat = Math.Min(.09f, 1.1f / Math.Max(1, elements.Count));
        foreach (var (position, element) in elements)
            // The element itself keeps its size, by which the list places the others.
            if (element.Get<BaseRewardElement>() is { button.Live: { } tile } reward)
            {
                if (reward is SimpleRewardElement { nameText.Live: { } name })
                    Sequence.Run(
                        name,
                        Step.Fade(name, 0, 0),
                        Step.Wait(after + position * beat),
                        Step.Fade(name, 1, .3f)
                    );
                Sequence.Run(
                    tile,
                    Step.Scale(tile, .001f, 0),
                    Step.Wait(after + position * beat),
                    Step.Call(() => Sound.PlaySoundEffect(SoundName.FISH_OUT_COUNTER)),
                    Step.Scale(tile, 1, .3f, Curve.OutBack),
                    Step.Join(Step.Value(0, 1, CountingOf(reward), share => CountUp(reward, share), Curve.OutExpo))
                );
            }
    }

    /// <summary>As large as the room allows; with names, where they are few.</summary>
    public static void Fit(RewardListView list, int things)
    {
        var room = list.Node.Size * list.Node.Scale.X;
        list.RewardElement = things <= Named ? RewardElements.Named : RewardElements.Bare;
        var element = RewardElements.SizeOf(things <= Named);
        var scale = sizes.FirstOrDefault(size => things <= size.Things && HasRoom(size.Scale), sizes[^1]).Scale;
        // However many they are, they are taken in little more than a second.
        list.claimAnimationInterval = Math.Min(.12f, 1.2f / Math.Max(1, things));
        list.Node.Scale = new(scale);
        list.Node.SetSize(room.X / scale, room.Y / scale);

        bool HasRoom(float size)
        {
            // At the edge, too, there is room to jump.
            var inRow = Math.Max(1, (int)(room.X / size / (element.X + Gap)));
            var rows = (things + inRow - 1) / inRow;
            return rows * (element.Y + Gap) - Gap <= room.Y / size + 1;
        }
    }

    /// <summary>What was won, larger than in other windows: here it is the whole point.</summary>
    /// <param name="up">From the middle of the screen.</param>
    public static RewardListView List(Node all, float height, float up, float width = Width)
    {
        var list = all.Child(Centre(width, height).Up(up), "Things");
        var things = list.CentredList(Fill, Gap);
        // What is written over a thing rises above it.
        things.Above<ClipArea>()!.Padding = new(0, -30, 0, 0);
        return list.Add(new RewardListView { rewardElement = RewardElements.Element, rewardsContainer = things });
    }

    static float CountingOf(BaseRewardElement reward) =>
        reward.Model is { ResourceId: not null, Amount: > 1 } ? .7f : 0;

    static void CountUp(BaseRewardElement reward, float share)
    {
        if (reward is { IsDestroyed: false, Model: { ResourceId: not null, Amount: > 1 and var amount } })
            reward.SetupAmount((int)MathF.Round(amount * share));
    }
}
