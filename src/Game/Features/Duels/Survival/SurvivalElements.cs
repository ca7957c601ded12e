/*
 * Builds the pieces that draw a survival run: hearts, title plate, row of wins, reward steps and
 * the bundle on offer. Each has a static Build that makes its nodes once, and a Show that fills
 * them from a model and can be called again. Hearts and steps carry animation flags in their
 * models, which Show clears as it starts the animation. The row at the end of a match reuses the
 * hearts and the streak text of the title.
 */
using Tarnhook.Content;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>A heart of a run; it beats when it comes, and breaks when it goes.</summary>
public sealed class SurvivalHeartElement : Component
{
    static readonly Colour gone = new(.1f, .2f, .26f, .75f);

    public required Picture icon;

    public static SurvivalHeartElement Build(INode ui, At at)
    {
        var root = ui.Child(at, "Heart");
        return root.Add(new SurvivalHeartElement { icon = root.Icon(At.Fill, "heart") });
    }

    public void Fill(bool isOn) => icon.Tint = isOn ? Colour.White : gone;

    public void Show(SurvivalHeartModel heart)
    {
        // Without a flag the heart takes its present look at once. The flags are cleared in the
        // model before the animation starts, so that another Show does not play it twice.
        if (!heart.AnimateGain && !heart.AnimateLose)
        {
            Fill(heart.IsOn);
            return;
        }
        (heart.AnimateGain, heart.AnimateLose) = (false, false);
        // Starts from the look before the change: a lost heart is still lit here, and goes dark
        // only when it has grown to 1.45 in the sequence below.
        Fill(!heart.IsOn);
        Sequence.Run(
            icon,
            Step.Wait(.35f),
            Step.Call(() => Sound.PlaySoundEffect(heart.IsOn ? SoundName.CLAIM_REWARD : SoundName.PVP_LOOSE)),
            Step.Scale(icon, 1.45f, .16f, Curve.EaseOut),
            Step.Call(() => Fill(heart.IsOn)),
            Step.Scale(icon, 1, .4f, Curve.OutBack)
        );
    }
}

/// <summary>For which run a rival is looked for, and how many he would be in a row.</summary>
public sealed class SurvivalTitleElement : Component
{
    public required LoadableImage icon;
    public required PhraselText title;
    public required Label streakCount;

    public static SurvivalTitleElement Build(INode ui, At at)
    {
        var plate = ui.Panel(at, Skin.Small);
        return plate.Node.Add(
            new SurvivalTitleElement
            {
                icon = plate.Image(Left(46).High(46).Along(16)),
                title = plate.Phrase(Left(210).Along(74), Skin.Text.Value.Sized(30).ToLeft),
                streakCount = plate.Text(Right(220).Along(-22), Skin.Text.Value.Sized(30).ToRight.In(Skin.Sun)),
            }
        );
    }

    public void Show(SurvivalModel run)
    {
        Node.Active = true;
        icon.Setup(run.Content.Icon.ToDefaultEntry());
        title.Setup(run.TranslationId);
        streakCount.Text = InARow(run);
    }

    /// <summary>One win is no row yet.</summary>
    internal static string InARow(SurvivalModel run) =>
        run.WinStreak > 1 ? Phrasel.GetPhrasel("survival.streak", run.WinStreak) : "";
}

/// <summary>How a run stands at the end of a match: a float for each win, and the hearts that are left.</summary>
public sealed class SurvivalStandElement : Component
{
    /// <summary>
    /// So many floats and hearts are built up front; Show only switches them on or off and moves
    /// them. More wins or hearts than this have no node of their own.
    /// </summary>
    const int Most = 20;
    const float Apart = 84,
        Width = 1200,
        BeforeHearts = .9f;

    public required IReadOnlyList<Picture> ahead;
    public required IReadOnlyList<Picture> won;
    public required IReadOnlyList<SurvivalHeartElement> hearts;
    public required Label wins;
    public required Label streak;

    public static SurvivalStandElement Build(INode ui, At at)
    {
        var root = ui.Node.Child(at, "Run");
        // The unscaled place, 84 from one to the next: index 3 lies at 252. Show sets place and
        // scale anew for what it uses.
        At Place(int index, float size) => Spot(0, 0, size, size).Along(index * Apart);
        IReadOnlyList<Picture> Floats(string art) =>
            [.. Enumerable.Range(0, Most).Select(index => root.Picture(Place(index, 78), art))];
        return root.Add(
            new SurvivalStandElement
            {
                wins = root.Text(Spot(0, 1, 400, 48), Skin.Text.Value.Sized(34).ToLeft.Edged()),
                streak = root.Text(
                    Spot(0, 1, 300, 48).Along(Apart * 5.4f),
                    Skin.Text.Value.Sized(34).ToLeft.Edged().In(Skin.Sun)
                ),
                ahead = Floats("ui/step-float"),
                won = Floats("ui/step-float-reached"),
                hearts =
                [
                    .. Enumerable.Range(0, Most).Select(index => SurvivalHeartElement.Build(root, Place(index, 76))),
                ],
            }
        );
    }

