import type { Item } from '../../market/wire';
import type { TradingDesk } from '../bots/bot';
import { divide, formatMoney, sumOf } from '../money';

/** Records changes of a bot, each with the trades that it caused. */
export const createChangeRecords = (desk: TradingDesk) => {
  const changes: Item[] = [];
  return {
    changes,
    recordChange: (type: string, details: object, act: () => void) => {
      const before = desk.trades.length;
      act();
      const made = desk.trades.slice(before);
      const amount = sumOf(made, (trade) => (trade.side === 'buy' ? trade.amount : -trade.amount));
      const [value, traded] = [sumOf(made, (trade) => trade.value), sumOf(made, (trade) => trade.amount)];
      changes.push({
        type,
        status: 'success',
        create_time: desk.now(),
        quote_investment: '0',
        extra_margin: '0',
        base_amount: formatMoney(amount),
        avg_price: formatMoney(traded ? divide(value, traded) : 0n),
        ...details,
      });
    },
  };
};
