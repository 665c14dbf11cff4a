/*
 * Checks what is reckoned for an order before it is sent against numbers worked out by hand: where
 * the resulting position would be liquidated, whether the order only reduces what is held, and how
 * much of it opens something new. Accounts are written as raw server answers and pass through
 * `toCustomAsset`, so the tests cover that reading too. The liquidation cases share one set of
 * terms and differ in margin type, balances and held positions.
 */
import { expect, test } from 'vitest';
import { toCustomAsset } from '@/futures/account/customAsset';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import type { Data } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { FutureMarginType } from '@/order/terms';
import { openedBy, orderFigures, type TradeTerms, wouldOnlyReduce } from './orderFigures';

const btc = pairForTests('BTC.PERP/USDT');
const coinMargined = pairForTests('USDT.PERP/BTC', { options: { futuresMode: GridFuturesMode.coin_m } });

/**
 * The two amounts differ so that a mix-up shows. A cross long of 0.3 counts on the 4,000
 * available: (30,000 - 4,000 + 15) / 0.2985 = 87,152. With the 10,000 of `free` it would be
 * 67,052.
 */
const usdt = { balances: [{ coin: 'USDT', free: '10000', available: '4000' }] };
/**
 * At 100,000 dollars a bitcoin these are the same 10,000 and 4,000 as in `usdt`, which lets the
 * coin-margined cases be compared with the others.
 */
const coins = { balances: [{ coin: 'BTC', free: '0.1', available: '0.04' }] };
/** Bitcoin alone pays for everything. */
const together = {
  balances: [{ coin: 'BTC', free: '0.1' }],
  quote_risks: [{ assets_margin_mode: 'MULTI', multi_mode_equity: '10000', multi_maint_margin: '0' }],
};
/**
 * The other position needs 500 as maintenance margin, so 9,500 of the 10,000 are left to lose: a
 * long ends at (30,000 - 9,500 + 15) / 0.2985 = 68,727.
 */
const elsewhere = {
  ...together,
  positions: [{ position_id: '1', symbol: 'ETH.PERP/USDT', isolated_mode: 'CROSS', qty: '1' }],
  quote_risks: [{ assets_margin_mode: 'MULTI', multi_mode_equity: '10000', multi_maint_margin: '500' }],
};

/**
 * The single tier reaches to 100,000, so the orders of 30,000 here stay within it, with a
 * maintenance rate of 0.5 % and no deduction. A change to leverage, rate or taker fee moves every
 * expected price below.
 */
const terms = (marginType: FutureMarginType, account: Data): TradeTerms => ({
  asset: toCustomAsset(account),
  settings: { symbol: btc.symbol, leverage: 10, marginType },
  tiers: {
    maxLeverage: 100,
    rows: [{ leverage: 100, maxNotional: '100000', maintRate: '0.005', deduction: '0' }],
  },
  fee: { maker: '0.0002', taker: '0.0005' },
});

// 0.3 BTC at 100,000, with 10x: a fee of 15 USDT, and 0.5 % of the value must be left. By hand:
// a long is lost at (30,000 - money + 15) / (0.3 * 0.995), a short at (30,000 + money - 15) / (0.3 * 1.005).
const lostAt = (
  { marginType, account }: { marginType: FutureMarginType; account: Data },
  order: Pick<Parameters<typeof orderFigures>[0], 'symbol' | 'quantity' | 'tradePrice'>,
) =>
  (['BUY', 'SELL'] as const).map((side) =>
    orderFigures({ ...order, side, orderType: 'MARKET', pays: 'taker' }, terms(marginType, account))
      .liquidationPrice.toSignificantDigits(5, SafeDecimal.ROUND_HALF_UP)
      .toNumber(),
  );
// Each pair of prices is that of the long, then that of the short. On its own margin, a position
// has 30,000 / 10 = 3,000 to lose: the long ends at (30,000 - 3,000 + 15) / 0.2985 = 90,503.
test.each<[string, FutureMarginType, Data, number[]]>([
  ['on its own margin', 'ISOLATED', usdt, [90_503, 109_400]],
  ['on what is free', 'CROSS', usdt, [87_152, 112_720]],
  ['on all coins together', 'CROSS', together, [67_052, 132_620]],
  ['on what other positions leave of them', 'CROSS', elsewhere, [68_727, 130_960]],
])('a position that stands %s (%s) is lost where it has to be', (_name, marginType, account, prices) => {
  const order = { symbol: btc, quantity: '0.3', tradePrice: new SafeDecimal(100_000) };
  expect(lostAt({ marginType, account }, order)).toEqual(prices);
});

// 4,000 USDT are free, and what is held uses 200 of a short and 400 of a long. A purchase of 0.3 at 100,000 beside a short of 0.1
// from 100,000 leaves a long of 0.2 to lose 4,185: at (20,000 - 4,185) / (0.3 * 0.995 - 0.1 * 1.005). A sale of 0.3 beside a long
// of 0.1 is the same the other way round: at (20,000 + 4,185) / (0.3 * 1.005 - 0.1 * 0.995).
test.each([
  ['BUY', 'SHORT', '-0.1', 79_874],
  ['SELL', 'LONG', '0.1', 119_730],
] as const)(
  'to %s beside a %s of %s of the same pair: both are lost at %s',
  (side, position_side, qty, price) => {
    const held = { position_id: '1', symbol: btc.symbol, position_side, qty, avg_price: '100000' };
    // The initial margin of 200 comes on top of the 4,000 available, and the fee of 15 goes off:
    // 4,185. The 50 of maintenance margin isn't taken off as well, since the factors 1.005 and
    // 0.995 already reckon it from the sizes.
    const told = { isolated_mode: 'CROSS', init_margin: '200', unrealized_pnl: '0', maint_margin: '50' };
    const account = { ...usdt, position_mode: 'OPENCLOSE', positions: [{ ...held, ...told }] };
    const order = { symbol: btc, side, orderType: 'MARKET', pays: 'taker', quantity: '0.3' } as const;
    const { liquidationPrice } = orderFigures(
      { ...order, tradePrice: new SafeDecimal(100_000) },
      terms('CROSS', account),
    );
    expect(liquidationPrice.toSignificantDigits(5, SafeDecimal.ROUND_HALF_UP).toNumber()).toBe(price);
  },
);

