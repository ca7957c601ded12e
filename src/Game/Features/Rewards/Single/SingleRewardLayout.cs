using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Features.Homecoming;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Rewards;

/// <summary>How the list of all rewards looks.</summary>
static class SingleRewardLayout
{
    const float Width = 1500;
    const float Head = 62;
    const float ItemScale = .86f;
    const float Gap = 20;
    static readonly Vector2 cell = new(180 * ItemScale + Gap, 200 * ItemScale + Gap);

    public static readonly Template<SingleRewardGroupView> Entry = new(
        "rewards/list-entry",
        ui =>
        {
            ui.Place(Centre(Width, Head + cell.Y + Gap));
            ui.Add(new PanelFace(Skin.Well));
            var things = ui.Child(Fill.Inset(Gap, Head, Gap, Gap), "Things");
            var large = things.Child(
                Spot(.5f, 1, (Width - 2 * Gap) / ItemScale, cell.Y / ItemScale).Turn(.5f, 1),
                "Scaled"
            );
            large.Scale = new(ItemScale);
            large.Add(new CentredGrid { Window = large, Gap = new(Gap / ItemScale, Gap / ItemScale) });
            return new()
            {
                rewardGroupSourceIcon = ui.Put(RewardSourceIconElement.Element, Left(88).High(88).Along(26).Up(-14)),
                titleText = ui.Text(Top(50).Inset(420, 10, 420, 0), Skin.Text.Value),
                subtitleText = ui.Text(Top(50).Inset(1090, 10, 34, 0), Skin.Text.Label.ToRight),
                rewardListView = large.Add(
                    new RewardListView
                    {
                        rewardElement = RewardElements.Bare,
                        rewardsContainer = large.Add(new RecycleViewContainer { CreateAllElements = true }),
                        claimAnimationInterval = .06f,
                    }
                ),
            };
        }
    );

    public static readonly Template<SingleRewardGroupView> OnlyEntry = new(
        "rewards/only-entry",
        ui =>
        {
            ui.Place(Centre(WholeWindow.X, WholeWindow.Y));
            return new()
            {
                IsAlone = true,
                rewardGroupSourceIcon = ui.Put(
                    RewardSourceIconElement.Element,
                    Spot(0, 1, 130, 130).Inset(40, 0, 0, 0)
                ),
                titleText = ui.Text(Top(70).Inset(180, 14, 180, 0), Skin.Text.Heading.Edged()),
                subtitleText = ui.Text(Top(50).Inset(100, 84, 100, 0), Skin.Text.Value.Edged()),
                // Low enough to leave the word above it free, and small enough to keep its own name whole.
                rewardListView = Winnings.List(ui, 430, -80, Width - 40),
            };
        }
    );

    public static readonly Template<TakenRecordView> Taken = new(
        "rewards/taken-record",
        ui =>
        {
            ui.Place(Centre(1320, 190));
            ui.Add(new PanelFace(Skin.Paper));
            return new()
            {
                fish = ui.Image(Left(260).High(170).Along(24)),
                who = ui.Text(Top(56).Inset(310, 34, 380, 0), Skin.Text.Heading.Sized(36).ToLeft.In(Skin.Ink)),
                weights = ui.Text(
                    Bottom(48).Inset(310, 0, 380, 0).Up(40),
                    Skin.Text.Value.Sized(29).ToLeft.In(Skin.Ink)
                ),
                button = ui.Button(Right(320).High(92).Along(-32), Skin.Red, "welcomeBack.winBack", "cast"),
            };
        }
    );

    [Window(typeof(SingleRewardWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<MainSingleRewardsView> Window = new(
        "rewards/list",
        ui =>
        {
            // They stand on no panel: whatever lies below is not read now.
            ui.Box(Fill, Skin.Night);
            var all = Winnings.Ground(ui);
            var title = all.Ribbon(Top(96).Wide(540).Up(-112))
                .Node.Add(new Localization.PhraselText { TranslationId = "yourRewards" });
            var list = all.List(Centre(Width + 40, HeightOfList(false)).Up(Up), Flow.Down(20, new(0, 10, 0, 10)));
            var quick = all.Button(Bottom(92).Wide(380).Along(430).Up(56), Skin.Blue);
            var claim = all.Button(Bottom(104).Wide(440).Up(50), Skin.Gold);
            ui.PopsUp(all);
            return new()
            {
                Everything = all,
                title = title,
                standing = all.Text(Bottom(88).Wide(Width).Up(164), Skin.Text.Value.Sized(32).Edged()),
                taken = all.Put(Taken, Centre(1320, 190)),
                EntryTemplate = Entry,
                OnlyEntryTemplate = OnlyEntry,
                rewardGroupContainer = list.Paged().CountsMore(isBeside: true),
                claimButton = claim.AsMain(),
                claimButtonText = claim.Phrase(Fill.Inset(22, 0, 22, 4), Skin.Text.Button.Edged(Skin.Gold.Deep)),
                tooltipButton = all.Hint(
                    Spot(.5f, 0, 60, 60).Along(660).Up(72),
                    "quick_rewards_claim_tooltip",
                    TooltipPosition.AboveMiddle
                ),
                quickClaimButton = quick,
                quickClaimButtonText = quick.Phrase(Fill.Inset(22, 0, 22, 4), Skin.Text.Button.Edged(Skin.Blue.Deep)),
            };
        }
    )
    {
        Open = Examples.In(game =>
            game.ClaimableRewardManager.ClaimRewardsWithSingleWindow(
                [game.RewardManager.Create(game.Reward())],
                group: false,
                onFinish: null
            )
        ),
    };

    /// <summary>All that the list has room for, so that nothing of it has to be scrolled to.</summary>
    public static Vector2 WholeWindow { get; } = new(Width, 2 * SizeOf(1).Y + 20);

    public const float Up = 20;

    /// <summary>Room for two rows, or for the one entry that has it all.</summary>
    public static float HeightOfList(bool isAlone) => isAlone ? WholeWindow.Y + 20 : HeightOfList(2);

    public static float HeightOfList(int rows) => rows * SizeOf(1).Y + 40;

    /// <summary>As high as its rows of things.</summary>
    public static Vector2 SizeOf(int things)
    {
        var inRow = (int)((Width - Gap) / cell.X);
        var rows = Math.Max(1, (things + inRow - 1) / inRow);
        return new(Width, Head + rows * cell.Y + Gap / 2);
    }
}
