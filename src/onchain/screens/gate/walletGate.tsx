import { useEffect, useEffectEvent, useState } from 'react';
import { useBiometricBound } from '@/account/deviceKeys/useBiometricBound';
import { useSupportBiometricAuthForTrelm } from '@/account/deviceKeys/useSupportBiometricAuthForTrelm';
import { usePageFocused } from '@/base/activity/usePageActive';
import { goBack, navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { GateReason } from './GateReason';

let closeOpen: (() => void) | undefined;

interface Answers {
  onConfirmPress: () => void;
  onCancelPress?: () => void;
}

/**
 * Asks to let this phone confirm. Only its buttons close it, or whoever has opened it, by what this returns. It opens once at a
 * time.
 */
export const openWalletBiometricAuthSheet = ({ onConfirmPress, onCancelPress }: Answers): (() => void) => {
  if (closeOpen) return closeOpen;
  const close = () => {
    closeSheet();
    // While it slides away, another page may have to ask.
    if (closeOpen === close) closeOpen = undefined;
  };
  const answer = (go?: () => void) => () => {
    close();
    go?.();
  };
  const closeSheet = openSheet(
    <SheetFrame
      title={$st('onchain_gate_title')}
      actions={[
        { text: $st('onchain_not_now'), onPress: answer(onCancelPress) },
        { text: $st('trade_wallet_swap_enable_biometric'), onPress: answer(onConfirmPress) },
      ]}
    >
      <GateReason />
    </SheetFrame>,
    ['45%'],
    { dismissOnPanDown: false, isLocked: true },
    close,
  );
  closeOpen = close;
  return close;
};

/**
 * Lets nobody send or swap whose phone can confirm, but doesn't yet: they let it confirm, or leave the page.
 * `isHeld`: the page has another question first. `isOff`: what is done here needs no proof.
 */
export const useInterceptWalletBiometricAuth = (
  isFocused: boolean,
  isHeld: boolean,
  fromPage: string,
  isOff = false,
): void => {
  const [hasBound, setHasBound] = useState(false);
  const isActive = isFocused && !isOff;
  const isBound = useBiometricBound(isActive, hasBound);
  const { isSupportTrelm } = useSupportBiometricAuthForTrelm(isActive);
  const isAsked = isActive && !isHeld && isSupportTrelm && isBound === false && !hasBound;
  const ask = useEffectEvent(() =>
    openWalletBiometricAuthSheet({
      onConfirmPress: () => navigate('BiometricsAuth', { fromPage, onDismiss: setHasBound }),
      onCancelPress: goBack,
    }),
  );
  // Once the phone is known to confirm, there is nothing left to ask.
  useEffect(() => (isAsked ? ask() : undefined), [isAsked]);
};

/**
 * Whether this phone could confirm what moves money, but doesn't yet; then it asks to let it. For pages that can be read without.
 */
export const useAskToConfirm = (fromPage: string): (() => boolean) => {
  const isFocused = usePageFocused();
  const isBound = useBiometricBound(isFocused);
  const { isSupportTrelm } = useSupportBiometricAuthForTrelm(isFocused);
  return () => {
    const isAsked = isSupportTrelm && isBound === false;
    if (isAsked)
      openWalletBiometricAuthSheet({ onConfirmPress: () => navigate('BiometricsAuth', { fromPage }) });
    return isAsked;
  };
};
