using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Features.PowerScore;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Rules.Clans;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Arena;

/// <summary>A clan in the arena on its flag: sign, name, points, and who has won most of them.</summary>
public sealed class ArenaClanInfoView : BaseView<ArenaClanInfoModel>
{
    public required ClanAvatarView badge;
    public required Label clanName;
    public required Label points;

    /// <summary>Beside them, where the design has a small sign for points.</summary>
    public required LoadableImage pointsIcon;
    public required Label power;
    public required PlayerAvatarView bestPlayer;
    public required Label bestPoints;
    public required TkButton button;

    /// <summary>The one that leads wears it.</summary>
    public required Node crown;

    int shown = -1;

    /// <summary>They count up from what was there before.</summary>
    public void ShowPoints(int sum)
    {
        if (shown < 0)
            points.Text = $"{sum:N0}";
        else if (shown != sum)
            Sequence.Run(
                points.Node,
                Step.Value(shown, sum, .6f, value => points.Text = $"{value:N0}"),
                Step.Join(Step.Punch(points, .12f, .5f))
            );
        shown = sum;
    }

    public void ShowBest(PlayerProfileModel? player, long sum)
    {
        bestPlayer.Node.Active = bestPoints.Node.Active = player is not null;
        bestPoints.Text = $"{sum:N0}";
    }

    /// <summary>The player's own clan.</summary>
    public static readonly Template<ArenaClanInfoView> LeftSide = new("arena/clan-left", ui => Build(ui, isLeft: true));

    /// <summary>The other one.</summary>
    public static readonly Template<ArenaClanInfoView> RightSide = new(
        "arena/clan-right",
        ui => Build(ui, isLeft: false)
    );

    /// <summary>They look at each other.</summary>
    static ArenaClanInfoView Build(Node ui, bool isLeft)
    {
        ui.Place(Centre(760, 172));
        float side = isLeft ? 0 : 1,
            inwards = isLeft ? 1 : -1;
        var flag = ui.ClanFlag(Fill, isLeft ? Skin.Red : Skin.Blue);
        var button = ui.Button(Fill, Colour.White with { A = 0 });
        var value = Skin.Text.Title.Sized(76).In(isLeft ? Skin.Gold.Light : Colour.White).Edged();
        var name = Skin.Text.Value.Sized(34).In(Colour.White).Edged();
        var badge = flag.Put(ClanAvatarView.Element, Spot(side, 1, 170, 170).Along(inwards * 120).Up(-8));
        var strength = flag.Child(Spot(side, 1, 112, 84).Along(inwards * 538).Up(-18), "Power");
        strength.Icon(Spot(.5f, 1, 36, 36), "energy");
        return new()
        {
            button = button,
            crown = badge.Node.Icon(Spot(1 - side, 0, 64, 64).Along(inwards * 10).Up(-4), "crown").Node,
            badge = badge,
            points = flag.Text(
                Spot(side, 1, 226, 88).Along(inwards * 306).Up(-16),
                isLeft ? value.ToLeft : value.ToRight
            ),
            pointsIcon = flag.Image(Spot(side, 1, 40, 40).Along(inwards * 494).Up(-40)),
            power = strength.Text(Bottom(44), Skin.Text.Value.Sized(28).In(Colour.White).Edged()),
            clanName = flag.Text(
                Spot(side, 1, 300, 44).Along(inwards * 306).Up(-102),
                isLeft ? name.ToLeft : name.ToRight
            ),
            bestPlayer = flag.Put(PlayerAvatarView.Element, Spot(1 - side, 1, 84, 84).Along(inwards * -22).Up(-14)),
            bestPoints = flag.Text(
                Spot(1 - side, 1, 110, 34).Along(inwards * -9).Up(-100),
                Skin.Text.Value.Sized(28).In(Skin.Gold.Light).Edged()
            ),
        };
    }
}

