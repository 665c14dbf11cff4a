import { useRef, useState } from 'react';
import { LayoutAnimation } from 'react-native';
import type { Subscription } from 'rxjs';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import type { TwoStepVerifyParams } from '@/account/screens/verify/routes';
import { VerifyPageFrom } from '@/account/screens/verify/VerifyPageFrom';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import type { StepAnswer } from '@/account/verification/StepRequest';
import { goBack } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { useEffectOnce } from '@/component/hooks/timing';
import { toast } from '@/component/toast/toast';
import { isRecord } from '@/network/values';
import { Constants } from '@/platform/build/constants';
import { encryptCallback as createPayload } from './biometricPayload';
import { failedCallback as openFailurePage } from './failedCallback';
import { deleteDeviceKey, explainKeyChange, isKeyInvalidated } from './renewedKeys';
import { isBiometricStep, signWithDeviceKey } from './signWithDeviceKey';

interface Options {
  params: TwoStepVerifyParams;
  cancel: () => void;
  onAnswer: (answer: StepAnswer) => void;
  /** Called before the page for a failed check opens. From there, the user can repeat the check. */
  onFailure: () => void;
}

/** Verifies a step by biometrics: immediately if the step lists them, or when the user selects them. */
export const useBiometricConfirmation = ({ params, cancel, onAnswer, onFailure }: Options) => {
  const { action, requestParams, email, phone, pageFrom } = params;
  const { paramData, verifyTypes, transaction } = requestParams;
  const st = useStr();
  const userId = useAccountInfoUserId();
  /** Requires a nonce from the server and an id of this device. */
  const canSign = Boolean(paramData.nonce && Constants.fp_did);
  const startsWithBiometrics = isBiometricStep(verifyTypes);
  const [isBusy, setBusy] = useState(startsWithBiometrics && canSign);
  const signatureRequest = useRef<Subscription>(undefined);
  const txnId = transaction?.txn_id;
  // With `optional_types`, the user can also enter a code on this page.
  const acceptsOnlyBiometrics = startsWithBiometrics && !paramData.optional_types;
  /** Starts a new verification by codes. Not needed if this page has fields for them. */
  const switchToCodes = acceptsOnlyBiometrics ? params.verifyAnotherWay : undefined;

  const showFailure = () => {
    setBusy(false);
    LayoutAnimation.easeInEaseOut();
    onFailure();
    openFailurePage({ action, cancel, retry: confirm, verifyAnotherWay: switchToCodes });
  };
  /** Deletes the key, and offers to set up a new one. */
  const replaceInvalidKey = async () => {
    setBusy(false);
    deleteDeviceKey(txnId).catch(() => undefined);
    // `false` accepts only sensors, not the device's passcode.
    const sensorCheck = BiometryUtils.getBiometrics().isSensorAvailable(false);
    const sensor = await sensorCheck.then(
      ({ biometryType }) => biometryType,
      () => undefined,
    );
    explainKeyChange({
      action,
      feature: BiometryUtils.getTypeName(st, sensor) || st('biometrics_fingerprint'),
      cancel,
      onDecline: () => {
        switchToCodes?.();
        // `explainKeyChange` has already called `cancel`. For the on-chain wallet, that leaves this page open.
        if (pageFrom === VerifyPageFrom.trelMBiometric) goBack();
      },
    });
  };
  const handleError = (error: unknown) => {
    const message = isRecord(error) && typeof error.message === 'string' ? error.message : '';
    // On Android, the message contains the system's explanation, such as too many attempts. Those of iPhones are technical.
    if (Constants.isAndroid && message) toast(message);
    // Phones delete the key when the user changes the biometrics or the passcode.
    if (isKeyInvalidated(message)) void replaceInvalidKey();
    else showFailure();
  };
  const confirm = () => {
    // The page then disables its button for biometrics.
    if (!canSign) return;
    setBusy(true);
    signatureRequest.current?.unsubscribe();
    const payload = createPayload({ action, paramData, txnId, userId, email, phone });
    signatureRequest.current = signWithDeviceKey(payload).subscribe({
      // The answer is undefined if the user has cancelled the device's prompt.
      next: (answer) => (answer ? onAnswer(answer) : showFailure()),
      error: handleError,
    });
  };

  useEffectOnce(() => {
    if (startsWithBiometrics) confirm();
    return () => signatureRequest.current?.unsubscribe();
  });
  return { isBusy, canSign, confirm };
};
