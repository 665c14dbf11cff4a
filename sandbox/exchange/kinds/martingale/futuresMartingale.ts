// Simulates futures martingale bots.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { day } from '../../../core/spans';
import type { Pair } from '../../../market/pairs';
import { type JsonObject, jsonObjectsIn } from '../../../market/wire';
import type { Kind } from '../../bots/bot';
import type { ExchangeCore } from '../../core';
import type { Positions } from '../../futures/positions';
import { formatMoney, type Money, multiply, parseMoney, zeroIfNegative } from '../../money';
import { pageOf } from '../../pages';
import { endOnLiquidation } from '../endOnLiquidation';
import { extraMarginOf, minQuantity } from '../futuresTerms';
import { checkValue, leverageOf } from '../leverage';
import { openPositionBook } from '../positionBook';
import { positionLists } from '../positionLists';
import { moveMoney, readTransfer } from '../positionTransfers';
import { aboveMaximumError, belowMinimumError, parseRatio } from '../shares';
import { parseStopEntries } from '../stops';
import { runFuturesRounds } from './futuresRounds';
import { partsOf, planOf, sumOfParts } from './martingalePlan';
import { roundsToWire } from './martingaleRounds';

/** Settings of the bot's only coin take precedence over those of the bot. */
const settingsOf = (request: JsonObject): JsonObject => ({
  ...request,
  ...jsonObjectsIn(request.portfolio)[0],
});
/**
 * `quote_investment` is used only if `total_invest` is undefined. An amount that can't be parsed
 * counts as 0 and is left to the minimum check in `terms`.
 */
const investmentOf = ({ quote_investment, total_invest = quote_investment }: JsonObject): Money =>
  parseMoney(total_invest) ?? 0n;

/**
 * Scales the margin of the smallest possible first order up to all orders of a round. If that
 * order is worth 60 at leverage 20, its margin is 3; with parts that add up to 3, the minimum is
 * 9. It depends on the current price, so it changes while the bot runs.
 */
const minInvestmentOf = (settings: JsonObject, pair: Pair, core: ExchangeCore): Money => {
  const price = core.priceOf(pair);
  const firstOrderMargin =
    multiply(minQuantity(core, pair, price), price) / BigInt(leverageOf(settings, pair));
  return multiply(firstOrderMargin, sumOfParts(partsOf(settings)));
};

/** Adds to a position in growing steps while the price moves against it, and closes it with a profit. */
export const futuresMartingale = (positions: Positions): Kind => ({
  type: 'futures_martingale',
  // Throws at the first rule that the request breaks. The extra margin is part of the funds, but
  // counts neither towards the minimum nor towards the position's value.
  terms: (request, pair, core) => {
    const settings = settingsOf(request);
    const [leverage, investment] = [leverageOf(settings, pair), investmentOf(request)];
    // A ratio of 0 is refused like a missing one.
    if (!parseRatio(settings.take_profit_ratio) || !parseRatio(settings.price_scale_param))
      throw new RejectedRequestError(-3001, 'invalid steps');
    const minimum = minInvestmentOf(settings, pair, core);
    if (investment < minimum) throw belowMinimumError(minimum);
    // The largest position that the investment can pay for: 500 at leverage 20 is checked as
    // 10,000.
    checkValue(pair, leverage, investment * BigInt(leverage));
    const extraMargin = extraMarginOf(request);
    // `||` instead of `??`, so that a start price of 0 also means the current price.
    const price = parseMoney(settings.condition) || core.priceOf(pair);
    return {
      minInvestment: minimum,
      funds: [[pair.quote, investment + extraMargin]],
      preview: planOf(settings, { pair, price, investment, margin: extraMargin, leverage }),
    };
  },
  // The rounds, the liquidation listener and the withdrawal limit share one `book`, so all of them
  // see the same position.
  start: (desk, request) => {
    const { pair } = desk;
    const settings = settingsOf(request);
    const leverage = leverageOf(settings, pair);
    const extraMargin = extraMarginOf(request);
    const book = openPositionBook(positions, desk, leverage);
    const rounds = runFuturesRounds({ desk, book, settings, leverage, extraMargin });
    const stopListening = endOnLiquidation(positions, desk, [book]);
    // Set by `close`. From then on the record uses it instead of the desk's balance, so that later
    // movements of money don't change the result shown.
    let finalBalance: Money | undefined;

    /** Balance that can be withdrawn: what isn't needed as margin, or for the smallest next round. */
    const spare = () => {
      const balance = desk.botBalance(pair.quote);
      if (book.size()) return book.spareOf(balance);
      // With a balance of 510, an extra margin of 20 and a minimum of 9, 481 can be withdrawn. A
      // smaller balance than the two together gives 0.
      return zeroIfNegative(balance - extraMargin - minInvestmentOf(settings, pair, desk.core));
    };
    const transfer = (body: JsonObject) => {
      const { type, amount } = readTransfer(body);
      // Withdrawals have a negative `amount`: -30 is compared as 30. The check comes before
      // `moveMoney`, so that a refused withdrawal moves nothing.
      if (-amount > spare()) throw aboveMaximumError(spare());
      const transferResult = moveMoney(positions, desk, type, amount);
      // A transfer causes no trades, which this callback would execute.
      rounds.recordChange('adjust_params', { extra_margin: formatMoney(amount) }, () => {});
      return transferResult;
    };

    return {
      record: () => {
        // The app adds the position's current value to this amount.
        const cash = (finalBalance ?? desk.botBalance(pair.quote)) - multiply(book.size(), book.entry());
        const coin = {
          base: pair.base,
          current_base_amount: formatMoney(book.size()),
          close_price: formatMoney(desk.price()),
        };
        // Later keys win: the figures of the rounds and the fields below replace settings of the
        // same name.
        return {
          ...settings,
          ...rounds.figures(),
          portfolio: [{ ...settings, base: pair.base }],
          coins: [coin],
          leverage: String(leverage),
          total_invest: formatMoney(desk.invested()),
          current_quote_amount: formatMoney(cash),
          maint_price: rounds.liquidationPrice(),
          condition_triggered: rounds.hasStarted(),
          trx_24h: desk.trades.filter(({ time }) => time > desk.now() - day).length,
        };
      },
      // The order matters: the listener is removed before the rounds close, and the balance is
      // read after that, so that it includes the result of the last trade.
      close: () => {
        stopListening();
        rounds.close();
        finalBalance = desk.botBalance(pair.quote);
      },
      orders: rounds.orders,
      lists: {
        ...positionLists(desk, [book], spare),
        rounds: (query) => roundsToWire(rounds.rounds, pair.quote, query),
        // Last change first. `toReversed` makes a copy, so the list in `rounds` keeps its order.
        adjust_record_list: (query) => pageOf(rounds.changes.toReversed(), query),
      },
      checks: {
        // Some requests have the direction in `type`.
        margin_transfer: ({ type, direction = type, extra_margin }) => {
          // Any direction other than `out` counts as a deposit, which is limited by what the user
          // has available.
          const maxAmount = direction === 'out' ? spare() : desk.userAvailable(pair.quote);
          const isPossible = (parseMoney(extra_margin) ?? 0n) <= maxAmount;
          // `max_amount` is the maximum withdrawal, also for deposits.
          return { check_result: isPossible, max_amount: formatMoney(spare()) };
        },
      },
      actions: {
        open_round: rounds.openRound,
        signal: rounds.changeSignal,
        transfer,
        trigger_price: (body) => {
          // One request can contain several stops, and each is passed on separately.
          for (const entry of parseStopEntries(body, rounds.hasStarted)) rounds.trigger(entry);
        },
      },
    };
  },
});
