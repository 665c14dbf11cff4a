import type { PlainMessageId } from '@/base/texts/translate';
import type { EndedPosition } from '@/futures/records/endedPositions';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Numeric } from '@/network/number/SafeDecimal';
import { modeText } from './modeText';
import { openingMarginOf, positionPoster } from './positionPoster';

/**
 * Poster for an ended position. `profit`: total after fees and funding, as in the history, unless `profitTitle` says otherwise.
 */
export const endedPoster = (
  position: EndedPosition,
  symbol: ExchangeSymbol,
  profit?: Numeric,
  profitTitle?: PlainMessageId,
) =>
  positionPoster(
    {
      isLong: position.position_side === 'LONG',
      mode: modeText(position),
      profit,
      profitTitle,
      entryPrice: position.avg_price,
      price: position.close_avg_price,
      priceTitle: 'history_close_price',
      quantity: position.qty,
      margin: openingMarginOf(position.qty, position.avg_price, position.leverage),
      openedAt: position.created_time,
      closedAt: position.updated_time,
    },
    symbol,
  );
