import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { operationLockKey } from '@/onchain/operations/operationKinds';
import type { useSwap } from '@/onchain/swap/useSwap';
import { warningsOf } from '@/onchain/swap/warnings';
import { WarningHintView } from '@/onchain/views/WarningHintView';

interface Props {
  swap: ReturnType<typeof useSwap>;
  /** The contract of one token has no decimals, so amounts can't be converted. */
  isUncountable: boolean;
}

/** Warnings about the entered swap. */
export const SwapHints = ({ swap: { facts, route }, isUncountable }: Props) => {
  const st = useStr();
  const isBusy = useBusy(operationLockKey);
  if (isUncountable) return <WarningHintView isRedHighlight message={st('onchain_no_decimals')} />;
  // During an operation, the balance may already be lower than the amount. `quoteRequest` is undefined while the user types.
  if (isBusy || !facts || !route.quoteRequest || route.loading) return null;
  return warningsOf(facts, st).map(({ message, isDangerous }) => (
    <WarningHintView key={message} message={message} isRedHighlight={isDangerous} />
  ));
};
