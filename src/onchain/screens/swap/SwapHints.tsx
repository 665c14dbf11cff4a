import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { operationLockKey } from '@/onchain/operations/operationKinds';
import type { WalletToken } from '@/onchain/records/tokens';
import type { useSwap } from '@/onchain/swap/useSwap';
import { aboutToken, warningsOf } from '@/onchain/swap/warnings';
import { WarningHintView } from '@/onchain/views/WarningHintView';

interface Props {
  swap: ReturnType<typeof useSwap>;
  /** A token whose contract has no decimals, so amounts can't be converted. */
  tokenWithoutDecimals?: WalletToken;
}

/** Warnings about the entered swap. */
export const SwapHints = ({ swap: { facts, route }, tokenWithoutDecimals }: Props) => {
  const st = useStr();
  const isBusy = useBusy(operationLockKey);
  if (tokenWithoutDecimals)
    return (
      <WarningHintView isRedHighlight message={aboutToken(tokenWithoutDecimals, st('onchain_no_decimals'))} />
    );
  // During an operation, the balance may already be lower than the amount. `quoteRequest` is undefined while the user types.
  if (isBusy || !facts || !route.quoteRequest || route.loading) return null;
  return warningsOf(facts, st).map(({ message, isDangerous }) => (
    <WarningHintView key={message} message={message} isRedHighlight={isDangerous} />
  ));
};
