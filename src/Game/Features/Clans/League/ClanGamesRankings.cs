using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>The clans of a league by what they have won until now.</summary>
public sealed class ClanGamesClanRankingController
    : BaseController<ClanGamesClanRankingView, ClanGamesModel, TarnhookContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.ClanGamesClanRankingModel, () => View.Show(Model.ClanGamesClanRankingModel));
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        View.ShowCondition(
            LiveContent
                .GetClanSeason(Model.ClanGamesDashboardModel.SeasonId, canBeNull: true)
                ?.PlayoffsConditionDescription
        );
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        MainThread.Forget(Context.Game.ClanSeasonManager.RequestUpdatedClanRankingModel(Model.IsHighestLeague));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ClanClicked, clan => Context.Game.ClanManager.OpenDetails(clan.ClanId));
    }
}

/// <inheritdoc cref="ClanGamesClanRankingController"/>
public sealed class ClanGamesClanRankingView : BaseView<ClanGamesModel>
{
    public required Label descriptionLeftText;
    public required Node trophy;
    public required Label descriptionRightText;

    /// <summary>Whether it can still change; not where that is known.</summary>
    public Label? headerText;
    public required ViewContainer masterGroupClanRanking;
    public required ViewContainer relegationGroupClanRanking;

    /// <summary>Floats between the boats of those who play for the top and of the others.</summary>
    public Node? line;
    public Template<ClanGamesClanRankingEntryView> row = ClanGamesClanRankingEntryView.Row;

    public OrderedDelegate<ClanGamesClanInfoModel> ClanClicked { get; } = new();

    public void Show(ClanGamesClanRankingModel ranking)
    {
        headerText?.Text = ranking.HeaderState switch
        {
            "Live" => Phrasel.GetPhrasel("league.live"),
            "Waiting" => Phrasel.GetPhrasel("league.waiting"),
            "Finished" => Phrasel.GetPhrasel("league.finished"),
            _ => "",
        };
        masterGroupClanRanking.Setup(Rows(ranking.MasterEntriesModel));
        relegationGroupClanRanking.Setup(Rows(ranking.RelegationEntriesModel));
        line?.Active = ranking is { MasterEntriesModel.Count: > 0, RelegationEntriesModel.Count: > 0 };
        if (line is { Active: true })
            line.Place(
                Left(30)
                    .Along(
                        LeagueBoat.Near.Between(
                            ranking.MasterEntriesModel[^1].Way,
                            ranking.RelegationEntriesModel[0].Way
                        ) + RowInset
                    )
            );
    }

    Adapter Rows(IReadOnlyList<ClanGamesClanRankingEntryModel> entries) =>
        new TkUniformListAdapter<ClanGamesClanRankingEntryModel>(row, entries).WithAction(element =>
            ((ClanGamesClanRankingEntryView)element).ClanClicked = ClanClicked.Invoke
        );

    /// <summary>What it takes to play for the top, with a trophy in the middle of the sentence.</summary>
    public void ShowCondition(string? key)
    {
        var parts = (key is null ? "" : Phrasel.GetPhrasel(key)).Split("{icon}");
        trophy.Active = parts.Length > 1;
        // Without one the sentence has the whole line.
        if (!trophy.Active)
        {
            descriptionLeftText.Node.Place(Bottom(40));
            descriptionLeftText.Style = descriptionLeftText.Style.ToLeft;
        }
        descriptionLeftText.Text = parts[0].TrimEnd();
        descriptionRightText.Text = parts.Length > 1 ? parts[1].Replace("{newLine}", " ").Trim() : "";
    }

    const float Row = 84;