    public void Show(SurvivalModel run)
    {
        wins.Text = Phrasel.GetPhrasel("survival.wins", run.Wins, run.Content.MaxWins);
        streak.Text = SurvivalTitleElement.InARow(run);
        // The row holds at most 20 steps. FirstInSight is taken off the wins, so that reached
        // counts from the first float in the row: with 12 wins and a first of 5, 7 floats are
        // reached.
        int steps = Math.Min(Most, run.Content.MaxWins),
            reached = run.Wins - run.FirstInSight(Most);
        // A long run stands closer together.
        float size = Math.Min(1, Width / Apart / (steps + BeforeHearts + run.Hearts.Count));
        // Distance and size shrink by the same factor, so the gaps keep their proportion.
        void Put(Node node, float place)
        {
            node.Onward = Apart * size * place;
            node.Scale = new(size, size, 1);
        }
        for (int i = 0; i < Most; i++)
        {
            // Both pictures of a step lie on the same spot, and one of them is shown. With 5
            // reached of 12, won shows 0 to 4 and ahead 5 to 11; from 12 on both are hidden.
            won[i].Node.Active = i < reached;
            ahead[i].Node.Active = i >= reached && i < steps;
            Put(won[i].Node, i);
            Put(ahead[i].Node, i);
        }
        foreach (var (index, heart) in hearts.Index())
        {
            // The check also guards run.Hearts[index] below, as there are usually more elements
            // than hearts.
            heart.Node.Active = index < run.Hearts.Count;
            if (!heart.Node.Active)
                continue;
            // Behind the last float, with some room between.
            Put(heart.Node, steps + BeforeHearts + index);
            // Fill and not Show: the heart takes its look at once, and its animation flags stay as
            // they are in the model.
            heart.Fill(run.Hearts[index].IsOn);
        }
    }
}

/// <summary>A step of the way to the last win. Where a reward lies it can be looked at.</summary>
public sealed class SurvivalThresholdElement : Component
{
    /// <summary>From one float to the next.</summary>
    public const float Room = 160;

    public required TkButton button;
    public required Label number;
    public required Picture chest;
    public required Picture done;

    /// <summary>The last one is golden from the start.</summary>
    [States("Ahead", "Achieved", "Last")]
    public required TarnhookStateSwitch achievedSwitch;

    /// <summary>
    /// Null until the first Show. The click handler passes it on as not null, so Show has to come
    /// before a click.
    /// </summary>
    SurvivalThresholdModel? model;

    public Action<SurvivalThresholdModel>? Clicked { get; set; }

    /// <summary>Less than 1 where a run has many steps.</summary>
    public float FullSize { get; set; } = 1;

    public static SurvivalThresholdElement Build(INode ui, At at)
    {
        // The button itself is transparent. The three floats on it do not catch the pointer, so
        // that they do not take clicks from it.
        var button = ui.Button(at, Colour.White with { A = 0 });
        var ahead = button.Picture(Fill, "ui/step-float");
        var reached = button.Picture(Fill, "ui/step-float-reached");
        var last = button.Picture(Fill, "ui/step-float-last");
        (ahead.CatchesPointer, reached.CatchesPointer, last.CatchesPointer) = (false, false, false);
        var element = button.Node.Add(
            new SurvivalThresholdElement
            {
                button = button,
                number = button.Text(Fill.Inset(8, 8, 8, 34), Skin.Text.Title.Sized(64).Edged()),
                chest = button.Icon(Top(110).Wide(110).Up(104), "chest"),
                done = button.Icon(Spot(1, 0, 60, 60).Inset(0, 0, -4, 6), "check"),
                achievedSwitch = button
                    .Node.Switch("Ahead", "Achieved", "Last")
                    .Show(ahead, "Ahead")
                    .Show(reached, "Achieved")
                    .Show(last, "Last"),
            }
        );
        // The model and Clicked are read at the time of the click, so an element that is shown
        // again reports its newest step, and without a listener nothing happens.
        button.OnClick.AddListener(() => element.Clicked?.Invoke(element.model!));
        return element;
    }

