using Tarnhook.Features.Tutorials;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Switches;
using Tarnhook.Ui.Toolkit;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>Where everything stands in a fight: the eye is on the fish, tension lies right below it, the hand at the right.</summary>
static class MinigameWindowLayout
{
    public const float ReelWidth = 300;

    [Window(
        typeof(DefaultMinigameWindowState),
        ShowFishery = true,
        Toasts = ToastMode.BLOCK,
        Lifetime = WindowLifetime.PRELOAD,
        PreloadMode = WindowPreloadMode.BACKGROUND
    )]
    public static readonly Template<MinigameWindow> Window = new("fight/fight", Build)
    {
        Open = Examples.Fight(wins: true),
    };

    static MinigameWindow Build(Node ui)
    {
        ui.Place(Fill);
        var blende = ui.Button(Fill, Colour.White with { A = 0 });
        blende.ClickSound = null;
        var dream = SuperchargeMinigameVignetteAnimationElement.Build(ui);
        var message = Praise(ui.Sky("Praise"));
        var warnings = Warnings(ui, message);
        // The edges glow behind everything.
        warnings.Node.SiblingIndex = 0;
        // The whole water is the button: who looks at the fish need not look for it.
        var water = ui.Button(Fill, Colour.White with { A = 0 });
        water.ClickSound = null;
        var energy = Energy(ui);
        ui.FightPanels(FightStage.Fighting);
        return new()
        {
            animatorElement = warnings,
            superchargeVignette = dream,
            biteElement = Bite(ui),
            criticalStrikeElement = CriticalStrike(ui, "criticalStrikeChanceDescription", landsFish: true),
            fishEnergyProgress = energy,
            fishMove = Move(energy.Node),
            fishTakenDamage = Damage(ui, energy),
            comboElement = Combo(ui),
            comboGratificationMessage = message,
            tensionElement = Reel(ui, water),
            closeButton = ui.RoundButton(Spot(0, 1, 76, 76).Inset(30, 30, 0, 0), "back"),
            blende = blende,
            water = water,
        };
    }

    internal static MinigameAnimatorElement Warnings(Node ui, ComboGratificationMessage praise)
    {
        var part = ui.Child("Warnings");
        // As the bar, which has its slack end at the left in each language.
        var edges = part.Child("Edges");
        edges.KeepsSides = true;
        return part.Add(
            new MinigameAnimatorElement
            {
                exhaustedInfo = praise,
                slackEdge = Edge(edges.Child(Left(300)), Skin.Cold, 0),
                tightEdge = Edge(edges.Child(Right(300)), Skin.Hot, 180),
                warningTutorial = part.Add(new MinigameTutorialWarningStateSwitch())
                    .Show(Advice(part, "fight.slack", Skin.Blue), MinigameTutorialWarning.LOW_WARNING)
                    .Show(Advice(part, "fight.tight", Skin.Red), MinigameTutorialWarning.HIGH_WARNING),
            }
        );
    }

    static CanvasGroup Edge(Node node, Colour colour, float angle)
    {
        node.Add(
            new Box
            {
                Ramp = new Ramp(
                    (0, colour with { A = .8f }),
                    (.35f, colour with { A = .3f }),
                    (1, colour with { A = 0 })
                ),
                RampAngle = angle,
                CatchesPointer = false,
                // It only glows more or less.
                Keep = true,
            }
        );
        return node.Add(new CanvasGroup());
    }

    static Node Advice(Node part, string key, Tone tone)
    {
        // Where the moves of the fish are told: there it never swims.
        var text = Told(part, "Advice");
        var style = Skin.Text.Title.Sized(78).ToLeft.In(tone.Light).Edged(Colour.Mix(tone.Deep, Skin.Ink, .5f));
        text.Phrase(Fill, style, key);
        return text;
    }

    internal static MinigameCriticalStrikeElement CriticalStrike(
        Node ui,
        string key = "fight.critical",
        bool landsFish = false
    )
    {
        var part = ui.Child("Critical strike");
        var word = part.Says(Centre(1100, 130).Up(60), Skin.Text.Praise.Sized(96), key);
        return part.Add(new MinigameCriticalStrikeElement { word = Popping(word), LandsFish = landsFish });
    }

    internal static BiteElement Bite(Node ui)
    {
        var part = ui.Child("Bite");
        var sign = part.Child(Centre(120, 170), "Sign");
        sign.Add(
            new Label
            {
                Style = Skin.Text.Hero.Sized(150).Edged(),
                Text = "!",
                Keep = true,
            }
        );
        var hooked = Popping(part.Says(Centre(500, 120), Skin.Text.Praise.Sized(76), "fight.hooked"));
        return part.Add(new BiteElement { sign = sign, hooked = hooked });
    }

