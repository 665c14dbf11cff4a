// Simulates arbitrage bots with USDT-margined futures.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { Pair } from '../../../market/pairs';
import type { JsonObject } from '../../../market/wire';
import type { Kind } from '../../bots/bot';
import { type ExchangeCore, requirePair } from '../../core';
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
  zeroIfNegative,
} from '../../money';
import { affordableAmount } from '../../spot/trade';
import { endOnLiquidation } from '../endOnLiquidation';
import { minQuantity } from '../futuresTerms';
import { checkValue, leverageOf } from '../leverage';
import { openPositionBook } from '../positionBook';
import { positionLists } from '../positionLists';
import { moveMoney, readTransfer } from '../positionTransfers';
import { aboveMaximumError, belowMinimumError } from '../shares';
import { createTwoStepChanges } from './halves';
import { createIncomes } from './incomes';
import { refundLiquidations } from './riskPlan';

export const investmentOf = ({ investment }: JsonObject): Money => parseMoney(investment) ?? 0n;

/** Maximum investment in one bot. The arbitrage of the largest coins has none. */
export const quotaOf = (base: string): Money | undefined =>
  ['BTC', 'ETH'].includes(base) ? undefined : money(50_000);

/** The futures price must not be too low in relation to the spot price. */
export const checkPriceGap = (
  { price_diff_limit }: JsonObject,
  { futures, spot }: Record<'futures' | 'spot', Money>,
) => {
  const limit = parseMoney(price_diff_limit);
  if (limit !== undefined && divide(futures, spot) - money(1) < limit)
    throw new RejectedRequestError(-3003, 'the prices are too far apart');
};

const validateInvestment = (request: JsonObject, pair: Pair, core: ExchangeCore, leverage: number) => {
  const price = core.priceOf(pair);
  const minValue = multiply(minQuantity(core, pair, price), price);
  // `minValue` buys the coins, and `minValue / leverage` is the margin of the perpetual. Adds 10% to both for price changes.
  const minimum = (minValue * BigInt(leverage + 1) * 11n) / BigInt(leverage * 10);
  const investment = investmentOf(request);
  if (investment < minimum) throw belowMinimumError(minimum);
  return { minInvestment: minimum, funds: [[pair.quote, investment]] as [string, Money][] };
};

