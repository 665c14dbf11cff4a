/*
 * Simulates a bot that alternates between holding one coin and waiting, at prices given by a
 * signal. `watch` sets a price level for the current state and a time at which the level is read
 * again. Reaching the level leads to `buy` or `sell`, after which `watch` runs again for the
 * opposite state. The list of positions is the shared state: its last entry decides whether the
 * bot is holding, and the records are built from it.
 */
import type { BotTrade, Kind } from '../bot';
import { isSelling } from '../desk';
import { least, type Money, money, readMoney, textOf } from '../money';
import { pageOf } from '../pages';
import { boughtWith } from '../spot/trade';
import { resultOf } from './martingaleRounds';
import { tooLittle, watchShares } from './shares';
import { signalLevel } from './signal';

const leastInvestment = money(10);

interface Position {
  /**
   * The purchase, followed by the sale once the position is closed.
   */
  trades: (BotTrade & { source: 'SIGNAL' | 'MANUAL' })[];
  /**
   * Only the negative purchase fee while open; the sale replaces it with the result of both
   * trades.
   */
  profit: Money;
  isOpen: boolean;
}

const investmentOf = ({ amount }: Parameters<Kind['start']>[1]) => readMoney(amount) ?? 0n;

/** Follows a signal on one coin, from position to position. */
export const smartCopy: Kind = {
  type: 'smart_copy',
  terms: (request, pair) => {
    if (investmentOf(request) < leastInvestment) throw tooLittle(leastInvestment);
    return { funds: [[pair.quote, investmentOf(request)]], least: leastInvestment };
  },
  start: (desk, request) => {
    const { pair, core } = desk;
    const positions: Position[] = [];
    let profit = 0n;
    let watches: (() => void)[] = [];

    const rest = () => {
      for (const stop of watches) stop();
    };
    const buy = () => {
      // Only a bot that compounds puts its profit to work again.
      const budget = request.compound === true ? desk.balance(pair.quote) : desk.invested();
      // Without compounding, 100 invested and a balance of 130 spend 100; after losses, a balance
      // of 80 spends 80.
      const amount = boughtWith(pair, least(budget, desk.balance(pair.quote)), desk.price());
      // If the budget is too small for any amount, no position is opened and the bot goes on
      // watching.
      if (amount) {
        const trade = Object.assign(desk.trade('buy', amount), { source: 'SIGNAL' as const });
        positions.push({ trades: [trade], profit: -trade.fee, isOpen: true });
      }
      watch();
      desk.changed();
    };
    // Does nothing without an open position, so `close` can call it at any time. It sells exactly
    // the amount bought, and leaves setting new watches to its caller.
    const sell = (source: 'SIGNAL' | 'MANUAL') => {
      const position = positions.at(-1);
      const [bought] = position?.trades ?? [];
      if (!position?.isOpen || !bought) return;
      const tag = source === 'MANUAL' ? 'close_position' : undefined;
      const trade = desk.trade('sell', bought.amount, undefined, { closes: bought, tag });
      position.trades.push({ ...trade, source });
      position.profit = resultOf([bought, trade]);
      trade.earned = position.profit;
      position.isOpen = false;
      profit += position.profit;
      desk.earn(position.profit);
    };
    /** The signal's prices move with the hours. */
    const watch = () => {
      // The old watches must go first, as otherwise both an old and a new level could trigger a
      // trade.
      rest();
      const isHolding = positions.at(-1)?.isOpen === true;
      const { price, until } = signalLevel(core.market, pair, isHolding, desk.now());
      const leave = () => {
        sell('SIGNAL');
        watch();
        desk.changed();
      };
      // Rounds the signal's price to the decimals of the pair.
      const level = money(price.toFixed(pair.decimals));
      // Buys when the price rises to the level, and sells when it falls to it. Whichever watch
      // fires first replaces both.
      watches = [
        isHolding ? desk.atPrice('below', level, leave) : desk.atPrice('above', level, buy),
        desk.at(until, watch),
      ];
    };
    watch();
    watchShares(desk, request.profit_stop_ratio, request.loss_stop_ratio);

    // Total value when the bot was closed. The record uses it from then on, so later prices don't
    // change the result.
    let atEnd: Money | undefined;
    return {
      record: () => {
        // With 100 invested, a value of 112 and 8 from closed positions, the total is 12, of which
        // 4 is unrealized.
        const total = (atEnd ?? desk.worth()) - desk.invested();
        return {
          market: 'spot',
          coins: [
            {
              base: pair.base,
              signal_param: request.signal_param,
              current_base_amount: textOf(desk.balance(pair.base)),
            },
          ],
          quote_original_investment: textOf(desk.invested()),
          profit: textOf(profit),
          unrealized_profit: textOf(total - profit),
          total_profit: textOf(total),
          expired_at: -1,
        };
      },
      close: (options) => {
        // The sale must come before the final value is saved, so that its result is included.
        // Without selling, the last position stays open.
        if (isSelling(options)) sell('MANUAL');
        atEnd = desk.worth();
      },
      lists: {
        // Rounds are numbered from the oldest before the list is reversed, so a round keeps its
        // number as new ones are added. An open round has no second trade and thus no finish time.
        rounds: (query) =>
          pageOf(
            positions
              .map(({ trades, profit: earned, isOpen }, i) => ({
                round: i + 1,
                base: pair.base,
                quote: pair.quote,
                start_time: trades[0]?.time,
                finish_time: trades[1]?.time,
                status: isOpen ? 'running' : 'finished',
                profit: textOf(earned),
                nominal_leverage: '1',
                alert_orders: trades.map((trade) => ({
                  hm_order_id: trade.id,
                  base: pair.base,
                  symbol: pair.symbol,
                  side: trade.side,
                  create_time: trade.time,
                  alert_price: textOf(trade.price),
                  amount: textOf(trade.amount),
                  traded_amount: textOf(trade.amount),
                  traded_cost: textOf(trade.value),
                  average_price: textOf(trade.price),
                  fee: textOf(trade.fee),
                  fee_coin: pair.quote,
                  fee_in_quote: textOf(trade.fee),
                  trigger_source: trade.source,
                })),
              }))
              .toReversed(),
            query,
          ),
      },
    };
  },
};
