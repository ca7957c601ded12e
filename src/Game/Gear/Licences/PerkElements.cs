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

    /// <summary>In the colour of its fish.</summary>
    public Box? frame;

    /// <summary>What comes down on the paper when it is new: all but its numbers.</summary>
    public Node? seal;

    /// <summary>It comes down with a thud and a little ink.</summary>
    public void Strike()
    {
        if (seal.Live is not { } stamp)
            return;
        var ink = stamp.Child(Fill.Inset(-24, -24, -24, -24), "Ink").Add(new InkDrops { Tint = icon.ground.Tint });
        Sequence.Run(
            stamp,
            Step.Fade(ink, 0, 0),
            Step.Scale(stamp, 1.8f, 0),
            Step.Fade(stamp, 0, 0),
            Step.Fade(stamp, 1, .16f),
            Step.Join(Step.Scale(stamp, 1, .18f, Curve.EaseIn)),
            Step.Call(() => Sound.PlaySoundEffect(SoundName.FISH_OUT_STAMP)),
            Step.Fade(ink, 1, 0),
            Step.Scale(stamp, 1.04f, .06f),
            Step.Scale(stamp, 1, .12f, Curve.EaseOut),
            Step.Fade(ink, 0, .6f),
            Step.Call(ink.Node.Destroy)
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    /// <summary>Each of its numbers says whether it is more than there.</summary>
    public void CompareWith(BasePerkModel before)
    {
        foreach (var effect in effects)
            effect.Before = before;
    }

    void Show()
    {
        icon.ForceSetup(Model);
        foreach (var effect in effects)
            effect.ForceSetup(Model);
        perkDescription.Setup(Model.PerkModel?.TranslationId ?? "noPerkName");
        frame
            .Live
            ?.BorderColour = Model.PerkModel?.Fish is { } fish ? fish.RarityColours.LureColor : Colour.Hex("#CDBF9A");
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
                seal = face,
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
            var stamp = ui.Put(PerkIconElement.Stamp, Left(130).High(130));
            return new()
            {
                icon = stamp,
                seal = stamp.Node,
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

    /// <summary>As a playing card.</summary>
    public static readonly Template<PerkSlotElement> Card = new(
        "perks/card",
        ui =>
        {
            ui.Place(Centre(344, 486));
            var plate = ui.Panel(Fill, Skin.Paper with { Radius = 28 });
            var frame = plate.Box(Fill.Inset(15, 15, 15, 15), Colour.White with { A = 0 });
            (frame.Radius, frame.Border, frame.CatchesPointer) = (16, 4, false);
            return new()
            {
                frame = frame,
                icon = plate.Put(PerkIconElement.Stamp, Top(236).Wide(236).Up(-30)),
                perkDescription = plate.Phrase(
                    Top(46).Inset(24, 274, 24, 0),
                    Skin.Text.Value.Sized(32).In(Skin.OnPaper)
                ),
                effects =
                [
                    .. order.Select(
                        (type, i) => plate.Put(PerkEffectElement.OnCard(type), Top(38).Inset(30, 324 + i * 38, 30, 0))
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

    /// <summary>The fish swims across it.</summary>
    public bool isWhole;

    protected override void OnModelChanged(BasePerkModel? oldModel, BasePerkModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        iconStateSwitch.ChangeState(newModel.GetPerkState());
        var fish = newModel.PerkModel?.Fish;
        icon.Setup((isWhole ? fish?.AssetModel : fish?.SmallIcon)?.ToDefaultEntry());
        ground.Tint = fish is null ? Colour.White : fish.RarityColours.LureColor;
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
                    (fish.Node.AnchorMin, fish.Node.AnchorMax) = (new(-.1f, .15f), new(1.1f, .85f));
                if (isStamp)
                    none.Tint = Colour.White with { A = 0 };
                return new()
                {
                    ground = ground,
                    icon = fish,
                    isWhole = isStamp,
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

    enum Look
    {
        InWell,
        OnPaper,
        OnCard,
    }

    static readonly Dictionary<(ExtendedGearPerkEffectType, Look), Template<PerkEffectElement>> templates = new[]
    {
        (Type: ExtendedGearPerkEffectType.GPE_FISH_WEIGHT, Icon: "strength-weight", Word: "perks.effect.weight"),
        (Type: ExtendedGearPerkEffectType.GPE_FISH_PROBABILITY, Icon: "eye", Word: "perks.effect.chance"),
        (Type: ExtendedGearPerkEffectType.GPE_ROD_DAMAGE, Icon: "strength-tireless", Word: "perks.effect.speed"),
    }
        .SelectMany(_ => Enum.GetValues<Look>(), (effect, look) => (effect, look))
        .ToDictionary(
            each => (each.effect.Type, each.look),
            each => Make(each.effect.Type, each.effect.Icon, each.effect.Word, each.look)
        );

    public static Template<PerkEffectElement> Of(ExtendedGearPerkEffectType type) => templates[(type, Look.InWell)];

    /// <summary>Printed in a line.</summary>
    public static Template<PerkEffectElement> OnPaper(ExtendedGearPerkEffectType type) =>
        templates[(type, Look.OnPaper)];

    /// <summary>A line that says what it does: here one has to choose.</summary>
    public static Template<PerkEffectElement> OnCard(ExtendedGearPerkEffectType type) => templates[(type, Look.OnCard)];

    static Template<PerkEffectElement> Make(ExtendedGearPerkEffectType type, string icon, string word, Look look) =>
        new(
            $"perks/effect-{look}/{icon}",
            ui =>
            {
                var print = Skin.Text.Value.Sized(25).In(Colour.White);
                PerkEffectElement Of(Picture image, Label value, Colour ink) =>
                    new()
                    {
                        effectType = type,
                        image = image,
                        valueText = value,
                        ink = ink,
                    };
                if (look == Look.OnPaper)
                {
                    ui.Place(Centre(84, 50));
                    var text = ui.Text(Fill.Inset(31, 0, 0, 0), print.ToLeft);
                    return Of(ui.Icon(Left(30).High(30), icon), text, Skin.OnPaper);
                }
                if (look == Look.OnCard)
                {
                    ui.Place(Centre(284, 38));
                    ui.Phrase(Fill.Inset(40, 0, 80, 0), Skin.Text.OnPaper.Sized(24).ToLeft, word);
                    return Of(
                        ui.Icon(Left(34).High(34), icon),
                        ui.Text(Right(80), print.Sized(28).ToRight),
                        Skin.OnPaper
                    );
                }
                ui.Place(Centre(150, 50));
                var well = ui.Panel(Fill, Skin.Well);
                return Of(
                    well.Icon(Left(40).High(40).Along(10), icon),
                    well.Text(Fill.Inset(52, 0, 8, 0), Skin.Text.Value.Sized(28)),
                    Colour.White
                );
            }
        );
}
