import type { InvestInfo } from '@/futures/exits/SimpleFuturesTPSLUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { type TradeError, tradeError } from '@/order/errors/tradeErrors';

interface Checked {
  investInfo: InvestInfo;
  available: Numeric;
  investMin?: string;
  investMax?: string;
  quote: string;
  /** The smallest amount is told without the reserve beside it. */
  pureInvestError?: boolean;
}

export interface InvestCheck {
  isValid: boolean;
  /** The one to tell first. */
  error?: TradeError;
  investError?: TradeError;
  balanceError?: TradeError;
}

/** Checks the invest against the pair's limits, and all that is put in against the balance. */
export const investErrorInfo = (checked: Checked): InvestCheck => {
  const { investInfo, available, investMin, investMax, quote, pureInvestError } = checked;
  const invest = new SafeDecimal(investInfo.invest);
  const reserve = new SafeDecimal(investInfo.reverseMargin ?? 0);
  const needed = SafeDecimal.max(investMin ?? 0, invest.plus(reserve));
  const balanceError = needed.greaterThan(available) ? tradeError('SF_BALANCE_NOT_ENOUGH') : undefined;

  const findInvestError = () => {
    if (investMin && invest.lessThan(investMin)) {
      const min = pureInvestError ? investMin : new SafeDecimal(investMin).plus(reserve).toFixed();
      return tradeError('SF_INVEST_GREATER_THAN', { min, quote });
    }
    return investMax && invest.greaterThan(investMax)
      ? tradeError('SF_INVEST_LESS_THAN', { max: investMax, quote })
      : undefined;
  };
  const investError = findInvestError();
  const error = balanceError ?? investError;
  return { isValid: !error, error, investError, balanceError };
};
