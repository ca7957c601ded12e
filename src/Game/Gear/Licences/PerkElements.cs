using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>A perk: what it is for, and how much it helps. An empty place looks like one.</summary>
public sealed class PerkSlotElement : BaseElement<BasePerkModel>
{
    public required PerkIconElement icon;
    public required PerkEffectElement[] effects;
    public required PhraselText perkDescription;

    /// <summary>Its name once more, along the rim of a stamp.</summary>
    public CircularTextMeshModifier? rim;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        icon.ForceSetup(Model);
        foreach (var effect in effects)
            effect.ForceSetup(Model);
        perkDescription.Setup(Model.PerkModel?.TranslationId ?? "noPerkName");
        if (rim.Live is { } ring)
            ring.Text = Model.PerkModel is { } perk
                ? Phrasel.GetPhrasel(perk.TranslationId).ToUpper(CultureInfo.CurrentCulture)
                : "";
    }

    static readonly ExtendedGearPerkEffectType[] order =
    [
        ExtendedGearPerkEffectType.GPE_FISH_WEIGHT,
        ExtendedGearPerkEffectType.GPE_FISH_PROBABILITY,
        ExtendedGearPerkEffectType.GPE_ROD_DAMAGE,
    ];

    /// <summary>Side by side, for lists.</summary>
    public static readonly Template<PerkSlotElement> Row = new(
        "perks/row",
        ui =>
        {
            ui.Place(Centre(620, 130));
            var numbers = ui.Child(Bottom(54).Inset(146, 0, 0, 0).Up(8), "Effects");
            return new()
            {
                icon = ui.Put(PerkIconElement.Icon, Left(126).High(126)),
                perkDescription = ui.Phrase(Top(54).Inset(146, 0, 6, 0).Up(-6), Skin.Text.Value.Sized(34).ToLeft),
                effects =
                [
                    .. order.Select(
                        (type, i) => numbers.Put(PerkEffectElement.Of(type), Left(150).High(50).Along(i * 156))
                    ),
                ],
            };
        }
    )
    {
        Example = view => view.Setup(new()),
    };

    /// <summary>Stamped on paper, with its numbers below; 236 wide and 300 high.</summary>
    public static readonly Template<PerkSlotElement> Stamp = new(
        "perks/stamp",
        ui =>
        {
            ui.Place(Centre(250, 300));
            var face = ui.Child(Top(236).Wide(236), "Face");
            var name = ui.Phrase(Fill, Skin.Text.Small);
            name.Node.Active = false;
            return new()
            {
                icon = face.Put(PerkIconElement.Stamp, Fill),
                perkDescription = name,
                rim = face.Child(Centre(0, 0), "Rim")
                    .Add(
                        new CircularTextMeshModifier { radius = 84, style = Skin.Text.Small.Sized(22).In(Skin.OnPaper) }
                    ),
                effects = OnPaper(ui, Bottom(52), 83),
            };
        }
    );

    /// <summary>A small stamp with its name beside it.</summary>
    public static readonly Template<PerkSlotElement> Note = new(
        "perks/note",
        ui =>
        {
            ui.Place(Centre(540, 130));
            return new()
            {
                icon = ui.Put(PerkIconElement.Stamp, Left(130).High(130)),
                perkDescription = ui.Phrase(
                    Top(50).Inset(150, 14, 6, 0),
                    Skin.Text.Value.Sized(33).ToLeft.In(Skin.OnPaper)
                ),
                effects = OnPaper(ui, Bottom(52).Inset(146, 0, 0, 12), 118),
            };
        }
    );

    static PerkEffectElement[] OnPaper(Node ui, At at, float width)
    {
        var numbers = ui.Child(at, "Effects");
        return
        [
            .. order.Select((type, i) => numbers.Put(PerkEffectElement.OnPaper(type), Left(width).Along(i * width))),
        ];
    }

    /// <summary>One above the other, as large as a playing card.</summary>
    public static readonly Template<PerkSlotElement> Card = new(
        "perks/card",
        ui =>
        {
            ui.Place(Centre(300, 400));
            var plate = ui.Panel(Fill.Inset(4, 4, 4, 8), Skin.Tile);
            return new()
            {
                icon = plate.Put(PerkIconElement.Icon, Top(150).Wide(150).Up(-20)),
                perkDescription = plate.Phrase(Top(52).Inset(14, 0, 14, 0).Up(-176), Skin.Text.Value.Sized(30)),
                effects =
                [
                    .. order.Select(
                        (type, i) => plate.Put(PerkEffectElement.Of(type), Top(48).Wide(230).Up(-232 - i * 50))
                    ),
                ],
            };
        }
    )
    {
        Example = view => view.Setup(new()),
    };
}

