// Records the changes of simulated bots.

import type { JsonObject } from '../../market/wire';
import type { TradingDesk } from '../bots/tradingDesk';
import { divide, formatMoney, sumOf } from '../money';

/** Records changes of a bot, each with the trades that it caused. */
export const createChangeRecords = (desk: TradingDesk) => {
  const changes: JsonObject[] = [];
  return {
    changes,
    /** Runs `act` and records it. `details` are further fields of the record. */
    recordChange: (type: string, details: object, act: () => void) => {
      const tradeCount = desk.trades.length;
      act();
      const newTrades = desk.trades.slice(tradeCount);
      // Bought minus sold quantity.
      const amount = sumOf(newTrades, (trade) => (trade.side === 'buy' ? trade.amount : -trade.amount));
      const [value, totalAmount] = [
        sumOf(newTrades, (trade) => trade.value),
        sumOf(newTrades, (trade) => trade.amount),
      ];
      changes.push({
        type,
        status: 'success',
        create_time: desk.now(),
        quote_investment: '0',
        extra_margin: '0',
        base_amount: formatMoney(amount),
        avg_price: formatMoney(totalAmount ? divide(value, totalAmount) : 0n),
        ...details,
      });
    },
  };
};
