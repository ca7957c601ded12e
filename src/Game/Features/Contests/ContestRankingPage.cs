using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Features.Events;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Ranks;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Contests;

/// <summary>Who leads, where the player stands among the others, and with which fish he gains most.</summary>
public sealed class ContestRankingController : BaseController<ContestRankingView, ContestModel, TarnhookContext>
{
    readonly RewardListController kit = new();
    readonly PodiumStepController[] podium;

    public ContestRankingController() =>
        podium = [.. Enumerable.Range(0, 3).Select(_ => new PodiumStepController { PrizesClicked = ShowPrizes })];

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, ShowRanking);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.claimButton.OnClick, Claim);
        Dispatcher.RegisterEvent(
            View.fishButton.OnClick,
            () =>
            {
                if (Model.Target is { } fish)
                    Context.Game.FishFor(Model, fish);
            }
        );
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        // The winner comes last.
        foreach (var (index, step) in View.podium.Index())
            step.Rise((View.podium.Count - index) * .12f);
    }

    void ShowRanking()
    {
        var rows = Model.Ranking.Select(Row).ToList();
        foreach (var (index, step) in podium.Index())
            SetupChild(
                step,
                View.podium[index],
                new PodiumStepModel(index + 1, rows.ElementAtOrDefault(index), Model.RewardFor(index + 1)?.Reward)
            );
        ShowLeaps();
        View.list.Show(this, [.. rows.Skip(podium.Length)], Own(rows), isNews: true);
        // The first ones are rivals, too.
        View.list.Empty.Node.Active &= rows.Count == 0;
        View.Show(Model);
        ShowBundle();
    }

    /// <summary>Whoever has passed another one of the first three changes places with him, once.</summary>
    void ShowLeaps()
    {
        const float OnceTheyStand = .9f;
        string[] now = [.. Model.Ranking.Take(podium.Length).Select(entry => entry.Player.Id)];
        foreach (var (place, who) in now.Index())
            if (Model.SeenPodium.ToList().IndexOf(who) is >= 0 and var before && before != place)
                View.podium[place].LeapFrom(View.podium[before], OnceTheyStand);
        Model.SeenPodium = now;
    }

    /// <summary>Also before his first catch: then it says how he gets a place.</summary>
    RankingRowModel? Own(List<RankingRowModel> rows)
    {
        if (Model.IsViewer)
            return null;
        var own = rows.Find(row => row.Player.IsCurrentPlayer);
        var isOn = Model.Status.State == EventState.Active;
        if (own is null && Model.MyPlace == 0 && !isOn)
            return null;
        // A server may list only the first ones.
        var me = Context.Game.PlayerManager.Player.Profile;
        return (own ?? (Model.MyPlace > 0 ? Row(new(Model.MyPlace, Model.Score, me, IsMe: true)) : new(0, me, ""))) with
        {
            Rod = null,
            Aim = isOn ? Model.NextAim : null,
        };
    }

    void ShowPrizes() =>
        Context.ChangeState<RankingRewardWindowState, RankingRewardWindowModel>(
            new([
                .. from row in Model.Rewards
                where row.Reward is not null
                select new ShortEventRankingRewardModel(row.MinPlace, row.MaxPlace, row.Reward!),
            ]),
            ChangeStateFlag.Add
        );

    Task Claim() => Context.Game.ChallengesManager.ClaimReward((ChallengeModel)Model);

    void ShowBundle()
    {
        var bundle = Model is ChallengeModel { IsViewer: false, CanClaim: false } challenge ? challenge.Bundle : null;
        View.bundle.Show(bundle, () => MainThread.Forget(Buy(bundle!)));
        if (View.bundle.Node.Active)
            SetupChild(kit, View.bundle.rewards, RewardListModel.CreateFromRewardContentModel(bundle!.Reward));
    }

    async Task Buy(ShopBundleModel bundle)
    {
        await Context.Game.ShopManager.BuyBundle(
            bundle,
            LiveContent.PaymentGlobalSettings.PurchaseChallengeBundleDirectlyEnabled,
            ShopEnterModel.FromChallenge(Model.Id)
        );
        if (Status != Status.Destroyed)
            ShowBundle();
    }

    RankingRowModel Row(ContestEntryModel entry) =>
        new(entry.Place, entry.Player, $"{entry.Score:N0}")
        {
            Prizes = Model.RewardFor(entry.Place)?.Reward,
            HidesLevels = LiveContent.Settings.PlayersLevelVisibility.ChampionshipsRankingHide,
            Rod = entry.Rod,
            Perks = entry.Perks,
            FishId = entry.FishId,
            Variant = entry.FishVariant?.Badge.ToDefaultEntry(),
        };
}

