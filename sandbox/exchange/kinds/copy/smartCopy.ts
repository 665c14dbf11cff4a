// Simulates bots that trade a coin by signals.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { Kind } from '../../bots/bot';
import { isSelling } from '../../bots/desk';
import type { Positions } from '../../futures/positions';
import { formatMoney, minOf, type Money, money, parseMoney } from '../../money';
import { pageOf } from '../../pages';
import { checkValue, leverageOf } from '../leverage';
import { belowMinimumError } from '../shares';
import { createFuturesTrader } from './futuresTrader';
import { signalLevel } from './signal';
import { type Round, roundToWire, type Source } from './signalRounds';
import { createSpotTrader } from './spotTrader';

const minInvestment = money(10);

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
    const isFutures = pair.kind === 'perpetual';
    const trader = isFutures
      ? createFuturesTrader(desk, request, perpetuals)
      : createSpotTrader(desk, request);
    const rounds: Round[] = [];
    const openRound = () => {
      const round = rounds.at(-1);
      return round?.closing ? undefined : round;
    };
    /** The last signal was to buy. Still `true` after the user closes the position, as the bot waits for the next buy signal. */
    let isBuySignal = false;
    /** Profit of all closed positions. */
    let realizedProfit = 0n;

    const buy = () => {
      // Without `compound`, profit is not reinvested.
      const budget = request.compound === true ? desk.botBalance(pair.quote) : investmentOf(request);
      const opened = trader.buy(minOf(budget, desk.botBalance(pair.quote)));
      if (opened) rounds.push({ ...opened, profit: -opened.purchase.fee });
    };
    const closePosition = (source: Source, { isLast = false } = {}) => {
      const round = openRound();
      const closed = round && trader.close(round.purchase, { isLast });
      if (!closed) return;
      const { trade, profit } = closed;
      trade.earned = profit;
      Object.assign(round, { closing: { trade, source }, profit });
      realizedProfit += profit;
      desk.recordProfit(profit);
    };

    /** Functions that cancel the current watches. */
    let watches: (() => void)[] = [];
    /** Restarted regularly, as the signal's price levels change over time. */
    const watchSignal = () => {
      for (const stop of watches) stop();
      const { price, until } = signalLevel(core.market, pair, isBuySignal, desk.now());
      const changeSignal = () => {
        isBuySignal = !isBuySignal;
        if (isBuySignal) buy();
        else closePosition('SIGNAL');
        watchSignal();
        desk.changed();
      };
      watches = [
        desk.atPrice(isBuySignal ? 'below' : 'above', money(price.toFixed(pair.decimals)), changeSignal),
        desk.at(until, watchSignal),
      ];
    };
    watchSignal();
    trader.watchStops();

    /** Total value at the end, before the coins are returned. */
    let finalBalance: Money | undefined;
    return {
      record: () => {
        const totalValue = finalBalance ?? desk.totalValue() + trader.uncreditedProfit();
        const totalProfit = totalValue - desk.invested();
        const { profit_stop_ratio = '', loss_stop_ratio = '', compound = false } = request;
        return {
          profit_stop_ratio,
          loss_stop_ratio,
          compound,
          ...trader.record(),
          coins: [
            {
              base: pair.base,
              signal_param: request.signal_param,
              current_base_amount: formatMoney(desk.botBalance(pair.base)),
              ...trader.coinRecord(),
            },
          ],
          current_quote_amount: formatMoney(desk.botBalance(pair.quote)),
          quote_original_investment: formatMoney(desk.invested()),
          profit: formatMoney(realizedProfit),
          unrealized_profit: formatMoney(totalProfit - realizedProfit),
          total_profit: formatMoney(totalProfit),
          // Never expires.
          expired_at: -1,
        };
      },
      close: (options, reason = '') => {
        // All other watches belong to `desk`, and end with the bot.
        trader.stopListening();
        // Spot bots can also return their coins unsold.
        if (isFutures || isSelling(options))
          closePosition(sourcesByReason[reason] ?? 'MANUAL', { isLast: true });
        finalBalance = desk.totalValue();
      },
      // The changed record is sent after each action, without a call of `desk.changed`.
      actions: {
        /** The user closes the position of a round, which must still be the open one. */
        liquidate: ({ round }) => {
          if (!openRound() || Number(round) !== rounds.length)
            throw new RejectedRequestError(-3004, 'this position is closed');
          closePosition('MANUAL');
        },
        ...trader.actions,
      },
      lists: {
        ...trader.lists,
        rounds: (query) => {
          const records = rounds.map((round, i) => roundToWire(round, pair, i + 1));
          return pageOf(records.toReversed(), query);
        },
      },
    };
  },
});
