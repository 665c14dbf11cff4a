import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';

/** Names the code that the other device shows. */
interface QrCode extends Record<string, unknown> {
  qrcode_id: string;
}

/** The device that waits for the sign-in, as far as the service knows it. */
export interface WaitingDevice {
  device?: string;
  location?: string;
  ip?: string;
}

const post = <T>(path: string, data: QrCode) =>
  Network.post<T>({
    url: getHostConfig().accountServiceHost + path,
    data,
    authType: AuthType.Access,
    once: true,
  });

export const verifyQrCode = (code: QrCode) => post<WaitingDevice>('/account/verify_qrcode', code);
export const confirmQrCodeLogin = (code: QrCode) => post<unknown>('/account/auth_qrcode_login', code);
