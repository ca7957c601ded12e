using System.Numerics;
using Tarnhook.Localization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>
/// The parts of the interface for layouts: each makes a child at a place and returns what is on it. Their texts are
/// keys; without one whoever shows the part sets it.
/// </summary>
public static class SkinBuilders
{
    extension(INode ui)
    {
        public PanelFace Panel(At at, PanelLook look) => ui.Child(at, "Panel").Add(new PanelFace(look));

        /// <summary>The main kind of button, 80 to 92 high. Its text shrinks to its room.</summary>
        public TkButton Button(At at, Tone tone, string key = "", string icon = "")
        {
            var node = ui.Child(at, "Button");
            var face = node.Add(new ButtonFace(tone));
            var looks = Looks(node, face);
            if (key.Length > 0 || icon.Length > 0)
                face.Caption = Caption(node, key, icon);
            return node.Add(new TkButton { stateSwitch = looks });
        }

        /// <summary>A plain area that can be pressed: see-through, or a shade behind a popup.</summary>
        public TkButton Button(At at, Colour fill)
        {
            var node = ui.Child(at, "Button");
            node.Add(new Box { Tint = fill });
            return node.Add(new TkButton());
        }

        /// <summary>76 to 96 wide and high; the text stands below it.</summary>
        public TkButton RoundButton(At at, string icon, string key = "")
        {
            var button = ui.Tile(at, Skin.Tile with { Radius = 999 });
            // In a small button the icon gets a larger share.
            float edge = button.Node.Size.X is > 0 and < 76 and var width ? width * .2f : 18;
            button.Icon(Fill.Inset(edge, edge, edge, edge), icon);
            if (icon is "back" or "close")
                button.ClickSound = "back";
            if (key.Length > 0)
                button.Phrase(Bottom(30).Wide(180).Up(-28), Skin.Text.Small.Edged(), key);
            return button;
        }

        /// <summary>A small panel that can be pressed.</summary>
        public TkButton Tile(At at, PanelLook look)
        {
            var node = ui.Child(at, "Tile");
            var face = node.Add(new TileFace(look));
            return node.Add(new TkButton { stateSwitch = Looks(node, face) });
        }

        /// <summary>The float that casts, some 284 wide and high: the main screen's one great button.</summary>
        public TkButton CastButton(At at, string key)
        {
            var node = ui.Child(at, "Cast");
            var face = node.Add(new CastFace());
            node.Icon(Spot(.5f, 1, 116, 116).Up(-20), "cast");
            node.Phrase(
                Bottom(90).Inset(20, 0, 20, 0).Up(62),
                Skin.Text.Title.Sized(74).Edged(Colour.Hex("#6E1206")),
                key
            );
            return node.Add(new TkButton { stateSwitch = Looks(node, face) });
        }

        /// <summary>The button that is held in a fight, some 300 wide and high.</summary>
        public TkButton ReelButton(At at, string key = "")
        {
            var node = ui.Child(at, "Reel");
            var face = node.Add(new ReelFace());
            node.Phrase(Fill.Inset(56, 0, 56, 6), Skin.Text.Title.Sized(58).Edged(), key);
            return node.Add(new TkButton { stateSwitch = Looks(node, face) });
        }

        /// <summary>A golden ribbon, 76 high; leave 70 free at both ends.</summary>
        public Label Ribbon(At at, string key = "") => ui.Ribbon(at, key, new RibbonFace(), Colour.Hex("#7E4204"));

        /// <summary>The same in grey, for what was lost.</summary>
        public Label GreyRibbon(At at, string key) =>
            ui.Ribbon(at, key, new RibbonFace { Tone = Skin.Grey }, Skin.Grey.Deep);

        Label Ribbon(At at, string key, RibbonFace face, Colour edge) =>
            ui.Child(at, "Ribbon").Add(face).Says(Fill.Inset(24, 0, 24, 0), Skin.Text.Title.Sized(46).Edged(edge), key);

        /// <summary>A small plate in a tone, for a rarity or a tag.</summary>
        public Label Chip(At at, Tone tone, string key = "")
        {
            var plate = TitlePlate with { Top = tone.Light, Bottom = tone.Body, Radius = 999, Edge = 0, Shadow = 0 };
            return ui.Panel(at, plate).Says(Fill.Inset(16, 0, 16, 0), Skin.Text.Value.Sized(32).Edged(tone.Deep), key);
        }

