using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>How the stars of the fisheries look: waters on the left, the ladder above, the fish below.</summary>
static class StarMeterLayout
{
    const float ListWidth = 392;

    [Window(typeof(StarMeterWindowState))]
    public static readonly Template<StarMeterWindow> Window = new("stars/window", Build)
    {
        Open = Examples.In(game => game.StarMeterManager.OpenMainWindow(StarMeterWindowEnterSource.HAMBURGER_NO_BADGE)),
    };

    static StarMeterWindow Build(Node ui)
    {
        var frame = ui.FullWindow("stars.title");
        var stage = frame.Stage;
        var fisheries = stage.List(Left(350).Inset(20, 122, 0, 20), Flow.Down(18, new(16, 12, 16, 12)));
        var ladder = stage.Panel(Top(384).Inset(ListWidth, 118, 36, 0), Skin.Panel);
        ladder.Icon(Spot(0, 1, 64, 64).Inset(26, 16, 0, 0), "star");
        var count = ladder.Text(Spot(0, 1, 330, 60).Inset(102, 18, 0, 0), Skin.Text.Heading.Sized(46).ToLeft);
        var next = ladder.Text(Top(50).Inset(440, 24, 110, 0), Skin.Text.Value.Sized(32).ToRight.In(Skin.Sun));
        var help = ladder.RoundButton(Spot(1, 1, 62, 62).Inset(0, 16, 22, 0), "info");
        var steps = ladder.List(Fill.Inset(14, 96, 14, 16), Flow.Right(0, new(64, 6, 130, 0)));
        ((RecycleViewContainer)steps).CreateAllElements = true;

        var fish = stage.Panel(Fill.Inset(ListWidth, 520, 36, 126), Skin.Panel);
        var none = fish.Phrase(Fill.Inset(160, 40, 160, 40), Skin.Text.Body.Sized(38));
        return new()
        {
            closeButton = frame.Close,
            fisheryList = fisheries
                .Above<ScrollArea>()!
                .Node.Add(
                    new FisheryListView
                    {
                        fisheryContainer = fisheries,
                        anchor = fisheries.Node.Add(new ViewContainerAnchor { Container = fisheries }),
                        FisheryTemplate = FisheryThumbnails.Tile,
                    }
                ),
            starsCountText = count,
            nextRewardText = next,
            lineElement = ladder.Node.Add(
                new StarMeterLineElement
                {
                    Steps = steps,
                    Anchor = steps.Node.Add(new ViewContainerAnchor { Container = steps }),
                    EarlierButton = ladder.RoundButton(Left(64).High(64).Along(8).Up(-36), "back"),
                    LaterButton = ladder.RoundButton(Right(64).High(64).Along(-8).Up(-36), "right"),
                }
            ),
            fish = fish.CentredList(Fill.Inset(16, 14, 16, 14), 14),
            NoFish = none,
            tutorialButton = help,
            // What waits is taken before he goes on.
            claimAllButton = stage
                .Button(Spot(1, 0, 400, 88).Inset(0, 0, 470, 24), Skin.Gold, "stars.claimAll", "gift")
                .AsMain(),
            goFishingButton = stage
                .Button(Spot(1, 0, 400, 88).Inset(0, 0, 36, 24), Skin.Red, "stars.fish", "cast")
                .AsMain(),
        };
    }
}
