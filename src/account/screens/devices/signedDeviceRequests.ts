/*
 * Sends the requests about signed-in devices through the account manager and turns their errors
 * into texts. The request functions return observables and leave errors to the caller, who passes
 * them to `parseDeviceManagerError`.
 */
import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { AccountManager } from '@/account/signedIn/AccountManager';
import type { SignedDevice } from '@/account/signedIn/signedDevices';
import type { Translate } from '@/base/texts/translate';
import { isRecord } from '@/network/values';

export const querySignedList = () => AccountManager.shared.getSignedDevices();

/** Signs out one device, or all including this one. */
export const revokeSignedDevice = (device: SignedDevice | 'all') =>
  AccountManager.shared.revokeSignedDevice(
    device === 'all'
      ? { revoke_all: true }
      : {
          token_id: device.token_id,
          token_platform: device.platform,
          token_client_id: device.client_id,
          token_device_id: device.device_id,
          token_hash: device.hash,
        },
  );

/**
 * `as const` keeps the text ids as literal types, so that `translate` can check them.
 */
const errorTextIds = new Map([
  [-101503, 'logged_device_logout_current_error'],
  [-101501, 'logged_device_logout_error'],
  [-101500, 'logged_device_get_list_error'],
] as const);

/** Describes a failed device request for users. */
export const parseDeviceManagerError = (error: unknown, translate: Translate): string => {
  if (!error) return 'Unknown error';
  if (typeof error === 'string') return error;
  // An error that isn't a record has no code, matches nothing below and goes to the general
  // parser. Codes are compared strictly, so the string "-101500" wouldn't match.
  const { code } = isRecord(error) ? error : {};
  for (const [knownCode, textId] of errorTextIds) if (code === knownCode) return translate(textId);
  return parseErrorTips(translate, error);
};