    internal static FishTakenDamageElement Damage(Node ui, FishEnergyProgressElement? strength = null)
    {
        var part = ui.Child("Damage");
        return part.Add(
            new FishTakenDamageElement
            {
                strength = strength,
                words = Told(part, "Words"),
                takenDamageTexts =
                [
                    .. Enumerable.Range(0, 4).Select(_ => part.Text(Centre(220, 90), Skin.Text.Praise.Sized(62))),
                ],
            }
        );
    }

    /// <summary>It goes with the fish.</summary>
    internal static FishEnergyProgressElement Energy(Node ui)
    {
        var part = ui.Child("Energy");
        var strength = part.Child(Centre(440, 46), "Strength");
        strength.Add(new FaintBeforeLeap());
        strength.Icon(Left(58).High(58).Along(-4), "fish");
        var changed = strength.Bar(Fill.Inset(62, 4, 0, 4), new("#FFFDF2", "#FFE9A8", "#E8B84A"), 1);
        var bar = changed.Node.Child(Fill).Add(new Bar(Skin.Red) { HasWell = false, Value = 1 });
        return part.Add(
            new FishEnergyProgressElement
            {
                targetWidget = strength,
                progressBar = bar,
                changedBar = changed,
                amountText = bar.Text(Fill, Skin.Text.Value.Sized(30).Edged()),
            }
        );
    }

    static Node Told(Node part, string name)
    {
        var place = part.Child(At.Fill, name);
        place.Add(new WordsInTheSky()).KeepClearOf(0);
        return place;
    }

    internal static FishMoveElement Move(Node part)
    {
        var sign = Told(part, "Move");
        var words = sign.Group(Fill.Inset(120, 0, 0, 0));
        var name = Popping(words.Node.Text(Top(116), Skin.Text.Praise.Sized(100).ToLeft));
        var advice = Popping(words.Node.Text(Bottom(76).Up(6), Skin.Text.Title.Sized(58).Edged().ToLeft));
        sign.Add(new FaintBeforeLeap { Words = [name, advice] });
        return part.Add(
            new FishMoveElement
            {
                sign = sign,
                words = words,
                arrow = sign.Child(Left(108).High(108).Up(6)).Add(new MoveArrow()),
                moveName = name,
                advice = advice,
                cue = part.Child(Centre(620, 420), "Cue").Add(new MoveCue()),
            }
        );
    }

    /// <summary>A word that grows as it appears: letters would be painted anew in each size on the way.</summary>
    static Label Popping(Label word)
    {
        word.Keep = true;
        return word;
    }

    internal static TensionElement Tension(Node part)
    {
        var tension = part.Child(Spot(0, 0, 880, 62).Inset(322, 0, 0, 70), "Bar").Add(new TensionBar());
        // Slack is left and tight is right, whatever one reads.
        tension.Node.KeepsSides = true;
        var light = tension.Group(Spot(0, 0, 300, 78).Turn(.5f, 0).Up(-8));
        light.Add(
            new Box
            {
                Radius = 16,
                CatchesPointer = false,
                Ramp = new Ramp((0, Colour.Hex("#F6FFC8B0")), (1, Colour.Hex("#E6FF8A40"))),
                RampAngle = -90,
                Keep = true,
            }
        );
        End(tension, Fill.Inset(30, 0, 0, 0), Skin.Text.Value.ToLeft, "fight.bar.slack");
        End(tension, Fill.Inset(0, 0, 30, 0), Skin.Text.Value.ToRight, "fight.bar.tight");
        var pointer = tension.Child(Spot(0, 0, 62, 125).Turn(.5f, 0).Up(-18), "Pointer");
        pointer.Add(new TensionFloat());
        var crack = part.Phrase(
            Spot(0, 0, 1180, 50).Inset(322, 0, 0, 6),
            Skin.Text.Value.Sized(34).Edged().ToLeft,
            "fight.crack"
        );
        return part.Add(
            new TensionElement
            {
                tensionBar = tension,
                pointer = pointer,
                comboLineTensionGradient = light,
                crackAdvice = crack.Node,
            }
        );
    }

    internal static ComboElement Combo(Node ui)
    {
        var part = ui.Child("Tension");
        var tension = Tension(part);

        var combo = part.Child(Spot(0, 0, 250, 210).Inset(36, 0, 0, 34), "Combo");
        var ring = combo.Ring(Top(156).Wide(156), Skin.Gold, thickness: 17);
        var extra = combo.Ring(Top(190).Wide(190).Up(17), Skin.Red, thickness: 13);
        extra.Node.Active = false;
        return part.Add(
            new ComboElement
            {
                tension = tension,
                comboPanel = combo,
                comboMultiplier = ring.Text(Fill.Inset(20, 20, 20, 20), Skin.Text.Title.Sized(84).In(Skin.Sun).Edged()),
                comboText = combo.Text(Bottom(48), Skin.Text.Value.Sized(36).Edged()),
                comboMeterProgressBar = ring,
                comboMeterExtraProgressBar = extra,
                comboBonusSkill = combo.Image(Spot(1, 1, 60, 60).Inset(0, -4, 4, 0)),
            }
        );
    }

