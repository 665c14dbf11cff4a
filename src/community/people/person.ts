import { type Data, flag, textOf } from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';

/** Somebody whose words others read. Nobody's e-mail address or number ever stands in for a name. */
export interface Person {
  id: string;
  name: string;
  avatar?: string;
  isExpert: boolean;
}

/** `id`: records name their author under different names. */
export const toPerson = ({ nickname, head_path, is_kol }: Data, id: unknown): Person => {
  const path = textOf(head_path);
  return {
    id: textOf(id) ?? '',
    name: textOf(nickname) ?? '',
    avatar: path && `${getHostConfig().avatarHost}/${path}`,
    isExpert: flag().read(is_kol),
  };
};
