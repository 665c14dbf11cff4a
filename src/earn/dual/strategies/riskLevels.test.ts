import { expect, test } from 'vitest';
import { proposalFor, usualMove } from './riskLevels';

test('who dares more buys and sells after smaller moves, measured by what is usual for the coin', () => {
  // The last day moved by 100 %, but the usual day counts.
  const move = usualMove([100, 102, 100, 102, 100, 102, 100, 200]);
  expect(move).toBeCloseTo(0.02, 3);
  const distances = (['prudent', 'balanced', 'aggressive'] as const).map(
    (risk) => proposalFor(risk, move ?? 0).buyDistance,
  );
  expect(distances).toEqual(['6', '4', '2']);
  expect(proposalFor('aggressive', 0.0001).sellDistance).toBe('0.5');
  expect(usualMove([100, 101])).toBeUndefined();
});
