import { render, screen } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { $num } from '@/base/texts/numbers';
import { formatLiqPrice } from '@/bot/futuresGrid/liquidationText';
import { TradeRange } from '@/bot/screens/create/futuresMartingale/TradeRange';
import { LegCard } from '@/bot/screens/create/hedgeGrid/LegCard';
import { StartPricesRow } from '@/bot/screens/create/rebalance/StartPricesRow';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { currentPriceRow } from './currentPriceRow';

// No server listens at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

const symbol = pairForTests('BTC/USDT', { precision: 2 });
// Has one decimal less than the pair, so the missing 0 must be added.
const price = '64000.5';
const range = { bottom: price, top: '70000', row: '20' };
const noop = () => {};

test.each([
  // The arguments are the traded and the displayed pair.
  ['the current price', () => currentPriceRow(symbol, symbol).value],
  [
    'a liquidation price',
    () =>
      formatLiqPrice({
        $num,
        originalPrice: { at: price },
        quoteDisplay: 'USDT',
        precision: symbol.precision,
      }),
  ],
  [
    'a side of a hedge',
    () => (
      <LegCard
        {...{ symbol }}
        side="long"
        leg={{ tab: 'long', range, gridType: 'arithmetic', leverage: 2, invest: '100', isCustom: true }}
        onOpen={noop}
        onRemove={noop}
      />
    ),
  ],
  [
    'a trading range',
    () => (
      <TradeRange
        {...{ symbol }}
        value={{ stopScalingPrice: '70000', stopScalingPriceBottom: price }}
        trend="long"
        onChange={noop}
      />
    ),
  ],
  [
    'the start price of a basket',
    () => (
      <StartPricesRow
        pairs={[symbol]}
        // "1": the bot starts when the price has risen to this one.
        prices={{ [symbol.symbol]: { price, direction: '1' } }}
        onChange={noop}
      />
    ),
  ],
])('%s is shown with all decimals of its pair', async (_, renderPrice) => {
  // Ticker in the format of the server: `b` and `q` are the pair, `p` is the price, `u` the price in dollars, `c` the change.
  getTickerSocket().handleTickerData([{ e: 'velkor.v2', b: 'BTC', q: 'USDT', p: price, u: price, c: 0 }]);
  render(<>{renderPrice()}</>);
  expect(await screen.findByText(/64,000\.50/)).toBeTruthy();
});
