// Simulates one-click positions.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { day } from '../../../core/spans';
import type { Pair } from '../../../market/pairs';
import type { JsonObject } from '../../../market/wire';
import type { Kind } from '../../bots/bot';
import type { ExchangeCore } from '../../core';
import { futuresFee } from '../../futures/position';
import type { Positions } from '../../futures/positions';
import {
  absolute,
  divide,
  formatMoney,
  type Money,
  multiply,
  parseMoney,
  roundDown,
  zeroIfNegative,
} from '../../money';
import { pageOf } from '../../pages';
import { minQuantity } from '../futuresTerms';
import {
  checkValue,
  endOnLiquidation,
  leverageOf,
  moveMoney,
  openPositionBook,
  positionLists,
  readTransfer,
} from '../positionBook';
import { aboveMaximumError, belowMinimumError } from '../shares';
import { parseStops } from './futuresGuards';
import { awaitOpening } from './positionOpening';
import { createPositionStops } from './positionStops';
import { createPositionTrades, type RecordType, type TradingStep } from './positionTrades';

const investmentOf = ({ quote_invest }: JsonObject): Money => parseMoney(quote_invest) ?? 0n;
/** Additional margin, which only lowers the risk of a liquidation. */
const extraMarginOf = ({ reverse_margin }: JsonObject): Money => parseMoney(reverse_margin) ?? 0n;
const isBuying = ({ side }: JsonObject) => /^(buy|long)$/i.test(String(side));

const minMargin = (core: ExchangeCore, pair: Pair, leverage: number, price = core.priceOf(pair)): Money =>
  multiply(minQuantity(core, pair, price), price) / BigInt(leverage);

/** Milliseconds after the end during which a position counts as being settled. */
const settlementDuration = 2000;

interface Reduction {
  name: TradingStep;
  type: RecordType;
  /** The reason for which the bot ends if the whole position is closed. */
  reason: string;
}

