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
    >,
        IBattleRoyaleState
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
        View.FitPlaces(Model.RewardsForPlaces.Count);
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
        // Who is led elsewhere by one of the prizes does not keep his seat.
        if (!isStateChanged && !Context.Game.GameStateMachine.IsReleased && Royales.CurrentBattleRoyale is not null)
            MainThread.Forget(Royales.LeaveRoom());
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
        Context.Uncover<IBattleRoyaleState>();
        Context.ChangeState<BattleRoyaleShowPlayersWindowState, BattleRoyaleModel>(Model, ChangeStateFlag.Replace);
    }
}

/// <summary>A place, and what it brings.</summary>
public sealed class BattleRoyaleRewardsSingleRowView : Component
{
    public required Label placeText;
    public required RewardListView rewards;

    /// <summary>Between the planks of this place and of the one before.</summary>
    public required Box joint;
    public required Picture claimed;
    public required CanvasGroup group;

    /// <summary>How often he has had what comes only so often.</summary>
    public required Label limitText;

    public static BattleRoyaleRewardsSingleRowView Build(INode ui, At at)
    {
        var row = ui.Node.Child(at, "Prize");
        var list = row.Put(RewardElements.List, Centre(400, 200).Along(10).Up(8));
        return row.Add(
            new BattleRoyaleRewardsSingleRowView
            {
                rewards = list,
                joint = row.Box(Left(4).Along(7).Inset(0, 12, 0, 18), Skin.Ink with { A = .45f }),
                group = list.Node.Add(new CanvasGroup()),
                // On the edge of the jetty, above the things.
                placeText = row.Text(Spot(.5f, 1, 90, 54).Along(10).Up(36), Skin.Text.Value.Sized(42).Edged()),
                claimed = row.Icon(Centre(62, 62).Along(22).Up(12), "check"),
                limitText = row.Text(Spot(.5f, 0, 110, 32).Along(10).Up(4), Skin.Text.Small.Edged()),
            }
        );
    }

    public void Show(BattleRoyaleRewardsModel place)
    {
        placeText.Text = $"{place.Place}.";
        placeText.Tint = place.Place <= 3 ? Skin.Sun : Colour.White;
        // Two things stand closer, so that each place has its own.
        float size = place.Rewards.Count > 1 ? .44f : .5f;
        rewards.Node.Scale = new(size, size, 1);
        var hasHad = place.Rewards.Count > 0 && place.Rewards.All(each => each.IsClaimed);
        claimed.Node.Active = hasHad;
        // Of each thing that he can have only so often. What comes once has its tick.
        limitText.Text = hasHad
            ? ""
            : string.Join(
                " · ",
                place
                    .Rewards.Where(each => each is { HasLimit: true, Limit: > 1 })
                    .Select(each => $"{each.ClaimedRewardsCount}/{each.Limit}")
                    .Distinct()
            );
        group.Alpha = hasHad ? .4f : 1;
    }
}

/// <inheritdoc cref="BattleRoyaleMatchingWindowState"/>
public sealed class BattleRoyaleMatchingWindowMainView : TkMainUpdatableView<BattleRoyaleModel>
{
    /// <summary>So many have room on the jetty; more of them scroll.</summary>
    const int Rows = 10;

    /// <summary>From one place to the next, as long as they can be so large.</summary>
    const float Apart = 184,
        Room = 8 * Apart;

    /// <summary>So far the number of a place rises over it.</summary>
    const float Edge = 64;

    public required GroundFace water;
    public required List<RoyaleBoatElement> players;
    public required ScrollArea jetty;
    public required List<BattleRoyaleRewardsSingleRowView> rows;
    public required Label alreadyInGameText;
    public required TkButton helpButton;
    public required Label averageMatchingTimeText;

    /// <summary>Until no room opens any more.</summary>
    public required TimerTextCanvas availabilityTimer;

    internal void FitPlaces(int places)
    {
        while (rows.Count < places)
            rows.Add(BattleRoyaleRewardsSingleRowView.Build(jetty.Content, Left(182).Inset(0, Edge, 0, 0)));
    }

    public override void OnModelUpdated()
    {
        water.Show(Model.ContentModel.Fishery?.SmallIcon);
        bool[] seats = [.. Model.MatchingSlotsStatus];
        RoyaleBoatElement.Fit(players, seats.Length);
        foreach (var (index, boat) in players.Index())
        {
            boat.Node.Active = index < seats.Length;
            if (boat.Node.Active)
                boat.ShowSeat(seats[index], Model.SeatFaces.ElementAtOrDefault(index));
        }
        foreach (var (index, row) in rows.Index())
        {
            row.Node.Active = index < Model.RewardsForPlaces.Count;
            if (!row.Node.Active)
                continue;
            float size = Math.Min(1, Room / Apart / Math.Min(Rows, Model.RewardsForPlaces.Count));
            jetty.Content.SetSize(20 + Model.RewardsForPlaces.Count * Apart * size, null);
            row.Node.Scale = new(size, size, 1);
            row.joint.Node.Active = index > 0;
            row.Node.Onward = 20 + (index + .5f) * Apart * size;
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
            ui.Place(Fill);
            var water = ui.Ground(Fill, Ground.Water);
            water.Line = .24f;
            var stage = ui.Stage();
            stage.Phrase(Spot(0, 1, 900, 80).Inset(44, 26, 0, 0), Skin.Text.Title.ToLeft.Edged(), "royale.title");
            stage.Phrase(
                Spot(0, 1, 1300, 44).Inset(46, 102, 0, 0),
                Skin.Text.Value.Sized(29).ToLeft.Edged(),
                "royale.about"
            );
            var boats = RoyaleBoatElement.BuildAll(stage);
            var jetty = stage.Child(Spot(0, 0, 1510, 168), "Jetty");
            var planks = jetty.Picture(Fill, "ui/deck");
            (planks.Mode, planks.CatchesPointer) = (PictureMode.Cover, false);
            jetty.Box(Top(6).Up(3), Skin.Ink).CatchesPointer = false;
            jetty.Box(Right(6), Skin.Ink).CatchesPointer = false;
            var time = stage.Child(Spot(1, 1, 230, 60).Inset(0, 36, 122, 0), "Time");
            time.Icon(Left(40).High(40), "timer");
            return new()
            {
                water = water,
                availabilityTimer = time.Text(Fill.Inset(50, 0, 0, 0), Skin.Text.Value.Sized(34).ToLeft.Edged())
                    .Node.Add(new TimerTextCanvas()),
                closeButton = stage.Button(Spot(1, 0, 330, 96).Inset(0, 0, 40, 34), Skin.Blue, "cancel"),
                helpButton = stage.RoundButton(Spot(1, 1, 76, 76).Inset(0, 28, 30, 0), "info"),
                players = boats,
                jetty = jetty.Scroll(Fill.Inset(0, -Edge, 6, 0), horizontal: true),
                rows = [],
                alreadyInGameText = stage.Text(Centre(700, 100).Up(40), Skin.Text.Title.Sized(84).Edged()),
                averageMatchingTimeText = stage.Text(Centre(700, 46).Up(-36), Skin.Text.Value.Sized(31).Edged()),
            };
        }
    )
    {
        Open = Examples.Window<BattleRoyaleMatchingWindowState, BattleRoyaleModel>(MatchExamples.RoyaleRoom),
    };
}
