import type { EndedPosition } from '@/futures/records/positionRecords';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { modeText } from './modeText';
import { positionPoster } from './positionPoster';

/** Return on the margin, as a fraction. Undefined if the exchange doesn't provide all values. */
const returnOf = ({ qty, avg_price, leverage }: EndedPosition, profit?: Numeric) => {
  const positionValue = new SafeDecimal(orNaN(qty)).times(orNaN(avg_price)).abs();
  if (profit === undefined || leverage === undefined || !positionValue.greaterThan(0)) return undefined;
  return new SafeDecimal(profit).times(leverage).div(positionValue);
};

/** Poster for an ended position. `profit`: total after fees and funding, as in the history. */
export const endedPoster = (position: EndedPosition, symbol: ExchangeSymbol, profit?: Numeric) =>
  positionPoster(
    {
      isLong: position.position_side === 'LONG',
      mode: modeText(position),
      rate: returnOf(position, profit),
      gain: profit,
      entryPrice: position.avg_price,
      price: position.close_avg_price,
      priceTitle: 'history_close_price',
      quantity: position.qty,
      openedAt: position.created_time,
      closedAt: position.updated_time,
    },
    symbol,
  );
