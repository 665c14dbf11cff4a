import { VButton } from '@/component/button/VButton';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useFuturesFunds } from '@/wallet/views/useUSDTSheetByTraderToBot';

interface Props {
  coin: string;
  /** Typed amount. */
  amount: string;
  /** Balance that pays for it. Undefined while loading. */
  available?: string;
}

/** `NaN` for an empty balance, undefined if nothing is missing. */
const missingAmount = ({ amount, available }: Props) => {
  if (available === undefined) return undefined;
  const missing = new SafeDecimal(amount).minus(available);
  if (missing.greaterThan(0)) return missing;
  return Number(available) > 0 ? undefined : Number.NaN;
};

/** Offers the USDT that the user lacks to add money to a running bot, if the futures account has it. */
export const FuturesFunds = (props: Props) => {
  const button = useFuturesFunds(props.coin, missingAmount(props));
  return button && <VButton {...button} />;
};
