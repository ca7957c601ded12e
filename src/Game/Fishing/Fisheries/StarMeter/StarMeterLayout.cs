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
        var frame = ui.FullWindow("stars.title", Ground.CutWater);
        // The stars lie on the water, and below them swims what brings them.
        frame.Stage.Add(new Waterline { Ground = frame.Ground, Height = 443 });
        var stage = frame.Stage;
        var fisheries = stage.List(Left(350).Inset(20, 122, 0, 20), Flow.Down(18, new(16, 12, 16, 12)));
        var ladder = stage.Child(Top(384).Inset(ListWidth, 118, 0, 0), "Ladder");
        ladder.Icon(Spot(0, 1, 72, 72).Inset(22, 4, 0, 0), "star");
        var count = ladder.Text(Spot(0, 1, 330, 72).Inset(104, 6, 0, 0), Skin.Text.Title.ToLeft.Edged());
        var next = ladder.Text(Top(50).Inset(440, 14, 126, 0), Skin.Text.Value.Sized(34).ToRight.In(Skin.Sun).Edged());
        var help = ladder.RoundButton(Spot(1, 1, 62, 62).Inset(0, 8, 46, 0), "info");
        var steps = ladder.List(Fill.Inset(0, 96, 0, 16), Flow.Right(0, new(64, 6, 210, 0)));
        ((RecycleViewContainer)steps).CreateAllElements = true;

        var fish = stage.Child(Fill.Inset(ListWidth, 512, 16, 122), "Fish");
        var none = fish.Phrase(Fill.Inset(160, 40, 160, 40), Skin.Text.Body.Sized(38).Edged());
        return new()
        {
            closeButton = frame.Close,
            water = frame.Ground,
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
            lineElement = ladder.Add(
                new StarMeterLineElement
                {
                    Steps = steps,
                    Anchor = steps.Node.Add(new ViewContainerAnchor { Container = steps }),
                    EarlierButton = ladder.RoundButton(Left(64).High(64).Along(8).Up(-36), "back"),
                    LaterButton = ladder.RoundButton(Right(64).High(64).Along(-8).Up(-36), "right"),
                }
            ),
            fish = fish.CentredList(Fill, 10),
            NoFish = none,
            AboutCards = stage.Phrase(
                Spot(0, 0, 600, 88).Inset(ListWidth + 22, 0, 0, 24),
                Skin.Text.Value.Sized(29).ToLeft.Edged() with
                {
                    Wrap = true,
                },
                "stars.nextCards"
            ),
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