/// <inheritdoc cref="ContestRankingController"/>
public sealed class ContestRankingView : BaseView<ContestModel>
{
    public required IReadOnlyList<PodiumStepView> podium;
    public required PaperRankList list;
    public required Label standing;
    public required SwimmingFish fish;
    public required Label advice;

    /// <summary>For who only watches.</summary>
    public required Label condition;
    public required TkButton fishButton;
    public required TkButton claimButton;
    public required SurvivalBundleElement bundle;

    public void Show(ContestModel contest)
    {
        var isOn = contest.Status.State == EventState.Active;
        var canClaim = contest is ChallengeModel { CanClaim: true };
        // How many there are is known once he is among them: a server may list only the first ones.
        standing.Text =
            contest.MyPlace == 0 ? Phrasel.GetPhrasel("contests.ranking")
            : contest.Ranking.Any(entry => entry.IsMe)
                ? Phrasel.GetPhrasel("contests.standing", contest.MyPlace, contest.Ranking.Count)
            : Phrasel.GetPhrasel("contests.place", contest.MyPlace);
        var target = isOn && !contest.IsViewer ? contest.Target : null;
        fishButton.Node.Active = target is not null && !canClaim;
        fish.Show(fishButton.Node.Active ? contest.PictureOf(target!) : null);
        claimButton.Node.Active = canClaim;
        advice.Text = isOn && !contest.IsViewer ? contest.Advice ?? "" : "";
        condition.Text = isOn && contest is ChallengeModel { IsViewer: true, Condition: var what } ? what : "";
        // Where nothing is left to do, the ranking has the whole sheet.
        list.Node.Place(Fill.Inset(22, 74, 22, isOn || canClaim ? 236 : 22));
    }

    public static readonly Template<ContestRankingView> Page = new(
        "contests/ranking",
        ui =>
        {
            ui.Place(Centre(1920, 1080));
            var steps = PodiumStepView.BuildAll(ui, Spot(0, 0, 906, 386).Along(84).Up(ContestView.Jetty));
            var sheet = ui.Panel(Right(ContestView.Sheet).Inset(0, 188, 32, 24), Skin.Sheet);
            var text = Skin.Text.Value.In(Skin.OnPaper).ToLeft;
            sheet.Box(Bottom(3).Inset(36, 0, 36, 0).Up(226), Skin.OnPaper with { A = .25f }).CatchesPointer = false;
            return new()
            {
                podium = steps,
                standing = sheet.Text(Top(50).Inset(44, 16, 40, 0), text.Sized(38)),
                list = PaperRankList.Build(sheet, Fill.Inset(22, 74, 22, 236)),
                fish = SwimmingFish.Build(sheet, Spot(0, 0, 440, 130).Along(30).Up(82)),
                advice = sheet.Text(Spot(0, 0, 440, 44).Along(40).Up(28), text.Sized(29)),
                condition = sheet.Text(
                    Bottom(170).Inset(40, 0, 40, 0).Up(28),
                    Skin.Text.Body.Sized(34).In(Skin.OnPaper).ToLeft
                ),
                fishButton = sheet
                    .Button(Spot(1, 0, 274, 100).Along(-30).Up(30), Skin.Red, "contests.go", "cast")
                    .AsMain(),
                claimButton = sheet.Button(Spot(1, 0, 340, 100).Along(-30).Up(30), Skin.Gold, "contests.claim"),
                bundle = SurvivalBundleElement.BuildFlat(ui, Spot(0, 0, 906, 124).Along(84).Up(10)),
            };
        }
    );
}
