/*
 * Checks how a futures account is read, updated, sorted and measured. Full responses go through
 * `toCustomAsset`, and the account that it returns is handed on as the earlier state when
 * `mergeAccountPush` applies a partial update. Values that a push leaves out must survive, and
 * unchanged records must remain the same objects, so several assertions compare identity. The
 * calculations for margin rates, orders and trailing stops use small round numbers that can be
 * followed by hand.
 */
import { expect, test } from 'vitest';
import { StorageUtils } from '@/network/store/StorageUtils';
import { CalculateUtils } from './CalculateUtils';
import { type FuturesPosition, isWebSocketPosition } from './customAsset';
import type { Estimate } from './getEstNotional';
import { getPositionMarginRate } from './marginRate';
import { mergeAccountPush, toCustomAsset } from './parseAccount';
import { sortPositions } from './positionsList';
import { getSymbolMode, setSymbolMode } from './symbolModes';

/**
 * `more` is spread last and can replace any default, even the id. The default id joins pair and
 * side, so the long and the short position of one pair stay apart.
 */
const row = (symbol: string, created_time = 0, position_side = 'LONG', more = {}) => ({
  position_id: `${symbol} ${position_side}`,
  symbol,
  created_time,
  position_side,
  isolated_mode: 'CROSS',
  maint_margin: '5',
  ...more,
});

test('keeps omitted fields after a push, and unchanged records as the same objects', () => {
  const first = toCustomAsset({
    positions: [row('BTC.PERP/USDT'), row('ETH.PERP/USDT')],
    balances: [{ coin: 'USDT', free: '5' }],
    position_mode: 'OPENCLOSE',
  });
  const next = mergeAccountPush({ balances: [{ coin: 'USDT', free: '6' }] }, first);
  // `toBe` demands the very same list, as an equal copy would count as a change.
  expect(next.positions).toBe(first.positions);
  expect(next).toMatchObject({ positionMode: 'OPENCLOSE', balanceMap: { USDT: { free: '6' } } });
  // A full response this time, with the earlier account as second argument. The ETH row is the
  // same as before and must give the old object, while BTC gains a quantity.
  const grown = toCustomAsset(
    { positions: [row('BTC.PERP/USDT', 0, 'LONG', { qty: '2' }), row('ETH.PERP/USDT')] },
    next,
  );
  expect(grown.positionMap['ETH.PERP/USDT']).toBe(first.positionMap['ETH.PERP/USDT']);
  expect(grown.positionMap['BTC.PERP/USDT']).toMatchObject([{ positionQuantity: '2' }]);
  // The response behind `grown` named no mode, so the mode must have been carried over from `next`
  // for this push to change nothing.
  expect(mergeAccountPush({ position_mode: 'OPENCLOSE' }, grown)).toBe(grown);
});

test('accepts a push with only the id of a position, and one of several coins', () => {
  const account = toCustomAsset({
    positions: [row('BTC.PERP/USDT', 0, 'LONG', { position_id: '7', qty: '1', avg_price: '70000' })],
    balances: [
      { coin: 'USDT', free: '5', available: '4' },
      { coin: 'BTC', free: '1' },
    ],
  });
  // Neither pair nor side is given, so the position has to be found by its id alone.
  const after = mergeAccountPush(
    { positions: [{ position_id: '7', qty: '2' }], balances: [{ coin: 'USDT', free: '6' }] },
    account,
  );
  expect(after.positionMap['BTC.PERP/USDT']).toMatchObject([
    { position_id: '7', position_side: 'LONG', positionQuantity: '2', avgPrice: '70000' },
  ]);
  // `available` is kept within the pushed coin, and BTC is kept although the push doesn't name it.
  expect(after.balanceMap).toMatchObject({ USDT: { free: '6', available: '4' }, BTC: { free: '1' } });
  // A second push on top of the first: the pair can only be known if the merged data was kept with
  // the merged position.
  const grown = mergeAccountPush({ positions: [{ position_id: '7', qty: '3' }] }, after);
  expect(grown.positions).toMatchObject([{ symbol: 'BTC.PERP/USDT', positionQuantity: '3' }]);
});

test('returns a positive average price for short positions', () => {
  const { positions } = toCustomAsset({
    positions: [row('BTC.PERP/USDT', 0, 'SHORT', { qty: '-1', avg_price: '-70000' })],
  });
  // `toPosition` drops the sign, so -70000 is read as 70000; the side already tells that the
  // position is short.
  expect(positions[0]?.avgPrice).toBe('70000');
});