/// <summary>Which fish a perk is about, or that it is for matches.</summary>
public sealed class PerkIconElement : BaseElement<BasePerkModel>
{
    public const string NO_PERK_STATE = BasePerkModel.NO_PERK_STATE;

    [States(
        BasePerkModel.FISH_STATE,
        BasePerkModel.CHAMPIONSHIP_STATE,
        BasePerkModel.DUEL_STATE,
        BasePerkModel.NO_PERK_STATE
    )]
    public required TarnhookStateSwitch iconStateSwitch;
    public required LoadableImage icon;

    /// <summary>In the colour of the fish's rarity.</summary>
    public required Visual ground;

    protected override void OnModelChanged(BasePerkModel? oldModel, BasePerkModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        iconStateSwitch.ChangeState(newModel.GetPerkState());
        var fish = newModel.PerkModel?.Fish;
        icon.Setup(fish?.SmallIcon?.ToDefaultEntry());
        ground.Tint = fish is null ? Colour.White : LiveContent.GetRarityColors(fish.Rarity).LureColor;
    }

    public static readonly Template<PerkIconElement> Icon = Make("perks/icon", isStamp: false);

    /// <summary>The fish reaches over the rim of its stamp.</summary>
    public static readonly Template<PerkIconElement> Stamp = Make("perks/stamp-icon", isStamp: true);

    static Template<PerkIconElement> Make(string address, bool isStamp) =>
        new(
            address,
            ui =>
            {
                ui.Place(Centre(126, 126));
                var ground = isStamp
                    ? (Visual)ui.Child(Fill, "Stamp").Add(new StampFace())
                    : ui.Panel(Fill, Skin.Tile with { Radius = 999, Shadow = 4 });
                var fish = ui.Image(isStamp ? Fill.Inset(0, 0, 0, 0) : Fill.Inset(6, 6, 6, 6));
                var cup = ui.Icon(Fill.Inset(26, 26, 26, 26), "trophy");
                var duel = ui.Icon(Fill.Inset(26, 26, 26, 26), "duel");
                var none = ui.Icon(Fill.Inset(36, 36, 36, 36), "plus");
                if (isStamp)
                    none.Tint = Colour.White with { A = 0 };
                return new()
                {
                    ground = ground,
                    icon = fish,
                    iconStateSwitch = ui.Switch(
                            BasePerkModel.FISH_STATE,
                            BasePerkModel.CHAMPIONSHIP_STATE,
                            BasePerkModel.DUEL_STATE,
                            BasePerkModel.NO_PERK_STATE
                        )
                        .Show(fish, BasePerkModel.FISH_STATE)
                        .Show(cup, BasePerkModel.CHAMPIONSHIP_STATE)
                        .Show(duel, BasePerkModel.DUEL_STATE)
                        .Show(none, BasePerkModel.NO_PERK_STATE),
                };
            }
        );
}

/// <summary>One of the things that a perk makes better; grey when it doesn't.</summary>
public sealed class PerkEffectElement : BaseElement<BasePerkModel>
{
    static readonly Colour disableColor = new(.485f, .485f, .485f);

