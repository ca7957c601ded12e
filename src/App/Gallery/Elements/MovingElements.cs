using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Lists;
using Tarnhook.Framework.Mvc;
using Tarnhook.Framework.Root;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

/// <summary>What is carried, turned over, swapped and waited for.</summary>
static class MovingElements
{
    static readonly string[] things = ["trophy", "crown", "medal", "star", "heart", "gift", "key", "map"];

    public static void Build(Node sheet)
    {
        float down = 0;
        Carried(sheet.Strip(ref down, 250, "Hold a badge and carry it to another place, also to the other list"));
        var row = sheet.Strip(
            ref down,
            270,
            "Cards in a fan; a content that makes room for the next; a part that still loads"
        );
        Fan(row.Child(Left(500)));
        Swap(row.Child(Left(460).Along(540)));
        Loading(row.Child(Left(460).Along(1040)));
        Time(sheet.Strip(ref down, 110, "The last seconds beat; a sign that leans back"));
        row = sheet.Strip(
            ref down,
            110,
            "A knob that is coloured by its place; a panel beside its button; a list that comes in"
        );
        Knob(row.Child(Left(420)));
        Menu(row.Child(Left(200).Along(470)));
        Coming(row.Child(Left(800).Along(720)));
    }

    static void Carried(Node area)
    {
        var chosen = Shelf(area.Child(Top(116)), Skin.Panel);
        var others = Shelf(area.Child(Top(116).Up(-130)), Skin.Well);
        var root = area.Child(Fill, "Carried");
        var drag = root.Add(new DragAndDropSystem { dragRoot = root });
        Place(chosen.CanBeSorted(drag), 0, things[..5]);
        Place(others.CanBeSorted(drag), 1, things[5..]);

        void Place(DragAndDropContainerExtension shelf, int id, string[] icons) =>
            shelf.Setup(id, new TkUniformListAdapter<string>(BadgeElement.Badge, icons), Drop);

        void Drop(DropData drop) =>
            DragAndDropContainerExtension.UpdatePosition(
                Badges(drop.FromContainerId),
                Badges(drop.ToContainerId),
                drop
            );

        TkUniformListAdapter<string> Badges(int id) =>
            (TkUniformListAdapter<string>)(id == 0 ? chosen : others).Adapter!;
    }

    static ViewContainer Shelf(Node place, PanelLook look)
    {
        var list = place.Panel(Fill, look).List(Fill.Inset(14, 8, 14, 8), Flow.Right(12));
        list.Animations.Reorder = new ConstantTimeReorderAnimation();
        return list;
    }

    static void Fan(Node area)
    {
        var fan = area.Child(Spot(0, .5f, 180, 220).Along(20), "Fan")
            .Add(
                new FanViewContainer
                {
                    Parameters = new DefaultFanViewContainerParameters(new(52, 0), -5, .92f),
                    Animation = new()
                    {
                        HideAnimation = new()
                        {
                            MoveOutShift = new(-120, 20),
                            MoveOutRotation = 12,
                            MoveInTime = .2f,
                            MoveOutDynamic = Curve.EaseInOut,
                        },
                    },
                }
            );
        fan.Setup(new TkUniformListAdapter<string>(CardElement.Card, things[..4]));
        area.Button(Spot(1, .5f, 130, 80), Skin.Blue, "Next").OnClick += () => fan.MoveToNext();
    }

    static void Swap(Node area)
    {
        var panel = area.Panel(Fill.Inset(0, 0, 0, 0), Skin.Panel);
        var room = panel.Clip(Fill.Inset(10, 10, 10, 100));
        var (icon, text) = (room.Image(Centre(110, 110).Up(14)), room.Text(Bottom(40), Skin.Text.Value.Sized(28)));
        var swap = panel.Node.Add(
            new ContentStateAnimation
            {
                propertyGroups =
                [
                    new(
                        "thing",
                        new(icon, ContentStateAnimation.AnimationType.Move),
                        new ContentStateAnimation.AnimatedProperty(text)
                    ),
                ],
            }
        );
        swap.SetupInitDelegate<string>(
            "thing",
            thing =>
            {
                icon.Setup(LoadEntry.CreateFromResource($"icons/{thing}"));
                text.Text = thing;
            }
        );
        var shown = 0;
        swap.Setup("thing", things[0]);
        panel.Button(Bottom(76).Wide(180).Up(14), Skin.Blue, "Next").OnClick += () =>
            swap.Setup("thing", things[++shown % things.Length]);
    }