/// <inheritdoc cref="ArenaClanInfoView"/>
/// <param name="changed">Both clans are compared then.</param>
public sealed class ArenaClanInfoController(Action changed)
    : BaseController<ArenaClanInfoView, ArenaClanInfoModel, ArenaContext>
{
    readonly PlayerAvatarController bestPlayer = new();

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.button.OnClick,
            () => Context.Game.EventSink.Invoke("Event_ClanInfoOpened", Model.ClanInfo.clanId)
        );
    }

    /// <summary>Clans of one league wear the same frame.</summary>
    internal static ClanGamesClanInfoModel ClanOf(ArenaClanInfoModel clan, ArenaContext context) =>
        ClanGamesClanInfoModel.FromProto(
            clan.ClanInfo,
            clan.IsPlayerClan,
            context.Game.ClanSeasonManager.ClanSeasonModel.PlayerLeague?.ClanFrame
        );

    void Show()
    {
        var clan = ClanOf(Model, Context);
        View.badge.Setup(clan.ClanBadge);
        View.clanName.Text = Label.Escape(clan.ClanName);
        View.power.Text = PowerScoreUtils.FormatPowerScorePoints(clan.PowerScore, shorten: true);
        View.power.Node.Parent!.Active = clan.PowerScore > 0 && Context.Game.PlayerManager.IsPowerScoreEnabled;
        var sign = LiveContent.ArenaGlobalSettings.PointsSmallIcon.ToDefaultEntry();
        View.pointsIcon.Setup(sign);
        if (sign.IsValid())
            View.points.Node.SetSize(178, null);
        View.ShowPoints(Model.Points.Value);
        var best = Model.BestPlayer.IsEmpty
            ? null
            : Context.Game.ArenaManager.LiveUpdateModel.GetPlayer(Model.BestPlayer.PlayerId);
        View.ShowBest(best, Model.BestPlayer.Points);
        if (best is not null)
            SetupChild(bestPlayer, View.bestPlayer, best);
        changed();
    }
}

/// <summary>Both clans of the arena, and between them a bar that says who leads.</summary>
public sealed class ArenaResultsView : BaseUpdatableView<ArenaModel>
{
    public required ArenaClanInfoView PlayerClanInfo;
    public required ArenaClanInfoView OpponentClanInfo;
    public required Bar progressBar;

    /// <summary>How far the player is with his own prize.</summary>
    public required Label ownPoints;

    /// <summary>What it is if the player's clan wins, and if it does not.</summary>
    public required IReadOnlyList<ArenaPrizeElement> prizes;

    /// <summary>How much of all points the player's clan has.</summary>
    public void ShowShare(float share) =>
        Sequence.Run(progressBar.Node, Step.Value(progressBar.Value, share, .6f, value => progressBar.Value = value));

    public static readonly Template<ArenaResultsView> Element = new(
        "arena/results",
        ui =>
        {
            ui.Place(Top(180));
            return new()
            {
                PlayerClanInfo = ui.Put(ArenaClanInfoView.LeftSide, Spot(0, 1, 760, 172)),
                OpponentClanInfo = ui.Put(ArenaClanInfoView.RightSide, Spot(1, 1, 760, 172)),
                progressBar = Split(ui),
                ownPoints = ui.Text(Top(38).Wide(700).Up(-186), Skin.Text.Value.Sized(30).In(Skin.Gold.Light).Edged()),
                prizes =
                [
                    ArenaPrizeElement.Build(ui, Top(72).Wide(300).Up(-234).Along(-75), ArenaPrize.Won),
                    ArenaPrizeElement.Build(ui, Top(72).Wide(180).Up(-234).Along(180), ArenaPrize.Lost),
                ],
            };
        }
    )
    {
        Open = ArenaExamples.Home,
    };

    /// <summary>Red from the left against blue from the right.</summary>
    static Bar Split(Node ui)
    {
        var other = ui.Bar(Top(22).Wide(320).Up(-158), Skin.Blue, 1);
        return other.Node.Child(Fill).Add(new Bar(Skin.Red) { HasWell = false, Value = .5f });
    }
}

/// <summary>The pack that is most of a prize, small; a press tells what is in it.</summary>
public sealed class ArenaPrizeElement : Component
{
    public required string rewardId;
    public required CompositeRewardElement pack;