/** One-click position: opened, watched and closed by the exchange, with a margin of its own. Both types work the same. */
export const futuresPosition = (
  positions: Positions,
  type: 'futures_smart_trade' | 'futures_lite',
): Kind => ({
  type,
  terms: (request, pair, core) => {
    const [leverage, investment] = [leverageOf(request, pair), investmentOf(request)];
    const minimum = minMargin(core, pair, leverage, parseMoney(request.price) || undefined);
    if (investment < minimum) throw belowMinimumError(minimum);
    checkValue(pair, leverage, investment * BigInt(leverage));
    const limit = parseMoney(request.price) ?? 0n;
    if (request.post_only) {
      const price = core.priceOf(pair);
      const isFilledAtOnce = isBuying(request) ? limit > price : limit < price;
      if (isFilledAtOnce) throw new RejectedRequestError(-2025, 'the order would not wait');
    }
    // Rejects invalid stops.
    parseStops(request.tp_sl_params);
    return { minInvestment: minimum, funds: [[pair.quote, investment + extraMarginOf(request)]] };
  },
  start: (desk, request) => {
    const { pair } = desk;
    /** The request, updated when the user changes the price or the slippage. */
    const settings: JsonObject = { ...request };
    const leverage = leverageOf(request, pair);
    const book = openPositionBook(positions, desk, leverage);
    const sign = isBuying(request) ? 1n : -1n;
    const trades = createPositionTrades(desk, book, sign, () => stops.watch());
    let [invest, transferIn, transferOut] = [investmentOf(request), extraMarginOf(request), 0n];
    let endTime = 0;

    /** Deposits minus withdrawals, without any profit. */
    const depositedAmount = () => invest + transferIn - transferOut;
    const balance = () => depositedAmount() + book.settled();
    /** The part of the balance that is not needed as margin, and can be withdrawn. */
    const spare = () => book.spareOf(balance());
    const rejectWhileBusy = () => {
      if (opening.state() !== 'Filled') throw new RejectedRequestError(-3004, 'the position is not open yet');
      if (trades.currentStep()) throw new RejectedRequestError(-3004, 'the position is being changed');
    };

    const sizeFor = (margin: Money, price = desk.price()) =>
      sign * roundDown(divide(margin * BigInt(leverage), price), pair.amountDecimals);
    /**
     * Closes a part of the position at market price, or all of it without `part`, which ends the position. `closeRequest`: the
     * user's request to end it, if there is one.
     */
    const reduce = (
      { name, type: recordType, reason }: Reduction,
      part: Money | undefined,
      slippage?: unknown,
      closeRequest?: JsonObject,
    ) => {
      const positionSize = absolute(book.size());
      const quantity = part && part < positionSize ? roundDown(part, pair.amountDecimals) : positionSize;
      if (!quantity) return;
      trades.atMarket(name, -sign * quantity, slippage, () => {
        trades.note(recordType);
        if (book.size()) stops.watch();
        else desk.end(reason, closeRequest);
      });
    };

    // After each change of size, margin or investment, call `stops.watch`, as the trigger prices depend on them. After changes
    // by timers and prices, also call `desk.changed`, which updates the app. It is called anyway after `actions`, and when an
    // order that waits at its slippage is filled.
    const stops = createPositionStops(
      () => ({ desk, book, balance, netDeposits: depositedAmount, invest }),
      (stopType, part, slippage) => {
        const recordType = stopType === 'profit' ? 'CLOSE_POSITION_TP' : 'CLOSE_POSITION_SL';
        const name = part && part < absolute(book.size()) ? 'reduce_position' : 'close';
        reduce({ name, type: recordType, reason: `${stopType}_stop` }, part, slippage);
        desk.changed();
      },
      request.tp_sl_params,
    );
    const opening = awaitOpening(settings, {
      desk,
      isBuy: sign > 0n,
      value: invest * BigInt(leverage),
      // Large limit orders are filled in two parts: first "half", then "rest". Without a price, opens at market price.
      open: (part, price) => {
        const fullSize = sizeFor(invest, price);
        const half = sign * roundDown(absolute(fullSize) / 2n, pair.amountDecimals);
        const size = { half, rest: fullSize - half, all: fullSize }[part];
        const onOpened = () => {
          trades.note('OPEN_POSITION');
          stops.watch();
          desk.changed();
        };
        if (!price) return trades.atMarket('open', size, settings.slippage, onOpened);
        trades.trade(size, price, futuresFee.maker);
        return onOpened();
      },
    });
    const stopListening = endOnLiquidation(positions, desk, [book], 'TAKEOVER');

    const validateAddition = (value: unknown): Money => {
      const addedInvestment = parseMoney(value) ?? 0n;
      rejectWhileBusy();
      if (addedInvestment <= 0n) throw new RejectedRequestError(-30002, 'invalid amount');
      const minimum = minMargin(desk.core, pair, leverage);
      if (addedInvestment < minimum) throw belowMinimumError(minimum);
      // In the quote coin, like the limits of `checkValue`.
      const positionSize = multiply(desk.price(), absolute(book.size()));
      checkValue(pair, leverage, positionSize + addedInvestment * BigInt(leverage));
      return addedInvestment;
    };
    /** Pays back the investment for the part that was not filled. Lent money stays until the end. */
    const cancelUnfilledPart = () => {
      opening.callOff();
      const usedInvestment = multiply(book.entry(), absolute(book.size())) / BigInt(leverage);
      const isLent = settings.is_bonus === true || Boolean(settings.investment_from);
      const unusedInvestment = isLent ? 0n : zeroIfNegative(invest - usedInvestment);
      moveMoney(positions, desk, 'investment', -unusedInvestment);
      invest -= unusedInvestment;
      stops.watch();
    };

    return {
      record: () => {
        const amount = balance();
        const positionStopSettings = stops.whole();
        const position = {
          base: pair.base,
          side: sign > 0n ? 'BUY' : 'SELL',
          mode: settings.mode,
          price: settings.price,
          leverage: String(leverage),
          position_id: book.positionId(),
          maint_price: formatMoney(book.liquidationPrice(amount)),
          tp_sl: positionStopSettings,
          ...trades.flows(),
        };
        return {
          portfolio: [position],
          // Fields about the order book level that sets the price, if any.
          ...opening.level,
          slippage: settings.slippage,
          tp_sl_params: JSON.stringify(positionStopSettings),
          tp_sl_params_v3: stops.parts(),
          is_triggered_trailing: stops.isFollowing(),
          quote_invest: formatMoney(invest),
          quote_amount: formatMoney(amount > 0n || !endTime ? amount : 0n),
          transfer_in: formatMoney(transferIn),
          ...(transferOut && { transfer_out: formatMoney(transferOut) }),
          funding_fee: formatMoney(book.funding()),
          active_position_avg_price: formatMoney(book.entry()),
          position_qty: formatMoney(absolute(book.size())),
          is_waiting_limit: opening.state() === 'Waiting' && opening.isLimit,
          is_waiting_trigger: opening.state() === 'Waiting' && !opening.isLimit,
          limit_order_status: opening.state(),
          ...trades.toWire(),
          strategy_quit_time: endTime,
          /** True for a short time after the end. A getter, because the last record is stored and read later. */
          get is_settling() {
            return endTime > 0 && desk.now() < endTime + settlementDuration;
          },
          trx_24h: trades.since(desk.now() - day),
        };
      },
      close: () => {
        stopListening();
        opening.callOff();
        // Without a size, the position was liquidated, unless its trades show that it was closed before.
        if (book.size()) {
          trades.trade(-book.size());
          trades.note('CLOSE_POSITION_MANUAL');
        } else if (trades.isOpen()) trades.note('CLOSE_POSITION_TAKEOVER');
        stops.end();
        endTime = desk.now();
        desk.at(endTime + settlementDuration, desk.changed);
      },
      lists: {
        // "1": these lists have timestamps in milliseconds.
        ...positionLists(desk, [book], spare, 1),
        tpsl_records: (query) => pageOf(stops.records(), query),
        position_records: (query) => pageOf(trades.records(), query),
      },
      checks: {
        add_position: ({ quote_invest }) => ({ quote_invest: formatMoney(validateAddition(quote_invest)) }),
      },
      actions: {
        ...stops.actions,
        /** Closes a part of the position at the user's request, or all of it. Despite its name, this is no forced liquidation. */
        liquidate: ({ quantity, slippage }) => {
          rejectWhileBusy();
          const part = parseMoney(quantity) || undefined;
          reduce({ name: 'reduce_position', type: 'REDUCE_POSITION', reason: 'MANUAL' }, part, slippage);
        },
        /** Closes the whole position, or only cancels the part that is not filled yet. */
        cancel: (body) => {
          // Read before `callOff`, which changes it.
          const openingState = opening.state();
          if (openingState === 'PartialFilled' && body.close_position === false) return cancelUnfilledPart();
          opening.callOff();
          if (openingState === 'Waiting')
            return desk.end(opening.isLimit ? 'CANCEL_LIMIT' : 'CANCEL_TRIGGER', body);
          // Ending the bot closes the position immediately, without a slippage limit: see `close`.
          if (trades.currentStep() || !body.slippage) return desk.end('user_cancel', body);
          const closeReduction = {
            name: 'close',
            type: 'CLOSE_POSITION_MANUAL',
            reason: 'user_cancel',
          } as const;
          return reduce(closeReduction, undefined, body.slippage, body);
        },
        add_position: ({ quote_invest, slippage }) => {
          const addedInvestment = validateAddition(quote_invest);
          moveMoney(positions, desk, 'investment', addedInvestment);
          invest += addedInvestment;
          trades.atMarket('add_position', sizeFor(addedInvestment), slippage, () => {
            trades.note('ADD_POSITION', { status: 'SUCCESS' });
            stops.watch();
          });
        },
        transfer: (body) => {
          const { amount } = readTransfer(body);
          // Negative amounts are withdrawals.
          if (-amount > spare()) throw aboveMaximumError(spare());
          const result = moveMoney(positions, desk, 'margin', amount);
          if (amount > 0n) transferIn += amount;
          else transferOut -= amount;
          stops.watch();
          return result;
        },
        trigger_price: ({ price }) => opening.move(price),
        /** Changes the slippage of the current step and of later ones. */
        slippage: ({ slippage }) => {
          settings.slippage = slippage;
          trades.allow(slippage);
        },
      },
    };
  },
});
