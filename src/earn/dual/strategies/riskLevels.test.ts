import { expect, test } from 'vitest';
import { proposalFor, usualMove } from './riskLevels';

test('higher risk levels buy and sell after smaller moves, in proportion to the usual move of the coin', () => {
  // The last day moved by 100%, which doesn't affect the median.
  const move = usualMove([100, 102, 100, 102, 100, 102, 100, 200]);
  expect(move).toBeCloseTo(0.02, 3);
  const distances = (['prudent', 'balanced', 'aggressive'] as const).map(
    (risk) => proposalFor(risk, move ?? 0).buyDistance,
  );
  // Three, two and one times the usual move, in percent.
  expect(distances).toEqual(['6', '4', '2']);
  // The smallest distance that is suggested.
  expect(proposalFor('aggressive', 0.0001).sellDistance).toBe('0.5');
  // Undefined with less than a week of data.
  expect(usualMove([100, 101])).toBeUndefined();
});
