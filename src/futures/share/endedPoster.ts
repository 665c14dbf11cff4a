import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { EndedPosition } from '@/futures/records/positionRecords';
import { modeText } from './modeText';
import { positionPoster } from './positionPoster';

/** What it has brought of its margin, before fees; nothing where the exchange doesn't tell enough. */
const returnOf = ({ realized_pnl: gain, qty, avg_price, leverage }: EndedPosition) => {
  const value = new SafeDecimal(qty).times(new SafeDecimal(avg_price)).abs();
  if (gain === undefined || leverage === undefined || !value.greaterThan(0)) return undefined;
  return new SafeDecimal(gain).times(leverage).div(value);
};

export const endedPoster = (position: EndedPosition, symbol: ExchangeSymbol) =>
  positionPoster(
    {
      isLong: position.position_side === 'LONG',
      mode: modeText(position),
      rate: returnOf(position),
      gain: position.realized_pnl,
      entryPrice: position.avg_price,
      price: position.close_avg_price,
      priceTitle: 'history_close_price',
      quantity: position.qty,
      openedAt: position.created_time,
      closedAt: position.updated_time,
    },
    symbol,
  );
