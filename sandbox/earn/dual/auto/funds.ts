// Simulates the balance of a bot for dual investments.

import { day } from '../../../core/spans';
import type { TradingDesk } from '../../../exchange/bots/tradingDesk';
import { divide, formatMoney, type Money, multiply } from '../../../exchange/money';
import type { DualCycle } from '../dualCycle';
import { coinsOf, type DualOffer } from '../dualProducts';
import { createRounds } from './rounds';
import { createTransfer } from './transfer';

/**
 * Balance and profit of a bot, in the coin that was invested first. `isCycling`: after a round that exchanges this coin for the
 * other one, the bot continues instead of ending.
 */
export const createFunds = (desk: TradingDesk, firstOffer: DualOffer, isCycling: boolean) => {
  const { base, currency } = firstOffer;
  const [firstCoin] = coinsOf(firstOffer);
  const [createTime, firstPrice] = [desk.now(), desk.price()];
  let invested = desk.botBalance(firstCoin);
  /** Strike price at which the bot's coins were last converted, `change_price` in its record. Undefined before that. */
  let conversionPrice: Money | undefined;

  const rounds = createRounds(desk.now);
  /** The bot's balance without pending deposits. `transfer`, created below, stores these, and calls this function for its limits. */
  const held = (coin: string): Money => desk.botBalance(coin) - transfer.pendingDepositOf(coin);
  const transfer = createTransfer(desk, firstCoin, () => held(firstCoin));

  /** Converts at `conversionPrice`, or before the first conversion, at the price when the bot started. */
  const toFirstCoin = (coin: string, amount: Money): Money => {
    if (coin === firstCoin) return amount;
    const price = conversionPrice ?? firstPrice;
    return firstCoin === currency ? multiply(amount, price) : divide(amount, price);
  };
  const returnsOf = (cycle: DualCycle, now: number) => {
    // The interest of a running round is for its whole term.
    const endTime = cycle.hasSettled() ? now : cycle.offer.expireTime;
    const unsettledIncome = cycle.hasSettled() ? 0n : toFirstCoin(cycle.coin, cycle.interestInInvestedCoin());
    // With cycling, profit includes price differences between purchases and sales. Otherwise, only interest counts.
    const settledIncome = isCycling
      ? toFirstCoin(base, held(base)) + toFirstCoin(currency, held(currency)) - invested
      : rounds.earned(firstCoin);
    const income = settledIncome + unsettledIncome;
    const incomeRate = invested ? divide(income, invested) : 0n;
    return {
      investment: formatMoney(invested),
      income: formatMoney(income),
      unsettle_income: formatMoney(unsettledIncome),
      rota: formatMoney(incomeRate),
      apr: formatMoney((incomeRate * BigInt(365 * day)) / BigInt(Math.max(endTime - createTime, day))),
    };
  };
  return {
    held,
    rounds,
    transfer,
    /**
     * Profit of a copy, of which the leader (the user whose bot was copied) gets a share. Only for bots without cycling:
     * their profit is the interest, whatever the price at which the coins were converted.
     */
    gained: () => ({ coin: firstCoin, amount: rounds.earned(firstCoin) }),
    conversionPrice: () => conversionPrice,
    endRound: (type: 'close' | 'redeem', cycle: DualCycle) => {
      rounds.end(type, cycle);
      if (cycle.isConverted()) conversionPrice = cycle.offer.strike;
    },
    settleTransfer: () => {
      const transferBill = transfer.settle();
      if (!transferBill) return;
      invested += transferBill.type === 'transfer_in' ? transferBill.amount : -transferBill.amount;
      rounds.transfer(transferBill.type, firstCoin, transferBill.amount, transferBill.id);
    },
    record: (cycle: DualCycle, now: number) => {
      const incomeIn = (coin: string) =>
        formatMoney(cycle.coin === coin ? cycle.interestInInvestedCoin() : 0n);
      return {
        // In `currency`, at the price when the bot started. `current_invest_amount` is in the first coin.
        origin_invest_amount: formatMoney(firstCoin === base ? multiply(invested, firstPrice) : invested),
        current_invest_amount: formatMoney(toFirstCoin(cycle.coin, cycle.amount)),
        hold_base_amount: formatMoney(held(base)),
        hold_currency_amount: formatMoney(held(currency)),
        current_base_income: incomeIn(base),
        current_currency_income: incomeIn(currency),
        total_base_income: formatMoney(rounds.earned(base)),
        total_currency_income: formatMoney(rounds.earned(currency)),
        ...(conversionPrice !== undefined && { change_price: formatMoney(conversionPrice) }),
        round: rounds.count(),
        auto_static: returnsOf(cycle, now),
        coin: firstCoin,
        amount: formatMoney(invested),
      };
    },
  };
};
