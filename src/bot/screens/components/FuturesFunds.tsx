import { VButton } from '@/component/button/VButton';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useFuturesFunds } from '@/wallet/views/useUSDTSheetByTraderToBot';

interface Props {
  coin: string;
  /** Typed amount. */
  amount: string;
  /** Balance that pays for it. Undefined while loading. */
  available?: string;
}

/**
 * What a balance lacks for an amount. Undefined if it is sufficient. `NaN` if the balance is empty before the user has entered an
 * amount: money is missing, but not yet known how much.
 */
export const missingAmount = (amount: Numeric, available: Numeric): SafeDecimal | undefined => {
  const missing = new SafeDecimal(amount).minus(available);
  if (missing.greaterThan(0)) return missing;
  return Number(available) > 0 ? undefined : new SafeDecimal(Number.NaN);
};

/** Offers to transfer the missing USDT from the futures account, if that has enough. */
export const FuturesFunds = ({ coin, amount, available }: Props) => {
  const button = useFuturesFunds(
    coin,
    available === undefined ? undefined : missingAmount(amount, available),
  );
  return button && <VButton {...button} />;
};
