/*
 * Checks which source `PositionValue` displays: its own calculation from the mark price, or the
 * value reported by the server as a fallback.
 */
import { render, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import type { FuturesPosition } from '@/futures/account/customAsset';
import * as index from '@/market/quotation/useFuturesIndex';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { PositionValue } from './livePrices';

beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

// The first row tells the sources apart: 60,000 × 0.1 is 6,000, while 5,000 was reported. The
// negative quantity of a short position must still give a positive value. With neither source,
// dashes appear.
test.each<[mark: number | undefined, reported: string | undefined, quantity: string, shown: RegExp]>([
  // Calculated from the mark price: the reported value can be older than the displayed price.
  [60_000, '5000', '-0.1', /^6,000\.00 USDT$/],
  // Without a mark price or a quantity, the reported value is shown.
  [undefined, '5000', '-0.1', /^5,000\.00 USDT$/],
  [60_000, '5000', 'NaN', /^5,000\.00 USDT$/],
  [undefined, undefined, '-0.1', /^--/],
])(
  'with a mark price of %s, a reported value of %s and a quantity of %s, shows %s',
  (mark, reportedValue, quantity, shown) => {
    // The cast allows a partial object, as the component reads only `mark_price` from it.
    vi.spyOn(index, 'useFuturesIndex').mockReturnValue(
      mark === undefined ? undefined : ({ mark_price: mark } as ReturnType<typeof index.useFuturesIndex>),
    );
    const position = {
      symbol: 'BTC.PERP/USDT',
      positionQuantity: quantity,
      avgPrice: '50000',
      positionValue: reportedValue,
    } as FuturesPosition;
    render(<PositionValue position={position} isActive precision={2} />);
    expect(screen.getByText(shown)).toBeTruthy();
  },
);
