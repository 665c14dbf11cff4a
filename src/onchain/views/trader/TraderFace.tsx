import { Face } from '@/community/views/Face';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { DegenTag, type WalletPerson } from '@/onchain/records/traders';

interface Props {
  person: Partial<Pick<WalletPerson, 'avatar' | 'tag'>>;
  size?: number;
}

/** Pictures of those on X have a whole address, all others a path on our own host. */
const addressOf = (avatar: string | undefined): string | undefined => {
  const { avatarHost } = getHostConfig();
  if (!avatar || avatar.startsWith('https://') || avatar.startsWith(avatarHost)) return avatar;
  return avatar.includes('://') ? undefined : `${avatarHost}/${avatar}`;
};

/** Who stands behind a wallet. */
export const TraderFace = ({ person: { avatar, tag }, size = 36 }: Props) => (
  <Face person={{ avatar: addressOf(avatar), isExpert: tag === DegenTag.kol }} size={size} />
);
