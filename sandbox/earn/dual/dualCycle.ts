// Simulates a dual investment from its start to its end.

import { hour, second } from '../../core/spans';
import type { TradingDesk } from '../../exchange/bots/tradingDesk';
import { houseAccount } from '../../exchange/ledger';
import {
  divide,
  formatMoney,
  minOf,
  type Money,
  money,
  multiply,
  roundDown,
  smallestStep,
} from '../../exchange/money';
import { decimalsOf } from './dualMarkets';
import { coinsOf, type DualOffer, type DualQuote, type DualType, profitOf } from './dualProducts';
import { exchangeAtStrike, settlementOf } from './settlement';

const one = money(1);
/** Fee rate of an early redemption. */
const redemptionFeeRate = money('0.001');

interface Redemption {
  dual_type: DualType;
  base_amount?: string;
  currency_amount?: string;
  redeem_base_amount?: string;
  redeem_currency_amount?: string;
}

/** Runs a manual investment, or one round of a bot. `settled` is called at its regular end, not after an early redemption. */
export const startDualInvestment = (
  desk: TradingDesk,
  offer: DualOffer,
  yieldAtStart: DualQuote,
  amount: Money,
  { id, tag, settled }: { id: string; tag: string; settled: () => void },
) => {
  // `quote` is the currency of the price, and `currency` the coin for which `base` is exchanged.
  const { base, quote, currency, type, strike, expireTime } = offer;
  const isBase = type === 'DUAL_BASE';
  // The invested coin.
  const [coin] = coinsOf(offer);
  const [createTime, startPrice] = [desk.now(), desk.price()];
  /** Yield for the whole term, as a fraction of the amount. */
  const profit = profitOf(yieldAtStart);
  const { ledger } = desk.core;

  let investment_state = 'SUBMITTED';
  /** "SETTLED" from the payout on, and "PAID" after `markAsPaid`. */
  let settlement_state = 'UNSETTLED';
  let payout: { coin: string; amount: Money; price?: Money } | undefined;
  let redeemTime: number | undefined;
  let redemption: Redemption | undefined;

  /** Ends the investment. Until then, its coins stay in the desk's account, so that a cancellation moves none. */
  const pay = (received: { coin: string; amount: Money }, price?: Money) => {
    ledger.move(desk.ledgerAccount, houseAccount, coin, amount, 'dual', desk.id);
    ledger.move(houseAccount, desk.ledgerAccount, received.coin, received.amount, 'dual', desk.id);
    payout = { ...received, price };
    settlement_state = 'SETTLED';
  };
  const timers = [
    desk.at(createTime + 10 * second, () => {
      investment_state = 'FILLED';
      desk.changed();
    }),
    desk.at(expireTime, () => {
      const price = desk.price();
      pay(settlementOf(offer, amount, profit, price), price);
      desk.changed();
      settled();
    }),
  ];
  const stopWaiting = () => {
    for (const stop of timers) stop();
  };

  /** Payout of an early redemption now. It depends on the price and on the elapsed time. */
  const refund = (): Money => {
    const price = desk.price();
    // Below 1 if the price has passed the strike price, so that the investment would be converted at a loss.
    const priceRatio = minOf(one, isBase ? divide(strike, price) : divide(price, strike));
    const accruedProfit = (profit * BigInt(desk.now() - createTime)) / BigInt(expireTime - createTime);
    return roundDown(
      multiply(multiply(amount, priceRatio), one + accruedProfit - redemptionFeeRate),
      decimalsOf(coin),
    );
  };
  /** Half of the investment is filled immediately, the rest a little later. A cancellation returns all of it. */
  const filledAmount = () => {
    if (investment_state === 'CANCELLED') return 0n;
    return investment_state === 'SUBMITTED' ? roundDown(amount / 2n, decimalsOf(coin)) : amount;
  };
  /** The filled amount, converted to the base coin at the strike price. */
  const filledBaseAmount = () => {
    const filled = filledAmount();
    if (isBase || !filled) return filled;
    // Rounded up, so that multiplying by the strike price returns the invested amount.
    return divide(filled, strike) + smallestStep(18);
  };
  const toRedemption = (refundAmount: Money): Redemption =>
    isBase
      ? { dual_type: type, base_amount: formatMoney(amount), redeem_base_amount: formatMoney(refundAmount) }
      : {
          dual_type: type,
          currency_amount: formatMoney(amount),
          redeem_currency_amount: formatMoney(refundAmount),
        };

  return {
    id,
    offer,
    coin,
    amount,
    /** Also true after an early redemption. */
    hasSettled: () => payout !== undefined,
    isConverted: () => payout !== undefined && payout.coin !== coin,
    /** Interest, always in the invested coin. Can be negative after an early redemption. */
    interestInInvestedCoin: (): Money => {
      if (payout?.coin === coin) return payout.amount - amount;
      // Not paid yet, or paid in the other coin: the agreed interest for the whole term.
      return roundDown(amount + multiply(amount, profit), decimalsOf(coin)) - amount;
    },
    /** The payout, in either coin. `income` is the part of it that is interest. Undefined until the payout. */
    payout: () => {
      if (!payout) return undefined;
      const amountWithoutInterest = payout.coin === coin ? amount : exchangeAtStrike(offer, amount);
      return { coin: payout.coin, amount: payout.amount, income: payout.amount - amountWithoutInterest };
    },
    /** Call this when the user has collected the payout, or when a bot doesn't invest it again. */
    markAsPaid: () => {
      settlement_state = 'PAID';
    },
    canRedeem: () => investment_state === 'FILLED' && !payout && expireTime - desk.now() > hour,
    /** What an early redemption would pay now. */
    redemption: () => toRedemption(refund()),
    refund,
    /** Ends the investment early. Needs no `desk.changed`: after each user action, the exchange sends the record itself. */
    redeem: () => {
      const refundAmount = refund();
      stopWaiting();
      pay({ coin, amount: refundAmount });
      redeemTime = desk.now();
      redemption = toRedemption(refundAmount);
    },
    /** Possible while the order is being placed. */
    canCancel: () => investment_state === 'SUBMITTED',
    cancel: () => {
      stopWaiting();
      investment_state = 'CANCELLED';
    },
    record: () => {
      const settledAmountOf = (side: string) => (payout?.coin === side ? formatMoney(payout.amount) : '0');
      return {
        client_dual_id: id,
        base,
        quote,
        currency,
        dual_type: type,
        invest_tag: tag,
        product_id: offer.product_id,
        strike: formatMoney(strike),
        index: formatMoney(startPrice),
        create_time: createTime,
        expire_time: expireTime,
        ...(payout?.price !== undefined && { delivery_price: formatMoney(payout.price) }),
        base_profit: yieldAtStart.base_profit,
        base_settle_ratio: formatMoney(profit),
        currency_settle_ratio: formatMoney(profit),
        dual_filled: formatMoney(filledBaseAmount()),
        base_filled: isBase ? formatMoney(filledAmount()) : '0',
        currency_filled: isBase ? '0' : formatMoney(filledAmount()),
        base_settlement: settledAmountOf(base),
        currency_settlement: settledAmountOf(currency),
        base_precision: decimalsOf(base),
        currency_precision: decimalsOf(currency),
        investment_state,
        settlement_state,
        // The amounts are also direct fields of the record.
        ...(redemption && { redeem_state: 'REDEEMED', redeem_time: redeemTime, redemption, ...redemption }),
      };
    },
  };
};
export type DualCycle = ReturnType<typeof startDualInvestment>;
