/*
 * Adapts the owner of a wallet to the `person` that `UserAvatar` expects: `avatarAddress` converts
 * the picture's address, and only the tag `kol` marks an expert.
 */
import { UserAvatar } from '@/community/views/UserAvatar';
import { avatarAddress } from '@/network/host/avatarAddress';
import { DegenTag, type WalletOwner } from '@/onchain/records/traders';

interface Props {
  trader: Partial<Pick<WalletOwner, 'avatar' | 'tag'>>;
  size?: number;
}

/** Avatar of a wallet's owner. */
export const TraderAvatar = ({ trader: { avatar, tag }, size = 36 }: Props) => (
  <UserAvatar person={{ avatar: avatarAddress(avatar), isExpert: tag === DegenTag.kol }} size={size} />
);
