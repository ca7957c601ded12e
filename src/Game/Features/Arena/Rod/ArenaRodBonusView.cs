using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Arena;

/// <summary>A bonus of the rod, or the room for one: what it adds, against which fish, and how far it can grow.</summary>
public sealed class ArenaRodBonusView : BaseUpdatableView<ArenaRodBonusModel>
{
    internal const int MostLevels = 10;

    public required LoadableImage icon;
    public required Label percent;
    public required Label rarity;
    public required PanelFace ground;
    public required StarRow stars;
    public required TkButton tooltipButton;

    [States("on", "off")]
    public required TarnhookStateSwitch isActiveState;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(tooltipButton.OnClick, Explain);
    }

    public override void OnModelUpdated()
    {
        var settings = LiveContent.ArenaGlobalSettings;
        icon.Setup(settings.IconOf(Model.BonusType).ToDefaultEntry());
        percent.Text = Phrasel.Values.AddPercentConverter.Convert(Model.BonusValue);
        rarity.Text = Phrasel.GetPhrasel(Model.RarityContent.RarityName);
        rarity.Tint = Model.RarityContent.RarityColor;
        ground.Look = ArenaRodBonusCardView.In(Model.RarityContent.RarityColor, Model.IsEmptyModel ? .1f : .42f);
        ArenaRodBonusCardView.Show(stars, Model.CurrentLevel, Model.MaxLevel, room: 174);
        isActiveState.Show(!Model.IsEmptyModel);
    }

    void Explain() =>
        ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(
                ground,
                Model.IsEmptyModel
                    ? Phrasel.GetPhrasel(LiveContent.ArenaGlobalSettings.Phrasels.rodEmptyBonusTooltipPhraselId ?? "")
                    : $"{Phrasel.GetPhrasel(LiveContent.ArenaGlobalSettings.NameOf(Model.BonusType))} {Phrasel.Values.AddPercentConverter.Convert(Model.BonusValue)}\n{ArenaRodBonusCardView.Against(Model)}",
                isPhraselText: false
            ),
            true
        );

    public static readonly Template<ArenaRodBonusView> Element = new(
        "arena/bonus",
        ui =>
        {
            ui.Place(Centre(190, 170));
            var ground = ui.Panel(Fill, Skin.Tile with { Radius = 22, Shadow = 3 });
            var icon = ui.Image(Top(72).Wide(72).Up(-34));
            var percent = ui.Text(Bottom(44).Up(30), Skin.Text.Value.Sized(34).Edged());
            var stars = ui.Stars(Bottom(28).Wide(87).Up(6), 28, 0, of: MostLevels);
            return new()
            {
                ground = ground,
                rarity = ui.Text(Top(30).Inset(8, 6, 8, 0), Skin.Text.Small.Sized(24)),
                icon = icon,
                percent = percent,
                stars = stars,
                tooltipButton = ui.Button(Fill, Colour.White with { A = 0 }),
                isActiveState = ui.Switch("on", "off")
                    .Show(percent, "on")
                    .Show(stars, "on")
                    .Change(icon, i => i.Color, (i, tint) => i.Color = tint, null, Colour.White, ("off", Pale)),
            };
        }
    );

    static readonly Colour Pale = Colour.White with { A = .28f };
}

/// <summary>A bonus that the player can choose, as it would be then.</summary>
public sealed class ArenaRodBonusCardView : BaseView<ArenaRodBonusModel>
{
    /// <summary>Of the roll, in seconds.</summary>
    const float Roll = .9f,
        Face = .07f;

    public required PanelFace ground;
    public required LoadableImage icon;
    public required Label percent;
    public required PhraselText perkName;
    public required Label against;
    public required StarRow stars;
    public required Node isNew;
    public required Box chosen;
    public required TkButton selectButton;

