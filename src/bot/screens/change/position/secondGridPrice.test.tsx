import { defer, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { latestOf } from '@/bot/change/changesForTests';
import { movePrice, start } from '@/bot/screens/change/movingPricesForTests';
import { confirmBot } from '@/bot/screens/create/confirmBot';
import { testNothingSentAtWorsePrice } from '@/change/pricesForTests';
import { appendLeg } from './appendLeg';

// The price moves while the user reads the confirmation for the second grid of a hedge.

/** Settings of the second grid, as its sheet returns them. */
const { leg } = vi.hoisted(() => ({
  leg: {
    tab: 'short' as const,
    isCustom: true,
    range: { bottom: '30000', top: '150000', row: '10' },
    gridType: 'arithmetic',
    leverage: 2,
    invest: '250',
  },
}));
vi.mock('@/component/alert/showQuestion', async (load) => ({
  ...(await load<object>()),
  showQuestion: () => of(leg),
}));
vi.mock('@/bot/screens/create/confirmBot', () => ({ confirmBot: vi.fn() }));

const addShortGrid = async (whileReading: () => Promise<unknown>) => {
  const hedge = await start('halfHedge');
  vi.mocked(confirmBot).mockReturnValue(defer(() => whileReading().then(() => true)));
  await appendLeg(hedge, 'short');
  return hedge;
};

testNothingSentAtWorsePrice({ 'the second grid of a hedge': { worse: 1.05, act: addShortGrid } }, movePrice);

// The price may move by up to 1% while the user confirms.
test.each([
  [1.001, true],
  [1.05, false],
  [0.95, false],
])('adds the second grid of a hedge after a price change of %d: %s', async (factor, isSent) => {
  const hedge = await addShortGrid(() => movePrice(factor));
  const { short } = (await latestOf(hedge)).exchangeGridV4FuturesHedgeGridOrder ?? {};
  expect(short?.isRunning ?? false).toBe(isSent);
});
