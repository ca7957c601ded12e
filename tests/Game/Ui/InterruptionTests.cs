using System.Text;
using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Village;
using Tarnhook.Player;
using Tarnhook.Tests.Content;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Ui;

/// <summary>
/// Animations are hidden, begun again and taken away at random moments: each element then looks as if nothing had
/// happened, and whoever waits for the end hears of it once.
/// </summary>
public sealed class InterruptionTests : IDisposable
{
    /// <summary>An element, and how its animation begins.</summary>
    sealed record Animated(INode Element, Func<Task> Play);

    const int Rounds = 25;
    const int LongestAnimation = 260;

    readonly Headless engine = new();
    readonly PlayerModel player = new();

    public InterruptionTests()
    {
        LiveContent.Init(ShippedContent.Read());
        player.Setup();
    }

    public void Dispose()
    {
        engine.Dispose();
        LiveContent.Reset();
    }

    public static TheoryData<string> Kinds =>
        [
            "bar",
            "bar with a delay",
            "star",
            "last star",
            "amount",
            "reward",
            "rewards",
            "blocker comes",
            "blocker goes",
            "tooltip",
            "toast",
            "lock opens",
            "card",
            "copies",
            "button",
            "switch",
            "popup comes",
            "popup goes",
            "resource",
            "experience",
        ];

    [Theory]
    [MemberData(nameof(Kinds))]
    public void An_interrupted_animation_leaves_its_element_right_and_ends_once(string kind)
    {
        var undisturbed = Make(kind);
        _ = undisturbed.Play();
        engine.Run(LongestAnimation);
        var expected = Look(undisturbed.Element.Node);
        var dice = new Dice(kind.Length * 31 + kind[0]);

        for (int round = 0; round < Rounds; round++)
        {
            var animated = Make(kind);
            var node = animated.Element.Node;
            var window = node.Parent!;
            var ends = new List<Task> { animated.Play() };
            int way = dice.Range(0, 4),
                after = dice.Range(0, 90);
            engine.Run(after);
            switch (way)
            {
                case 0:
                    node.Active = false;
                    engine.Run(dice.Range(0, 30));
                    node.Active = true;
                    break;
                case 1:
                    window.Active = false;
                    window.Active = true;
                    break;
                case 2:
                    ends.Add(animated.Play());
                    break;
                default:
                    node.Destroy();
                    break;
            }
            engine.Run(LongestAnimation);
            Assert.All(ends, end => Assert.True(end.IsCompleted, $"Way {way} after {after} frames: nobody is told."));
            if (way < 3)
                Assert.Equal((way, after, expected), (way, after, Look(node)));
            window.DestroyNow();
        }
    }

    Animated Make(string kind)
    {
        var screen = SceneTree.Top.Child("Screen");
        screen.Add(new Canvas());
        var made = Make(kind, screen.Child(At.Centre(1000, 600), "Window"));
        engine.Run(2);
        return made;
    }

