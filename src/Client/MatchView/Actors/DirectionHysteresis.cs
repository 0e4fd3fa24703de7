using System.Numerics;
using KrobleView.Animations.Interfaces;

namespace KrobleView.Animations.Interfaces
{
    /// <summary>Where a figure looks, whatever its side.</summary>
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
    /// <summary>Keeps a figure from flickering between two poses while it walks along their border. Who aims is shown exactly.</summary>
    public sealed class SwitchDirectionWithHysteresis : ISwitchDirectionWithHysteresis
    {
        // Degrees.
        private const float HysteresisTolerance = 5f;
        private const float MaxAngel = 90f;

        // From above, the last without a lower border.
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

    /// <summary>Keeps a figure from turning round and round while it walks up or down.</summary>
    public sealed class FlipDirectionWithHysteresis : IFlipDirectionWithHysteresis
    {
        private const float FloatCompareTolerance = 0.001f;

        // Degrees off the vertical, which it takes to turn to the right.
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
