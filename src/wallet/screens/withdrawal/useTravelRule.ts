import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { travelRuleThreshold, useEnableTravelRule } from '@/wallet/travelRule/travelRule';
import type { Withdrawal } from '@/wallet/withdrawal/withdrawal';

/** Returns whether a withdrawal needs a beneficiary. While the threshold is unknown, all withdrawals to a chain do. */
export const useTravelRule = (coin: string) => {
  const isEnabled = useEnableTravelRule();
  const { data } = useQuery({ ...travelRuleThreshold(coin), enabled: isEnabled });
  return ({ amount, receiver }: Withdrawal): boolean => {
    // Transfers to other users of the exchange have a `receiver`, and need no name.
    if (!isEnabled || receiver) return false;
    // `pricedAmount` of the coin costs `trade_price` US dollars.
    const { exceed_threshold_usd, trade_price, amount: pricedAmount } = data ?? {};
    if (![exceed_threshold_usd, trade_price, pricedAmount].every(Number)) return true;
    const value = new SafeDecimal(amount).times(trade_price ?? 0).div(pricedAmount ?? 1);
    return value.greaterThanOrEqualTo(exceed_threshold_usd ?? 0);
  };
};
