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

/** What a balance lacks for an amount. Undefined if it is sufficient. `NaN` if it is empty, but the user has entered no amount yet. */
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