    static void Loading(Node area)
    {
        var panel = area.Panel(Fill, Skin.Panel);
        panel.Icon(Centre(120, 120).Up(30), "map");
        var cover = panel.Put(LoadingPanelElement.Panel, Fill);
        cover.Setup(new());
        panel.Button(Bottom(76).Wide(220).Up(14), Skin.Blue, "Ready").OnClick += () =>
        {
            if (cover.root.Active)
                MainThread.Forget(cover.Hide());
            else
                cover.SetRootActive(true);
        };
    }

    static void Time(Node area)
    {
        var clock = area.Put(Countdowns.Text, Spot(0, .5f, 220, 60));
        var ending = clock.Node.Add(new TimerFinishingAnimationElement { timer = clock.TextComponent! });
        Begin();
        area.Button(Spot(0, .5f, 180, 76).Along(250), Skin.Blue, "Again").OnClick += Begin;
        area.Text(Spot(0, .5f, 700, 100).Along(560), Skin.Text.Title.Sized(72).Edged(), Phrasel.GetPhrasel("claim"))
            .Node.Add(new ScaleBorderTextMeshModifier { top = .78f });

        void Begin()
        {
            var time = TimeModel.FromSecondsFromNow(14);
            clock.Setup(time);
            ending.Setup(time);
        }
    }

    static void Knob(Node area)
    {
        const float way = 160;
        area.Panel(Centre(2 * way + 60, 40), Skin.Well);
        var knob = area.Box(Centre(70, 70), Colour.White);
        (knob.Radius, knob.Border, knob.BorderColour) = (999, 4, Skin.Ink);
        knob.Node.Add(new DragableElement { moveY = false });
        knob.Node.Add(new Rail { Way = way });
        knob.Node.Add(
            new LerpColorMenuElementListener
            {
                eventName = DragableElement.DRAG,
                value = Getter<float>.Parameter("localPosition.x"),
                points = [new(-way, Skin.Blue.Body), new(0, Colour.White), new(way, Skin.Red.Body)],
                targetObject = knob,
            }
        );
    }

    static void Menu(Node area)
    {
        var button = area.Button(Left(180).High(80), Skin.Blue, "Menu");
        var menu = area.Popover(Spot(0, 1, 260, 200).Up(210), button, new(0, 0));
        menu.Body.Button(Top(76).Inset(16, 0, 16, 0).Up(-16), Skin.Green, "Claim").OnClick += menu.Hide;
        menu.Body.Button(Bottom(76).Inset(16, 0, 16, 0).Up(16), Skin.Red, "Cancel").OnClick += menu.Hide;
    }

    static void Coming(Node area)
    {
        var list = area.Panel(Fill.Inset(0, 0, 190, 0), Skin.Well).List(Fill.Inset(8, 5, 8, 5), Flow.Right(12));
        list.Animations.Show = new ViewContainerPerElementAnimation(
            new PerItemMoveAnimation
            {
                Time = .4f,
                Easing = Curve.OutBack,
                OffsetSource = new RectTransformSizeOffsetSource(area, new(1, 0)),
            }
        )
        {
            Sequencer = new TimeDelayBetweenElements(.12f),
        };
        area.Button(Right(170).High(80), Skin.Blue, "Again").OnClick += Come;
        Come();

        void Come() => list.Setup(new TkUniformListAdapter<string>(BadgeElement.Badge, things[..5]));
    }

    sealed class Rail : DragableElementLimit
    {
        public required float Way { get; init; }

        public override Vector2 Filter(DragableElement element, Vector2 position) =>
            position with
            {
                X = Math.Clamp(position.X, -Way, Way),
            };
    }

    /// <summary>What shows an icon by its name.</summary>
    abstract class IconTile : BaseElement<string>
    {
        public required LoadableImage icon;

        protected override void OnModelChanged(string? oldModel, string newModel)
        {
            base.OnModelChanged(oldModel, newModel);
            icon.Setup(LoadEntry.CreateFromResource($"icons/{newModel}"));
        }
    }

    sealed class BadgeElement : IconTile
    {
        public static readonly Template<BadgeElement> Badge = new(
            "gallery/badge",
            ui =>
            {
                ui.Place(Centre(100, 100));
                var tile = ui.Tile(Fill, Skin.Tile);
                ui.Add(new DragAndDropElement { overrideButton = tile });
                ui.Add(new DragAndDropShakeAnimation());
                return new() { icon = tile.Image(Fill.Inset(12, 12, 12, 12)) };
            }
        );
    }

    sealed class CardElement : IconTile
    {
        public static readonly Template<CardElement> Card = new(
            "gallery/fan-card",
            ui =>
            {
                ui.Place(Centre(170, 220));
                return new() { icon = ui.Panel(Fill, Skin.Tile).Image(Centre(110, 110)) };
            }
        );
    }
}