    public static readonly Template<ClanGamesClanRankingView> Page = new(
        "clans/league-ranking",
        ui =>
        {
            ui.EventPage();
            // As wide as its rows: titles and floats lie among them.
            var page = ui.Child(Left(1340), "Ranking");
            var words = Skin.Text.Value.Sized(28).Edged();
            page.Phrase(Top(40), words.ToLeft, "league.master");
            page.Phrase(Top(40).Inset(0, 44 + 4 * Row, 0, 0), words.ToLeft, "league.relegation");
            return new()
            {
                line = LeagueBoat.Line(page, Row, 46),
                descriptionLeftText = page.Text(Spot(0, 0, 484, 40), words.ToRight),
                trophy = page.Icon(Spot(0, 0, 36, 36).Along(492), "trophy").Node,
                descriptionRightText = page.Text(Spot(0, 0, 800, 40).Along(536), words.ToLeft),
                headerText = page.Text(Top(40), words.ToRight.In(Skin.Sun)),
                masterGroupClanRanking = page.List(Top(4 * Row).Inset(0, 42, 0, 0), Flow.Down(4)),
                relegationGroupClanRanking = page.List(Top(4 * Row).Inset(0, 86 + 4 * Row, 0, 0), Flow.Down(4)),
            };
        }
    );

    /// <summary>Both groups side by side, larger and without their boats.</summary>
    public static readonly Template<ClanGamesClanRankingView> Groups = new(
        "clans/league-groups",
        ui =>
        {
            const float Wide = 640;
            ui.Place(Centre(1320, 570));
            var title = Skin.Text.Heading.Edged();
            var words = Skin.Text.Value.Sized(32).Edged();
            ui.Phrase(Spot(0, 1, Wide, 56), title.In(Colour.Hex("#D4F08C")), "league.master");
            ui.Phrase(Spot(1, 1, Wide, 56), title.In(Colour.Hex("#FFB29A")), "league.relegation");
            var condition = ui.Child(Bottom(44), "Condition");
            condition.Add(
                new HorizontalGroup
                {
                    Spacing = 10,
                    Align = new(.5f, .5f),
                    ControlWidth = true,
                    ControlHeight = true,
                }
            );
            var before = condition.Text(Fill, words);
            var trophy = condition.Icon(Fill, "trophy");
            trophy.Node.Add(new LayoutItem { Min = new(42, 42), Preferred = new(42, 42) });
            return new()
            {
                row = ClanGamesClanRankingEntryView.Card,
                descriptionLeftText = before,
                trophy = trophy.Node,
                descriptionRightText = condition.Text(Fill, words),
                masterGroupClanRanking = ui.List(Left(Wide).Inset(0, 64, 0, 60), Flow.Down(4)),
                relegationGroupClanRanking = ui.List(Right(Wide).Inset(0, 64, 0, 60), Flow.Down(4)),
            };
        }
    );

    /// <summary>Rows stand in the middle of their list.</summary>
    const float RowInset = 5;
}

/// <summary>A clan in the ranking.</summary>
public sealed class ClanGamesClanRankingEntryView : BaseElement<ClanGamesClanRankingEntryModel>
{
    public required RankingPlaceElement place;
    public required ClanAvatarView badge;
    public required Label clanName;
    public required ClanGamesTrophiesElement trophies;
    public required Label points;
    public required TkButton button;
    public LeagueBoat? boat;

