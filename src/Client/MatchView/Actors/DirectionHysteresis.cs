using System.Numerics;
using KrobleView.Animations.Interfaces;

namespace KrobleView.Animations.Interfaces
{
    /// <summary>The vertical part of the direction that a figure looks in, regardless of left or right.</summary>
    public enum PlayerDirectionSector
    {
        Up = 0,
        UpSide = 1,
        Side = 2,
        DownSide = 3,
        Down = 4,
    }

    public interface ISwitchDirectionWithHysteresis
    {
        PlayerDirectionSector Update(Vector2 direction, bool isAimed);
    }

    public interface IFlipDirectionWithHysteresis
    {
        bool UpdateIsRight(Vector2 direction, bool isAimed);
    }
}

namespace KrobleView.Animations.Implementations
{
    /// <summary>Picks the sector of a direction. Without aim, a hysteresis keeps the figure from flickering between two poses.</summary>
    public sealed class SwitchDirectionWithHysteresis : ISwitchDirectionWithHysteresis
    {
        // In degrees.
        private const float HysteresisTolerance = 5f;
        private const float MaxAngel = 90f;

        // The lower limit of each sector in degrees, from Up to DownSide. Down has none.
        private static readonly float[] Borders = [70f, 20f, -20f, -70f];

        private PlayerDirectionSector _lastSector = PlayerDirectionSector.Side;
        private float _upper = Borders[1] + HysteresisTolerance;
        private float _lower = Borders[2] - HysteresisTolerance;

        public PlayerDirectionSector Update(Vector2 direction, bool isAimed)
        {
            var angle = float.RadiansToDegrees(MathF.Atan2(direction.Y, Math.Abs(direction.X)));
            if (!isAimed && angle > _lower && angle < _upper)
                return _lastSector;
            var sector = 0;
            while (sector < Borders.Length && angle < Borders[sector])
                sector++;
            _upper = (sector == 0 ? MaxAngel : Borders[sector - 1]) + HysteresisTolerance;
            _lower = (sector == Borders.Length ? -MaxAngel : Borders[sector]) - HysteresisTolerance;
            return _lastSector = (PlayerDirectionSector)sector;
        }
    }

    /// <summary>Whether a figure faces right. A hysteresis keeps it from flipping constantly while it walks almost straight up or down.</summary>
    public sealed class FlipDirectionWithHysteresis : IFlipDirectionWithHysteresis
    {
        private const float FloatCompareTolerance = 0.001f;

        // The angle off the vertical, in degrees, from which a figure turns back to the right. It turns to the left at once.
        private const float HysteresisTolerance = 5f;

        private bool _wasRight = true;

        public bool UpdateIsRight(Vector2 direction, bool isAimed)
        {
            if (Math.Abs(direction.X) < FloatCompareTolerance)
                return _wasRight;
            var isRight = direction.X > 0f;
            if (!isAimed && isRight != _wasRight)
                isRight = Math.Abs(float.RadiansToDegrees(MathF.Atan2(direction.Y, direction.X))) <= 90f - HysteresisTolerance;
            return _wasRight = isRight;
        }
    }
}