/** Buys a coin and shorts the same amount as futures. The prices cancel out, and the funding remains as profit. */
export const arbitrage = (positions: Positions): Kind => ({
  type: 'fsa',
  terms: (request, pair, core) => {
    const perpetual = requirePair(core, `${pair.base}.PERP`, pair.quote);
    const leverage = leverageOf(request, perpetual);
    checkValue(perpetual, leverage, (investmentOf(request) * BigInt(leverage)) / BigInt(leverage + 1));
    const quota = quotaOf(pair.base);
    if (quota !== undefined && investmentOf(request) > quota) throw aboveMaximumError(quota);
    checkPriceGap(request, { futures: core.priceOf(perpetual), spot: core.priceOf(pair) });
    return validateInvestment(request, pair, core, leverage);
  },
  start: (desk, request) => {
    const { pair } = desk;
    const perpetual = requirePair(desk.core, `${pair.base}.PERP`, pair.quote);
    const leverage = leverageOf(request, perpetual);
    const book = openPositionBook(positions, desk, leverage, perpetual);
    // `spotCost` is the purchase value of the coins that are still held, `withdrawn` the funding that the user has withdrawn.
    let [investment, spotCost, spotProfit, spotFees, futuresFees, withdrawn] = [0n, 0n, 0n, 0n, 0n, 0n];
    let closedPrice = 0n;
    const coins = () => desk.botBalance(pair.base);
    const lists = positionLists(desk, [book], () => extractable());
    const incomes = createIncomes(desk, lists.incomes);

    /** Buys and shorts the same additional amount. */
    const increase = (addedInvestment: Money) => {
      const decimals = Math.min(pair.amountDecimals, perpetual.amountDecimals);
      // Pays for the coins, while the rest is the margin of a short position with the same value.
      const spending = (addedInvestment * BigInt(leverage)) / BigInt(leverage + 1);
      const amount = roundDown(affordableAmount(pair, spending, desk.price()), decimals);
      if (!amount) throw new RejectedRequestError(-3002, 'too little');
      // Without a price, `trade` uses the latest one.
      const purchase = desk.trade('buy', amount, undefined, { tag: 'open_position' });
      const { fee } = book.trade({ size: -amount, tag: 'open_position' });
      incomes.note([
        [investment ? 'add_position' : 'open_position', pair.quote, addedInvestment],
        ['add_position_fee', pair.quote, -purchase.fee - fee],
      ]);
      spotCost += purchase.value;
      spotFees += purchase.fee;
      futuresFees += fee;
      investment += addedInvestment;
    };
    /** Sells this quantity of coins, and closes the same quantity of the short position. */
    const reduce = (reduction: Money) => {
      const coinAmount = coins();
      const amount = reduction < coinAmount ? roundDown(reduction, perpetual.amountDecimals) : coinAmount;
      if (!amount) return;
      const sale = desk.trade('sell', amount, undefined, { tag: 'close_position' });
      const cost = (spotCost * amount) / coinAmount;
      spotCost -= cost;
      spotProfit += sale.value - cost;
      const fee = book.close(amount)?.fee ?? 0n;
      spotFees += sale.fee;
      futuresFees += fee;
      incomes.note([
        [amount === coinAmount ? 'close_position' : 'reduce_position', pair.base, -amount],
        ['reduce_position_fee', pair.quote, -sale.fee - fee],
      ]);
    };
    increase(investmentOf(request));
    const twoStepChanges = createTwoStepChanges(desk);
    // Returns the fee of a liquidation to users who have joined the exchange's plan for this. Comes before `endOnLiquidation`, which
    // ends the bot and with it the refunds.
    const stopRefunds = refundLiquidations(positions, desk, book);
    const stopListening = endOnLiquidation(positions, desk, [book]);
    /** Margin of the perpetual that its leverage doesn't require. */
    const spareMargin = () => {
      const quoteBalance = desk.botBalance(pair.quote);
      return minOf(book.spareOf(quoteBalance + zeroIfNegative(book.unrealizedProfit())), quoteBalance);
    };
    /** Funding that the user can withdraw. */
    const extractable = () => zeroIfNegative(minOf(book.funding() - withdrawn, spareMargin()));
    return {
      record: () => ({
        ...request,
        ...twoStepChanges.record(),
        // Fields with `swap_` are about the perpetual.
        swap_base: perpetual.base,
        swap_quote: perpetual.quote,
        swap_exchange: perpetual.market,
        leverage: String(leverage),
        investment: formatMoney(investment),
        spot_position: formatMoney(coins()),
        spot_open_price: formatMoney(coins() ? divide(spotCost, coins()) : 0n),
        swap_position: formatMoney(book.size()),
        swap_open_price: formatMoney(book.entry()),
        swap_init_margin: formatMoney(desk.botBalance(pair.quote)),
        spot_realized_pnl: formatMoney(spotProfit),
        // Without fees and funding, which have fields of their own.
        swap_realized_pnl: formatMoney(book.realizedProfit() + futuresFees - book.funding()),
        spot_fee: formatMoney(spotFees),
        swap_fee: formatMoney(futuresFees),
        total_funding_fee: formatMoney(book.funding()),
        grid_profit: formatMoney(book.funding()),
        profit_withdrawn: formatMoney(withdrawn),
        liquidated_price: formatMoney(book.liquidationPrice(desk.botBalance(pair.quote))),
        closed_price: formatMoney(closedPrice),
      }),
      close: () => {
        stopRefunds();
        stopListening();
        closedPrice = desk.price();
        reduce(coins());
        book.close();
      },
      extractable,
      lists: { ...lists, incomes: incomes.list },
      actions: {
        transfer: (body) => {
          // Withdrawals have a negative amount.
          const { type, amount } = readTransfer(body);
          if (type === 'profit') {
            if (amount > 0n || -amount > extractable()) throw aboveMaximumError(extractable());
            withdrawn -= amount;
            incomes.note([['transfer_out_profit', pair.quote, amount]]);
            return moveMoney(positions, desk, type, amount);
          }
          if (type === 'margin') {
            if (-amount > spareMargin()) throw aboveMaximumError(spareMargin());
            incomes.note([[amount > 0n ? 'transfer_in_margin' : 'transfer_out_margin', pair.quote, amount]]);
            return moveMoney(positions, desk, type, amount);
          }
          // Changes of the investment are executed in two halves, some seconds apart.
          twoStepChanges.check();
          const { minInvestment: minStep } = validateInvestment(request, pair, desk.core, leverage);
          if (amount < 0n) {
            if (-amount >= investment) throw aboveMaximumError(investment);
            return twoStepChanges.change('out', -amount, minStep, (reduction) => {
              reduce((coins() * reduction) / investment);
              investment -= reduction;
              return moveMoney(positions, desk, type, -reduction);
            });
          }
          // All of the money moves now, but the second half is invested some seconds later.
          const result = moveMoney(positions, desk, type, amount);
          twoStepChanges.change('in', amount, minStep, increase);
          return result;
        },
        interrupt: () => {
          const { way, amount } = twoStepChanges.interrupt();
          // Returns the money that is not invested yet.
          if (way === 'in') moveMoney(positions, desk, 'investment', -amount);
        },
      },
    };
  },
});
