using Tarnhook.Fishing.Fight;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>Golden light above and below: the fish on the line has outgrown itself, thanks to a charged rod.</summary>
public sealed class SuperchargeMinigameVignetteAnimationElement : Component
{
    const float Breath = 1.6f;

    public required CanvasGroup light;

    Sequence? breathing;

    public void StartAnimation()
    {
        StopAnimation();
        Node.Active = true;
        breathing = Sequence.Run(
            this,
            Step.Value(0, 1, .6f, Shine),
            Step.Value(1, .55f, Breath, Shine, Curve.EaseInOut),
            Step.Value(.55f, 1, Breath, Shine, Curve.EaseInOut),
            Step.Value(1, .55f, Breath, Shine, Curve.EaseInOut)
        );
    }

    public void StopAnimation()
    {
        breathing.Live?.Kill();
        Node.Active = false;
    }

    void Shine(float share) => light.Alpha = share;

    public static SuperchargeMinigameVignetteAnimationElement Build(INode ui)
    {
        var node = ui.Child(Fill, "Dream");
        // The sides glow when the line is in danger.
        Edge(node.Child(Top(230)), 270);
        Edge(node.Child(Bottom(230)), 90);
        return node.Add(
            new SuperchargeMinigameVignetteAnimationElement
            {
                light = node.Add(new CanvasGroup { BlocksPointer = false }),
            }
        );
    }

    static void Edge(Node node, float angle) =>
        node.Add(
            new Box
            {
                Ramp = new Ramp(
                    (0, Skin.Sun with { A = .55f }),
                    (.4f, Skin.Sun with { A = .16f }),
                    (1, Skin.Sun with { A = 0 })
                ),
                RampAngle = angle,
                CatchesPointer = false,
            }
        );
}

/// <summary>Brings it into the fight; it takes no room among the panels.</summary>
[FightPanel(FightPlace.Above, FightStage.Fighting)]
sealed class SuperchargeVignettePanel : FightPanel
{
    SuperchargeMinigameVignetteAnimationElement? vignette;

    internal override bool Setup(IController window, TarnhookContext context, MinigameModel fight)
    {
        if (fight.DreamFishingTriggered)
        {
            vignette ??= Build();
            vignette.StartAnimation();
        }
        else
            vignette?.StopAnimation();
        return false;
    }

    SuperchargeMinigameVignetteAnimationElement Build()
    {
        var made = SuperchargeMinigameVignetteAnimationElement.Build(this.Above<FightPanels>()!.Node);
        made.Node.SiblingIndex = 0;
        return made;
    }
}