    /// <summary>Of what it would become.</summary>
    public OrderedDelegate<ArenaRodBonusModel> SelectButtonClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(selectButton.OnClick, () => SelectButtonClicked.Invoke(Model));
    }

    protected override void OnModelChanged(ArenaRodBonusModel? oldModel, ArenaRodBonusModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        Show(newModel);
    }

    public void Select(bool isSelected) => chosen.Node.Active = isSelected;

    /// <summary>Others run through it before it stays.</summary>
    /// <param name="others">All that could have come.</param>
    /// <param name="place">From the first card on they stop one after the other.</param>
    public Task<bool> PlayRotationAnimation(IReadOnlyList<ArenaRodBonusModel> others, int place)
    {
        var last = -1;
        var seconds = Roll + .14f * place;
        return Sequence.RunAsync(
            ground,
            Node.Lifetime,
            Step.Value(
                0,
                seconds / Face,
                seconds,
                value =>
                {
                    if ((int)value == last || others.Count == 0)
                        return;
                    last = (int)value;
                    Show(others[Random.Shared.Next(others.Count)]);
                }
            ),
            Step.Call(() =>
            {
                Show(Model);
                Sound.PlaySoundEffect(SoundName.BOOSTER_CARD_REVEAL);
            }),
            Step.Punch(ground, .08f, .3f)
        );
    }

    void Show(ArenaRodBonusModel bonus)
    {
        var settings = LiveContent.ArenaGlobalSettings;
        icon.Setup(settings.IconOf(bonus.BonusType).ToDefaultEntry());
        perkName.Setup(settings.NameOf(bonus.BonusType));
        percent.Text = Phrasel.Values.AddPercentConverter.Convert(bonus.BonusValueAfter);
        against.Text = Against(bonus);
        against.Tint = bonus.RarityContent.RarityColor;
        ground.Look = In(bonus.RarityContent.RarityColor, .42f);
        Show(stars, bonus.LevelAfter, bonus.MaxLevel, room: 340);
        stars.IsLastNew = true;
        isNew.Active = bonus.IsNewBonus;
    }

    /// <summary>Many levels have smaller stars.</summary>
    internal static void Show(StarRow stars, int level, int of, float room)
    {
        (stars.Lit, stars.Most) = (level, of);
        stars.Node.Scale = new(Math.Min(1, room / stars.Node.Size.X));
    }

    /// <summary>"Against rare fish".</summary>
    internal static string Against(ArenaRodBonusModel bonus) =>
        $"{Phrasel.GetPhrasel(bonus.RarityContent.PluralRarityName)} {Phrasel.GetPhrasel(LiveContent.ArenaGlobalSettings.Phrasels.rodFishSuffixPhraselId ?? "")}";

    /// <summary>A tile with as much of a colour.</summary>
    internal static PanelLook In(Colour colour, float share) =>
        Skin.Tile with
        {
            Top = Colour.Mix(Skin.Tile.Top, colour, share),
            Bottom = Colour.Mix(Skin.Tile.Bottom, colour, share * .5f),
            Radius = 22,
            Shadow = 4,
        };

    public static readonly Template<ArenaRodBonusCardView> Element = new(
        "arena/bonus-card",
        ui =>
        {
            ui.Place(Centre(372, 350));
            var ground = ui.Panel(Fill, Skin.Tile);
            var chosen = ground.ChosenRim(24);
            chosen.Node.Active = false;
            var fresh = ground.Chip(Spot(1, 1, 110, 44).Up(12).Along(10), Skin.Green, "arena.bonus.new").Node.Parent!;
            return new()
            {
                ground = ground,
                icon = ground.Image(Top(104).Wide(104).Up(-22)),
                percent = ground.Text(Top(74).Inset(20, 122, 20, 0), Skin.Text.Title.Sized(66).Edged()),
                perkName = ground.Phrase(Top(44).Inset(16, 194, 16, 0), Skin.Text.Value.Sized(34)),
                against = ground.Text(Top(38).Inset(14, 240, 14, 0), Skin.Text.Value.Sized(28)),
                stars = ground.Stars(Bottom(40).Wide(123).Up(18), 40, 0, of: ArenaRodBonusView.MostLevels),
                isNew = fresh,
                chosen = chosen,
                selectButton = ground.Button(Fill, Colour.White with { A = 0 }),
            };
        }
    );
}
