// Simulates arbitrage bots with coin-margined futures.

import { day } from '../../../core/spans';
import type { Pair } from '../../../market/pairs';
import type { Kind } from '../../bots/bot';
import { isSelling } from '../../bots/desk';
import { requirePair } from '../../core';
import type { Positions } from '../../futures/positions';
import {
  divide,
  formatMoney,
  minOf,
  type Money,
  money,
  multiply,
  roundDown,
  zeroIfNegative,
} from '../../money';
import { affordableAmount } from '../../spot/trade';
import { endOnLiquidation, moveMoney, openPositionBook, positionLists, readTransfer } from '../positionBook';
import { aboveMaximumError, belowMinimumError } from '../shares';
import { checkPriceGap, investmentOf } from './futuresArbitrage';
import { createTwoStepChanges } from './halves';
import { createIncomes } from './incomes';

const one = money(1);
/** Minimum investment in dollars. It covers two contracts of 100 dollars for BTC, and ten of 10 dollars for other coins. */
const minInvestmentOf = ({ base }: Pair) => money(base === 'BTC' ? 200 : 100);

/** Buys a coin, and uses it as margin for shorting the same amount with coin-margined futures. Funding is paid in the coin. */
export const coinArbitrage = (positions: Positions): Kind => ({
  type: 'cm_fsa',
  terms: (request, pair, core) => {
    // Rejects coins without a coin-margined perpetual, which is traded as "USDT.PERP/BTC".
    const perpetual = requirePair(core, `${pair.quote}.PERP`, pair.base);
    checkPriceGap(request, { futures: divide(one, core.priceOf(perpetual)), spot: core.priceOf(pair) });
    const [investment, minimum] = [investmentOf(request), minInvestmentOf(pair)];
    if (investment < minimum) throw belowMinimumError(minimum);
    return { minInvestment: minimum, funds: [[pair.quote, investment]] };
  },
  start: (desk, request) => {
    const { pair } = desk;
    const perpetual = requirePair(desk.core, `${pair.quote}.PERP`, pair.base);
    // Leverage 1, as the bought coins cover the whole short position.
    const book = openPositionBook(positions, desk, 1, perpetual);
    // Amounts are in the quote coin, unless stated otherwise.
    let investment = 0n;
    /** Amount of bought coins, and what they have cost. */
    let [coins, cost] = [0n, 0n];
    let spotFees = 0n;
    /** In the base coin. */
    let futuresFees = 0n;
    /** Received funding that was sold, in the base coin, and the proceeds from it. */
    let [soldFunding, fundingProceeds] = [0n, 0n];
    /** Profit that the user has withdrawn. */
    let withdrawn = 0n;
    /** Price at which the bot ended; 0 while it runs. */
    let closedPrice = 0n;
    let sellsFundingDaily = request.auto_settlement === true;
    /** Proceeds of sold funding that are still available. */
    const availableProfit = () =>
      zeroIfNegative(minOf(fundingProceeds - withdrawn, desk.botBalance(pair.quote)));
    const lists = positionLists(desk, [book], availableProfit);
    const incomes = createIncomes(desk, lists.incomes);

    /** Sells up to this amount of the coin at the latest price. */
    const sell = (amount: Money) => {
      const amountToSell = roundDown(minOf(amount, desk.botBalance(pair.base)), pair.amountDecimals);
      if (amountToSell <= 0n) return undefined;
      const sale = desk.trade('sell', amountToSell, undefined, { tag: 'close_position' });
      spotFees += sale.fee;
      return sale;
    };
    const increase = (addedAmount: Money) => {
      const purchase = desk.trade('buy', affordableAmount(pair, addedAmount, desk.price()), undefined, {
        tag: 'open_position',
      });
      // The coin-margined pair trades dollars: buying them is a short position in the coin.
      const dollars = roundDown(purchase.value, perpetual.amountDecimals);
      const { fee } = book.trade({ size: dollars, tag: 'open_position' });
      incomes.note([
        [investment ? 'add_position' : 'open_position', pair.quote, addedAmount],
        ['add_position_fee', pair.quote, -purchase.fee],
        ['add_position_fee', pair.base, -fee],
      ]);
      futuresFees += fee;
      investment += addedAmount;
      coins += purchase.amount;
      cost += purchase.value;
      spotFees += purchase.fee;
    };
    const reduce = (reducedAmount: Money) => {
      const profitBefore = book.settled();
      const fee = book.close((book.size() * reducedAmount) / investment)?.fee ?? 0n;
      const coinsToSell = (coins * reducedAmount) / investment;
      incomes.note([
        ['reduce_position', pair.base, -coinsToSell],
        ['reduce_position_fee', pair.base, -fee],
      ]);
      futuresFees += fee;
      // The closed part has also changed the margin by its profit or loss, in the coin.
      sell(coinsToSell + book.settled() - profitBefore);
      cost -= (cost * reducedAmount) / investment;
      coins -= coinsToSell;
      investment -= reducedAmount;
    };
    /** Once a day, sells the received funding if the user has enabled this. */
    const sellFunding = () => {
      const unsoldFunding = book.funding() - soldFunding;
      if (sellsFundingDaily && unsoldFunding > 0n) {
        const sale = sell(unsoldFunding);
        if (sale) {
          const { amount, value } = sale;
          [soldFunding, fundingProceeds] = [soldFunding + amount, fundingProceeds + value];
          incomes.note([
            ['auto_settlement_realized_funding_fee', pair.base, -amount],
            ['auto_settlement_realized_funding_fee_value', pair.quote, value],
          ]);
        }
        // Checks the margin again, which contained the sold coins. After `reduce`, `moveMoney` does this.
        positions.changed(desk.ledgerAccount);
      }
      desk.at(desk.now() + day, sellFunding);
    };
    increase(investmentOf(request));
    // Changes of the investment take two steps. The action `interrupt` cancels the second one.
    const twoStepChanges = createTwoStepChanges(desk);
    desk.at(desk.now() + day, sellFunding);
    const stopListening = endOnLiquidation(positions, desk, [book]);

    return {
      record: () => {
        const [funding, count] = [book.funding(), book.payments()];
        // Per payment. The periods below aren't distinguished.
        const average = count ? funding / BigInt(count) : 0n;
        // The coin-margined pair has the price of a dollar in coins, the inverse of the usual one.
        const openPrice = book.size() ? divide(one, book.entry()) : 0n;
        return {
          ...request,
          ...twoStepChanges.record(),
          auto_settlement: sellsFundingDaily,
          swap_base: `${pair.base}.PERP`,
          swap_quote: pair.quote,
          swap_exchange: perpetual.market,
          investment: formatMoney(investment),
          spot_position: formatMoney(coins),
          spot_open_price: formatMoney(coins ? divide(cost, coins) : 0n),
          // The short position, converted from dollars to coins.
          swap_position: formatMoney(openPrice ? -divide(book.size(), openPrice) : 0n),
          swap_open_price: formatMoney(openPrice),
          total_funding_fee: formatMoney(funding),
          funding_fee_times: count,
          realized_funding_fee: formatMoney(soldFunding),
          realized_funding_fee_value: formatMoney(fundingProceeds),
          profit_withdrawn: formatMoney(withdrawn),
          average_1day: formatMoney(average),
          average_7days: formatMoney(average),
          spot_fee: formatMoney(spotFees),
          swap_fee: formatMoney(multiply(futuresFees, closedPrice || desk.price())),
          closed_price: formatMoney(closedPrice),
        };
      },
      close: (options) => {
        stopListening();
        closedPrice = desk.price();
        const fee = book.close()?.fee ?? 0n;
        incomes.note([
          ['close_position', pair.base, -coins],
          ['reduce_position_fee', pair.base, -fee],
        ]);
        futuresFees += fee;
        // By default, the coins are sold.
        if (!isSelling({ convert_into_earn_coin: true, ...options })) return;
        sell(desk.botBalance(pair.base));
        // Everything is sold, but only the funding is recorded as such. The rest consists of the bought coins, and of price
        // differences between both positions, which have no field of their own.
        fundingProceeds += multiply(book.funding() - soldFunding, closedPrice);
        soldFunding = book.funding();
      },
      extractable: availableProfit,
      lists: { ...lists, incomes: incomes.list },
      actions: {
        transfer: (body) => {
          // Withdrawals have a negative amount.
          const { type, amount } = readTransfer(body);
          if (type === 'profit') {
            const withdrawable = availableProfit();
            // Profit can only be withdrawn.
            if (amount > 0n || -amount > withdrawable) throw aboveMaximumError(withdrawable);
            withdrawn -= amount;
            incomes.note([['transfer_out_profit', pair.quote, amount]]);
            return moveMoney(positions, desk, type, amount);
          }
          twoStepChanges.check();
          const minimum = minInvestmentOf(pair);
          if (amount > 0n) {
            if (amount < minimum) throw belowMinimumError(minimum);
            const result = moveMoney(positions, desk, type, amount);
            // Changes in two steps, unless half of the amount is below `minimum`.
            twoStepChanges.change('in', amount, minimum, increase);
            return result;
          }
          if (-amount > investment - minimum) throw aboveMaximumError(investment - minimum);
          return twoStepChanges.change('out', -amount, minimum, (part) => {
            reduce(part);
            // Fees have reduced the amount slightly. The rest stays invested.
            const paidAmount = minOf(part, desk.botBalance(pair.quote));
            investment += part - paidAmount;
            return moveMoney(positions, desk, type, -paidAmount);
          });
        },
        interrupt: () => {
          const { way, amount } = twoStepChanges.interrupt();
          // Returns the money that is not invested yet.
          if (way === 'in') moveMoney(positions, desk, 'investment', -amount);
        },
        auto_settlement: ({ auto_settlement }) => {
          sellsFundingDaily = auto_settlement === true;
          return { auto_settlement: sellsFundingDaily };
        },
      },
    };
  },
});