    public Action<ClanGamesClanInfoModel>? ClanClicked { get; set; }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(
            button.OnClick,
            () =>
            {
                if (Model.ClanInfo is { } clan)
                    ClanClicked?.Invoke(clan);
            }
        );
    }

    protected override void OnModelChanged(
        ClanGamesClanRankingEntryModel? oldModel,
        ClanGamesClanRankingEntryModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        place.Setup(new(newModel.Place));
        badge.Node.Active = newModel.ClanInfo is not null;
        if (newModel.ClanInfo is { } clan)
            badge.Setup(clan.ClanBadge);
        clanName.Text = Label.Escape(newModel.ClanInfo?.ClanName ?? "?");
        trophies.Setup(newModel.Results);
        points.Text = Phrasel.GetPhrasel("league.points", newModel.MatchPoints);
        var isOwn = newModel.ClanInfo is { IsPlayerClan: true };
        // Its boat lies in the light; without one its name does.
        clanName.Tint = isOwn && boat is null ? Skin.Sun : Colour.White;
        boat?.Sail(newModel.Place, isOwn, newModel.Way);
    }

    public static readonly Template<ClanGamesClanRankingEntryView> Row = new(
        "clans/league-row",
        ui =>
        {
            ui.Place(Centre(1330, 80));
            return new()
            {
                boat = LeagueBoat.Create(ui, LeagueBoat.Near),
                place = ui.Put(RankingPlaceElement.Template, Left(56).High(56).Along(14)),
                badge = ui.Put(ClanAvatarView.Element, Left(72).High(72).Along(82)),
                clanName = ui.Text(Left(330).High(46).Along(166).Up(14), Skin.Text.Value.Sized(32).ToLeft.Edged()),
                trophies = ui.Put(ClanGamesTrophiesElement.Element, Left(180).High(34).Along(166).Up(-22)),
                points = ui.Text(Left(190).Along(490), Skin.Text.Value.Sized(30).ToRight.Edged()),
                button = ui.Button(Fill, Colour.White with { A = 0 }),
            };
        }
    );

    public static readonly Template<ClanGamesClanRankingEntryView> Card = new(
        "clans/league-card",
        ui =>
        {
            ui.Place(Centre(630, 106));
            var trophies = ui.Put(ClanGamesTrophiesElement.Element, Spot(0, 0, 180, 34).Turn(0, 0).Inset(196, 0, 0, 8));
            trophies.Node.Scale = new(1.25f);
            return new()
            {
                place = ui.Put(RankingPlaceElement.Template, Left(68).High(68).Along(10)),
                badge = ui.Put(ClanAvatarView.Element, Left(96).High(96).Along(88)),
                clanName = ui.Text(Top(52).Inset(196, 4, 10, 0), Skin.Text.Value.Sized(42).ToLeft.Edged()),
                trophies = trophies,
                points = ui.Text(Spot(1, 0, 190, 44).Inset(0, 0, 10, 6), Skin.Text.Value.Sized(30).ToRight.Edged()),
                button = ui.Button(Fill, Colour.White with { A = 0 }),
            };
        }
    );
}

/// <summary>What everybody of the player's clan has brought this week; the first are its champions.</summary>
public sealed class ClanGamesChampionsRankingController
    : BaseController<ClanGamesChampionsRankingView, ClanGamesChampionsRankingModel, TarnhookContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        MainThread.Forget(Context.Game.ClanSeasonManager.RequestUpdatedClanMateRankingModel(false));
    }

    /// <summary>The champions, the others who have helped, and those who have not yet.</summary>
    void Show()
    {
        var rest = Model.PlayerEntries.Skip(Model.ChampionsAmount).ToLookup(entry => entry.Points > 0);
        View.championGroupRanking.Setup(
            CompoundAdapter.Concatenate([
                List(Model.PlayerEntries.Take(Model.ChampionsAmount)),
                .. Part("league.others", rest[true]),
                .. Part("league.resting", rest[false]),
            ])
        );
    }

    IEnumerable<Adapter> Part(string key, IEnumerable<ClanGamesClanPlayerEntryModel> entries) =>
        entries.Any() ? [ClanListTitleElement.Above(Phrasel.GetPhrasel(key)), List(entries)] : [];

    Adapter List(IEnumerable<ClanGamesClanPlayerEntryModel> entries) =>
        RankingRowController.List(
            this,
            // Who has brought nothing has no place yet.
            entries.Select(entry => new RankingRowModel(
                entry.Points > 0 ? entry.Place : 0,
                entry.PlayerProfile,
                $"{entry.Points:N0}"
            )
            {
                Reward = ClanChampions.Crown(entry.IsClanChampion),
            }),
            RankingRowView.StrongRow
        );
}

/// <inheritdoc cref="ClanGamesChampionsRankingController"/>
public sealed class ClanGamesChampionsRankingView : BaseView<ClanGamesChampionsRankingModel>
{
    public required ViewContainer championGroupRanking;

    public static readonly Template<ClanGamesChampionsRankingView> Page = new(
        "clans/league-champions",
        ui =>
        {
            ui.EventPage();
            ui.Phrase(Top(40), Skin.Text.Value.Sized(26).Edged(), "new_tournament_setup_champions_ranking_pkt_tooltip");
            return new() { championGroupRanking = ui.List(Fill.Inset(0, 50, 0, 0), Flow.Down(8)) };
        }
    );
}
