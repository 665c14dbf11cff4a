/*
 * Checks the timing of two carousels with fake timers and fixed random numbers, by reading the
 * displayed profits after each step.
 */
import { act, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { ProfitCarousel } from './ProfitCarousel';

test('two carousels change at different times, then every two seconds', () => {
  vi.useFakeTimers();
  // Delays of 100 and 900 ms before the first interval: the texts change after 2.1 and 2.9 seconds.
  vi.spyOn(Math, 'random').mockReturnValueOnce(0.1).mockReturnValueOnce(0.9);
  const data = ['1', '2', '3'].map((profit) => ({ profit, time: Date.now() }));
  render([0, 1].map((key) => <ProfitCarousel key={key} data={data} coin="USDT" isRunning />));
  const advance = (time: number) => {
    act(() => vi.advanceTimersByTime(time));
    return screen.getAllByText(/^\+\d/).map(({ textContent }) => textContent);
  };
  const textsOf = (...profits: number[]) => profits.map((profit) => `+${profit} USDT`);
  // The checks are at 2, 2.5, 3 and 4.5 seconds. By the last, the first carousel has changed again
  // at 4.1, while the second waits until 4.9.
  expect(advance(2000)).toEqual(textsOf(1, 1));
  expect(advance(500)).toEqual(textsOf(2, 1));
  expect(advance(500)).toEqual(textsOf(2, 2));
  expect(advance(1500)).toEqual(textsOf(3, 2));
  vi.useRealTimers();
});