        /// <summary>Gold around an icon, as high as wide.</summary>
        public Picture Medal(At at, string icon)
        {
            var gold = TitlePlate with
            {
                Top = Skin.Gold.Light,
                Bottom = Colour.Hex("#E8920C"),
                Radius = 999,
                Edge = 3,
                Shadow = 0,
            };
            var well = ui.Panel(at, gold)
                .Panel(Fill.Inset(8, 8, 8, 8), Skin.Tile with { Radius = 999, Edge = 0, Shadow = 0 });
            return well.Icon(Fill.Inset(6, 6, 6, 6), icon);
        }

        /// <summary>A medal on its ribbon, some 200 × 230.</summary>
        public Award Award(At at)
        {
            var node = ui.Child(at, "Award");
            var metal = node.Picture(Fill);
            (metal.Mode, metal.CatchesPointer) = (PictureMode.Contain, false);
            var (width, height) = (node.Size.X, node.Size.Y);
            return node.Add(
                new Award { Metal = metal, Icon = node.Image(Centre(width * .48f, width * .48f).Up(-height * .065f)) }
            );
        }

        /// <summary>On or off, 108 × 56.</summary>
        public ToggleButton Toggle(At at)
        {
            var node = ui.Child(at, "Toggle");
            var face = node.Add(new ToggleFace());
            var looks = node.Add(new TarnhookStateSwitch("normal", "disabled", "pressed", "toggled", "toggledPress"));
            looks.Change(
                face,
                f => f.Toggled,
                (f, v) => f.Toggled = v,
                null,
                false,
                ("toggled", true),
                ("toggledPress", true)
            );
            looks.Tint(face, Colour.White, ("disabled", Colour.White with { A = .45f }));
            return node.Add(new ToggleButton { stateSwitch = looks });
        }

        /// <summary>One tab; several lie side by side in a panel with <see cref="Skin.Well"/>.</summary>
        public ToggleButton Tab(At at, string key = "")
        {
            var node = ui.Child(at, "Tab");
            var plate = node.Panel(Fill.Inset(5, 5, 5, 5), TabPlate);
            var label = node.Says(Fill.Inset(14, 0, 14, 0), Skin.Text.Value.Sized(31).In(Colour.White), key);
            var looks = node.Add(new TarnhookStateSwitch("normal", "disabled", "pressed", "toggled", "toggledPress"));
            looks.Show(plate, "toggled", "toggledPress");
            looks.Tint(
                label,
                Skin.Quiet,
                ("pressed", Skin.Cream),
                ("toggled", Skin.Cream),
                ("toggledPress", Skin.Cream)
            );
            node.Add(new HitBox());
            return node.Add(
                new ToggleButton
                {
                    stateSwitch = looks,
                    IsLocked = true,
                    ClickSound = "tab",
                }
            );
        }

        /// <summary>One of paper: it grows out of a sheet that is drawn over its lower edge.</summary>
        public ToggleButton PaperTab(At at)
        {
            var node = ui.Child(at, "Tab");
            var behind = node.Panel(Fill.Inset(3, 8, 3, -24), PaperTabBehind);
            var plate = node.Panel(Fill.Inset(0, 0, 0, -24), PaperTabPlate);
            var label = node.Text(Fill.Inset(14, 4, 14, 0), Skin.Text.Value.Sized(31).In(Colour.White));
            var looks = node.Add(new TarnhookStateSwitch("normal", "disabled", "pressed", "toggled", "toggledPress"));
            looks.Show(plate, "toggled", "toggledPress").Show(behind, "normal", "disabled", "pressed");
            looks.Tint(label, Skin.OnPaper with { A = .8f }, ("toggled", Skin.OnPaper), ("toggledPress", Skin.OnPaper));
            node.Add(new HitBox());
            return node.Add(
                new ToggleButton
                {
                    stateSwitch = looks,
                    IsLocked = true,
                    ClickSound = "tab",
                }
            );
        }

        /// <summary>22 to 38 high.</summary>
        public Bar Bar(At at, Tone tone, float value = 0, bool isOnPaper = false) =>
            ui.Child(at, "Bar").Add(new Bar(tone) { Value = value, IsOnPaper = isOnPaper });

        /// <summary>Some 14 high.</summary>
        public RopeFace Rope(At at) => ui.Child(at, "Rope").Add(new RopeFace());

        /// <summary>56 high; the icon overlaps its left end.</summary>
        public Pill Pill(At at, string icon, string value = "", bool plus = true)
        {
            var node = ui.Child(at, "Pill");
            node.Add(new PanelFace(Skin.Small));
            return node.Add(
                new Pill
                {
                    Icon = node.Icon(Left(66).High(66).Along(-7), icon),
                    Value = node.Text(Fill.Inset(62, 0, plus ? 62 : 24, 0), Skin.Text.Value.Sized(34).ToRight, value),
                    Plus = plus ? node.Plus(Right(42).High(42).Along(-8)) : null,
                }
            );
        }

