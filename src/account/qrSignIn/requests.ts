import { map } from 'rxjs';
import { defineRecord, texts } from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';

/** Identifies the QR code of the other device. */
interface QrCode extends Record<string, unknown> {
  qrcode_id: string;
}

/** The device that waits for the sign-in. */
const readDevice = defineRecord(texts('device', 'location', 'ip'));
export type WaitingDevice = ReturnType<typeof readDevice>;

const post = (path: string, data: QrCode) =>
  Network.post({
    url: getHostConfig().accountServiceHost + path,
    data,
    authType: AuthType.Access,
    once: true,
  });

/** Checks a scanned code, and returns the device that shows it. */
export const verifyQrCode = (code: QrCode) => post('/account/verify_qrcode', code).pipe(map(readDevice));
/** Signs that device in, after the user has confirmed it. */
export const confirmQrCodeLogin = (code: QrCode) => post('/account/auth_qrcode_login', code);
