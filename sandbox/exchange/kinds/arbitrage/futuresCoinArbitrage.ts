// Simulates arbitrage bots with coin-margined futures.

import { day } from '../../../core/spans';
import type { Pair } from '../../../market/pairs';
import type { Kind } from '../../bots/bot';
import { isSelling } from '../../bots/desk';
import type { TransferKind } from '../../bots/history';
import { requirePair } from '../../core';
import type { Positions } from '../../futures/positions';
import { divide, formatMoney, minOf, type Money, money } from '../../money';
import { endOnLiquidation } from '../endOnLiquidation';
import { openPositionBook } from '../positionBook';
import { positionLists } from '../positionLists';
import { moveMoney, readTransfer } from '../positionTransfers';
import { aboveMaximumError, belowMinimumError } from '../shares';
import { createCoinHedge } from './coinHedge';
import { createFundingSales } from './fundingSales';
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
    const lists = positionLists(desk, [book], () => fundingSales.available());
    const incomes = createIncomes(desk, lists.incomes);
    const hedge = createCoinHedge(desk, book, incomes);
    const fundingSales = createFundingSales(desk, book, hedge, incomes);
    let sellsFundingDaily = request.auto_settlement === true;
    /** Price at which the bot ended; 0 while it runs. */
    let closedPrice = 0n;

    const sellFundingDaily = () => {
      // The sold coins were part of the margin, which has to be checked again.
      if (sellsFundingDaily && fundingSales.sell()) positions.changed(desk.ledgerAccount);
      desk.at(desk.now() + day, sellFundingDaily);
    };
    hedge.increase(investmentOf(request));
    // Changes of the investment take two steps. The action `interrupt` cancels the second one.
    const twoStepChanges = createTwoStepChanges(desk);
    desk.at(desk.now() + day, sellFundingDaily);
    const stopListening = endOnLiquidation(positions, desk, [book]);

    const withdrawProfit = (amount: Money) => {
      const available = fundingSales.available();
      // Deposits have a negative amount here. Profit can only be withdrawn.
      if (amount < 0n || amount > available) throw aboveMaximumError(available);
      fundingSales.recordWithdrawal(amount);
      incomes.note([['transfer_out_profit', pair.quote, -amount]]);
      return moveMoney(positions, desk, 'profit', -amount);
    };
    const addInvestment = (type: TransferKind, amount: Money) => {
      const minimum = minInvestmentOf(pair);
      if (amount < minimum) throw belowMinimumError(minimum);
      const result = moveMoney(positions, desk, type, amount);
      // Changes in two steps, unless half of the amount is below `minimum`.
      twoStepChanges.change('in', amount, minimum, hedge.increase);
      return result;
    };
    const withdrawInvestment = (type: TransferKind, amount: Money) => {
      const minimum = minInvestmentOf(pair);
      const maximum = hedge.investment() - minimum;
      if (amount > maximum) throw aboveMaximumError(maximum);
      return twoStepChanges.change('out', amount, minimum, (part) => {
        hedge.reduce(part);
        // Fees have reduced the amount slightly. The rest stays invested.
        const paidAmount = minOf(part, desk.botBalance(pair.quote));
        hedge.keepInvested(part - paidAmount);
        return moveMoney(positions, desk, type, -paidAmount);
      });
    };

    return {
      record: () => ({
        ...request,
        ...twoStepChanges.record(),
        ...hedge.record(closedPrice || desk.price()),
        ...fundingSales.record(),
        auto_settlement: sellsFundingDaily,
        swap_base: `${pair.base}.PERP`,
        swap_quote: pair.quote,
        swap_exchange: perpetual.market,
        closed_price: formatMoney(closedPrice),
      }),
      close: (options) => {
        stopListening();
        closedPrice = desk.price();
        hedge.closeShort();
        // By default, the coins are sold.
        if (!isSelling({ convert_into_earn_coin: true, ...options })) return;
        hedge.sell(desk.botBalance(pair.base));
        fundingSales.recordFinalSale(closedPrice);
      },
      extractable: fundingSales.available,
      lists: { ...lists, incomes: incomes.list },
      actions: {
        transfer: (body) => {
          // Withdrawals have a negative amount.
          const { type, amount } = readTransfer(body);
          if (type === 'profit') return withdrawProfit(-amount);
          twoStepChanges.check();
          return amount > 0n ? addInvestment(type, amount) : withdrawInvestment(type, -amount);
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
