/*
 * Runs a single leveraged position from opening to end. It opens at once, or waits for a limit or
 * trigger price; afterwards the user or a guard can change or close it. Trades go through
 * `increase` and `reduce`, which record them and renew the guards through `watch`. The position's
 * own money is what was put in, less what was taken out, plus what the book has settled; guards,
 * spare margin and the record are all based on it. When nothing is held after a reduction, the bot
 * ends.
 */
import { Refusal } from '../../account/Refusal';
import type { Pair } from '../../market/pairs';
import type { Item } from '../../market/wire';
import type { BotTrade, Kind } from '../bot';
import type { Core } from '../core';
import { futuresFee } from '../futures/position';
import type { Positions } from '../futures/positions';
import { absolute, cut, type Money, over, readMoney, textOf, times } from '../money';
import { pageOf } from '../pages';
import {
  checkValue,
  endWhenLost,
  leverageOf,
  listsOf,
  openBook,
  moveMoney,
  readTransfer,
} from './futuresBook';
import { guard, readGuards } from './futuresGuards';
import { leastQuantity } from './futuresTerms';
import { tooLittle, tooMuch } from './shares';

const day = 86_400_000;
const investOf = ({ quote_invest }: Item): Money => readMoney(quote_invest) ?? 0n;
/** Money beside the invest that only keeps the position alive longer. */
const reserveOf = ({ reverse_margin }: Item): Money => readMoney(reverse_margin) ?? 0n;
const isBuying = ({ side }: Item) => /^(buy|long)$/i.test(String(side));

/**
 * The margin for the smallest quantity: if that is worth 5, a leverage of 5 needs 1. Leaving out
 * `price` takes the current one.
 */
const leastMargin = (core: Core, pair: Pair, leverage: number, price = core.priceOf(pair)): Money =>
  times(leastQuantity(core, pair, price), price) / BigInt(leverage);

