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

/** What a balance lacks for an amount. `NaN` for an empty balance without an amount, undefined if nothing is missing. */
export const missingAmount = (amount: Numeric, available: Numeric): SafeDecimal | undefined => {
  const missing = new SafeDecimal(amount).minus(available);
  if (missing.greaterThan(0)) return missing;
  return Number(available) > 0 ? undefined : new SafeDecimal(Number.NaN);
};

/** Offers the USDT that the user lacks to add money to a running bot, if the futures account has it. */
export const FuturesFunds = ({ coin, amount, available }: Props) => {
  const button = useFuturesFunds(
    coin,
    available === undefined ? undefined : missingAmount(amount, available),
  );
  return button && <VButton {...button} />;
};