    /// <summary>What it means that the pointer is there.</summary>
    static void End(INode bar, At at, TextStyle style, string key) => bar.Phrase(at, style.Sized(28).Edged(), key);

    /// <summary>Below what contests and rivals show at the top.</summary>
    internal static ComboGratificationMessage Praise(Node part)
    {
        var text = part.Text(Top(120).Wide(1400).Up(-140), Skin.Text.Praise);
        part.Add(new FaintBeforeLeap { Words = [text] });
        return part.Add(new ComboGratificationMessage { textContent = text });
    }

    internal static MinigameTensionElement Reel(Node ui, TkButton water)
    {
        var part = ui.Child("Reel");
        part.Add(new PauseMinigameFtueElement { StepId = "strike" });
        part.Guide("strike", "tutorial.strike", Spot(1, 0, 470, 130).Up(400).Along(-50));
        // It stays as long as the fish does: right of the rod that bends, and above the water, where it would cover the
        // fish, or how strong that still is.
        part.Guide("fight", "tutorial.fight", Spot(1, 0, 470, 220).Up(480).Along(-30));
        return part.Add(
            new MinigameTensionElement
            {
                tensionPanels = new Dictionary<ReelTensionPanelType, MinigameReelTensionPanel>
                {
                    [ReelTensionPanelType.Button] = ReelButton(part, water),
                    [ReelTensionPanelType.Linear] = ReelSlider(part, water),
                },
                instantCatch = InstantCatch(part),
            }
        );
    }

    static InstantCatchElement InstantCatch(Node part)
    {
        var place = part.Child(Spot(1, 0, 120, 120).Inset(0, 0, 610, 110), "Instant catch");
        var button = place.RoundButton(Fill, "fish");
        var meaning = button.Panel(Top(52).Wide(290).Up(66), Skin.Small);
        meaning.Phrase(Fill.Inset(20, 0, 20, 0), Skin.Text.Small.Sized(28), "fight.saved");
        return place.Add(
            new InstantCatchElement
            {
                button = button,
                amount = button.Text(Bottom(30).Wide(180).Up(-28), Skin.Text.Small.Edged()),
            }
        );
    }

    static MinigameReelTensionButtonPanel ReelButton(Node part, TkButton water)
    {
        var panel = part.Child(Spot(1, 0, ReelWidth, ReelWidth).Inset(0, 0, 64, 50), "Button");
        var calling = panel.Child().Add(new CallingRings());
        var button = panel.ReelButton(Fill);
        button.ClickSound = null;
        button
            .Panel(Bottom(42).Wide(124).Up(-22), Skin.Tile with { Radius = 14, Shadow = 0 })
            .Phrase(Fill, Skin.Text.Small.Sized(27), "fight.space");
        return panel.Add(
            new MinigameReelTensionButtonPanel
            {
                button = button,
                face = button.Node.Below<ReelFace>()!,
                water = water,
                buttonText = button.Node.Below<Label>()!,
                calling = calling,
            }
        );
    }

    static MinigameReelTensionLinePanel ReelSlider(Node part, TkButton water)
    {
        var panel = part.Child(Spot(1, 0, 220, 640).Inset(0, 0, 70, 50), "Slider");
        panel.Add(new HitBox());
        var well = panel.Panel(Fill.Inset(70, 0, 70, 0), Skin.Tile with { Radius = 40 });
        var track = well.Child(Fill.Inset(0, 70, 0, 70), "Track");
        var grab = track.Child(Spot(.5f, 0, 170, 170).Turn(.5f, .5f), "Handle");
        var calling = grab.Child().Add(new CallingRings());
        var knob = Skin.Tile with { Top = Skin.Red.Light, Bottom = Skin.Red.Body, Radius = 999 };
        grab.Panel(Fill.Inset(20, 20, 20, 20), knob).Icon(Fill.Inset(22, 22, 22, 22), "tension");
        return panel.Add(
            new MinigameReelTensionLinePanel
            {
                track = track,
                grabElement = grab,
                hint = panel.Text(Top(70).Wide(400).Up(80), Skin.Text.Title.Edged()),
                calling = calling,
                gestures = panel.Add(new GestureHandlers()),
                water = water.Node.Add(new GestureHandlers()),
            }
        );
    }
}
