/*
 * Chooses the label for where a credential works: across devices unless `is_biometric` is set,
 * otherwise on this device or another one, by comparing `device_id`.
 */
import type { Translate } from '@/base/texts/translate';
import { Constants } from '@/platform/constants';
import type { PasskeyCredential } from './PasskeyCredential';

/** Where a passkey or key can be used. */
export const getDisplayTag = (
  { is_biometric, device_id }: Pick<PasskeyCredential, 'is_biometric' | 'device_id'>,
  translate: Translate,
): string => {
  if (!is_biometric) return translate('passkey_type_cross_device');
  return translate(
    device_id === Constants.deviceId ? 'passkey_type_device_related' : 'passkey_type_specific_device',
  );
};
