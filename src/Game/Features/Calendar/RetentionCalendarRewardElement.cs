using System.Globalization;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Calendar;

/// <summary>The gift of one day.</summary>
public sealed class RetentionCalendarRewardElement : BaseElement<RetentionCalendarRewardElementModel>
{
    public required Label slotLabel;
    public required CompositeRewardElement reward;
    public required TimerTextCanvas timerText;

    /// <summary>None in the squares of a month.</summary>
    public TkButton? claimButton;

    /// <summary>Over what has been taken; the large one has none.</summary>
    internal PencilFace? cross;

    /// <summary>Behind a day that stands out.</summary>
    public INode? highlight;

    /// <summary>Behind the last day of each row. Only a month has them, and room for numbers, not for names.</summary>
    public INode? restDay;

    [States("Claimed", "Active", "TimedLock", "Lock", "Lost")]
    public required TarnhookStateSwitch rewardStatusStateSwitch;

    /// <summary>It is shown large beside the sheet.</summary>
    [States("on", "off")]
    public required TarnhookStateSwitch rewardSelectedStateSwitch;

    public Action<RetentionCalendarRewardElementModel>? ClaimClicked { get; set; }
    public Action<RetentionCalendarRewardElement, RewardData>? RewardClicked { get; set; }

    /// <summary>One of a week.</summary>
    public static readonly Template<RetentionCalendarRewardElement> Small = new(
        "calendar/day",
        ui => OnPaper(ui, 400, 316, .92f)
    );

    /// <summary>One of a month. The large one has the button for it.</summary>
    public static readonly Template<RetentionCalendarRewardElement> Tiny = new(
        "calendar/day-of-month",
        ui => OnPaper(ui, 1200 / 7f, 158, .6f)
    );

    /// <summary>Beside the sheet: what can be taken now, or what the week ends with.</summary>
    public static readonly Template<RetentionCalendarRewardElement> Large = new(
        "calendar/today",
        ui =>
        {
            ui.Place(Centre(500, 880));
            var rays = ui.Rays(Centre(640, 640).Up(60));
            var reward = ui.Put(RewardElements.Named, Centre(180, 246).Up(60));
            reward.Node.Scale = new(1.9f);
            var below = Bottom(104).Inset(30, 0, 30, 0).Up(104);
            var claim = ui.Button(below, Skin.Gold, "calendar.claim").AsMain();
            var timer = ui.Text(below, Skin.Text.Heading.Edged());
            var done = ui.Icon(below.Wide(90), "check");
            var closed = ui.Icon(below.Wide(74), "lock");
            return new()
            {
                slotLabel = ui.Text(Top(80).Up(-40), Skin.Text.Title.Edged()),
                reward = reward,
                claimButton = claim,
                timerText = timer.Node.Add(Opens()),
                rewardSelectedStateSwitch = ui.Child(Fill, "Selected").Switch("on", "off"),
                rewardStatusStateSwitch = ui.Switch("Claimed", "Active", "TimedLock", "Lock", "Lost")
                    .Show(rays, "Active")
                    .Show(claim, "Active")
                    .Show(timer, "TimedLock")
                    .Show(done, "Claimed")
                    .Show(closed, "Lock", "Lost"),
            };
        }
    );

    /// <summary>A time alone says neither that it has to be waited for nor that it comes by itself.</summary>
    static TimerTextCanvas Opens() =>
        new() { includeSeconds = false, prefix = { normal = { phraselId = "calendar.opens", appendixSpaces = 1 } } };