    Animated Make(string kind, Node ui)
    {
        switch (kind)
        {
            case "bar":
            case "bar with a delay":
                var bar = ui.Bar(At.Centre(400, 30), Skin.Blue);
                var progress = bar.Node.Add(
                    new SkinProgressBar(bar)
                    {
                        animated = true,
                        fillDuration = 1,
                        delay = kind == "bar" ? 0 : .3f,
                    }
                );
                progress.SetupImmediately(.2f);
                return new(bar, () => Once(told => progress.SetupWithEndAction(.8f, told)));

            case "star":
            case "last star":
                var star = ui.Put(StarElements.Star, At.Centre(44, 44));
                star.Setup(new(StarState.ACTIVE, kind == "last star", false));
                return new(star, star.AnimateNewStar);

            case "amount":
                var amount = ui.Put(Currencies.Element, At.Centre(250, 56));
                var shown = new WalletElementViewModel();
                Pay(100);
                amount.Setup(shown);
                return new(
                    amount,
                    () =>
                    {
                        Pay(5600);
                        return Task.CompletedTask;
                    }
                );
                void Pay(int coins)
                {
                    shown.AmountText.Value = Tarnhook.Localization.TextFormatUtils.GetRoundedFormat(coins, 3);
                    shown.Amount.Value = coins;
                }

            case "reward":
                var reward = ui.Put(RewardElements.Element, At.Centre(180, 200));
                reward.Setup(Coins(20));
                return new(reward, reward.PlayClaimAnimation);

            case "rewards":
                var rewards = ui.Put(RewardElements.List, At.Centre(900, 200));
                rewards.Setup(
                    new() { RewardsAdapter = new RewardsAdapter(RewardElements.Element, [Coins(1), Coins(2)], null) }
                );
                return new(rewards, rewards.PlayClaimAnimation);

            case "blocker comes":
            case "blocker goes":
                var button = ui.Button(At.Fill, Colour.White with { A = 0 });
                var blocker = button.Node.Add(
                    new SingleImageOverlay
                    {
                        closeButton = button,
                        targetImage = button.Get<Box>()!,
                        onColor = Skin.Shade,
                    }
                );
                var comes = kind == "blocker comes";
                if (comes)
                    blocker.Hide(true);
                else
                    blocker.Show(true);
                return new(
                    // What hides itself is looked at from outside.
                    comes ? blocker : ui.Child(At.Fill, "Beside"),
                    () =>
                    {
                        if (comes)
                            blocker.Show(false);
                        else
                            blocker.Hide(false);
                        return Task.CompletedTask;
                    }
                );

            case "tooltip":
                var tooltip = ui.Put(Tooltips.Tooltip, At.Fill);
                tooltip.Setup(TooltipModel.CreateWithText(ui, "Ten copies make the next level.", false));
                return new(
                    tooltip,
                    () =>
                    {
                        tooltip.ShowTooltip();
                        return Task.CompletedTask;
                    }
                );

            case "toast":
                var toast = ui.Put(Toasts.Text, At.Centre(1000, 100));
                toast.Setup(new("claim"));
                return new(toast, toast.Show);

            case "lock opens":
                var door = new Door { Locked = true };
                var mark = ui.Put(Tooltips.FeatureLock, At.Fill);
                mark.Setup(door);
                return new(
                    mark,
                    () =>
                    {
                        door.Locked = false;
                        door.NotifyChanged();
                        return Task.CompletedTask;
                    }
                );

            case "button":
                var pressed = ui.Button(At.Centre(300, 90), Skin.Green, "Go");
                return new(
                    pressed,
                    () =>
                    {
                        engine.Tap(pressed);
                        return Task.CompletedTask;
                    }
                );

            case "switch":
                var toggle = ui.Toggle(At.Centre(108, 56));
                return new(
                    toggle,
                    () =>
                    {
                        toggle.IsToggled = true;
                        return Task.CompletedTask;
                    }
                );

            case "popup comes":
            case "popup goes":
                var popup = ui.Child(At.Fill, "Popup");
                popup.PopsUp(popup.Popup(At.Centre(600, 300), "Title"));
                return new(
                    popup,
                    kind == "popup comes" ? popup.Get<ShowAnimation>()!.RunAsync : popup.Get<HideAnimation>()!.RunAsync
                );

            case "resource":
                var pill = ui.Pill(At.Centre(250, 56), "coin");
                var resource = pill.Node.Add(
                    new SingleResourceView
                    {
                        resourceAmountText = pill.Value,
                        icon = pill.Icon.Node.Add(new LoadableImage()),
                        button = pill.Plus!,
                        plus = pill.Plus!.Node,
                    }
                );
                var coins = new SingleResourceViewModel { Amount = 100 };
                resource.Setup(coins);
                return new(
                    resource,
                    () =>
                    {
                        coins.Amount = 5600;
                        coins.NotifyChanged();
                        return Task.CompletedTask;
                    }
                );

            case "experience":
                var experience = ui.Bar(At.Centre(300, 28), Skin.Blue);
                var status = experience.Node.Add(new XpStatusView { xpProgressBar = experience });
                var xp = new XpStatusViewModel { XpProgress = new(10, 100) };
                status.Setup(xp);
                engine.Run(60);
                return new(
                    status,
                    () =>
                    {
                        xp.XpProgress = new(80, 100);
                        xp.NotifyChanged();
                        return Task.CompletedTask;
                    }
                );

            default:
                var card = ui.Put(LureCards.Card, At.Centre(260, 372));
                var lure = player.Backpack.Lures.First(l => l.Rarity == LureRarity.COMMON);
                lure.Update(2, 1);
                var model = new LureCardViewModel { LureModel = lure };
                model.ProgressBarCardAmount = model.FixedAmount(lure.Amount);
                card.Setup(model);
                return new(
                    card,
                    kind == "card" ? card.PlayFuseAnimation : () => card.ForceProgressAmountWithAnimation(4)
                );
        }
    }

    sealed class Door : UpdatableModel, ILockFeatureModel
    {
        public LockFeatureType Type => LockFeatureType.SHOP;
        public bool Locked { get; set; }
        public bool HideWhenLocked => false;
        public string Hint => "claim";
        public string Id => "shop";
    }

    IPackElementModel Coins(int amount) =>
        new PackAmountElementWrapper(
            new(PackElementType.RESOURCE, ResourceTypes.SOFT_CURRENCY, amount, false, 0),
            player.Backpack
        );

    /// <summary>A second call of the end is an error.</summary>
    static Task Once(Action<Action> begin)
    {
        var end = new TaskCompletionSource();
        begin(end.SetResult);
        return end.Task;
    }

    /// <summary>Everything about a tree that an animation could leave wrong.</summary>
    static string Look(Node node)
    {
        var look = new StringBuilder();
        Write(node, look);
        return look.ToString();
    }

    static void Write(Node node, StringBuilder look)
    {
        look.Append(node.Name).Append(node.Active ? "" : " hidden");
        if (node.Active)
        {
            look.Append($" {node.Position:F1} {node.Scale:F2} {node.Euler:F0}");
            if (node.Get<CanvasGroup>() is { } group)
                look.Append($" alpha {group.Alpha:F2}");
            if (node.Get<Visual>() is { } visual)
                look.Append($" tint {visual.Tint.A:F2}");
            if (node.Get<Bar>() is { } bar)
                look.Append($" value {bar.Value:F2}");
            if (node.Get<Label>() is { } label)
                look.Append($" '{label.Text}'");
        }
        look.AppendLine();
        if (!node.Active)
            return;
        foreach (var child in node.Children)
            Write(child, look);
    }
}
