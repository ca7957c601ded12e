using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Net;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>The room fills; meanwhile one sees what each place brings.</summary>
public sealed class BattleRoyaleMatchingWindowState
    : BaseWindowState<
        BattleRoyaleMatchingWindowState,
        BattleRoyaleMatchingMainController,
        BattleRoyaleMatchingWindowMainView,
        BattleRoyaleModel,
        DuelsContext
    >
{
    public override void OnNativeBackButtonClicked() => Controller.LeaveRoom();
}

/// <inheritdoc cref="BattleRoyaleMatchingWindowState"/>
public sealed class BattleRoyaleMatchingMainController
    : BaseController<BattleRoyaleMatchingWindowMainView, BattleRoyaleModel, DuelsContext>
{
    readonly List<RewardListController> rewards = [];
    bool isStateChanged;

    BattleRoyaleManager Royales => Context.Game.BattleRoyaleManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        foreach (var (row, place) in View.rows.Zip(Model.RewardsForPlaces))
        {
            var list = new RewardListController();
            rewards.Add(list);
            SetupChild(
                list,
                row.rewards,
                new(
                    place
                        .Rewards.Select(each => each.RewardPackElement)
                        .OfType<Content.PackAmountElementContentModel>()
                        .Select(each => ModelHandlers.PackModelHandlerInstance.Convert(each))
                )
            );
        }
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.CloseButtonClicked, LeaveRoom);
        Dispatcher.RegisterEvent(View.helpButton.OnClick, () => Context.Game.Explain(MatchHelp.Royale));
        Dispatcher.RegisterEvent(Model.interrupted, Royales.ShowInterruptedWindow);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Sound.PlaySoundEffect(SoundName.PVP_SEARCH_LOOP, loopable: true);
        // Also while he reads something above this window.
        Royales.matchingFinished.Add(OnMatchingFinished);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        if (Model.CurrentState == BattleRoyaleModel.State.Interrupted)
            Royales.ShowInterruptedWindow();
        else if (Model.WasMatchingFinished)
            OnMatchingFinished();
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        Royales.matchingFinished.Remove(OnMatchingFinished);
        Sound.StopSoundEffect(SoundName.PVP_SEARCH_LOOP);
    }

    public void LeaveRoom()
    {
        if (!isStateChanged)
            MainThread.Forget(Leave());
    }

    async Task Leave()
    {
        isStateChanged = true;
        try
        {
            if (await Royales.LeaveRoom())
            {
                if (Status != Status.Destroyed)
                    Context.GoBackToPreviousState();
                return;
            }
        }
        catch (UnansweredException e)
        {
            // The button works again.
            e.Tell(isPressed: true);
        }
        isStateChanged = false;
        if (Model.WasMatchingFinished)
            OnMatchingFinished();
    }

    void OnMatchingFinished()
    {
        if (isStateChanged)
            return;
        isStateChanged = true;
        Sound.PlaySoundEffect(SoundName.PVP_OPPONENT_FOUND);
        Context.Game.GameStateMachine.PopManyStates(static state => state is BattleRoyaleMatchingWindowState);
        Context.Game.GameStateMachine.ChangeState<BattleRoyaleShowPlayersWindowState, BattleRoyaleModel>(
            Model,
            ChangeStateFlag.Replace
        );
    }
}

/// <summary>A seat of the room.</summary>
public sealed class BattleRoyaleMatchingSlotElement : Component
{
    [States("awaiting", "matched", "player")]
    public required TarnhookStateSwitch iconStateSwitch;
    public required Node figure;
    public required LoadableImage face;

    string? shown;

    public static BattleRoyaleMatchingSlotElement Build(INode ui, At at)
    {
        var seat = ui.Panel(at, Skin.Well with { Radius = 30 });
        var figure = seat.Icon(Fill.Inset(16, 16, 16, 16), "friends");
        return seat.Node.Add(
            new BattleRoyaleMatchingSlotElement
            {
                figure = figure.Node,
                face = seat.Image(Fill.Inset(6, 6, 6, 6)),
                iconStateSwitch = seat
                    .Node.Switch("awaiting", "matched", "player")
                    .Change(
                        figure,
                        f => f.Tint,
                        (f, tint) => f.Tint = tint,
                        Blends.Colour,
                        Colour.White with
                        {
                            A = .16f,
                        },
                        ("matched", Colour.White),
                        ("player", Skin.Sun)
                    ),
            }
        );
    }

    /// <param name="who">None for somebody who is not known yet.</param>
    public void Show(bool isTaken, bool isPlayer, ILoadEntry? who)
    {
        face.Node.Active = isTaken && who is not null;
        figure.Active = !face.Node.Active;
        face.Setup(who);
        var state =
            isPlayer ? "player"
            : isTaken ? "matched"
            : "awaiting";
        if (state == shown)
            return;
        iconStateSwitch.ChangeState(state);
        if (shown is not null)
        {
            Sound.PlaySoundEffect(SoundName.FISH_OUT_COUNTER);
            Sequence.Run(this, Step.Punch(this, .3f, .4f));
        }
        shown = state;
    }
}

/// <summary>A place, and what it brings.</summary>
public sealed class BattleRoyaleRewardsSingleRowView : Component
{
    public required Label placeText;
    public required RewardListView rewards;
    public required Picture claimed;
    public required CanvasGroup group;

    /// <summary>How often he has had what comes only so often.</summary>
    public required Label limitText;

