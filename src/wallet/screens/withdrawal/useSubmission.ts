import { useEffect, useEffectEvent, useState } from 'react';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { refreshRemainingQuota } from '@/wallet/withdrawal/quotas';
import { submitWithdrawal } from './submitWithdrawal';
import { useTravelRule } from './useTravelRule';
import type { WithdrawForm } from './useWithdrawForm';

interface Options {
  /** Withdraws to the user's own on-chain wallet, with a fixed address. */
  isToOwnWallet: boolean;
}

/** Submits the withdrawal form, and clears it afterwards. */
export const useSubmission = (coin: ChainCoin, form: WithdrawForm, { isToOwnWallet }: Options) => {
  const { completeWithdrawal, available, isReceiverPending } = form;
  // For large withdrawals, the travel rule requires the name of the receiver.
  const needsBeneficiary = useTravelRule(coin.coinName);

  const submit = async () => {
    if (!completeWithdrawal) return;
    const { status } = await submitWithdrawal(completeWithdrawal, {
      // The on-chain wallet belongs to the user, not to another exchange.
      needsBeneficiary: !isToOwnWallet && needsBeneficiary(completeWithdrawal),
      available,
    });
    // The user has cancelled it.
    if (status === 'stopped') return;
    refreshRemainingQuota();
    if (status === 'rejected') return;
    // Clears the form, so that a second tap can't repeat the withdrawal. The fixed address of the on-chain wallet stays.
    if (!isToOwnWallet) form.clearDestination();
    form.enterAmount('');
  };

  const [isWaitingForReceiver, setWaitingForReceiver] = useState(false);
  /** For internal transfers. If the user taps while the typed UID is still being looked up, submits afterwards. */
  const submitOnceReceiverKnown = () => {
    // On phones, the field keeps the focus when the button is tapped, so its UID still counts as being typed, and is pending.
    form.lookUpReceiver();
    if (isReceiverPending) setWaitingForReceiver(true);
    else void submit();
  };
  const submitWaiting = useEffectEvent(() => submit().finally(() => setWaitingForReceiver(false)));
  useEffect(() => {
    if (isWaitingForReceiver && !isReceiverPending) void submitWaiting();
  }, [isWaitingForReceiver, isReceiverPending]);

  return { submit, submitOnceReceiverKnown, isWaitingForReceiver };
};
