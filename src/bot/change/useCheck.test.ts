import { expect, test } from 'vitest';
import { readTransferCheck } from './money/margin';

test.each([
  // All that some servers say of profit that leaves a grid.
  [{ max_amount: '12' }, true],
  [{ max_amount: '12', reason: 'TOO_MUCH' }, false],
  [{ max_amount: '12', check_result: false }, false],
  [{ max_amount: '12', check_result: 'true' }, true],
])('whether money can move after the answer %j: %s', (answer, check_result) =>
  expect(readTransferCheck(answer)).toMatchObject({ max_amount: '12', check_result }),
);
