/*
 * Checks the sizes that `reverseRequests` gives to the two orders of a reversal, using plain
 * account data and no server. Raw positions and balances go through `toCustomAsset`, and position
 * 1 is then reversed at a fixed price. In the first test the margin is the limit, in the second
 * the maximum position value.
 */
import { expect, test } from 'vitest';
import { toCustomAsset } from '@/futures/account/parseAccount';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { reverseRequests } from './reverseRequests';

const market = { latestPrice: 50000, markPrice: 50000, feeRate: '0.0005' };

// VAVERU is the demo currency.
test.each(['USDT', 'VAVERU'])('reverses a position in %s that uses the whole balance', (quote) => {
  const symbol = pairForTests(`BTC.PERP/${quote}`, { amount: 5 });
  // The position is worth 0.1 × 50,000 = 5000, so its margin at 10x is 500. As nothing else is
  // available, the new position can only be paid for by closing this one.
  const asset = toCustomAsset({
    positions: [
      {
        position_id: '1',
        symbol: symbol.symbol,
        position_side: 'LONG',
        isolated_mode: 'CROSS',
        qty: '0.1',
        avg_price: '50000',
        leverage: '10',
        init_margin: '500',
        unrealized_pnl: '0',
      },
    ],
    balances: [{ coin: quote, available: '0' }],
  });
  const position = asset.positionIdMap['1'];
  if (!position) throw new Error('There is no position');
  const [close, open] = reverseRequests({ position, symbol, asset, ...market });
  expect(close).toMatchObject({ side: 'SELL', amount: '0.1' });
  expect(open.side).toBe('SELL');
  // Slightly smaller because of the fees.
  expect(Number(open.amount)).toBeGreaterThan(0.098);

  // An unknown size is not reported as insufficient margin.
  const unknownSize = { position: { ...position, positionQuantity: 'NaN' }, symbol, asset };
  expect(() => reverseRequests({ ...unknownSize, ...market })).toThrow(
    expect.objectContaining({ code: 'FIGURE_UNKNOWN' }),
  );
});

test('opens no more than the leverage allows, as the price can have raised the value of the position', () => {
  const symbol = pairForTests('BTC.PERP/USDT', { amount: 5 });
  const cross = { symbol: symbol.symbol, isolated_mode: 'CROSS', leverage: '10' };
  const long = { ...cross, position_id: '1', position_side: 'LONG', qty: '0.1' };
  const short = { ...cross, position_id: '2', position_side: 'SHORT', qty: '-0.02', value: '1000' };
  // Returns the amount of the opening order, the second request, when position 1 is reversed. The
  // 9000 available would carry 90,000 at 10x, so `maxNotional` is what limits the amount:
  // reopening the full 0.1 would be worth 5000, more than 4000.
  const opened = (positions: object[]) => {
    const asset = toCustomAsset({ positions, balances: [{ coin: 'USDT', available: '9000' }] });
    const position = asset.positionIdMap['1'];
    if (!position) throw new Error('There is no position');
    return reverseRequests({ position, symbol, asset, ...market, maxNotional: '4000' })[1].amount;
  };
  // Uses 99 % of the maximum value: 3960 / 50,000.
  expect(opened([long])).toBe('0.0792');
  // In hedge mode, the new position is added to the other one, whose value is 1000: (3960 − 1000) / 50,000.
  expect(opened([long, short])).toBe('0.0592');
});
