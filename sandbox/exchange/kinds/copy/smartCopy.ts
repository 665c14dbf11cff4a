// Simulates bots that trade a coin by signals.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { JsonObject } from '../../../market/wire';
import type { BotTrade, Kind } from '../../bots/bot';
import { isSelling } from '../../bots/desk';
import type { Positions } from '../../futures/positions';
import {
  divide,
  formatMoney,
  minOf,
  type Money,
  money,
  multiply,
  parseMoney,
  roundDown,
  sumOf,
} from '../../money';
import { pageOf } from '../../pages';
import { affordableAmount } from '../../spot/trade';
import { resultOf } from '../martingale/martingaleRounds';
import {
  checkValue,
  endOnLiquidation,
  leverageOf,
  moveMoney,
  openPositionBook,
  readTransfer,
  totalResultOf,
} from '../positionBook';
import { aboveMaximumError, belowMinimumError, parseRatio, watchProfitStops } from '../shares';
import { signalLevel } from './signal';

const minInvestment = money(10);

type Source = 'SIGNAL' | 'PROFIT_STOP' | 'LOSS_STOP' | 'LIQUIDATION' | 'MANUAL' | 'NORMAL';

/** A purchase and the trade that closes it. Requests and records call this a round. */
interface Position {
  /** The purchase, followed by the trade that closes the position. */
  trades: (BotTrade & { source: Source })[];
  profit: Money;
  isOpen: boolean;
  /** Value of the position relative to its margin. */
  leverage: Money;
}

/** Source of the closing trade by the reason for which the bot ends. */
const sourcesByReason: Partial<Record<string, Source>> = {
  profit_stop: 'PROFIT_STOP',
  loss_stop: 'LOSS_STOP',
  force_liquidation: 'LIQUIDATION',
  // The leader has ended the bot that this one copies.
  follow_kol: 'NORMAL',
};

const investmentOf = ({ amount }: Parameters<Kind['start']>[1]) => parseMoney(amount) ?? 0n;

