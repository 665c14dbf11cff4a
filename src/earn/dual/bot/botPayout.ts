import {
  type CoinValue,
  isNumber,
  isPositive,
  investedCoinOf,
  toDecimalPlaces,
  unknownText,
} from '@/earn/dual/figures';
import { DualCoinType } from '@/earn/dual/terms';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { DualAutoBotOrder } from './autoTerms';
import { DCAutoOrderSubState } from './stateFields';

// What a dual investment bot would pay out now, or has paid out. In a pair such as BTC/USDT, the bot invests the base coin (BTC) or the
// quote coin (USDT, here `currency`) for some days. If the market has reached a fixed price at the end, the investment is converted to
// the other coin.
//
// Cycle bots invest again and again, and can hold both coins. One-time bots (`BTD`, "buy the dip") end with their first conversion.

/** Coins of the payout: both, only the quote coin (`U`), only the base coin (`B`), or unknown (`ERROR`). */
export const TotalReceivedType = { MIXED: 'MIXED', U: 'U', B: 'B', ERROR: 'ERROR' } as const;
interface PayoutCoins {
  type: keyof typeof TotalReceivedType;
  currency?: CoinValue;
  base?: CoinValue;
}

const valueInCoin = (bot: DualAutoBotOrder, side: DualCoinType, value: string): CoinValue => {
  const { coin, decimals } = investedCoinOf(bot, side);
  return { value, display: toDecimalPlaces(value, decimals), unit: coin };
};

/**
 * Returns the amount, or undefined if it is only a remainder from rounding: worth less than the last decimal of the quote coin.
 * `price` converts the amount to this currency.
 */
const omitRemainder = (bot: DualAutoBotOrder, amount: string | undefined, price: string) => {
  if (!isPositive(amount)) return undefined;
  const lastDecimal = new SafeDecimal(10).pow(-(bot.currency_precision ?? 8));
  const value = new SafeDecimal(amount).times(price);
  return value.lessThan(lastDecimal) ? undefined : amount;
};
/** Base coins of the bot; undefined if it has none. Without `indexPrice`, remainders are detected as if its price were 1. */
export const baseAmountOf = (bot: DualAutoBotOrder, indexPrice?: string) =>
  omitRemainder(bot, bot.hold_base_amount, indexPrice || '1');

/** Payout of a cycle bot. */
export const getTotalReceived = (bot: DualAutoBotOrder, indexPrice?: string): PayoutCoins => {
  const baseAmount = baseAmountOf(bot, indexPrice);
  const currencyAmount = omitRemainder(bot, bot.hold_currency_amount, '1');
  const base = baseAmount && valueInCoin(bot, DualCoinType.base, baseAmount);
  const currency = currencyAmount && valueInCoin(bot, DualCoinType.currency, currencyAmount);
  if (base && currency) return { type: 'MIXED', currency, base };
  if (currency) return { type: 'U', currency };
  return base ? { type: 'B', base } : { type: 'ERROR' };
};

/** Relative distance between two amounts: 0 if they are equal, and the same for the double and the half. */
const ratioDistance = (a: Numeric, b: Numeric) => Math.abs(Math.log(Number(a) / Number(b)));

/**
 * `auto_static` contains the server's totals of a bot: its investment and income. They should be in the invested coin, but after an
 * investment of base coins, some servers report them in the quote coin. Returns whether this is the case.
 *
 * The record doesn't name the coin, but the size of the amount reveals it: if a bot was started with 0.5 BTC, worth 30,000 USDT, an
 * investment of 29,000 in `auto_static` must be in USDT.
 */
export const areTotalsInOtherCoin = (bot: DualAutoBotOrder): boolean => {
  if (bot.origin_dual_type !== DualCoinType.base) return false;
  const reportedInvestment = bot.auto_static?.investment;
  // The server always reports this amount in the quote coin, whichever coin was invested.
  const investmentInCurrency = bot.origin_invest_amount;
  if (!isPositive(reportedInvestment) || !isPositive(investmentInCurrency)) return false;
  // Between rounds `base_filled` is 0, but the bot still holds its coins.
  const investmentInBase = [bot.current_invest?.base_filled, bot.hold_base_amount].find(isPositive);
  if (investmentInBase === undefined) return new SafeDecimal(reportedInvestment).equals(investmentInCurrency);
  return (
    ratioDistance(reportedInvestment, investmentInCurrency) <
    ratioDistance(reportedInvestment, investmentInBase)
  );
};

const { undeal_closed, user_closed, redeem_closed, changed } = DCAutoOrderSubState;
/** These states pay out the coin that was invested. */
const endedWithoutConversion: ReadonlySet<unknown> = new Set([undeal_closed, user_closed, redeem_closed]);

/** Payout of a one-time bot: it ended with a conversion (`changed`), or without any. */
export const getBTDTotalReceived = (bot: DualAutoBotOrder): PayoutCoins => {
  const { sub_state, origin_dual_type = DualCoinType.currency, auto_static, current_invest } = bot;
  const toPayout = (side: DualCoinType, amount: string | undefined): PayoutCoins => {
    const value = isNumber(amount)
      ? valueInCoin(bot, side, amount)
      : { value: unknownText, display: unknownText, unit: investedCoinOf(bot, side).coin };
    return side === DualCoinType.base ? { type: 'B', base: value } : { type: 'U', currency: value };
  };
  if (endedWithoutConversion.has(sub_state)) {
    // These totals can't be used, as the payout is in the base coin.
    if (areTotalsInOtherCoin(bot)) return toPayout(DualCoinType.base, bot.hold_base_amount);
    const { income, investment } = auto_static ?? {};
    if (!isNumber(income) || !isNumber(investment)) return toPayout(origin_dual_type, undefined);
    return toPayout(origin_dual_type, new SafeDecimal(income).plus(investment).toFixed());
  }
  if (sub_state !== changed) return { type: 'ERROR' };
  return origin_dual_type === DualCoinType.base
    ? toPayout(DualCoinType.currency, current_invest?.currency_settlement)
    : toPayout(DualCoinType.base, current_invest?.base_settlement);
};