    /// <summary>A square of the sheet: past ones are crossed out, today's has a ring around it.</summary>
    static RetentionCalendarRewardElement OnPaper(Node ui, float width, float height, float scale)
    {
        ui.Place(Centre(width, height));
        var line = Colour.Hex("#C8B892");
        ui.Box(Right(2), line).CatchesPointer = false;
        ui.Box(Bottom(2), line).CatchesPointer = false;
        var isLarge = scale > .8f;
        var restDay = isLarge ? null : ui.Box(Fill.Inset(0, 0, 2, 2), Skin.Red.Light with { A = .24f });
        var highlight = ui.Box(Fill.Inset(0, 0, 2, 2), Skin.Sun with { A = .5f });
        var selected = ui.Box(Fill.Inset(0, 0, 2, 2), Skin.Sun with { A = .22f });
        // Its button below leaves it less room.
        var reward = ui.Put(RewardElements.Bare, Centre(180, 200).Up(isLarge ? 26 : 0));
        reward.Node.Scale = new(scale);
        var claim = isLarge
            ? ui.Button(Bottom(64).Inset(90, 0, 90, 0).Up(8), Skin.Gold, "calendar.claim").AsMain()
            : null;
        var timer = ui.Text(
            Bottom(isLarge ? 40 : 24).Inset(6, 0, 6, 0).Up(4),
            Skin.Text.Small.Sized(isLarge ? 28 : 20).In(Skin.OnPaper)
        );
        var marked = isLarge ? Fill.Inset(66, 12, 66, 78) : Fill;
        var (ring, cross) = (ui.Pencil(marked, isCross: false), ui.Pencil(marked, isCross: true));
        var status = ui.Child(Fill, "Status")
            .Switch("Claimed", "Active", "TimedLock", "Lock", "Lost")
            .Show(ring, "Active")
            .Show(cross, "Claimed")
            .Show(timer, "TimedLock")
            .Change(
                reward.Node.Add(new CanvasGroup()),
                group => group.Alpha,
                (group, alpha) => group.Alpha = alpha,
                null,
                1,
                ("Claimed", .35f),
                ("Lost", .25f)
            );
        if (claim is not null)
            status.Show(claim, "Active");
        return new()
        {
            slotLabel = ui.Text(
                Spot(0, 1, isLarge ? 240 : 60, isLarge ? 46 : 32).Inset(12, 8, 0, 0),
                Skin.Text.Value.Sized(isLarge ? 34 : 26).ToLeft.In(Skin.OnPaper)
            ),
            restDay = restDay,
            highlight = highlight,
            cross = cross,
            reward = reward,
            claimButton = claim,
            timerText = timer.Node.Add(isLarge ? Opens() : new() { includeSeconds = false }),
            rewardSelectedStateSwitch = ui.Switch("on", "off").Show(selected, "on"),
            rewardStatusStateSwitch = status,
        };
    }

    /// <summary>The pencil does it now.</summary>
    public void CrossOut()
    {
        if (cross is { } pencil)
            Sequence.Run(
                pencil,
                Step.Call(() => pencil.Drawn = 0),
                Step.Wait(.35f),
                Step.Value(0, 1, .4f, share => pencil.Drawn = share, Curve.EaseInOut)
            );
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimButton?.OnClick, () => ClaimClicked?.Invoke(Model));
        reward.RewardClicked.Add(OnRewardClicked);
    }

    protected override void UnregisterEvents()
    {
        base.UnregisterEvents();
        reward.RewardClicked.Remove(OnRewardClicked);
    }

    void OnRewardClicked(RewardData data) => RewardClicked?.Invoke(this, data);

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        var day = Model.DayNumber.ToString(CultureInfo.CurrentCulture);
        restDay?.Node.Active = Model.EndsRow;
        highlight?.Node.Active = Model.Highlighted;
        slotLabel.Text = restDay is not null
            ? day
            : Phrasel.GetPhrasel(Model.RewardSlotName).Replace("{day_number}", day);
        if (Model.PackElement is { } gift)
            reward.Setup(gift);
        if (Model.OverridingPackElementIcon is { } own)
            reward.SetupCustomSpriteIcon(new(own.ToDefaultEntry(), null, false), forceShowOnlyIcon: true);
        if (Model.TimeToUnlock is { } opens)
            timerText.Timestamp = opens.Timestamp;
        rewardSelectedStateSwitch.Show(Model.Selected);
        rewardStatusStateSwitch.ChangeState(
            Model.Claimed ? "Claimed"
            : Model.Lost ? "Lost"
            : Model.Unlocked ? "Active"
            : Model.TimeToUnlock is { IsFinished: false } ? "TimedLock"
            : "Lock"
        );
    }
}
