import { expect, test } from 'vitest';
import { toCustomAsset } from '@/futures/account/parseAccount';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import type { Data } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { FutureMarginType } from '@/order/terms';
import { unfilledOrOpenQuantityOf } from './affectedPositions';
import { orderFigures } from './orderFigures';
import type { TradeTerms } from './orderTerms';

const btc = pairForTests('BTC.PERP/USDT');
const coinMargined = pairForTests('USDT.PERP/BTC', { options: { futuresMode: GridFuturesMode.coin_m } });

const usdt = { balances: [{ coin: 'USDT', free: '10000', available: '4000' }] };
const coins = { balances: [{ coin: 'BTC', free: '0.1', available: '0.04' }] };
/** Account in multi-asset mode with bitcoin only. */
const multiAsset = {
  balances: [{ coin: 'BTC', free: '0.1' }],
  quote_risks: [{ assets_margin_mode: 'MULTI', multi_mode_equity: '10000', multi_maint_margin: '0' }],
};
const withOtherPosition = {
  ...multiAsset,
  positions: [{ position_id: '1', symbol: 'ETH.PERP/USDT', isolated_mode: 'CROSS', qty: '1' }],
  quote_risks: [{ assets_margin_mode: 'MULTI', multi_mode_equity: '10000', multi_maint_margin: '500' }],
};

const terms = (marginType: FutureMarginType, account: Data): TradeTerms => ({
  asset: toCustomAsset(account),
  settings: { symbol: btc.symbol, leverage: 10, marginType },
  tiers: {
    maxLeverage: 100,
    rows: [{ leverage: 100, maxNotional: '100000', maintRate: '0.005', deduction: '0' }],
  },
  fee: { maker: '0.0002', taker: '0.0005' },
});

// A position is liquidated when the balance, less the fee and the loss, falls to the maintenance margin: 0.5 % of the value. For
// 0.3 BTC at 100,000 with a fee of 15 USDT:
// - long: balance - 15 - (30,000 - 0.3 * price) = 0.005 * 0.3 * price
// - short: balance - 15 - (0.3 * price - 30,000) = 0.005 * 0.3 * price
const liquidationPrices = (
  { marginType, account }: { marginType: FutureMarginType; account: Data },
  order: Pick<Parameters<typeof orderFigures>[0], 'symbol' | 'quantity' | 'tradePrice'>,
) =>
  (['BUY', 'SELL'] as const).map((side) =>
    orderFigures({ ...order, side, orderType: 'MARKET', feeType: 'taker' }, terms(marginType, account))
      .liquidationPrice.toSignificantDigits(5, SafeDecimal.ROUND_HALF_UP)
      .toNumber(),
  );
// The balances are 3,000 (isolated margin), 4,000 (available), 10,000 (equity), and 9,500 (less the other position's margin).
test.each<[string, FutureMarginType, Data, number[]]>([
  ['with isolated margin', 'ISOLATED', usdt, [90_503, 109_400]],
  ['with the available balance', 'CROSS', usdt, [87_152, 112_720]],
  ['in multi-asset mode', 'CROSS', multiAsset, [67_052, 132_620]],
  ['in multi-asset mode, next to another position', 'CROSS', withOtherPosition, [68_727, 130_960]],
])('liquidation price of a position %s (%s)', (_name, marginType, account, prices) => {
  const order = { symbol: btc, quantity: '0.3', tradePrice: new SafeDecimal(100_000) };
  expect(liquidationPrices({ marginType, account }, order)).toEqual(prices);
});