/** Trades one coin by a signal, on the spot or futures market. */
export const smartCopy = (perpetuals: Positions): Kind => ({
  type: 'smart_copy',
  terms: (request, pair) => {
    if (investmentOf(request) < minInvestment) throw belowMinimumError(minInvestment);
    if (pair.kind === 'perpetual') {
      const leverage = leverageOf(request, pair);
      checkValue(pair, leverage, investmentOf(request) * BigInt(leverage));
    }
    return { funds: [[pair.quote, investmentOf(request)]], minInvestment };
  },
  start: (desk, request) => {
    const { pair, core } = desk;
    /** The bot's futures position. Undefined on the spot market. */
    const book =
      pair.kind === 'perpetual' ? openPositionBook(perpetuals, desk, leverageOf(request, pair)) : undefined;
    const positions: Position[] = [];
    /** The last signal was to buy. Still `true` after the user closes the position, as the bot waits for the next buy signal. */
    let isBuySignal = false;
    /** Profit of all closed positions. */
    let realizedProfit = 0n;
    /** Functions that cancel the current watches. */
    let watches: (() => void)[] = [];

    const stopWatching = () => {
      for (const stop of watches) stop();
    };
    const buy = () => {
      isBuySignal = true;
      // Without `compound`, profit is not reinvested.
      const budget = request.compound === true ? desk.botBalance(pair.quote) : investmentOf(request);
      const spending = minOf(budget, desk.botBalance(pair.quote));
      const amount = book
        ? roundDown(divide(spending * BigInt(leverageOf(request, pair)), desk.price()), pair.amountDecimals)
        : affordableAmount(pair, spending, desk.price());
      if (amount) {
        const margin = book ? desk.botBalance(pair.quote) : undefined;
        const purchase = book ? book.trade({ size: amount }) : desk.trade('buy', amount);
        const trade = Object.assign(purchase, { source: 'SIGNAL' as const });
        const leverage = margin ? divide(purchase.value, margin) : money(1);
        positions.push({ trades: [trade], profit: -trade.fee, isOpen: true, leverage });
      }
      watch();
      desk.changed();
    };
    /** Closes the open position, if there is one. `tag` marks the trade in the records of spot bots; `book` sets its own. */
    const sell = (source: Source, tag?: string) => {
      const position = positions.at(-1);
      const [purchase] = position?.trades ?? [];
      if (!position?.isOpen || !purchase) return;
      // After a liquidation, no futures position is left to close. `takeover` then returns the trade of the liquidation, in which the
      // bot has lost all its money.
      const closingTrade = book?.close();
      const trade = book
        ? (closingTrade ?? book.takeover(desk.invested() + realizedProfit - purchase.fee))
        : desk.trade('sell', purchase.amount, undefined, { closes: purchase, tag });
      if (!trade) return;
      position.trades.push({ ...trade, source });
      // `settled` is the total result of all positions, including funding. Subtracting earlier profit leaves that of this position.
      position.profit = book && closingTrade ? book.settled() - realizedProfit : resultOf([purchase, trade]);
      trade.earned = position.profit;
      position.isOpen = false;
      realizedProfit += position.profit;
      desk.recordProfit(position.profit);
    };
    /** Restarted regularly, as the signal's price levels change over time. */
    const watch = () => {
      stopWatching();
      const { price, until } = signalLevel(core.market, pair, isBuySignal, desk.now());
      const closePosition = () => {
        isBuySignal = false;
        sell('SIGNAL');
        watch();
        desk.changed();
      };
      const level = money(price.toFixed(pair.decimals));
      watches = [
        isBuySignal ? desk.atPrice('below', level, closePosition) : desk.atPrice('above', level, buy),
        desk.at(until, watch),
      ];
    };
    watch();
    if (book) {
      // `watchProfitStops` below ignores the unrealized profit of futures positions.
      const totalProfit = totalResultOf(desk, [book]);
      const [profitLimit, lossLimit] = [
        parseRatio(request.profit_stop_ratio),
        // A negative ratio.
        parseMoney(request.loss_stop_ratio),
      ];
      const end = (reason: string) => () => desk.end(reason);
      const levelAt = (ratio: Money) => () => multiply(desk.invested(), ratio);
      if (profitLimit) totalProfit.when('above', levelAt(profitLimit), end('profit_stop'));
      if (lossLimit) totalProfit.when('below', levelAt(lossLimit), end('loss_stop'));
    } else watchProfitStops(desk, request.profit_stop_ratio, request.loss_stop_ratio);
    const stopListening = book && endOnLiquidation(perpetuals, desk, [book]);

    /** Total value at the end, before the coins are returned. */
    let finalBalance: Money | undefined;
    return {
      record: () => {
        const total = (finalBalance ?? desk.totalValue() + (book?.gain() ?? 0n)) - desk.invested();
        const cashFlow = sumOf(desk.trades, ({ side, value }) => (side === 'buy' ? -value : value));
        const { profit_stop_ratio = '', loss_stop_ratio = '', compound = false } = request;
        return {
          profit_stop_ratio,
          loss_stop_ratio,
          compound,
          market: book ? 'perpFutures' : 'spot',
          ...(book && { trade_type: 'futures', leverage: String(leverageOf(request, pair)) }),
          coins: [
            {
              base: pair.base,
              signal_param: request.signal_param,
              current_base_amount: formatMoney(desk.botBalance(pair.base)),
              ...(book && {
                leverage: String(leverageOf(request, pair)),
                qty_long: formatMoney(book.size()),
                amount_long: formatMoney(cashFlow),
                // Negated result of closed positions, so that the entry price of the open one is calculated correctly.
                amount_settle: formatMoney(-cashFlow - multiply(book.size(), book.entry())),
                maint_price: formatMoney(book.liquidationPrice(desk.botBalance(pair.quote))),
              }),
            },
          ],
          current_quote_amount: formatMoney(desk.botBalance(pair.quote)),
          quote_original_investment: formatMoney(desk.invested()),
          profit: formatMoney(realizedProfit),
          unrealized_profit: formatMoney(total - realizedProfit),
          total_profit: formatMoney(total),
          // Never expires.
          expired_at: -1,
        };
      },
      close: (options, reason = '') => {
        // All other watches belong to `desk`, and end with the bot.
        stopListening?.();
        // Spot bots can also return their coins unsold.
        if (book || isSelling(options)) sell(sourcesByReason[reason] ?? 'MANUAL', 'close_position');
        finalBalance = desk.totalValue();
      },
      // The changed record is sent after each action, without a call of `desk.changed`.
      actions: {
        /** The user closes the position of a round, which must still be the open one. */
        liquidate: ({ round }) => {
          if (!positions.at(-1)?.isOpen || Number(round) !== positions.length)
            throw new RejectedRequestError(-3004, 'this position is closed');
          sell('MANUAL');
        },
        ...(book && {
          /** Adds or removes margin. */
          transfer: (body: JsonObject) => {
            const { amount } = readTransfer(body);
            const withdrawableMargin = book.spareOf(desk.botBalance(pair.quote));
            if (-amount > withdrawableMargin) throw aboveMaximumError(withdrawableMargin);
            return moveMoney(perpetuals, desk, 'margin', amount);
          },
        }),
      },
      lists: {
        ...(book && {
          idle_funds: () => ({
            idle_funds: [
              { coin: pair.quote, transferable: formatMoney(book.spareOf(desk.botBalance(pair.quote))) },
            ],
          }),
        }),
        rounds: (query) =>
          pageOf(
            positions
              .map(({ trades, profit: positionProfit, isOpen, leverage }, i) => ({
                round: i + 1,
                base: pair.base,
                quote: pair.quote,
                start_time: trades[0]?.time,
                finish_time: trades[1]?.time,
                status: isOpen ? 'running' : 'finished',
                profit: formatMoney(positionProfit),
                nominal_leverage: formatMoney(leverage),
                alert_orders: trades.map((trade) => ({
                  hm_order_id: trade.id,
                  base: pair.base,
                  symbol: pair.symbol,
                  side: trade.side,
                  create_time: trade.time,
                  alert_price: formatMoney(trade.price),
                  amount: formatMoney(trade.amount),
                  traded_amount: formatMoney(trade.amount),
                  traded_cost: formatMoney(trade.value),
                  average_price: formatMoney(trade.price),
                  fee: formatMoney(trade.fee),
                  fee_coin: pair.quote,
                  fee_in_quote: formatMoney(trade.fee),
                  trigger_source: trade.source,
                })),
              }))
              .toReversed(),
            query,
          ),
      },
    };
  },
});
