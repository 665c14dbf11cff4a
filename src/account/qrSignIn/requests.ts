import { map } from 'rxjs';
import { defineRecord, texts } from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';

/** Names the code that the other device shows. */
interface QrCode extends Record<string, unknown> {
  qrcode_id: string;
}

/** The device that waits for the sign-in, as far as the service knows it. */
const readDevice = defineRecord(texts('device', 'location', 'ip'));
export type WaitingDevice = ReturnType<typeof readDevice>;

const post = (path: string, data: QrCode) =>
  Network.post({
    url: getHostConfig().accountServiceHost + path,
    data,
    authType: AuthType.Access,
    once: true,
  });

export const verifyQrCode = (code: QrCode) => post('/account/verify_qrcode', code).pipe(map(readDevice));
export const confirmQrCodeLogin = (code: QrCode) => post('/account/auth_qrcode_login', code);