    public void Show(SurvivalThresholdModel step, bool isSelected)
    {
        model = step;
        // A step without a reward has nothing to look at, so its button is off.
        button.On = step.HasReward;
        number.Text = $"{step.WinsRequired}";
        // What lies there is shown itself.
        chest.Node.Active = step.HasReward && !isSelected;
        // Faded once the reward was reached, be it in this run or in an earlier one. The check
        // mark below counts this run only.
        chest.Tint =
            step.IsAchieved || step.IsAchievedInPreviousSurvival ? Colour.White with { A = .45f } : Colour.White;
        done.Node.Active = step.IsAchieved;
        // The factors multiply: the last step, when selected, has 1.14 * 1.22, about 1.39 times
        // FullSize.
        float size = FullSize * (isSelected ? 1.14f : 1) * (step.IsLast ? 1.22f : 1);
        Node.Scale = new(size, size, 1);
        if (!step.AnimateAchieved)
        {
            ShowFloat(step.IsAchieved);
            return;
        }
        step.AnimateAchieved = false;
        // Shows the step as not reached for half a second before it changes. The last step has the
        // same float in both cases, so there only the sound and the punch tell of it.
        ShowFloat(isReached: false);
        Sequence.Run(
            this,
            Step.Wait(.5f),
            Step.Call(() =>
            {
                ShowFloat(isReached: true);
                Sound.PlaySoundEffect(SoundName.PRICE_FANFARE);
            }),
            Step.Punch(this, .35f, .6f)
        );

        void ShowFloat(bool isReached) =>
            achievedSwitch.ChangeState(
                step.IsLast ? "Last"
                : isReached ? "Achieved"
                : "Ahead"
            );
    }
}

/// <summary>Something for the way that can be bought only here.</summary>
public sealed class SurvivalBundleElement : Component
{
    public required PhraselText title;
    public required RewardListView rewards;
    public required PriceButtonElement price;

    public static SurvivalBundleElement Build(INode ui, At at)
    {
        const float Small = .56f;
        var panel = ui.Panel(at, Skin.Panel with { Nets = false });
        var list = panel.Put(RewardElements.List, Centre(560, 200).Up(16));
        // Scales the whole list, so its 560 by 200 take up about 314 by 112 on the panel.
        list.Node.Scale = new(Small, Small, 1);
        return panel.Node.Add(
            new SurvivalBundleElement
            {
                title = panel.Phrase(Top(52).Inset(16, 12, 16, 0), Skin.Text.Value.Sized(30)),
                rewards = list,
                price = panel.Put(Buttons.Price, Bottom(72).Inset(50, 0, 50, 0).Up(18)),
            }
        );
    }

    /// <summary>The same in one row.</summary>
    public static SurvivalBundleElement BuildFlat(INode ui, At at)
    {
        const float Small = .5f;
        var panel = ui.Panel(at, Skin.Panel with { Nets = false });
        // 28% of the panel's width each for title and price. It is measured on the panel, which
        // therefore has to be built first.
        var third = panel.Node.Size.X * .28f;
        var list = panel.Put(RewardElements.List, Centre(700, 200).Along(10).Up(2));
        list.Node.Scale = new(Small, Small, 1);
        return panel.Node.Add(
            new SurvivalBundleElement
            {
                title = panel.Phrase(Left(third).Along(24), Skin.Text.Value.Sized(30).ToLeft),
                rewards = list,
                price = panel.Put(Buttons.Price, Right(third).High(76).Along(-20)),
            }
        );
    }

    /// <param name="bundle">None when there is nothing for this run.</param>
    public void Show(ShopBundleModel? bundle, Action buy)
    {
        // Hidden when there is no bundle, when it cannot be bought, or when it has no default
        // price. Past this check the bundle is not null.
        Node.Active = bundle is { CanBeBought: true, Price.DefaultPrice: not null };
        if (!Node.Active)
            return;
        title.Setup(bundle!.ContentItem.TitleTranslationId);
        // The kind goes with the instance id into WithCoupon, so a VIP offer is looked up as such
        // and not as a common bundle.
        var kind = bundle.IsVipOffer ? ShopItemType.VIP_OFFER : ShopItemType.SHOP_BUNDLE;
        price.Setup(
            PriceButtonModel.GetPriceButton(
                new PriceElementUpdatableModel(bundle.Price.WithCoupon(kind, bundle.InstanceId)),
                buy
            )
        );
    }
}
