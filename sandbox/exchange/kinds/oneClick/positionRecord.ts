// Writes the records of one-click positions.

import { day, second } from '../../../core/spans';
import type { JsonObject } from '../../../market/wire';
import type { TradingDesk } from '../../bots/tradingDesk';
import { absolute, formatMoney } from '../../money';
import type { PositionBook } from '../positionBook';
import type { PositionMoney } from './positionMoney';
import type { awaitOpening } from './positionOpening';
import type { createPositionStops } from './positionStops';
import { isBuying } from './positionTerms';
import type { createPositionTrades } from './positionTrades';

/** Milliseconds after the end during which a position counts as being settled. */
export const settlementDuration = 2 * second;

interface OneClickPosition {
  desk: TradingDesk;
  settings: JsonObject;
  leverage: number;
  book: PositionBook;
  money: PositionMoney;
  trades: ReturnType<typeof createPositionTrades>;
  stops: ReturnType<typeof createPositionStops>;
  opening: ReturnType<typeof awaitOpening>;
  /** 0 while the position is open. */
  endTime: number;
}

export const positionToWire = ({
  desk,
  settings,
  leverage,
  book,
  money,
  trades,
  stops,
  opening,
  endTime,
}: OneClickPosition) => {
  const balance = money.balance();
  const isWaiting = opening.state() === 'Waiting';
  const position = {
    base: desk.pair.base,
    side: isBuying(settings) ? 'BUY' : 'SELL',
    mode: settings.mode,
    price: settings.price,
    leverage: String(leverage),
    position_id: book.positionId(),
    maint_price: formatMoney(book.liquidationPrice(balance)),
    tp_sl: stops.whole(),
    ...trades.flows(),
  };
  return {
    portfolio: [position],
    // Fields about the order book level that sets the price, if any.
    ...opening.level,
    slippage: settings.slippage,
    tp_sl_params: JSON.stringify(stops.whole()),
    tp_sl_params_v3: stops.parts(),
    is_triggered_trailing: stops.isFollowing(),
    quote_invest: formatMoney(money.investment()),
    quote_amount: formatMoney(balance > 0n || !endTime ? balance : 0n),
    transfer_in: formatMoney(money.deposited()),
    ...(money.withdrawn() && { transfer_out: formatMoney(money.withdrawn()) }),
    funding_fee: formatMoney(book.funding()),
    active_position_avg_price: formatMoney(book.entry()),
    position_qty: formatMoney(absolute(book.size())),
    is_waiting_limit: isWaiting && opening.isLimit,
    is_waiting_trigger: isWaiting && !opening.isLimit,
    limit_order_status: opening.state(),
    ...trades.toWire(),
    strategy_quit_time: endTime,
    /** True for a short time after the end. A getter, because the last record is stored and read later. */
    get is_settling() {
      return endTime > 0 && desk.now() < endTime + settlementDuration;
    },
    trx_24h: trades.since(desk.now() - day),
  };
};