    public void Show(bool isOpen)
    {
        var things = LiveContent.GetReward(rewardId) is { } reward
            ? ModelHandlers.PackModelHandlerInstance.Convert(reward).ToList()
            : [];
        Node.Active = isOpen && things.Count > 0;
        if (!Node.Active)
            return;
        pack.Setup(things.Find(thing => thing.Booster is not null) ?? things[0]);
        // So small nobody could read it.
        pack.labelStateSwitch.Live?.ChangeState("None");
    }

    public static ArenaPrizeElement Build(INode ui, At at, string rewardId)
    {
        var place = ui.Child(at, rewardId);
        var pack = place.Put(RewardElements.Bare, Spot(0, .5f, 180, 200).Turn(0, .5f));
        pack.Node.Scale = new(.4f, .4f, 1);
        place.Phrase(
            Fill.Inset(78, 0, 0, 0),
            Skin.Text.Value.Sized(26).In(Colour.White).ToLeft.Edged(),
            rewardId == ArenaPrize.Won ? "arena.prize.won" : "arena.prize.lost"
        );
        return place.Add(new ArenaPrizeElement { rewardId = rewardId, pack = pack });
    }
}

/// <inheritdoc cref="ArenaResultsView"/>
public sealed class ArenaResultsController : BaseController<ArenaResultsView, ArenaModel, ArenaContext>
{
    readonly ArenaClanInfoController playerClan,
        opponentClan;

    /// <summary>1 for the player's clan, -1 for the other one.</summary>
    int? leader;

    /// <summary>The player's own.</summary>
    int shownPoints = -1;

    public ArenaResultsController() => (playerClan, opponentClan) = (new(ShowShare), new(ShowShare));

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, ShowClans);
        ModelObserver.Observe(Model.OwnPoints, _ => ShowOwnPoints());
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        foreach (var prize in View.prizes)
            Dispatcher.RegisterEvent(
                prize.pack.RewardClicked,
                reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess)
            );
    }

    void ShowOwnPoints()
    {
        int points = Model.OwnPoints.Value;
        // He has just brought enough, and sees it as he is back from the fight.
        if (shownPoints is >= 0 and < ArenaPrize.Points && points >= ArenaPrize.Points)
            Sequence.Run(View.ownPoints, Step.Wait(.6f), Step.Punch(View.ownPoints, .4f, .8f));
        shownPoints = points;
        View.ownPoints.Node.Active = points >= 0 && Model.Status == ArenaStatus.Active;
        foreach (var prize in View.prizes)
            prize.Show(isOpen: View.ownPoints.Node.Active);
        View.ownPoints.Text = Phrasel.GetPhrasel(
            points < ArenaPrize.Points ? "arena.ranking.prize" : "arena.prize.safe",
            points
        );
    }

    ArenaClanInfoModel? Own => Model.ClanResults.FirstOrDefault(clan => clan.IsPlayerClan);
    ArenaClanInfoModel? Other => Model.ClanResults.FirstOrDefault(clan => !clan.IsPlayerClan);

    void ShowClans()
    {
        ShowOwnPoints();
        // There is nothing to compare without a second one.
        View.Node.Active = Own is not null && Other is not null;
        if (Own is not { } own || Other is not { } other)
            return;
        SetupChild(playerClan, View.PlayerClanInfo, own);
        SetupChild(opponentClan, View.OpponentClanInfo, other);
    }

    void ShowShare()
    {
        int own = Own?.Points.Value ?? 0,
            all = own + (Other?.Points.Value ?? 0);
        View.ShowShare(all > 0 ? (float)own / all : .5f);
        int leads = Math.Sign(2 * own - all);
        View.PlayerClanInfo.crown.Active = leads > 0;
        View.OpponentClanInfo.crown.Active = leads < 0;
        if (Status == Status.Active && leader is { } before && leads != before && leads != 0)
            Sound.PlaySmall(leads > 0 ? "lead-taken" : "lead-lost");
        leader = leads;
    }
}
