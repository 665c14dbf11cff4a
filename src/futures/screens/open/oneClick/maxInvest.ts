import type { InvestInfo } from '@/futures/exits/SimpleFuturesTPSLUtils';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface Limits {
  /** Undefined while loading. */
  available?: string;
  /** Maximum investment of the pair at this leverage. */
  investMax?: string;
  investInfo: InvestInfo;
}

/** The most that the user can invest: what the balance allows besides the additional margin, up to the limit of the pair. */
export const maxInvestOf = ({ available = '0', investMax, investInfo }: Limits): SafeDecimal => {
  const maxFromBalance = new SafeDecimal(available).minus(investInfo.reverseMargin ?? 0);
  return SafeDecimal.max(0, investMax ? SafeDecimal.min(maxFromBalance, investMax) : maxFromBalance);
};
