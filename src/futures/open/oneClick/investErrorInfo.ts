import { $num } from '@/base/texts/numbers';
import type { InvestInfo } from '@/futures/exits/SimpleFuturesTPSLUtils';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { type TradeError, tradeError } from '@/order/errors/tradeErrors';

// The names of the error codes say "greater" and "less than", but exactly the minimum or maximum can be invested, too.

/** Servers return limits with up to 18 decimals. Rounds up, as a displayed minimum that was rounded down would be rejected. */
const investmentTooLowError = (min: Numeric, coin: string): TradeError =>
  tradeError('SF_INVEST_GREATER_THAN', {
    min: $num(min, { precision: getFuturesCoinPrecision(coin), rounding: 'up', of: coin }),
    quote: coin,
  });

const investmentTooHighError = (max: Numeric, coin: string): TradeError =>
  tradeError('SF_INVEST_LESS_THAN', {
    max: $num(max, { precision: getFuturesCoinPrecision(coin), of: coin }),
    quote: coin,
  });

interface Investment {
  investInfo: InvestInfo;
  /** Balance in the quote coin, like all amounts. With `isBonus`, the amount of the bonus. */
  available: Numeric;
  investMin?: string;
  investMax?: string;
  quote: string;
  /**
   * Set if the form has a separate field for the additional margin: the error then states only the minimum of `invest`. By default,
   * it states the minimum for both together.
   */
  pureInvestError?: boolean;
  /**
   * A bonus pays for the position. It is invested as a whole, so users can't change the amount, and the errors name the leverage.
   */
  isBonus?: boolean;
}

export interface InvestCheck {
  isValid: boolean;
  /** The error to show if there is room for one: `balanceError` comes first. */
  error?: TradeError;
  investError?: TradeError;
  balanceError?: TradeError;
}

/** Checks the invested amount against the pair's limits, and the amount with the additional margin against the balance. */
export const investErrorInfo = (investment: Investment): InvestCheck => {
  const { investInfo, available, investMin, investMax, quote, pureInvestError, isBonus } = investment;
  const invest = new SafeDecimal(investInfo.invest);
  /** Additional margin that only moves the liquidation price away. */
  const additionalMargin = new SafeDecimal(investInfo.reverseMargin ?? 0);
  // The balance must be sufficient for the minimum, also if the user has entered less.
  const requiredBalance = SafeDecimal.max(investMin ?? 0, invest.plus(additionalMargin));
  const balanceError = requiredBalance.greaterThan(available)
    ? tradeError(isBonus ? 'TRADE_CHANGED_LEVERAGED_LOW_MARGIN' : 'SF_BALANCE_NOT_ENOUGH')
    : undefined;

  const findInvestError = () => {
    if (investMin && invest.lessThan(investMin))
      return investmentTooLowError(
        pureInvestError ? investMin : new SafeDecimal(investMin).plus(additionalMargin),
        quote,
      );
    if (!investMax || !invest.greaterThan(investMax)) return undefined;
    return isBonus ? tradeError('TRADE_NOTIONAL_EXCEED_COST') : investmentTooHighError(investMax, quote);
  };
  const investError = findInvestError();
  const error = balanceError ?? investError;
  return { isValid: !error, error, investError, balanceError };
};