// Both positions share a balance of 4,185: 4,000 USDT are available, the existing position has a margin of 200, and the fee is 15.
// A loss of 0.3 BTC is reduced by the profit of 0.1 BTC, but both need a maintenance margin of 0.5 %:
// - long 0.3, short 0.1: 4,185 - 0.2 * (100,000 - price) = 0.005 * 0.4 * price
// - short 0.3, long 0.1: 4,185 - 0.2 * (price - 100,000) = 0.005 * 0.4 * price
test.each([
  ['BUY', 'SHORT', '-0.1', 79_874],
  ['SELL', 'LONG', '0.1', 119_730],
] as const)(
  'to %s next to a %s position of %s in the same pair: both are liquidated at %s',
  (side, position_side, qty, price) => {
    const position = { position_id: '1', symbol: btc.symbol, position_side, qty, avg_price: '100000' };
    const margins = { isolated_mode: 'CROSS', init_margin: '200', unrealized_pnl: '0', maint_margin: '50' };
    // Hedge mode: the order leaves the existing position open.
    const account = { ...usdt, position_mode: 'OPENCLOSE', positions: [{ ...position, ...margins }] };
    const order = { symbol: btc, side, orderType: 'MARKET', feeType: 'taker', quantity: '0.3' } as const;
    const { liquidationPrice } = orderFigures(
      { ...order, tradePrice: new SafeDecimal(100_000) },
      terms('CROSS', account),
    );
    expect(liquidationPrice.toSignificantDigits(5, SafeDecimal.ROUND_HALF_UP).toNumber()).toBe(price);
  },
);

// "safe": the position can't be liquidated. "told": it has a liquidation price.
test.each([
  ['half as large', '-0.15', 'told'],
  ['as large', '-0.3', 'safe'],
  // A part of the short position stays.
  ['larger', '-0.5', 'told'],
  ['of unknown size', undefined, 'unknown'],
])('a buy order against a short position %s (%s): the liquidation price is %s', (_, qty, price) => {
  const short = { position_id: '1', symbol: btc.symbol, position_side: 'SHORT', qty, avg_price: '100000' };
  const margins = { isolated_mode: 'ISOLATED', isolated_margin: '1500' };
  // One-way mode: the order closes the short position first.
  const account = { ...usdt, position_mode: 'BUYSELL', positions: [{ ...short, ...margins }] };
  const order = { symbol: btc, side: 'BUY', orderType: 'MARKET', feeType: 'taker', quantity: '0.3' } as const;
  const { liquidationPrice } = orderFigures(
    { ...order, tradePrice: new SafeDecimal(100_000) },
    terms('ISOLATED', account),
  );
  const word = liquidationPrice.isZero() ? 'safe' : 'told';
  expect(liquidationPrice.isNaN() ? 'unknown' : word).toBe(price);
});

// The same with a coin as margin: 30,000 dollars are bought or sold for 0.3 BTC.
test.each<[FutureMarginType, Data, number[]]>([
  ['ISOLATED', coins, [0.000_009_050_3, 0.000_010_94]],
  ['CROSS', coins, [0.000_008_715_2, 0.000_011_272]],
  ['CROSS', multiAsset, [0.000_006_705_2, 0.000_013_262]],
])('%s: a coin-margined position is liquidated at the same distance', (marginType, account, prices) => {
  const order = { symbol: coinMargined, quantity: '30000', tradePrice: new SafeDecimal('0.00001') };
  expect(liquidationPrices({ marginType, account }, order)).toEqual(prices);
});

// 5 of 10 are filled. The unfilled 5 can all open a long position, which already has a part of the filled 5.
test.each([
  ['all of the filled part is in the long position', 'LONG', '5', '10'],
  ['4 have closed a short position, and 1 is in the long position', 'LONG', '1', '6'],
  ['the filled part has only reduced a short position', 'SHORT', '-7', '5'],
])('largest long position from a half-filled buy order: %s', (_, position_side, qty, size) => {
  const asset = toCustomAsset({ positions: [{ position_id: '1', symbol: btc.symbol, position_side, qty }] });
  const order = { symbol: btc, side: 'BUY', quantity: '10', filled: '5' } as const;
  expect(unfilledOrOpenQuantityOf(asset, order).toFixed()).toBe(size);
});
