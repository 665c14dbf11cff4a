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

/** Verifies a step by biometrics: automatically if the step requires it, or when the user selects it. */
export const useBiometricConfirmation = ({ params, cancel, onAnswer, onFailure }: Options) => {
  const { action, requestParams, email, phone, pageFrom } = params;
  const { paramData, verifyTypes, transaction } = requestParams;
  const st = useStr();
  const userId = useAccountInfoUserId();
  /** Requires a nonce from the server and an id of this device. */
  const canSign = Boolean(paramData.nonce && Constants.fp_did);
  const isRequired = isBiometricStep(verifyTypes);
  const [isBusy, setBusy] = useState(isRequired && canSign);
  const signatureRequest = useRef<Subscription>(undefined);
  const txnId = transaction?.txn_id;
  // The same page has fields for codes if biometrics are not required, or only one of several options (`optional_types`). After
  // a failure, the user can continue with these fields, and needs no `verifyAnotherWay`.
  const hasCodeFields = !isRequired || Boolean(paramData.optional_types);
  const verifyAnotherWay = hasCodeFields ? undefined : params.verifyAnotherWay;

  const showFailure = () => {
    setBusy(false);
    LayoutAnimation.easeInEaseOut();
    onFailure();
    openFailurePage({ action, cancel, retry: confirm, verifyAnotherWay });
  };
  const handleError = async (error: unknown) => {
    const message = isRecord(error) && typeof error.message === 'string' ? error.message : '';
    // On Android, the message contains the system's explanation, such as too many attempts. Those of iPhones are technical.
    if (Constants.isAndroid && message) toast(message);
    // Phones delete the key when the user changes the biometrics or the passcode.
    if (!isKeyInvalidated(message)) {
      showFailure();
      return;
    }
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
        verifyAnotherWay?.();
        // No page passes this value at present, which is for the on-chain wallet.
        if (pageFrom === VerifyPageFrom.trelMBiometric) goBack();
      },
    });
  };
  const confirm = () => {
    // If biometrics are required, the page then shows a disabled button for them, and a link to the other way, if there is one.
    if (!canSign) return;
    setBusy(true);
    signatureRequest.current?.unsubscribe();
    const payload = createPayload({ action, paramData, txnId, userId, email, phone });
    signatureRequest.current = signWithDeviceKey(payload).subscribe({
      // The answer is undefined if the user has cancelled the device's prompt.
      next: (answer) => (answer ? onAnswer(answer) : showFailure()),
      error: (error) => void handleError(error),
    });
  };

  useEffectOnce(() => {
    if (isRequired) confirm();
    return () => signatureRequest.current?.unsubscribe();
  });
  return { isBusy, canSign, confirm };
};