        /// <summary>The green plus.</summary>
        public TkButton Plus(At at)
        {
            var node = ui.Child(at, "Plus");
            var face = node.Add(new TileFace(GreenTile) { Depth = 2 });
            node.Box(Centre(22, 6), Colour.White).Radius = 2;
            node.Box(Centre(6, 22), Colour.White).Radius = 2;
            return node.Add(new TkButton { stateSwitch = Looks(node, face) });
        }

        /// <summary>The title plate stands 30 above the panel; everything else is built into it.</summary>
        public PopupPanel Popup(At at, string key = "")
        {
            var node = ui.Child(at, "Popup");
            node.Add(new PanelFace(Skin.Popup));
            var plate = node.Panel(Top(78).Inset(26, 0, 26, 0).Up(30), TitlePlate);
            return node.Add(
                new PopupPanel
                {
                    Title = plate.Says(Fill.Inset(66, 0, 66, 0), Skin.Text.Heading.Edged(Skin.Blue.Deep), key),
                    Close = node.RoundButton(Spot(1, 1, 62, 62).Inset(0, -29, -17, 0), "close"),
                }
            );
        }

        /// <summary>One with a face: the title stands on a place, before which the thing is seen that it is about.</summary>
        public PopupPanel Popup(At at, string key, Ground face)
        {
            var node = ui.Child(at, "Popup");
            node.Add(new PanelFace(face is Ground.Deep or >= Ground.Water ? Skin.Popup : Skin.Cabin));
            var place = node.Child(Fill, "Face")
                .Add(new GroundFace(face) { Radius = Skin.Popup.Radius, IsFading = true });
            return node.Add(
                new PopupPanel
                {
                    Face = place,
                    Title = node.Says(Top(88).Inset(60, 20, 60, 0), Skin.Text.Title.Sized(66).Edged(), key),
                    Close = node.RoundButton(Spot(1, 1, 76, 76).Inset(0, -34, -34, 0), "close"),
                }
            );
        }

        /// <summary>One for lists and texts: a place rises over its upper edge, and the title stands on that.</summary>
        /// <param name="thing">An icon for what it is about; it reaches over the corner.</param>
        public PopupPanel Popup(At at, string key, Ground head, string thing)
        {
            const float above = PopupPanel.Above;
            var node = ui.Child(at, "Popup");
            node.Add(new PanelFace(head is Ground.Deep or >= Ground.Water ? Skin.Popup : Skin.Cabin) { Above = above });
            var place = node.Child(Top(262).Up(above), "Head")
                .Add(
                    new GroundFace(head)
                    {
                        Radius = Skin.Popup.Radius,
                        IsFading = true,
                        Line = .43f,
                    }
                );
            var side = thing.Length > 0 ? 150 : 70;
            return node.Add(
                new PopupPanel
                {
                    Head = place,
                    Title = node.Says(
                        Top(84).Inset(side, 0, side, 0).Up(above - 18),
                        Skin.Text.Title.Sized(58).Edged(),
                        key
                    ),
                    Thing =
                        thing.Length > 0
                            ? Raised(node, Spot(0, 1, 172, 172).Inset(-44, -above - 40, 0, 0), thing)
                            : null,
                    Close = node.RoundButton(Spot(1, 1, 70, 70).Inset(0, -above - 24, -24, 0), "close"),
                }
            );
        }

        /// <summary>
        /// What a popup asks for, in the middle of its foot: the same place and size in all of them. Below a face it lies on
        /// the edge.
        /// </summary>
        public TkButton FootButton(Tone tone, string key = "", string icon = "") =>
            ui.Button(Bottom(92).Wide(400).Up(ui.Node.Get<PopupPanel>()?.Face is null ? 40 : -4), tone, key, icon);

        /// <summary>Cream paper with an arrow that points down from its middle.</summary>
        public TooltipFace Tooltip(At at, string key = "")
        {
            var paper = ui.Child(at, "Tooltip").Add(new TooltipFace());
            if (key.Length > 0)
                paper.Phrase(Fill.Inset(18, 12, 18, 12), Skin.Text.OnPaper, key);
            return paper;
        }

        /// <summary>Golden, around the tile that is chosen among others.</summary>
        public Box ChosenRim(float radius = 30)
        {
            var rim = ui.Child(Fill.Inset(-3, -3, -3, -3), "Chosen")
                .Add(new Box { Tint = Colour.White with { A = 0 } });
            (rim.Radius, rim.Border, rim.BorderColour) = (radius, 6, Skin.Sun);
            rim.CatchesPointer = false;
            return rim;
        }

