import { map } from 'rxjs';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';

const post = <Reply>(path: string, data: Record<string, unknown>) =>
  Network.post<Reply>({
    url: `${getHostConfig().accountServiceHost}/user/${path}`,
    data,
    authType: AuthType.Access,
    once: true,
  });

export const sendNickname = (nickname: string) => post<unknown>('update_nickname', { nickname });

/** Sends the user's new picture, and gives its address. */
export const sendAvatar = (jpeg: string) =>
  post<{ head_path: string }>('update_avatar', { image: jpeg }).pipe(
    map(({ head_path }) => `${getHostConfig().avatarHost}/${head_path}`),
  );
