import { expect, test } from 'vitest';
import { StorageUtils } from '@/network/store/StorageUtils';
import { CalculateUtils, type Estimate } from './CalculateUtils';
import { type FuturesPosition, isWebSocketPosition, toCustomAsset, withPushed } from './customAsset';
import { getPositionMarginRate } from './marginRate';
import { sortPositions } from './positionsList';
import { getSymbolMode, setSymbolMode } from './symbolModes';

const row = (symbol: string, created_time = 0, position_side = 'LONG', more = {}) => ({
  position_id: `${symbol} ${position_side}`,
  symbol,
  created_time,
  position_side,
  isolated_mode: 'CROSS',
  maint_margin: '5',
  ...more,
});

test('what a message leaves out stays, and what says the same stays the same object', () => {
  const first = toCustomAsset({
    positions: [row('BTC.PERP/USDT'), row('ETH.PERP/USDT')],
    balances: [{ coin: 'USDT', free: '5' }],
    position_mode: 'OPENCLOSE',
  });
  const next = withPushed({ balances: [{ coin: 'USDT', free: '6' }] }, first);
  expect(next.positions).toBe(first.positions);
  expect(next).toMatchObject({ positionMode: 'OPENCLOSE', balanceMap: { USDT: { free: '6' } } });
  const grown = toCustomAsset(
    { positions: [row('BTC.PERP/USDT', 0, 'LONG', { qty: '2' }), row('ETH.PERP/USDT')] },
    next,
  );
  expect(grown.positionMap['ETH.PERP/USDT']).toBe(first.positionMap['ETH.PERP/USDT']);
  expect(grown.positionMap['BTC.PERP/USDT']).toMatchObject([{ positionQuantity: '2' }]);
  expect(withPushed({ position_mode: 'OPENCLOSE' }, grown)).toBe(grown);
});

test('a push may name a position by its id alone, and one coin of several', () => {
  const account = toCustomAsset({
    positions: [row('BTC.PERP/USDT', 0, 'LONG', { position_id: '7', qty: '1', avg_price: '70000' })],
    balances: [
      { coin: 'USDT', free: '5', available: '4' },
      { coin: 'BTC', free: '1' },
    ],
  });
  const after = withPushed(
    { positions: [{ position_id: '7', qty: '2' }], balances: [{ coin: 'USDT', free: '6' }] },
    account,
  );
  expect(after.positionMap['BTC.PERP/USDT']).toMatchObject([
    { position_id: '7', position_side: 'LONG', positionQuantity: '2', avgPrice: '70000' },
  ]);
  expect(after.balanceMap).toMatchObject({ USDT: { free: '6', available: '4' }, BTC: { free: '1' } });
  const grown = withPushed({ positions: [{ position_id: '7', qty: '3' }] }, after);
  expect(grown.positions).toMatchObject([{ symbol: 'BTC.PERP/USDT', positionQuantity: '3' }]);
});

test('the average price of a short position has no sign, however it is told', () => {
  const { positions } = toCustomAsset({
    positions: [row('BTC.PERP/USDT', 0, 'SHORT', { qty: '-1', avg_price: '-70000' })],
  });
  expect(positions[0]?.avgPrice).toBe('70000');
});

test('a position that an answer has told is more than pushed, whatever figures the answer lacks', () => {
  const told = toCustomAsset({ positions: [row('BTC.PERP/USDT', 0, 'LONG', { qty: '1' })] });
  expect(told.positions.map(isWebSocketPosition)).toEqual([false]);
  const pushed = withPushed({ positions: [row('BTC.PERP/USDT', 0, 'LONG', { qty: '2' })] }, told);
  expect(pushed.positions.map(isWebSocketPosition)).toEqual([true]);
});

test('margin that another device has moved counts with the push that tells of it', () => {
  const held = { position_id: '7', qty: '1', value: '700', isolated_margin: '70', margin_rate: '0.1' };
  const account = toCustomAsset({ positions: [row('BTC.PERP/USDT', 0, 'LONG', held)] });
  // The same amount with other decimals changes nothing.
  const same = withPushed({ positions: [{ position_id: '7', isolated_margin: '70.00' }] }, account);
  expect(same.positions).toEqual(account.positions);
  const { positions } = withPushed({ positions: [{ position_id: '7', isolated_margin: '100' }] }, account);
  expect(positions).toMatchObject([{ isolatedMargin: '100', positionValue: '700', marginRate: undefined }]);
});

test('the shown pair comes first, practice last, and the newest of each group before the others', () => {
  const { positions, virtualPositions } = toCustomAsset({
    positions: [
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

test('each coin has a margin rate while it has equity, or all coins have one together', () => {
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
  expect(getPositionMarginRate(['USDT', 'SOL', 'BTC', 'ETH', 'DOGE'], account).rows).toEqual([
    { quote: 'DOGE', totalMargin: '0', marginRate: 'NaN' },
    { quote: 'SOL', totalMargin: '0', marginRate: '0' },
    { quote: 'USDT', totalMargin: '5', marginRate: '0.1' },
  ]);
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
])('an order of %s on a long of 2 (only reducing: %s): %s', (quantity, reduceOnly, change) => {
  const long = { positionQuantity: '2', position_side: 'LONG' } as const;
  expect(CalculateUtils.getPositionChanged(quantity, reduceOnly, long)).toBe(change);
});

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
test.each<[string, Partial<Estimate>, [string, string]]>([
  ['a short that grows', { positionQty: -2 }, ['300', '8']],
  ['a long that shrinks', { positionQty: 2 }, ['100', '12']],
  ['a long that is turned round', { positionQty: 2, invest: 5 }, ['300', '12']],
  ['by value', { positionQty: -2, investSide: 'quote', invest: 50 }, ['250', '800']],
  ['both directions', { positionMode: 'OPENCLOSE', positionQty: -2, reversePositionQty: 3 }, ['600', '5']],
  ['no room', { positionQty: -10 }, ['1100', '0']],
  ['a tier without a limit', { leverageRow: { maxNotional: Number.NaN } }, ['100', 'NaN']],
])('the value of the position after an order: %s', (_name, more, expected) => {
  expect(CalculateUtils.getEstNotional({ ...estimate, ...more })).toEqual(expected);
});

test.each([
  ['LONG', 'CALLBACK_RATE', 5, '95'],
  ['SHORT', 'CALLBACK_RATE', 5, '105'],
  ['LONG', 'CALLBACK_RANGE', 3, '97'],
] as const)(
  'a trailing stop of a %s by %s of %s closes at %s',
  (position_side, callbackType, callbackValue, price) => {
    const stop = { position_side, callbackType, callbackValue };
    expect(CalculateUtils.getTrackClosePrice({ ...stop, latestPrice: 100 })?.toFixed()).toBe(price);
    const order = { trigger_id: '1', trailing_peak: 100 };
    expect(CalculateUtils.getTrackClosePrice({ ...stop, latestPrice: 90, order })?.toFixed()).toBe(price);
    expect(CalculateUtils.getTrackClosePrice(stop)).toBeUndefined();
  },
);

test('the phone remembers how pairs are traded, and a damaged note is none', () => {
  setSymbolMode('BTC.PERP/USDT', 'ISOLATED');
  expect([getSymbolMode('BTC.PERP/USDT'), getSymbolMode('ETH.PERP/USDT')]).toEqual(['ISOLATED', 'CROSS']);
  StorageUtils.setString('futures_symbols_mode', '[');
  expect(getSymbolMode('BTC.PERP/USDT')).toBe('CROSS');
});