/** A position that the exchange opens, guards and closes for its user, with money of its own. */
export const futuresPosition = (
  positions: Positions,
  type: 'futures_smart_trade' | 'futures_lite',
): Kind => ({
  type,
  terms: (request, pair, core) => {
    const [leverage, invest] = [leverageOf(request, pair), investOf(request)];
    // A missing or zero price becomes undefined, so that the default of `leastMargin` applies.
    const minimum = leastMargin(core, pair, leverage, readMoney(request.price) || undefined);
    if (invest < minimum) throw tooLittle(minimum);
    checkValue(pair, leverage, invest * BigInt(leverage));
    // The result isn't needed here, but anything this throws rejects the request before a position
    // is opened.
    readGuards(request.tp_sl_params);
    // The reserve is charged too, but it doesn't count towards the minimum or the position's
    // value, since it is never traded.
    return { least: minimum, funds: [[pair.quote, invest + reserveOf(request)]] };
  },
  start: (desk, request) => {
    const { pair } = desk;
    // A copy, because later actions change the price and the slippage.
    const settings: Item = { ...request };
    const leverage = leverageOf(request, pair);
    const book = openBook(positions, desk, leverage);
    // Any side other than buy or long, even a missing one, makes a short.
    const sign = isBuying(request) ? 1n : -1n;
    const trades: BotTrade[] = [];
    const guardRecords: object[] = [];
    let guards = readGuards(request.tp_sl_params);
    // The reserve counts as a first transfer in. With 100 invested, 20 in reserve and 5 withdrawn,
    // `put` gives 115.
    let [invest, transferIn, transferOut] = [investOf(request), reserveOf(request), 0n];
    let [endTime, closedAmount] = [0, 0n];
    let unguard: (() => void) | undefined;
    let stopWaiting: (() => void) | undefined;
    let waitsFor: 'limit' | 'trigger' | undefined;

    const put = () => invest + transferIn - transferOut;
    const balance = () => put() + book.settled();
    const watch = () => {
      unguard?.();
      // `invest` is passed as a value, while `balance` and `put` are functions. After a change of
      // `invest`, this has to run again.
      if (book.size()) unguard = guard({ desk, book, balance, put, invest, close: closeByGuard }, guards);
    };
    const increase = (margin: Money, price?: Money) => {
      const at = price ?? desk.price();
      // A margin of 100 with a leverage of 10 at a price of 50 gives a size of 20.
      const size = cut(over(margin * BigInt(leverage), at), pair.amountDecimals);
      // A given price means that a limit order was filled, which pays the maker fee. Otherwise the
      // trade is at the current price with the taker fee.
      const rate = price ? futuresFee.maker : futuresFee.taker;
      trades.push(book.trade({ size: sign * size, price: at, rate, tag: 'open_position' }));
      watch();
    };
    // Without a part, everything is closed. What remains gets its guards again; if nothing
    // remains, the bot ends for the given reason.
    const reduce = (part: Money | undefined, reason: string) => {
      const trade = book.close(part);
      if (trade) {
        trades.push(trade);
        closedAmount += trade.amount;
      }
      if (book.size()) watch();
      else desk.end(reason);
    };
    const closeByGuard = (what: 'profit' | 'loss', part?: Money) => {
      guardRecords.push({ create_time: desk.now(), status: 'triggered', conf_type: what });
      // The triggered guard has to be gone before `reduce`, which watches the rest of a partly
      // closed position with `guards` and could trigger it again. The other guard stays.
      guards = Object.fromEntries(Object.entries(guards).filter(([name]) => name !== what));
      reduce(part, `${what}_stop`);
      desk.changed();
    };

    const open = (price?: Money) => {
      waitsFor = undefined;
      increase(invest, price);
      desk.changed();
    };
    /** A limit is reached from the better side, a trigger from where the price is now. */
    const waitFor = (price: Money) => {
      // A changed price replaces the earlier wait, which could otherwise open a second position.
      stopWaiting?.();
      const isLimit = waitsFor === 'limit';
      // At a price of 100, a long limit of 95 waits for a fall to 95, and a trigger of 105 for a
      // rise to 105.
      const isAbove = isLimit ? sign < 0n : price > desk.price();
      const act = () => open(isLimit ? price : undefined);
      stopWaiting = desk.atPrice(isAbove ? 'above' : 'below', price, act);
    };
    const mode = String(settings.mode).toLowerCase();
    const wanted = readMoney(settings.price);
    // A price given with any other mode is ignored, and the position opens immediately.
    if (wanted && (mode === 'limit' || mode === 'trigger')) {
      waitsFor = mode;
      waitFor(wanted);
    } else increase(invest);
    const stopListening = endWhenLost(positions, desk, [book], 'TAKEOVER');

    const sumOf = (side: BotTrade['side'], name: 'amount' | 'value') =>
      trades.reduce((sum, trade) => (trade.side === side ? sum + trade[name] : sum), 0n);
    // Buys count as money out and sells as money in. While something is held, the three amounts
    // add up to minus size times entry: 1000 paid for 10 and 600 received for 5, with an entry of
    // 100, give -1000, 600 and -100, so -500 for the 5 left.
    const flows = () => {
      const [bought, sold] = [sumOf('buy', 'value'), sumOf('sell', 'value')];
      const size = book.size();
      return {
        qty_long: textOf(sumOf('buy', 'amount')),
        qty_short: textOf(-sumOf('sell', 'amount')),
        amount_long: textOf(-bought),
        amount_short: textOf(sold),
        // What closed parts have gained, so that the rest keeps its price.
        amount_settle: textOf(size ? bought - sold - times(size, book.entry()) : 0n),
      };
    };
    const checkAdded = (value: unknown): Money => {
      const added = readMoney(value) ?? 0n;
      // Until the position is open there is nothing to add to.
      if (waitsFor || added <= 0n) throw new Refusal(-30002, 'invalid amount');
      const minimum = leastMargin(desk.core, pair, leverage);
      if (added < minimum) throw tooLittle(minimum);
      // The limit applies to the position as a whole: 500 held plus 50 added at a leverage of 10
      // is checked as 1000.
      const held = times(desk.price(), absolute(book.size()));
      checkValue(pair, leverage, held + added * BigInt(leverage));
      return added;
    };
    const spare = () => book.spareOf(balance());
    const moveMargin = (body: Item) => {
      const { amount } = readTransfer(body);
      if (-amount > spare()) throw tooMuch(spare());
      // The totals change only after this call, so they stay as they are if it throws.
      const moved = moveMoney(positions, desk, 'margin', amount);
      if (amount > 0n) transferIn += amount;
      else transferOut -= amount;
      watch();
      return moved;
    };

    return {
      record: () => {
        const position = {
          base: pair.base,
          side: sign > 0n ? 'BUY' : 'SELL',
          mode: settings.mode,
          price: settings.price,
          leverage: String(leverage),
          position_id: book.positionId(),
          maint_price: textOf(book.lastPrice(balance())),
          tp_sl: guards,
          ...flows(),
        };
        // A negative balance is shown as it is while the bot runs, but as 0 once `endTime` is set.
        const amount = balance();
        return {
          portfolio: [position],
          slippage: settings.slippage,
          tp_sl_params: JSON.stringify(guards),
          quote_invest: textOf(invest),
          quote_amount: textOf(amount > 0n || !endTime ? amount : 0n),
          transfer_in: textOf(transferIn),
          transfer_out: textOf(transferOut),
          fee: textOf(trades.reduce((sum, { fee }) => sum + fee, 0n)),
          funding_fee: textOf(book.funding()),
          active_position_avg_price: textOf(book.entry()),
          position_qty: textOf(absolute(book.size())),
          close_position: { total_qty: textOf(closedAmount) },
          is_waiting_limit: waitsFor === 'limit',
          is_waiting_trigger: waitsFor === 'trigger',
          strategy_quit_time: endTime,
          trx_24h: trades.filter(({ time }) => time > desk.now() - day).length,
        };
      },
      close: () => {
        stopListening();
        const trade = book.close();
        // There may be nothing left to close, for example after `reduce` closed everything or if
        // the awaited price never came.
        if (trade) {
          trades.push(trade);
          closedAmount += trade.amount;
        }
        endTime = desk.now();
      },
      lists: {
        ...listsOf(desk, [book], spare),
        // Newest first, in a copy, so that the list itself keeps its order.
        tpsl_records: (query) => pageOf(guardRecords.toReversed(), query),
      },
      checks: {
        // Applies the same check as the action, without moving money or trading.
        add_position: ({ quote_invest }) => ({ quote_invest: textOf(checkAdded(quote_invest)) }),
      },
      actions: {
        /** Closes a part, or all. */
        liquidate: ({ quantity }) => {
          if (waitsFor) throw new Refusal(-3004, 'nothing is held yet');
          // A missing or zero quantity closes everything.
          reduce(readMoney(quantity) || undefined, 'MANUAL');
        },
        add_position: ({ quote_invest }) => {
          const added = checkAdded(quote_invest);
          moveMoney(positions, desk, 'investment', added);
          // Has to precede `increase`, whose call of `watch` hands the new total to the guards.
          invest += added;
          increase(added);
        },
        transfer: moveMargin,
        trigger_price: ({ price }) => {
          const level = readMoney(price);
          // The price can be changed only while the position still waits to open.
          if (!waitsFor || !level) throw new Refusal(-3004, 'the position is open');
          settings.price = price;
          waitFor(level);
        },
        slippage: ({ slippage }) => {
          // Kept for the record only; no trade here uses it.
          settings.slippage = slippage;
        },
        tpsl: ({ tpsl, tp_sl_params = tpsl }) => {
          // Replaces the whole set, so a guard that the request leaves out no longer applies.
          // While the position waits to open, the new set is only stored, and `increase` puts it
          // into effect.
          guards = readGuards(tp_sl_params);
          guardRecords.push({ create_time: desk.now(), status: 'pending' });
          watch();
        },
      },
    };
  },
});
