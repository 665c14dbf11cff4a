import { isRecord } from '@/network/values';

/** The id of the device that an access token was made for; nothing when the token doesn't tell. */
export const readTokenDevice = (token: string): string | undefined => {
  try {
    const [, payload = ''] = token.split('.');
    const content: unknown = JSON.parse(atob(payload.replaceAll('-', '+').replaceAll('_', '/')));
    const data = isRecord(content) && isRecord(content.data) ? content.data : {};
    return typeof data.device_id === 'string' ? data.device_id : undefined;
  } catch {
    return undefined;
  }
};