        /// <summary>On a thing that the player hasn't seen yet. There is nothing to take: that is what red ones are for.</summary>
        public PanelFace NewSign(At at)
        {
            var sign = ui.Panel(at, Skin.Small with { Top = Skin.Green.Body, Bottom = Skin.Green.Deep });
            sign.CatchesPointer = false;
            sign.Phrase(Fill.Inset(8, 0, 8, 0), Skin.Text.Small.Edged(Skin.Green.Deep), "card.new");
            return sign;
        }

        /// <summary>Red, for something to look at; as wide as its text, and round while that is short.</summary>
        public Label Badge(At at, string text = "!")
        {
            var node = ui.Child(at, "Badge");
            node.Add(new PanelFace(BadgePlate));
            node.Add(
                new HorizontalGroup
                {
                    Padding = new(9, 0, 9, 0),
                    ControlWidth = true,
                    ControlHeight = true,
                }
            );
            node.Add(new FitContent { Width = true });
            var label = node.Text(Fill, Skin.Text.Small with { Colour = Colour.White }, text);
            label.Node.Add(new LayoutItem { Min = new(Math.Max(34, node.Size.Y) - 18, 34), Preferred = new(-1, 34) });
            return label;
        }

        /// <summary>The white hexagon with somebody's level, or that of a thing.</summary>
        public Label Level(At at, string text = "")
        {
            // Smaller ones can't be read on a small screen.
            const float Smallest = 17;
            var node = ui.Child(at, "Level");
            node.Add(new HexagonFace());
            return node.Text(
                Fill.Inset(2, 0, 2, 0),
                Skin.Text.Heading.Sized(Math.Max(Smallest, node.Size.Y * .44f)).In(Skin.OnPaper),
                text
            );
        }

        /// <summary>Light behind what can be taken now.</summary>
        public Picture Rays(At at, Colour? colour = null)
        {
            var rays = ui.Picture(at, "ui/shine");
            (rays.Mode, rays.CatchesPointer, rays.Tint) = (PictureMode.Contain, false, colour ?? Skin.Warm);
            return rays;
        }

        /// <summary>The light turns as it appears, and then rests: whoever leaves a window open leaves no work behind.</summary>
        public void TurnsOnce(Picture rays)
        {
            var turning = ui.Sequence(
                Step.Turn(rays, default, 0),
                Step.Turn(rays, new(0, 0, -24), 1.9f, Curve.EaseOut)
            );
            turning.Auto = true;
        }

        /// <summary>An icon by its name, such as "coin".</summary>
        public Picture Icon(At at, string name)
        {
            var icon = ui.Picture(at, name.Length > 0 ? $"icons/{name}" : "");
            icon.Mode = PictureMode.Contain;
            icon.CatchesPointer = false;
            // On and back are ways along the line.
            if (name is "right" or "back" or "first" or "last" && icon.Node.IsMirrored)
                icon.Node.Scale = new(-1, 1, 1);
            return icon;
        }

        /// <summary>Stars side by side, as high as the place.</summary>
        public StarRow Stars(At at, float size, int lit, int of = 5)
        {
            var node = ui.Child(at, "Stars");
            var stars = new List<Picture>();
            for (int i = 0; i < of; i++)
                stars.Add(node.Icon(Left(size).High(size).Along(i * size * StarRow.Spacing), "star"));
            return node.Add(new StarRow { Stars = stars, Lit = lit });
        }

        /// <summary>A star for each size that a fish can have, side by side; smaller where the width asks for it.</summary>
        public StarRow StarsOfFish(At at, float width, float size)
        {
            var most = StarsView.GetMaxStarsCount(10);
            return ui.Stars(at, Math.Min(size, width / (most * StarRow.Spacing)), 0, most);
        }

