import { useNavigation } from '@react-navigation/native';
import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { type ChangeOutcome, mayHaveSucceeded } from '@/change/reportOutcome';
import { VButton, VButtonType } from '@/component/button/VButton';
import { PageFooter } from '@/component/page/PageFooter';
import { getSessionNumber } from '@/network/user/userChange';
import { operationLockKey } from '@/onchain/operations/operationKinds';
import { runOperation } from '@/onchain/screens/operations/runOperation';
import type { SwapSettings } from '@/onchain/swap/settings';
import { swapChoice } from '@/onchain/swap/swapFacts';
import type { useSwap } from '@/onchain/swap/useSwap';
import { warningsOf } from '@/onchain/swap/warnings';
import { approveSwap } from './approveSwap';
import { offerNewQuote } from './offerSwap';

interface Props {
  swap: ReturnType<typeof useSwap>;
  settings: SwapSettings;
  onChooseCoin: () => void;
  /** Called after a swap that may have been sent. Without an id, its outcome is unknown. */
  onSent: (amount: string, tx_id?: string) => void;
}

/** Button for the next step of a swap: missing input, the approval of the token, or the swap itself. */
export const SwapButton = ({ swap, settings, onChooseCoin, onSent }: Props) => {
  const st = useStr();
  const num = useNum();
  const isBusy = useBusy(operationLockKey);
  const { isFocused } = useNavigation();
  const { facts, route, isIncomplete, isApproved, approvalFees } = swap;

  const send = async () => {
    const choice = facts && swapChoice(facts, { is_auto: settings.newSlippage === undefined });
    if (!choice) return;
    const session = getSessionNumber();
    // `isUnanswered`: an earlier swap with the same values has had no response.
    const { in_token: fromCoin, out_token: toCoin, amount, isUnanswered } = facts;
    /** Runs once for the displayed quote and, if that expires, once for each new one, as these are separate swaps. */
    const handleOutcome = (outcome: ChangeOutcome<{ tx_id: string }>) => {
      swap.handleOutcome(outcome);
      if (mayHaveSucceeded(outcome))
        onSent(amount, outcome.status === 'accepted' ? outcome.reply.tx_id : undefined);
    };
    // Used if the displayed quote expires before the user confirms it.
    const renew = () =>
      offerNewQuote({
        fromCoin,
        toCoin,
        settings,
        onOutcome: handleOutcome,
        amountOf: () => amount,
        isUnanswered,
        isStillWaiting: () => isFocused() && session === getSessionNumber(),
      });
    const outcome = await runOperation('swap', choice, { warnings: warningsOf(facts, $st), renew });
    handleOutcome(outcome);
  };

  // A dangerous warning disables the button, even while other data is missing.
  const hasDangerousWarning =
    facts !== undefined && warningsOf(facts, st).some(({ isDangerous }) => isDangerous);
  /** Returns the first step that applies, so the order of the conditions matters. Steps without `onPress` disable the button. */
  const step = (): { text: string; onPress?: () => void; loading?: boolean } => {
    if (!facts) return { text: st('trade_wallet_account_swap_select_one_coin'), onPress: onChooseCoin };
    const { in_token, out_token, amount, approval } = facts;
    if (route.loading) return { text: st('onchain_swap_quoting'), loading: true };
    if (swap.hasLoadError) return { text: st('common_try_again'), onPress: swap.reload };
    if (!amount) return { text: st('onchain_swap_enter_amount') };
    // Disabled: a quote requires an amount above 0 and a slippage limit.
    if (!route.quoteRequest) return { text: st('onchain_swap') };
    if (approval?.approve_status === 'pending') return { text: st('onchain_swap_allowing'), loading: true };
    if (approval && !isApproved)
      return {
        text: st('onchain_swap_allow', { token: in_token.symbol }),
        loading: !approvalFees,
        onPress: () => void approveSwap(facts, approvalFees),
      };
    // Required data is missing, such as the quote or the fees. A dangerous warning disables the button anyway, so that it needn't
    // show the loading state.
    if (isIncomplete && !hasDangerousWarning) return { text: st('onchain_swap_quoting'), loading: true };
    return {
      text: st('onchain_swap_button', {
        amount: num(amount),
        token: in_token.symbol,
        bought: out_token.symbol,
      }),
      onPress: () => void send(),
    };
  };
  const { text, onPress, loading = false } = step();
  const hasNoAction = !onPress && !loading;
  // After an error, the button loads the data again, which no warning should prevent.
  const isBlockedByWarning = hasDangerousWarning && !swap.hasLoadError;
  return (
    <PageFooter>
      <VButton
        type={VButtonType.primary}
        text={text}
        loading={loading || isBusy}
        disabled={hasNoAction || isBlockedByWarning}
        onPress={onPress}
      />
    </PageFooter>
  );
};