// With one position a pair, the purchase of 0.3 closes the short first. Against 0.15 it leaves a
// long of 0.15, which has a liquidation price. Against 0.3 nothing is left, and against 0.5 a
// smaller short: both are expected to give zero.
test.each([
  ['half as large', '-0.15', 'told'],
  ['as large', '-0.3', 'safe'],
  ['larger', '-0.5', 'safe'],
  ['of which nobody knows the size', undefined, 'unknown'],
])('a purchase against a short %s (%s) leads to a liquidation price that is %s', (_, qty, price) => {
  const short = { position_id: '1', symbol: btc.symbol, position_side: 'SHORT', qty, avg_price: '100000' };
  const told = { isolated_mode: 'ISOLATED', isolated_margin: '1500' };
  const account = { ...usdt, position_mode: 'BUYSELL', positions: [{ ...short, ...told }] };
  const order = { symbol: btc, side: 'BUY', orderType: 'MARKET', pays: 'taker', quantity: '0.3' } as const;
  const { liquidationPrice } = orderFigures(
    { ...order, tradePrice: new SafeDecimal(100_000) },
    terms('ISOLATED', account),
  );
  // Zero stands for no liquidation price. NaN isn't zero, so an unknown price gets the word 'told'
  // here, and the next line has to look for NaN first.
  const word = liquidationPrice.isZero() ? 'safe' : 'told';
  expect(liquidationPrice.isNaN() ? 'unknown' : word).toBe(price);
});

// The same with a coin as margin: 30,000 dollars are bought or sold for 0.3 BTC.
test.each<[FutureMarginType, Data, number[]]>([
  ['ISOLATED', coins, [0.000_009_050_3, 0.000_010_94]],
  ['CROSS', coins, [0.000_008_715_2, 0.000_011_272]],
  ['CROSS', together, [0.000_006_705_2, 0.000_013_262]],
])('%s: a coin-margined position is lost at the same distance', (marginType, account, prices) => {
  // The value is 30,000 * 0.00001 = 0.3 BTC and the isolated margin 0.03, so the long ends at (0.3
  // - 0.03 + 0.00015) / (30,000 * 0.995) = 0.0000090503.
  const order = { symbol: coinMargined, quantity: '30000', tradePrice: new SafeDecimal('0.00001') };
  expect(lostAt({ marginType, account }, order)).toEqual(prices);
});

// An order exactly as large as the position still only reduces it; one of 0.31 would leave a short
// of 0.01.
test.each([
  ['BUYSELL', 'SELL', '0.3', true],
  ['BUYSELL', 'SELL', '0.31', false],
  ['BUYSELL', 'BUY', '0.1', false],
  // Beside the long, it opens a short.
  ['OPENCLOSE', 'SELL', '0.1', false],
] as const)('%s: with a long of 0.3, an order to %s %s only reduces it: %s', (mode, side, quantity, isIt) => {
  const long = { position_id: '1', symbol: btc.symbol, position_side: 'LONG', qty: '0.3' };
  const account = toCustomAsset({ ...usdt, position_mode: mode, positions: [long] });
  expect(wouldOnlyReduce(account, { symbol: btc, side, quantity })).toBe(isIt);
});

// What counts is the whole order, with the part already filled. With 0.02 filled and a short of
// 0.005 left, 0.01 is still to come: 0.005 closes and 0.005 opens. With a long of 0.01 instead,
// 0.01 of the filled part has opened it, and the coming 0.01 opens too: 0.02.
test.each([
  ['beside nothing', [], '0', 0.03],
  ['against a short', [['SHORT', '-0.01']], '0', 0.02],
  // It has closed 0.02 before, and will close the rest.
  ['against what is left of a short', [['SHORT', '-0.005']], '0.02', 0.005],
  ['that has turned a short into a long', [['LONG', '0.01']], '0.02', 0.02],
  ['beside a long', [['LONG', '1']], '0.02', 0.03],
  ['against a short of which nobody knows the size', [['SHORT', undefined]], '0', Number.NaN],
] as const)('a purchase of 0.03 %s: %o, filled %s, opens %s', (_name, held, filled, opened) => {
  const positions = held.map(([position_side, qty]) => ({
    position_id: '1',
    symbol: btc.symbol,
    position_side,
    qty,
  }));
  const order = { symbol: btc, side: 'BUY', quantity: '0.03', filled } as const;
  // `toBe` compares as `Object.is` does, so the row that expects NaN can pass.
  expect(openedBy(toCustomAsset({ position_mode: 'BUYSELL', positions }), order).toNumber()).toBe(opened);
  // Where longs and shorts stand side by side, a purchase closes no short. All 0.03 opens, even
  // beside a short of unknown size.
  const both = toCustomAsset({ position_mode: 'OPENCLOSE', positions });
  expect(openedBy(both, order).toNumber()).toBe(0.03);
});
