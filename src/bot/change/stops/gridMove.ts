import { OrderInnerStatus } from '@/base/trade/orderTypes';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import type { GridOrder } from '@/bot/read/spotGridRecord';
import { type Data, toNumberOrNaN } from '@/network/answer/fields';
import type { FeeRates } from './gridOpening';

// Used by the predictions of `botAtPrice`, for spot and futures grids.

/** A price move that a grid trades on. Prices belong to the traded pair. */
export interface Move {
  latestPrice: number;
  price: number;
  fees: FeeRates;
}

/** Fields of a bot's record, with the values that they will have after a price move. Other fields stay the same. */
export type ChangedFields = Data;

/** Trades of a grid that is paused, or never trades. */
export const noTrades = { base: 0, quote: 0 };

export const ordersOf = ({ high, low, number, gridType }: GridOrder | FuturesGridOrder, data: Data) => ({
  top: String(high),
  bottom: String(low),
  count: String(number),
  gridType: gridType ?? 'arithmetic',
  orderSize: toNumberOrNaN(data.per_volume),
});

export const isTradingState = (status: unknown) => status === OrderInnerStatus.running;
