import { expect, test } from 'vitest';
import { toCustomAsset } from '@/futures/account/customAsset';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { reverseRequests } from './reverseManual';

const market = { latestPrice: 50000, markPrice: 50000, feeRate: '0.0005' };

// VAVERU is the demo currency.
test.each(['USDT', 'VAVERU'])('reverses a position in %s that uses the whole balance', (quote) => {
  const symbol = pairForTests(`BTC.PERP/${quote}`, { amount: 5 });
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