test('marks a position as incomplete after a push, but not after a response with missing values', () => {
  // This response has no average price or margin rate either, yet the position counts as complete:
  // the origin matters, not the gaps.
  const complete = toCustomAsset({ positions: [row('BTC.PERP/USDT', 0, 'LONG', { qty: '1' })] });
  expect(complete.positions.map(isWebSocketPosition)).toEqual([false]);
  const pushed = mergeAccountPush({ positions: [row('BTC.PERP/USDT', 0, 'LONG', { qty: '2' })] }, complete);
  expect(pushed.positions.map(isWebSocketPosition)).toEqual([true]);
});

test('applies a margin transfer from another device as soon as it is pushed', () => {
  // The margin rate is given here so that the pushes below have something to keep or to clear.
  const position = { position_id: '7', qty: '1', value: '700', isolated_margin: '70', margin_rate: '0.1' };
  const account = toCustomAsset({ positions: [row('BTC.PERP/USDT', 0, 'LONG', position)] });
  // Other decimals of the same amount are no change.
  const same = mergeAccountPush({ positions: [{ position_id: '7', isolated_margin: '70.00' }] }, account);
  // 70.00 differs from 70 as text but not as an amount, so the margin rate of 0.1 has to survive.
  expect(same.positions).toEqual(account.positions);
  // The old margin rate is wrong now, and the new one unknown until the next account response.
  const { positions } = mergeAccountPush(
    { positions: [{ position_id: '7', isolated_margin: '100' }] },
    account,
  );
  expect(positions).toMatchObject([{ isolatedMargin: '100', positionValue: '700', marginRate: undefined }]);
});

test('sorts positions by group (pair of the page, BTC, ETH, others, demo currency), then newest first', () => {
  // The demo position is the newest (9) and must still come last, and ETH (2) goes before XRP (7)
  // as the pair of the page: the group outweighs the age.
  const { positions, virtualPositions } = toCustomAsset({
    positions: [
      // The demo currency.
      row('BTC.PERP/VAVERU', 9),
      row('SOL.PERP/USDT', 5),
      row('ADA.PERP/USDT', 5),
      row('XRP.PERP/USDT', 7),
      row('BTC.PERP/USDT', 1, 'SHORT'),
      row('BTC.PERP/USDT', 1),
      row('ETH.PERP/USDT', 2),
    ],
  });
  const names = (list: FuturesPosition[]) => list.map(({ position_id }) => position_id.replace('.PERP', ''));
  // Positions of the same age are sorted by pair, and long ones come before short ones.
  expect(names(sortPositions([...virtualPositions, ...positions], 'ETH.PERP/USDT'))).toEqual([
    'ETH/USDT LONG',
    'BTC/USDT LONG',
    'BTC/USDT SHORT',
    'XRP/USDT LONG',
    'ADA/USDT LONG',
    'SOL/USDT LONG',
    'BTC/VAVERU LONG',
  ]);
});

test('returns a margin rate per coin with equity, or one for all coins in multi-asset mode', () => {
  const account = toCustomAsset({
    positions: [
      row('BTC.PERP/USDT'),
      row('ETH.PERP/USDT', 0, 'LONG', { isolated_mode: 'ISOLATED' }),
      row('ETH.PERP/BTC'),
    ],
    balances: [
      { coin: 'USDT', free: '60', debts: '-20', unrealized_pnl: '10' },
      { coin: 'SOL', free: '1', debts: '0', unrealized_pnl: '0' },
      { coin: 'BTC', free: '0', debts: '0', unrealized_pnl: '0' },
      { coin: 'DOGE', free: '5' },
    ],
  });
  // Rows are sorted by coin. The USDT rate is 5 ÷ (60 - 20 + 10): the margin of the isolated position doesn't count. BTC and ETH
  // are missing, as they have no equity. Without debts in the response, the rate of DOGE is unknown.
  expect(getPositionMarginRate(['USDT', 'SOL', 'BTC', 'ETH', 'DOGE'], account).rows).toEqual([
    { quote: 'DOGE', totalMargin: '0', marginRate: 'NaN' },
    { quote: 'SOL', totalMargin: '0', marginRate: '0' },
    { quote: 'USDT', totalMargin: '5', marginRate: '0.1' },
  ]);
  // In this mode the rate is 5 ÷ 20 = 0.25 for each requested coin, even for ETH, which has no
  // balance, and a single row stands for all of them.
  const quoteRisks = [{ assets_margin_mode: 'MULTI', multi_maint_margin: 5, multi_mode_equity: 20 } as const];
  expect(getPositionMarginRate(['BTC', 'ETH'], { ...account, quoteRisks })).toEqual({
    rates: { BTC: '0.25', ETH: '0.25' },
    rows: [{ quote: 'USDT', totalMargin: '5', marginRate: '0.25' }],
  });
});

