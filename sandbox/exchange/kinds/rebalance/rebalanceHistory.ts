// Records the changes of simulated portfolio bots.

import type { JsonObject } from '../../../market/wire';
import type { BotTrade } from '../../bots/history';
import type { TradingDesk } from '../../bots/tradingDesk';
import { formatMoney } from '../../money';
import { pageOf } from '../../pages';
import type { Portfolio } from './portfolio';

/** Records rebalancings, and snapshots of the portfolio after its start and after each change of its coins. */
export const createRebalanceHistory = (desk: TradingDesk, portfolio: Portfolio) => {
  // Both lists only grow, oldest first, so their lengths give unique numbers for the next IDs.
  const rebalancings: JsonObject[] = [];
  const snapshots: JsonObject[] = [];
  return {
    count: () => rebalancings.length,
    add: (type: string, trades: readonly BotTrade[]) => {
      const rebalance_record_id = `${desk.id}-${rebalancings.length + 1}`;
      // Each trade repeats the ID of its record. Amounts are stored as text, so they stay as they
      // were at this moment.
      const detail = trades.map(({ pair, side, amount, price }) => ({
        rebalance_record_id,
        base: pair.base,
        side,
        amount: formatMoney(amount),
        average: formatMoney(price),
      }));
      rebalancings.push({ rebalance_record_id, type, create_time: desk.now(), detail });
    },
    takeSnapshot: () => {
      const snapshot_id = `${desk.id}-${snapshots.length + 1}`;
      const { quote } = desk.pair;
      // Reads the balance, prices and amounts at the time of the call, so callers take it after
      // their trades. Coins marked as deleted are included with their flag.
      snapshots.push({
        snapshot_id,
        quote,
        current_quote_amount: formatMoney(desk.botBalance(quote)),
        create_time: desk.now(),
        portfolio: portfolio.coins().map((coin) => ({
          snapshot_id,
          base: coin.base,
          percent: coin.settings.percent,
          price: formatMoney(portfolio.priceOf(coin)),
          current_base_amount: formatMoney(portfolio.amountOf(coin)),
          is_deleted: coin.isDeleted,
        })),
      });
    },
    lists: {
      // Reverses a copy to list the newest first. The stored order must stay, and the status is
      // only added to the output.
      rebalance_records: (query: Record<string, string>) =>
        pageOf(
          rebalancings.toReversed().map((record) => ({ ...record, status: 'success' })),
          query,
        ),
      // Unlike the rebalancings, these are returned oldest first and without pages.
      snapshots: () => snapshots,
    },
  };
};
