import { getHostConfig } from '@/network/host/HostConfigManager';
import { ObservableUtils } from '@/network/request/ObservableUtils';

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

const post = <T>(path: string, code: QrCode) =>
  ObservableUtils.postV2<T>(getHostConfig().accountServiceHost + path, code, {}, true);

export const verifyQrCode = (code: QrCode) => post<WaitingDevice>('/account/verify_qrcode', code);
export const confirmQrCodeLogin = (code: QrCode) => post<unknown>('/account/auth_qrcode_login', code);
