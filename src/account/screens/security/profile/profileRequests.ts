import { map } from 'rxjs';
import { toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { avatarOrDefault } from '@/network/host/avatarAddress';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';

const post = (path: string, data: Record<string, unknown>) =>
  Network.post({
    url: `${getHostConfig().accountServiceHost}/user/${path}`,
    data,
    authType: AuthType.Access,
    // Never repeated automatically. These endpoints take no request id.
    once: true,
  });

export const sendNickname = (nickname: string) => post('update_nickname', { nickname });

/** Uploads a profile picture, given in Base64, and returns its URL. */
export const sendAvatar = (jpeg: string) =>
  post('update_avatar', { image: jpeg }).pipe(
    map((response) => avatarOrDefault(toOptionalText(toRecordOrEmpty(response).head_path))),
  );