    public required Picture image;
    public required Label valueText;
    public required ExtendedGearPerkEffectType effectType;

    /// <summary>Of its number.</summary>
    public Colour ink = Colour.White;

    /// <summary>With which it is compared: more is green, less is red.</summary>
    public BasePerkModel? Before
    {
        get;
        set
        {
            field = value;
            if (Model is not null)
                Paint();
        }
    }

    protected override void OnModelChanged(BasePerkModel? oldModel, BasePerkModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var effect = newModel.GetEffect(effectType);
        image.Tint = effect is null ? disableColor : Colour.White;
        valueText.Text = effect is null
            ? "–"
            : Phrasel.Values.AddPercentConverter.Convert(effect.Value.ToString("0.#", CultureInfo.CurrentCulture));
        Paint();
    }

    void Paint()
    {
        var (now, before) = (Model.GetEffect(effectType)?.Value, Before?.GetEffect(effectType)?.Value ?? 0);
        valueText.Tint =
            now is null ? disableColor
            : Before is not { HasPerk: true } || now == before ? ink
            : now > before ? StrengthElement.Good
            : StrengthElement.Bad;
    }

    static readonly Dictionary<ExtendedGearPerkEffectType, Template<PerkEffectElement>> templates = new()
    {
        [ExtendedGearPerkEffectType.GPE_FISH_WEIGHT] = Make(
            ExtendedGearPerkEffectType.GPE_FISH_WEIGHT,
            "strength-weight"
        ),
        [ExtendedGearPerkEffectType.GPE_FISH_PROBABILITY] = Make(
            ExtendedGearPerkEffectType.GPE_FISH_PROBABILITY,
            "eye"
        ),
        [ExtendedGearPerkEffectType.GPE_ROD_DAMAGE] = Make(
            ExtendedGearPerkEffectType.GPE_ROD_DAMAGE,
            "strength-tireless"
        ),
    };

    public static Template<PerkEffectElement> Of(ExtendedGearPerkEffectType type) => templates[type];

    static readonly Dictionary<ExtendedGearPerkEffectType, Template<PerkEffectElement>> printed = new()
    {
        [ExtendedGearPerkEffectType.GPE_FISH_WEIGHT] = Print(
            ExtendedGearPerkEffectType.GPE_FISH_WEIGHT,
            "strength-weight"
        ),
        [ExtendedGearPerkEffectType.GPE_FISH_PROBABILITY] = Print(
            ExtendedGearPerkEffectType.GPE_FISH_PROBABILITY,
            "eye"
        ),
        [ExtendedGearPerkEffectType.GPE_ROD_DAMAGE] = Print(
            ExtendedGearPerkEffectType.GPE_ROD_DAMAGE,
            "strength-tireless"
        ),
    };

    public static Template<PerkEffectElement> OnPaper(ExtendedGearPerkEffectType type) => printed[type];

    static Template<PerkEffectElement> Make(ExtendedGearPerkEffectType type, string icon) =>
        new(
            $"perks/effect/{icon}",
            ui =>
            {
                ui.Place(Centre(150, 50));
                var well = ui.Panel(Fill, Skin.Well);
                return new()
                {
                    effectType = type,
                    image = well.Icon(Left(40).High(40).Along(10), icon),
                    valueText = well.Text(Fill.Inset(52, 0, 8, 0), Skin.Text.Value.Sized(28)),
                };
            }
        );

    static Template<PerkEffectElement> Print(ExtendedGearPerkEffectType type, string icon) =>
        new(
            $"perks/printed/{icon}",
            ui =>
            {
                ui.Place(Centre(84, 50));
                return new()
                {
                    effectType = type,
                    image = ui.Icon(Left(34).High(34), icon),
                    valueText = ui.Text(Fill.Inset(36, 0, 0, 0), Skin.Text.Value.Sized(25).ToLeft.In(Colour.White)),
                    ink = Skin.OnPaper,
                };
            }
        );
}
