using System.Numerics;
using Tarnhook.Rules;

namespace Tarnhook.Fishing.Fight.Simulation;

/// <summary>The wandering of a hooked fish: straight legs to random places, each at a speed of its own.</summary>
public sealed class MinigameFishPositionDuringFishingModel
{
    public const float MIN_FISH_X_SPEED = 0.05f;
    public const float MAX_SWIM_TIME_TO_TARGET = 5;

    readonly float maxFightingFishSpeed;
    readonly SeededDice dice;
    Vector2 startPosition;
    Vector2 targetPosition;
    float currentFishSpeed;
    float swimTime;
    float distance;

    public MinigameFishPositionDuringFishingModel(Vector2 initialPosition, float maxFightingFishSpeed, SeededDice dice)
    {
        this.maxFightingFishSpeed = maxFightingFishSpeed;
        this.dice = dice;
        SetInitialPosition(initialPosition);
    }

    public Vector2 Position { get; private set; }

    public void SetInitialPosition(Vector2 position)
    {
        Position = position;
        DesignateNewTargetPosition();
    }

    public Vector2 Update(float dt)
    {
        swimTime += dt;
        var way = distance > 0 ? swimTime * currentFishSpeed / distance : 1;
        Position = Vector2.Lerp(startPosition, targetPosition, Math.Clamp(way, 0, 1));
        if (way >= 1 || swimTime >= MAX_SWIM_TIME_TO_TARGET)
            DesignateNewTargetPosition();
        return Position;
    }

    public void DesignateNewTargetPosition()
    {
        currentFishSpeed = dice.Between(MIN_FISH_X_SPEED, maxFightingFishSpeed);
        startPosition = Position;
        targetPosition = new(dice.Between(-1, 1), dice.Between(-1, 1));
        swimTime = 0;
        distance = Vector2.Distance(startPosition, targetPosition);
    }
}