test.each([
  ['-2', false, 'FULL_CLOSING'],
  ['-1', false, 'PARTIAL_CLOSING'],
  ['-3', false, 'REVERSE'],
  ['-3', true, 'FULL_CLOSING'],
  ['1', false, 'KEEP_ORIGIN'],
])(
  'an order of %s for a long position of 2 (reduce-only: %s) results in %s',
  (quantity, reduceOnly, change) => {
    // The sign of the quantity is its direction. Of 2 coins, -1 leaves 1 and -2 leaves none, while
    // -3 would end at -1, a short position. Reduce-only stops at zero, so the same -3 merely
    // closes.
    const long = { positionQuantity: '2', position_side: 'LONG' } as const;
    expect(CalculateUtils.getPositionChanged(quantity, reduceOnly, long)).toBe(change);
  },
);

/**
 * All prices are 100, so a result doesn't depend on which of them is used. Each row of the table
 * replaces only what it is about.
 */
const estimate: Estimate = {
  positionMode: 'BUYSELL',
  marginType: 'CROSS',
  invest: 1,
  investSide: 'base',
  orderSide: 'SELL',
  reduceOnly: false,
  leverageRow: { maxNotional: 1000 },
  markPrice: 100,
  esMarkPrice: 100,
  avgMarkPrice: 100,
};
// Expected: the position's value after an order for 1 coin at 100, and the largest order that the limit of 1,000 allows, in the
// unit of the order. The part that closes an opposite position doesn't count towards the limit.
test.each<[string, Partial<Estimate>, [string, string]]>([
  ['a short position that grows', { positionQty: -2 }, ['300', '8']],
  ['a long position that shrinks', { positionQty: 2 }, ['100', '12']],
  ['a long position that is reversed', { positionQty: 2, invest: 5 }, ['300', '12']],
  ['by value', { positionQty: -2, investSide: 'quote', invest: 50 }, ['250', '800']],
  [
    'both positions of a pair in hedge mode',
    { positionMode: 'OPENCLOSE', positionQty: -2, reversePositionQty: 3 },
    ['600', '5'],
  ],
  ['tier limit reached', { positionQty: -10 }, ['1100', '0']],
  ['a tier without a limit', { leverageRow: { maxNotional: Number.NaN } }, ['100', 'NaN']],
])('estimates the position value after an order: %s', (_name, more, expected) => {
  // Traced for the long position of 2 that shrinks: selling 1 leaves 1 coin, worth 100. The
  // largest order is 12, as 2 coins close the position and 10 more reach 1,000 on the short side.
  // In hedge mode both sides count: 3 short and 3 long coins make 600, and the 500 held before
  // leave room for 5 coins.
  expect(CalculateUtils.getEstNotional({ ...estimate, ...more })).toEqual(expected);
});

// A callback rate is in percent, a callback range is a price difference. At a price of 100, both have the same effect.
test.each([
  ['LONG', 'CALLBACK_RATE', 5, '95'],
  ['SHORT', 'CALLBACK_RATE', 5, '105'],
  ['LONG', 'CALLBACK_RANGE', 3, '97'],
] as const)(
  'a trailing stop of a %s position with %s %s closes at %s',
  (position_side, callbackType, callbackValue, price) => {
    const stop = { position_side, callbackType, callbackValue };
    expect(CalculateUtils.getTrackClosePrice({ ...stop, latestPrice: 100 })?.toFixed()).toBe(price);
    // An existing stop is measured from its peak, not from the latest price.
    const order = { trigger_id: '1', trailing_peak: 100 };
    // Measured from the latest price of 90, the long stop at 5 percent would close at 85.5 instead
    // of 95.
    expect(CalculateUtils.getTrackClosePrice({ ...stop, latestPrice: 90, order })?.toFixed()).toBe(price);
    // With neither a latest price nor an existing stop there is nothing to measure from.
    expect(CalculateUtils.getTrackClosePrice(stop)).toBeUndefined();
  },
);

test('stores the margin mode per pair, and ignores damaged data', () => {
  setSymbolMode('BTC.PERP/USDT', 'ISOLATED');
  // No mode was stored for ETH, so it gets the default, cross margin.
  expect([getSymbolMode('BTC.PERP/USDT'), getSymbolMode('ETH.PERP/USDT')]).toEqual(['ISOLATED', 'CROSS']);
  // A lone bracket isn't valid JSON. It also overwrites the mode stored above, so BTC has to fall
  // back to the default without an exception.
  StorageUtils.setString('futures_symbols_mode', '[');
  expect(getSymbolMode('BTC.PERP/USDT')).toBe('CROSS');
});
