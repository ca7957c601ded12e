using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>A float on a rope between both: whoever is ahead pulls it to his side.</summary>
public sealed class TugElement : Component
{
    /// <summary>Of the way from the middle to the end.</summary>
    const float Most = .86f,
        Follows = .35f;

    public required Node ball;

    float share = .5f;

    public static TugElement Build(INode ui, At at)
    {
        var rope = ui.Rope(at);
        var middle = rope.Node.Box(Centre(12, 52), Skin.Cream);
        (middle.Radius, middle.Border, middle.BorderColour, middle.CatchesPointer) = (4, 3, Skin.Ink, false);
        var ball = rope.Node.Picture(Centre(74, 74), "ui/step-float");
        ball.CatchesPointer = false;
        return rope.Node.Add(new TugElement { ball = ball.Node });
    }

    public void Begin() => share = .5f;

    /// <summary>For each frame.</summary>
    public void Show(MatchOfTwo match)
    {
        int all = match.Near.Total + match.Far.Total;
        float to = all == 0 ? .5f : (float)match.Near.Total / all;
        share += (to - share) * Math.Min(1, Clock.Delta / Follows);
        ball.Onward = MathF.Round(Node.Size.X * Most * (.5f - share));
    }
}

/// <summary>What turns the match, in large letters over the water.</summary>
public sealed class MatchCallElement : Component
{
    public required Label text;

    /// <summary>For who has a fish on the hook: that one alone gives orders.</summary>
    public required Label aside;

    MatchCall? shown;
    Label? saying;

    /// <param name="aside">Below the clock.</param>
    public static MatchCallElement Build(INode ui, At at, At aside)
    {
        Label Word(At place, TextStyle style)
        {
            var word = ui.Text(place, style);
            word.Node.Active = false;
            return word;
        }
        // On a node of its own: who is not there is not asked what to show.
        return ui.Node.Add(
            new MatchCallElement
            {
                text = Word(at, Skin.Text.Praise.Sized(76)),
                aside = Word(aside, Skin.Text.Value.Sized(34).Edged()),
            }
        );
    }

    /// <summary>What was called out when the panel went is old now.</summary>
    protected override void WhenEnabled()
    {
        shown = null;
        text.Node.Active = aside.Node.Active = false;
    }

    public void Show(MatchCall? call, bool isAside)
    {
        var isNew = call != shown;
        // What stands over the water gives way to a fish that bites.
        if (!isNew && (call is null || !isAside || saying == aside))
            return;
        shown = call;
        if (call is not null)
        {
            saying?.Node.Active = false;
            saying = isAside ? aside : text;
        }
        if (saying is not { } label)
            return;
        var word = label.Node;
        if (call is null)
        {
            Sequence.Run(label, Step.Fade(word, 0, .25f), Step.Call(() => word.Active = false));
            return;
        }
        word.Active = true;
        label.Text = call.Text;
        label.Tint = call.IsGood ? Colour.White : Colour.Hex("#FF9A78");
        if (isNew)
            Sound.PlaySmall(call.IsGood ? "lead-taken" : "lead-lost");
        Sequence.Run(label, Step.Fade(word, 1, 0), Step.Scale(word, .4f, 0), Step.Scale(word, 1, .35f, Curve.OutBack));
    }
}

/// <summary>What the other one is doing just now; what he lands comes with its picture.</summary>
public sealed class OpponentActionPanel : Component
{
    const float Quiet = 230,
        Low = 44,
        Wide = 400,
        High = 176;

    /// <summary>For who has a fish on the hook: below it he is praised.</summary>
    const float SmallWide = 290,
        SmallHigh = 64;

    const int Bonuses = 3;

    public required PanelFace face;
    public required Label text;
    public required Label points;
    public required LoadableImage fish;
    public required IReadOnlyList<OpponentBonusElement> bonuses;

    object? shown;
    bool isSmall;

    static readonly object fishing = new(),
        waiting = new();

    static readonly TextStyle quiet = Skin.Text.Small.Sized(25),
        name = Skin.Text.Value.Sized(29).ToLeft.In(Skin.OnPaper);

    public static OpponentActionPanel Build(INode ui, At at)
    {
        var root = ui.Child(at, "Opponent's action");
        // It grows down and to the left, away from the score.
        var plate = root.Panel(Spot(1, 1, Quiet, Low).Turn(1, 1), Skin.Small);
        var row = plate.Child(Bottom(38).Up(-44), "Bonuses");
        row.Add(new HorizontalGroup { Spacing = 6 });
        return root.Add(
            new OpponentActionPanel
            {
                face = plate,
                fish = plate.Image(Top(112).Inset(16, 8, 16, 0)),
                text = plate.Text(Top(Low).Inset(16, 0, 16, 0), quiet),
                points = plate.Text(Bottom(56).Inset(220, 0, 20, 4), Skin.Text.Heading.Sized(48).ToRight),
                bonuses = [.. Enumerable.Range(0, Bonuses).Select(_ => OpponentBonusElement.Build(row))],
            }
        );
    }