    public static BattleRoyaleRewardsSingleRowView Build(INode ui, At at)
    {
        const float Small = .5f;
        var row = ui.Panel(at, Skin.Panel with { Nets = false, Radius = 24 });
        var list = row.Put(RewardElements.List, Centre(640, 200).Along(40));
        list.Node.Scale = new(Small, Small, 1);
        return row.Node.Add(
            new BattleRoyaleRewardsSingleRowView
            {
                placeText = row.Text(Left(90).Along(10), Skin.Text.Title.Sized(48).In(Skin.Sun)),
                rewards = list,
                group = list.Node.Add(new CanvasGroup()),
                claimed = row.Icon(Right(46).High(46).Along(-16), "check"),
                limitText = row.Text(Right(60).Along(-10), Skin.Text.Small.Sized(26)),
            }
        );
    }

    public void Show(BattleRoyaleRewardsModel place)
    {
        placeText.Text = $"{place.Place}.";
        var hasHad = place.Rewards.Count > 0 && place.Rewards.All(each => each.IsClaimed);
        claimed.Node.Active = hasHad;
        var limited = hasHad ? null : place.Rewards.FirstOrDefault(each => each.HasLimit);
        limitText.Text = limited is null ? "" : $"{limited.ClaimedRewardsCount}/{limited.Limit}";
        group.Alpha = hasHad ? .4f : 1;
    }
}

/// <inheritdoc cref="BattleRoyaleMatchingWindowState"/>
public sealed class BattleRoyaleMatchingWindowMainView : TkMainUpdatableView<BattleRoyaleModel>
{
    const int Seats = 10,
        Rows = 8;

    public required IReadOnlyList<BattleRoyaleMatchingSlotElement> players;
    public required IReadOnlyList<BattleRoyaleRewardsSingleRowView> rows;
    public required Label alreadyInGameText;
    public required TkButton helpButton;
    public required Label averageMatchingTimeText;

    /// <summary>Until no room opens any more.</summary>
    public required TimerTextCanvas availabilityTimer;

    public override void OnModelUpdated()
    {
        const float Apart = 130;
        bool[] seats = [.. Model.MatchingSlotsStatus];
        foreach (var (index, seat) in players.Index())
        {
            seat.Node.Active = index < seats.Length;
            if (!seat.Node.Active)
                continue;
            seat.Node.AnchoredPosition = new((index - (seats.Length - 1) / 2f) * Apart, 280);
            seat.Show(seats[index], isPlayer: index == 0, Model.SeatFaces.ElementAtOrDefault(index));
        }
        foreach (var (index, row) in rows.Index())
        {
            row.Node.Active = index < Model.RewardsForPlaces.Count;
            if (row.Node.Active)
                row.Show(Model.RewardsForPlaces[index]);
        }
        alreadyInGameText.Text = Phrasel
            .GetPhrasel("already-in-game")
            .Replace("{CURRENT_PLAYERS}", $"{Model.CurrentPlayersCountInMatching}")
            .Replace("{ALL_PLAYERS}", $"{Model.FullPlayersCount}");
        availabilityTimer.Node.Parent!.Active = Model.Availability.EndTime is not null;
        availabilityTimer.Timestamp = Model.Availability.EndTime?.Timestamp ?? 0;
        averageMatchingTimeText.Node.Active = Model.AverageMatchingTime > 0;
        averageMatchingTimeText.Text = Phrasel
            .GetPhrasel("battle-royale-matching-time-hint")
            .Replace("{avgTime}", $"{Model.AverageMatchingTime}");
    }

    [Window(typeof(BattleRoyaleMatchingWindowState))]
    public static readonly Template<BattleRoyaleMatchingWindowMainView> Window = new(
        "duels/royale-room",
        ui =>
        {
            var picture = ui.Picture(Fill, "ui/underwater");
            (picture.Mode, picture.Keep, picture.Tint) = (PictureMode.Cover, true, Colour.Hex("#8A86C4"));
            var stage = ui.Stage();
            stage.Phrase(Top(90).Inset(200, 44, 200, 0), Skin.Text.Title.Edged(), "royale.title");
            stage.Phrase(Top(54).Inset(200, 134, 200, 0), Skin.Text.Body.Edged(), "royale.about");
            var seats = new BattleRoyaleMatchingSlotElement[Seats];
            for (int i = 0; i < Seats; i++)
                seats[i] = BattleRoyaleMatchingSlotElement.Build(stage, Centre(116, 116));
            var rows = new BattleRoyaleRewardsSingleRowView[Rows];
            for (int i = 0; i < Rows; i++)
                rows[i] = BattleRoyaleRewardsSingleRowView.Build(
                    stage,
                    Centre(560, 112).Along(i < Rows / 2 ? -296 : 296).Up(66 - i % (Rows / 2) * 122)
                );
            var time = stage.Panel(Spot(1, 1, 230, 60).Inset(0, 44, 44, 0), Skin.Small);
            time.Icon(Left(40).High(40).Along(14), "timer");
            return new()
            {
                availabilityTimer = time.Text(Fill.Inset(62, 0, 14, 0), Skin.Text.Value)
                    .Node.Add(new TimerTextCanvas()),
                closeButton = stage.Button(Bottom(92).Wide(360).Up(34), Skin.Blue, "cancel"),
                helpButton = stage.RoundButton(Spot(0, 1, 70, 70).Inset(44, 40, 0, 0), "info"),
                players = seats,
                rows = rows,
                alreadyInGameText = stage.Text(Centre(900, 54).Up(180), Skin.Text.Value.Edged()),
                averageMatchingTimeText = stage.Text(
                    Spot(1, 0, 560, 46).Inset(0, 0, 40, 56),
                    Skin.Text.Label.ToRight.Edged()
                ),
            };
        }
    )
    {
        Open = Examples.Window<BattleRoyaleMatchingWindowState, BattleRoyaleModel>(MatchExamples.RoyaleRoom),
    };
}
