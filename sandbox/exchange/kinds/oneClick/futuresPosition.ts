// Simulates one-click positions.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { JsonObject } from '../../../market/wire';
import type { Kind } from '../../bots/bot';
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
import { endOnLiquidation } from '../endOnLiquidation';
import { checkValue, leverageOf } from '../leverage';
import { openPositionBook } from '../positionBook';
import { positionLists } from '../positionLists';
import { moveMoney, readTransfer } from '../positionTransfers';
import { aboveMaximumError, belowMinimumError } from '../shares';
import { createPositionMoney } from './positionMoney';
import { awaitOpening } from './positionOpening';
import { positionToWire, settlementDuration } from './positionRecord';
import { createPositionStops } from './positionStops';
import { isBuying, minMargin, termsOf } from './positionTerms';
import { createPositionTrades, type RecordType, type TradingStep } from './positionTrades';

interface Reduction {
  step: TradingStep;
  recordType: RecordType;
  /** The reason for which the bot ends if the whole position is closed. */
  endReason: string;
  /** Quantity to close. By default, the whole position. */
  part?: Money;
  slippage?: unknown;
  /** The user's request to end the position, if there is one. */
  closeRequest?: JsonObject;
}

/** One-click position: opened, watched and closed by the exchange, with a margin of its own. Both types work the same. */
export const futuresPosition = (
  positions: Positions,
  type: 'futures_smart_trade' | 'futures_lite',
): Kind => ({
  type,
  terms: termsOf,
  start: (desk, request) => {
    const { pair } = desk;
    /** The request, updated when the user changes the price or the slippage. */
    const settings: JsonObject = { ...request };
    const leverage = leverageOf(request, pair);
    const sign = isBuying(request) ? 1n : -1n;
    const book = openPositionBook(positions, desk, leverage);
    const money = createPositionMoney(book, request);
    let endTime = 0;

    /** Call this after each change of size, margin or investment, as the prices of the stops depend on them. */
    const updateStops = () => stops.watch();
    const trades = createPositionTrades(desk, book, sign, updateStops);

    /** Closes a part of the position at market price, or all of it, which ends the bot. */
    const reduce = ({ step, recordType, endReason, part, slippage, closeRequest }: Reduction) => {
      const positionSize = absolute(book.size());
      const quantity = part && part < positionSize ? roundDown(part, pair.amountDecimals) : positionSize;
      if (!quantity) return;
      trades.atMarket(step, -sign * quantity, slippage, () => {
        trades.note(recordType);
        if (book.size()) updateStops();
        else desk.end(endReason, closeRequest);
      });
    };
    const stops = createPositionStops(
      () => ({ desk, book, ...money, investment: money.investment() }),
      (stopType, part, slippage) => {
        reduce({
          step: part && part < absolute(book.size()) ? 'reduce_position' : 'close',
          recordType: stopType === 'profit' ? 'CLOSE_POSITION_TP' : 'CLOSE_POSITION_SL',
          endReason: `${stopType}_stop`,
          part,
          slippage,
        });
        desk.changed();
      },
      request.tp_sl_params,
    );

    const sizeFor = (margin: Money, price = desk.price()) =>
      sign * roundDown(divide(margin * BigInt(leverage), price), pair.amountDecimals);
    const opening = awaitOpening(settings, {
      desk,
      isBuy: sign > 0n,
      value: money.investment() * BigInt(leverage),
      // Large limit orders are filled in two parts: first "half", then "rest". Without a price, opens at market price.
      open: (part, price) => {
        const fullSize = sizeFor(money.investment(), price);
        const half = sign * roundDown(absolute(fullSize) / 2n, pair.amountDecimals);
        const size = { half, rest: fullSize - half, all: fullSize }[part];
        const onOpened = () => {
          trades.note('OPEN_POSITION');
          updateStops();
          desk.changed();
        };
        if (!price) return trades.atMarket('open', size, settings.slippage, onOpened);
        trades.trade(size, price, futuresFee.maker);
        return onOpened();
      },
    });
    const stopListening = endOnLiquidation(positions, desk, [book], 'TAKEOVER');

    const rejectWhileBusy = () => {
      if (opening.state() !== 'Filled') throw new RejectedRequestError(-3004, 'the position is not open yet');
      if (trades.currentStep()) throw new RejectedRequestError(-3004, 'the position is being changed');
    };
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
    const addToPosition = ({ quote_invest, slippage }: JsonObject) => {
      const addedInvestment = validateAddition(quote_invest);
      moveMoney(positions, desk, 'investment', addedInvestment);
      money.changeInvestment(addedInvestment);
      trades.atMarket('add_position', sizeFor(addedInvestment), slippage, () => {
        trades.note('ADD_POSITION', { status: 'SUCCESS' });
        updateStops();
      });
    };
    const transfer = (body: JsonObject) => {
      const { amount } = readTransfer(body);
      // Negative amounts are withdrawals.
      if (-amount > money.spare()) throw aboveMaximumError(money.spare());
      const result = moveMoney(positions, desk, 'margin', amount);
      money.transfer(amount);
      updateStops();
      return result;
    };

    /** Pays back the investment for the part that was not filled. Lent money stays until the end. */
    const cancelUnfilledPart = () => {
      opening.callOff();
      const usedInvestment = multiply(book.entry(), absolute(book.size())) / BigInt(leverage);
      const isLent = settings.is_bonus === true || Boolean(settings.investment_from);
      const unusedInvestment = isLent ? 0n : zeroIfNegative(money.investment() - usedInvestment);
      moveMoney(positions, desk, 'investment', -unusedInvestment);
      money.changeInvestment(-unusedInvestment);
      updateStops();
    };
    /** Closes the whole position, or only cancels the part that is not filled yet. */
    const cancel = (body: JsonObject) => {
      // Read before `callOff`, which changes it.
      const openingState = opening.state();
      if (openingState === 'PartialFilled' && body.close_position === false) return cancelUnfilledPart();
      opening.callOff();
      if (openingState === 'Waiting')
        return desk.end(opening.isLimit ? 'CANCEL_LIMIT' : 'CANCEL_TRIGGER', body);
      // Ending the bot closes the position immediately, without a slippage limit: see `close`.
      if (trades.currentStep() || !body.slippage) return desk.end('user_cancel', body);
      return reduce({
        step: 'close',
        recordType: 'CLOSE_POSITION_MANUAL',
        endReason: 'user_cancel',
        slippage: body.slippage,
        closeRequest: body,
      });
    };

    return {
      record: () =>
        positionToWire({ desk, settings, leverage, book, money, trades, stops, opening, endTime }),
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
        ...positionLists(desk, [book], money.spare, { timeUnit: 1 }),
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
          reduce({
            step: 'reduce_position',
            recordType: 'REDUCE_POSITION',
            endReason: 'MANUAL',
            part: parseMoney(quantity) || undefined,
            slippage,
          });
        },
        cancel,
        add_position: addToPosition,
        transfer,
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
