/*
 * Checks that `pauseResumeCheckAPI` throws synchronously instead of requesting a preview: an
 * unknown price is refused first, with -1, and then a pause or resume that wouldn't change the
 * grid's state.
 */
import { expect, test } from 'vitest';
import { pauseResumeCheckAPI } from './pauseFuturesGrid';

test.each([
  ['pausing a running grid without a price', { type: 'pause', innerStatus: 'running', price: undefined }, -1],
  ['pausing a paused grid', { type: 'pause', innerStatus: 'paused', price: 5 }, -100],
  ['resuming a running grid', { type: 'resume', innerStatus: 'running', price: 5 }, -101],
] as const)('requests no preview for %s', (_what, { type, innerStatus, price }, code) =>
  expect(() => pauseResumeCheckAPI({ id: '1', innerStatus }, { type }, price)).toThrow(
    expect.objectContaining({ code }),
  ),
);
