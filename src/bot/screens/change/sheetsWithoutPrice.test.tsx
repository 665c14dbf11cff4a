import { cleanup } from '@testing-library/react';
import { of } from 'rxjs';
import { vi } from 'vitest';
import { type PriceTrial, testNothingSentAtWorsePrice } from '@/change/pricesForTests';
import { fillSheet, type SheetName } from './filledSheetsForTests';
import { movePrice } from './movingPricesForTests';

// While a sheet is open, the price fails to load, never arrives, or gets worse for the user.

vi.mock('@/component/alert/showQuestion', async (load) => ({
  ...(await load<object>()),
  // Confirms that a stop which the price has reached ends the bot immediately.
  showQuestion: () => of(true),
}));
vi.mock('@/component/sheet/openLazySheet', () => ({ openLazySheet: vi.fn() }));

/** Fills in a sheet, and confirms after the price has changed. */
const confirmSheet =
  (name: SheetName): PriceTrial['act'] =>
  async (whileReading) => {
    // Removes the sheet of the previous attempt.
    cleanup();
    const { confirm } = await fillSheet(name);
    await whileReading();
    await confirm();
  };
// `worse` is the factor by which the price changes to the user's disadvantage.

/** A sheet that sends nothing at the worse price. */
const sendsNothingAt = (worse: PriceTrial['worse'], name: SheetName) => ({
  [name]: { act: confirmSheet(name), worse },
});
/** A sheet that sends the change at the worse price, too, but not without a price. */
const sendsAt = (worse: PriceTrial['worse'], name: SheetName) => ({
  [name]: { act: confirmSheet(name), worse, despite: ['worse'] as const },
});

testNothingSentAtWorsePrice(
  {
    // At the worse price, each of these stops would end the bot immediately. Sheets for grids let the user confirm that, others
    // reject the stop.
    ...sendsAt(0.95, 'the stop-loss of a spot grid'),
    ...sendsAt(0.95, 'the stop-loss of a futures grid'),
    ...sendsAt(0.95, 'the stop-loss of a hedge'),
    ...sendsNothingAt(0.95, 'the stop-loss of a basket'),
    ...sendsNothingAt(1.05, 'the take-profit of a copy'),
    // The direction of the trigger is adjusted, and stops that prevent the start are removed first.
    ...sendsAt(0.95, 'a new trigger price'),
    ...sendsAt(1.05, 'an immediate start'),
    ...sendsNothingAt(0.95, 'an early start of a spot grid'),
    ...sendsNothingAt(0.95, 'reinvested profit'),
  },
  movePrice,
);
