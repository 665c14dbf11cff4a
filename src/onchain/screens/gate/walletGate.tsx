import { useEffect, useEffectEvent, useState } from 'react';
import { useBiometricBound } from '@/account/deviceKeys/useBiometricBound';
import { useSupportBiometricAuthForTrelm } from '@/account/deviceKeys/useSupportBiometricAuthForTrelm';
import { usePageFocused } from '@/base/activity/usePageActive';
import { goBack, navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { GateReason } from './GateReason';

// Users confirm operations of the on-chain wallet ("Trelm") with their device: by fingerprint, face or passcode. For that, a key of
// the device has to be bound to the account. This file asks users to enable it.

/** Closes the sheet that is open now. Undefined if none is. */
let closeCurrentSheet: (() => void) | undefined;

interface SheetActions {
  onConfirmPress: () => void;
  onCancelPress?: () => void;
}

/**
 * Asks the user to enable confirmations with this device. The sheet can be closed only by its buttons, or by the returned
 * function. If one is already open, it keeps its own actions, and the new ones are ignored.
 */
export const openWalletBiometricAuthSheet = ({
  onConfirmPress,
  onCancelPress,
}: SheetActions): (() => void) => {
  if (closeCurrentSheet) return closeCurrentSheet;
  const close = () => {
    hideSheet();
    forgetSheet();
  };
  const forgetSheet = () => {
    // Another page may have opened a new sheet during the closing animation of this one.
    const isCurrentSheet = closeCurrentSheet === close;
    if (isCurrentSheet) closeCurrentSheet = undefined;
  };
  const closeAndRun = (action?: () => void) => () => {
    close();
    action?.();
  };
  const hideSheet = openSheet(
    <SheetFrame
      title={$st('onchain_gate_title')}
      actions={[
        { text: $st('onchain_not_now'), onPress: closeAndRun(onCancelPress) },
        { text: $st('trade_wallet_swap_enable_biometric'), onPress: closeAndRun(onConfirmPress) },
      ]}
    >
      <GateReason />
    </SheetFrame>,
    { dismissOnPanDown: false, isLocked: true },
    // Called when the sheet has disappeared, also if the app has closed it, such as after a sign-out.
    forgetSheet,
  );
  closeCurrentSheet = close;
  return close;
};

interface GateOptions {
  /** Whether the user is on this page. */
  isFocused: boolean;
  /** Name of this page, to which the user returns after enabling confirmations. */
  fromPage: string;
  /** The page's operations need no verification. */
  isOff?: boolean;
}

/**
 * Blocks a page until the user enables confirmations with this device, or leaves the page. Does nothing on devices without
 * biometrics.
 */
export const useInterceptWalletBiometricAuth = ({
  isFocused,
  fromPage,
  isOff = false,
}: GateOptions): void => {
  /** The user has enabled confirmations on the page "BiometricsAuth". */
  const [wasJustBound, setWasJustBound] = useState(false);
  const isActive = isFocused && !isOff;
  // The second argument only makes the hook check again when it changes.
  const isBound = useBiometricBound(isActive, wasJustBound);
  const { isSupportTrelm } = useSupportBiometricAuthForTrelm(isActive);
  const shouldAsk = isActive && isSupportTrelm && isBound === false && !wasJustBound;
  const openGate = useEffectEvent(() =>
    openWalletBiometricAuthSheet({
      onConfirmPress: () => navigate('BiometricsAuth', { fromPage, onDismiss: setWasJustBound }),
      onCancelPress: goBack,
    }),
  );
  // Closes the sheet once confirmations are enabled, or the page has lost the focus.
  useEffect(() => (shouldAsk ? openGate() : undefined), [shouldAsk]);
};

/**
 * Returns a function that asks the user to enable confirmations with this device, unless they are enabled or unavailable. It
 * returns true if it has asked: the caller then does nothing, and the user can tap again.
 */
export const useOfferDeviceConfirmation = (fromPage: string): (() => boolean) => {
  const isFocused = usePageFocused();
  const isBound = useBiometricBound(isFocused);
  const { isSupportTrelm } = useSupportBiometricAuthForTrelm(isFocused);
  return () => {
    const shouldAsk = isSupportTrelm && isBound === false;
    if (shouldAsk)
      openWalletBiometricAuthSheet({ onConfirmPress: () => navigate('BiometricsAuth', { fromPage }) });
    return shouldAsk;
  };
};
