import { useEffect, useEffectEvent, useState } from 'react';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { refreshRemainingQuota } from '@/wallet/withdrawal/quotas';
import { submitWithdrawal } from './submitWithdrawal';
import { useTravelRule } from './useTravelRule';
import type { WithdrawForm } from './useWithdrawForm';

interface Options {
  /** Withdraws to the user's own on-chain wallet, with a fixed address. */
  isToWallet: boolean;
}

/** Submits the withdrawal form, and clears it afterwards. */
export const useSubmission = (coin: ChainCoin, form: WithdrawForm, { isToWallet }: Options) => {
  const { completeWithdrawal, available, isReceiverPending } = form;
  // For large withdrawals, the travel rule requires the name of the receiver.
  const needsBeneficiary = useTravelRule(coin.coinName);

  const submit = async () => {
    if (!completeWithdrawal) return;
    const { status } = await submitWithdrawal(completeWithdrawal, {
      // The on-chain wallet belongs to the user, not to another exchange.
      needsBeneficiary: !isToWallet && needsBeneficiary(completeWithdrawal),
      available,
    });
    // The user has cancelled it.
    if (status === 'stopped') return;
    refreshRemainingQuota();
    if (status === 'rejected') return;
    // Clears the form, so that a second tap can't repeat the withdrawal. The fixed address of the on-chain wallet stays.
    if (!isToWallet) form.clearDestination();
    form.enterAmount('');
  };

  const [isWaiting, setWaiting] = useState(false);
  /** For internal transfers: if the typed receiver isn't looked up yet, submits afterwards. */
  const submitOrWait = () => {
    // On phones, the field keeps the focus when the button is tapped, so its UID still counts as being typed, and is pending.
    form.lookUpReceiver();
    if (isReceiverPending) setWaiting(true);
    else void submit();
  };
  const submitWaiting = useEffectEvent(() => submit().finally(() => setWaiting(false)));
  useEffect(() => {
    if (isWaiting && !isReceiverPending) void submitWaiting();
  }, [isWaiting, isReceiverPending]);

  return { submit, submitOrWait, isWaiting };
};