    /// <param name="isFighting">The player has a fish on the hook.</param>
    public void Show(MatchOfTwo match, bool isFighting)
    {
        var now = (object?)match.OpponentResults.Now ?? (match.IsOpponentFishing ? fishing : waiting);
        var isNews = now != shown;
        if (!isNews && isFighting == isSmall)
            return;
        (shown, isSmall) = (now, isFighting);
        var landed = now is OpponentFishingAction { Success: true } caught ? caught : null;
        fish.Node.Active = points.Node.Active = landed is not null;
        text.Node.Active = landed is null || !isSmall;
        foreach (var (index, element) in bonuses.Index())
            element.Show(match.ShowsBonuses && !isSmall ? landed?.Bonuses.ElementAtOrDefault(index) : null);
        face.Look = landed is null ? Skin.Small : Skin.Sheet;
        points.Tint = match.Lead < 0 ? Skin.Red.Deep : Skin.OnPaper;
        var (wide, high) =
            landed is null ? (Quiet, Low)
            : isSmall ? (SmallWide, SmallHigh)
            : (Wide, High);
        face.Node.SetSize(wide, high);
        text.Node.Place(landed is null ? Top(Low).Inset(16, 0, 16, 0) : Bottom(50).Inset(20, 0, 180, 4));
        text.Style = landed is null ? quiet : name;
        text.Text =
            landed?.Fish!.NameText
            ?? Phrasel.GetPhrasel(
                now is OpponentFishingAction ? "duel.lost"
                : now == fishing ? "duel.fishing"
                : "duel.waiting"
            );
        if (landed is null)
            return;
        points.Text = DuelSideElement.Figures(landed.Points);
        fish.Setup(landed.Fish!.AssetModel?.ToDefaultEntry());
        fish.Node.Place(isSmall ? Left(130).Inset(14, 4, 0, 4) : Top(112).Inset(16, 8, 16, 0));
        points.Node.Place(isSmall ? Fill.Inset(150, 0, 20, 2) : Bottom(56).Inset(220, 0, 20, 4));
        if (!isNews)
            return;
        Sound.PlaySmall("rival-catch");
        Sequence.Run(face, Step.Scale(face, .5f, 0), Step.Scale(face, 1, .35f, Curve.OutBack));
    }
}

/// <summary>Something that has made the other one's catch heavier.</summary>
public sealed class OpponentBonusElement : Component
{
    public required LoadableImage icon;
    public required Label value;

    const float Width = 110,
        IconAlone = 42;

    public static OpponentBonusElement Build(INode ui)
    {
        var plate = ui.Panel(Centre(Width, 38), Skin.Small);
        return plate.Node.Add(
            new OpponentBonusElement
            {
                icon = plate.Image(Left(34).High(34).Along(4)),
                value = plate.Text(Fill.Inset(40, 0, 8, 0), Skin.Text.Small.Sized(21)),
            }
        );
    }

    public void Show(BonusModel? bonus)
    {
        Node.Active = bonus is not null;
        icon.Setup(bonus?.Icon?.ToDefaultEntry());
        icon.Color = bonus?.Color ?? Colour.White;
        value.Text = bonus is { ValueExist: true } ? bonus.Value : "";
        Node.SetSize(value.Text.Length > 0 ? Width : IconAlone, 38);
    }
}

/// <summary>Beside a catch: what it has changed in the match.</summary>
public sealed class MatchVerdictView : BaseUpdatableView<MatchOfTwo>
{
    public required DuelTimerElement timer;
    public required Label verdict;

    string shown = "";

    public static readonly Template<MatchVerdictView> Element = new(
        "duels/verdict",
        ui =>
        {
            var (timer, verdict) = Plate(ui);
            return new() { timer = timer, verdict = verdict };
        }
    );

    /// <summary>As high as there is room above the panel of a catch.</summary>
    internal static (DuelTimerElement Timer, Label Verdict) Plate(Node ui)
    {
        ui.Place(Centre(820, 72));
        var plate = ui.Panel(Fill, Skin.Panel with { Nets = false, Radius = 30, Shadow = 4 });
        return (
            DuelTimerElement.Build(plate, Left(130).High(60).Along(8)),
            plate.Text(Fill.Inset(150, 0, 24, 0), Skin.Text.Heading.Sized(38))
        );
    }

    /// <summary>Before it is seen: it stood beside an older catch, at another time.</summary>
    public override void OnModelUpdated() => Refresh();

    protected override void EachFrame() => Refresh();

    void Refresh()
    {
        if (Model is not { Far: not null } match)
            return;
        timer.Show(match.SecondsLeft, match.Paused);
        var by = DuelSideElement.Figures(Math.Abs(match.Lead));
        // That somebody has just gone ahead comes first, by how much after that.
        var call = match.Calls.Now;
        var text =
            call is not null ? call.Text
            : match.Lead > 0 ? Phrasel.GetPhrasel("duel.ahead", by)
            : match.Lead < 0 ? Phrasel.GetPhrasel("duel.behind", by)
            : Phrasel.GetPhrasel("duel.call.even");
        if (text == shown)
            return;
        shown = text;
        verdict.Text = text;
        if (call is { IsGood: true })
            Sound.PlaySmall("lead-taken");
        verdict.Tint =
            match.Lead > 0 ? Skin.Sun
            : match.Lead < 0 ? Colour.Hex("#FF9A78")
            : Colour.White;
        Sequence.Run(verdict, Step.Punch(verdict, call is null ? .15f : .35f, .5f));
    }
}

/// <inheritdoc cref="MatchVerdictView"/>
public sealed class MatchVerdictController : BaseController<MatchVerdictView, MatchOfTwo, MatchOfTwo, DuelsContext>
{
    protected override MatchOfTwo CreateViewModel() => Model;
}

/// <inheritdoc cref="MatchVerdictView"/>
[FightPanel(FightPlace.Above, FightStage.Outcome)]
sealed class MatchVerdictPanel
    : FightPanel<MatchVerdictView, MatchOfTwo, MatchOfTwo, MatchVerdictController, DuelsContext>
{
    protected override Template<MatchVerdictView> Template => MatchVerdictView.Element;

    protected override MatchOfTwo? ModelOf(MinigameModel fight) => fight.Contest as MatchOfTwo;
}