        /// <summary>A lure card of 260 × 372.</summary>
        public CardParts Card(At at, RarityLook rarity)
        {
            var node = ui.Child(at, "Card");
            // The painted ground has room for its shadow.
            var ground = node.Picture(Fill.Inset(-40, -40, -40, -40));
            ground.CatchesPointer = false;
            node.Add(new HitBox());
            var image = node.Picture(Spot(.5f, 1, 216, 216).Inset(0, 22, 0, 0));
            image.Mode = PictureMode.Contain;
            image.Node.Euler = new Vector3(0, 0, 16);
            var title = node.Text(Bottom(40).Inset(17, 0, 17, 0).Up(66), Skin.Text.Value.Sized(32));
            var copies = node.Bar(Bottom(36).Inset(22, 0, 22, 0).Up(22), Skin.Blue);
            var level = node.Level(Spot(0, 1, 68, 76).Inset(-6, -12, 0, 0));
            var ready = node.Panel(Spot(1, 1, 46, 46).Inset(0, -2, -2, 0), GreenPlate);
            ready.Icon(Fill.Inset(8, 8, 8, 8), "up");
            var locked = node.Box(Fill, Skin.Locked);
            locked.Radius = 26;
            locked.Icon(Centre(104, 104).Up(56), "lock");
            var fresh = node.Panel(Spot(1, 1, 88, 38).Inset(0, 3, -6, 0), GreenPlate with { Radius = 10 });
            fresh.Phrase(
                Fill.Inset(6, 0, 6, 0),
                Skin.Text.Heading.Sized(27).In(Colour.White).Edged(Skin.Green.Deep),
                "card.new"
            );
            fresh.Node.Euler = new Vector3(0, 0, -10);
            ready.Node.Active = locked.Node.Active = fresh.Node.Active = false;
            var card = node.Add(
                new CardParts
                {
                    Ground = ground,
                    Image = image,
                    Title = title,
                    Copies = copies,
                    CopiesText = copies.Text(Fill, Skin.Text.Small.Sized(28).Edged()),
                    Level = level,
                    Ready = ready,
                    Lock = locked,
                    New = fresh,
                }
            );
            card.Show(rarity);
            return card;
        }
    }

    static readonly PanelLook TitlePlate = new(Colour.Hex("#5FC4D4"), Colour.Hex("#1C7F9C"))
    {
        Radius = 24,
        Edge = 4,
        EdgeColour = Skin.Ink,
        Rim = Colour.White with { A = .8f },
        Shadow = 8,
        Nets = false,
    };
    static readonly PanelLook TabPlate = TitlePlate with { Radius = 17, Edge = 0, Shadow = 0 };
    static readonly PanelLook PaperTabPlate = Skin.Sheet with { Radius = 16, Shadow = 0 };
    static readonly PanelLook PaperTabBehind = PaperTabPlate with
    {
        Top = Colour.Hex("#D3C296"),
        Bottom = Colour.Hex("#B9A674"),
        Rim = Colour.White with { A = .3f },
    };
    static readonly PanelLook GreenPlate = TitlePlate with
    {
        Top = Colour.Hex("#C6EC74"),
        Bottom = Colour.Hex("#4F9A28"),
        Radius = 999,
        Shadow = 3,
    };
    static readonly PanelLook GreenTile = GreenPlate with { Radius = 13, Edge = 0 };
    static readonly PanelLook BadgePlate = TitlePlate with
    {
        Top = Colour.Hex("#FF7A4A"),
        Bottom = Colour.Hex("#D62E12"),
        Radius = 999,
        Edge = 3,
        Shadow = 0,
        Rim = Colour.White with { A = .4f },
    };

    /// <summary>The looks that a button asks for, shown by its face.</summary>
    static TarnhookStateSwitch Looks(Node node, Floating face) =>
        node.Add(new TarnhookStateSwitch("normal", "disabled", "pressed", "longpressed"))
            .Change(face, f => f.Sunk, (f, v) => f.Sunk = v, null, false, ("pressed", true), ("longpressed", true))
            .Change(face, f => f.Disabled, (f, v) => f.Disabled = v, null, false, ("disabled", true));

    /// <summary>A picture that throws a shadow: an icon by its name, or another one by its path.</summary>
    static Picture Raised(Node on, At at, string name)
    {
        var picture = on.Picture(at, name.Contains('/') ? name : $"icons/{name}");
        (picture.Mode, picture.CatchesPointer) = (PictureMode.Contain, false);
        (picture.Effect, picture.Keep) = (PaintEffect.Raised, true);
        return picture;
    }

    /// <summary>Icon and text in the middle of a button.</summary>
    static Label Caption(Node button, string key, string icon)
    {
        if (icon.Length == 0)
            return button.Says(Fill.Inset(22, 0, 22, 4), Skin.Text.Button, key);
        var row = button.Child(Fill.Inset(22, 0, 22, 0), "Caption");
        row.Add(
            new HorizontalGroup
            {
                Spacing = 8,
                Align = new(.5f, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        row.Icon(Fill, icon).Node.Add(new LayoutItem { Min = new(50, 50), Preferred = new(50, 50) });
        return row.Says(Fill, Skin.Text.Button, key);
    }
}
