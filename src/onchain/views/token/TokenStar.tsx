/*
 * Shows whether the user follows a token, and flips that on a tap. The state comes from
 * `useFollows` instead of being kept here, and the tap asks `followToken` for the opposite of what
 * is drawn, after passing through `withWalletSignIn`.
 */
import Star from 'lucide-react-native/icons/star';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { AddressUtils } from '@/onchain/address';
import type { WalletToken } from '@/onchain/records/tokens';
import { followToken, useIsFollowPending } from '@/onchain/trader/followChanges';
import { useFollows } from '@/onchain/trader/follows';
import { withWalletSignIn } from '@/onchain/views/withWalletSignIn';

/** Follows or unfollows a token. */
export const TokenStar = ({ token }: { token: Pick<WalletToken, 'token_address' | 'symbol'> }) => {
  const st = useStr();
  const { secondary, colorWarning } = useTheme();
  const { token_address, symbol } = token;
  const isFollowed = useFollows().isTokenFollowed(token_address);
  // Disables the star while a change for this address is pending, so that a second tap doesn't
  // start another on top of it.
  const isBusy = useIsFollowPending(token_address);
  // Only for the label of screen readers. Tokens without a symbol are named by their address.
  const name = symbol || AddressUtils.toDisplayString(token_address);
  const color = isFollowed ? colorWarning : secondary;
  return (
    <TouchableOpacity
      aria-label={st(isFollowed ? 'onchain_unfollow_name' : 'onchain_follow_name', { name })}
      disabled={isBusy}
      onPress={withWalletSignIn(() => followToken(token_address, !isFollowed))}
      style={{ width: 44, height: 44, alignItems: 'center', justifyContent: 'center' }}
    >
      <Star size={20} color={color} fill={isFollowed ? color : 'none'} />
    </TouchableOpacity>
  );
};
