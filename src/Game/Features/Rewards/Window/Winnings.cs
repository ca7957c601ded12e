using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Rewards;

/// <summary>The parts of windows that celebrate something won.</summary>
static class Winnings
{
    const float ItemScale = 1.35f;
    const float Width = 1680;
    const int FewThings = 6;

    /// <summary>A shade over the screen, and rays of light. Build into what it returns.</summary>
    public static Node Ground(Node ui)
    {
        ui.Box(Fill, Skin.Shade);
        var all = ui.Stage().Child(Fill, "Winnings");
        var shine = all.Picture(Centre(1240, 1240), "ui/shine");
        shine.CatchesPointer = false;
        shine.Tint = Skin.Sun with { A = .5f };
        return all;
    }

    /// <summary>One thing after another jumps into its place.</summary>
    public static void Appear(RewardListView list, float after = .15f)
    {
        foreach (var (position, element) in list.RewardsContainer.CreatedElements)
            // The element itself keeps its size, by which the list places the others.
            if (element.Get<BaseRewardElement>()?.button.Live is { } tile)
                Sequence.Run(
                    tile,
                    Step.Scale(tile, .001f, 0),
                    Step.Wait(after + position * .09f),
                    Step.Call(() => Sound.PlaySoundEffect(SoundName.FISH_OUT_COUNTER)),
                    Step.Scale(tile, 1, .3f, Curve.OutBack)
                );
    }

    /// <summary>Few things are shown large, many of them smaller, in the same room.</summary>
    public static void Fit(RewardListView list, int things)
    {
        var room = list.Node.Size * list.Node.Scale.X;
        var scale = things > FewThings ? 1 : ItemScale;
        list.Node.Scale = new(scale);
        list.Node.SetSize(room.X / scale, room.Y / scale);
    }

    /// <summary>What was won, larger than in other windows: here it is the whole point.</summary>
    /// <param name="up">From the middle of the screen.</param>
    public static RewardListView List(Node all, float height, float up, float width = Width)
    {
        var list = all.Child(Centre(width / ItemScale, height / ItemScale).Up(up), "Things");
        list.Scale = new(ItemScale);
        return list.Add(
            new RewardListView
            {
                rewardElement = RewardElements.Element,
                rewardsContainer = list.CentredList(Fill, 26),
                claimAnimationInterval = .12f,
            }
        );
    }
}
