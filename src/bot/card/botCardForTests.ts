import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Data } from '@/network/answer/fields';
import { presentationOf, tipsOf } from './presentations';
import { totalFigure } from './totalFigures';

/** Creates a bot from a server's record: `data` are fields of its `hm_order_data`, `more` those of the record itself. */
export const createBot = (type: string, data: Data, more: Data = {}): ExchangeOrder => {
  const made = convertToExchangeOrder({
    hm_order_id: '7',
    hm_order_type: type,
    base: 'BTC',
    quote: 'USDT',
    status: 'open',
    create_time: 1,
    hm_order_data: {
      status: 'running',
      profit_withdrawn: '0',
      profit_reduce: '0',
      profit_reinvest: '0',
      ...data,
    },
    ...more,
  });
  if (!made) throw new Error(type);
  return made;
};
/** Returns the total profit and the tips on a bot's card. A price of 0 stands for an unknown one. */
export const cardOf = (order: ExchangeOrder, price = 0) => {
  const botWithProfit = calcGridOrderProfit(order, price);
  return { total: totalFigure(botWithProfit), tips: tipsOf(botWithProfit).map(({ text }) => text) };
};

export const ended = { status: 'canceled' };
/** One of the two grids of a hedge. */
export const side = (trend: string, more: Data = {}) => ({
  top: '200',
  bottom: '100',
  trend,
  status: 'running',
  ...more,
});
/** A grid with a range from 90 to 110. It has invested 100 USDT, and now holds 1 BTC. */
export const gridFields = {
  top: '110',
  bottom: '90',
  total_cost: '100',
  base_amount: '1',
  quote_amount: '0',
  condition_triggered: true,
};

/** Returns the value of the figure with this title, or undefined if the card has none. */
export const figureValue = (order: ExchangeOrder, title: string, price = 100) => {
  const botWithProfit = calcGridOrderProfit(order, price);
  return presentationOf(botWithProfit)
    ?.figures(botWithProfit)
    .find((one) => one.title === title)?.value;
};
