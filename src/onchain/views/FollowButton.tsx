/*
 * Two controls that follow or unfollow: a button for wallets and a star for tokens. Both read the
 * followed state from `useFollows` and the busy state from `useIsFollowing`, using the address as
 * the key, and keep no state of their own. Presses pass through `forWalletUsers`, which requires a
 * sign-in before the request is made.
 */
import Star from 'lucide-react-native/icons/star';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton } from '@/component/button/VButton';
import { AddressUtils } from '../address';
import { followToken, followWallet, unfollowWallet, useFollows, useIsFollowing } from '../follows';
import type { WalletToken } from '../terms';
import { forWalletUsers } from './forWalletUsers';

interface Props {
  /**
   * The whole object goes to `isWalletFollowed`, so a `followed` flag that came with the wallet
   * can be taken into account.
   */
  wallet: { wallet_address: string; followed?: boolean };
  /** Told when it is followed from now on. */
  onFollowed?: () => void;
}

/** Follows a wallet, or no longer. */
export const FollowButton = ({ wallet, onFollowed }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { wallet_address } = wallet;
  const isFollowed = useFollows().isWalletFollowed(wallet);
  // Keyed by address, so a request for one wallet doesn't show as loading on the buttons of
  // others.
  const isBusy = useIsFollowing(wallet_address);
  // The direction depends on the state at the last render. `onFollowed` is called only after a
  // follow that ended as "accepted", so neither an unfollow nor any other outcome triggers it.
  const press = async () => {
    if (isFollowed) await unfollowWallet(wallet_address);
    else if ((await followWallet(wallet_address)).end === 'accepted') onFollowed?.();
  };
  return (
    <VButton
      text={st(isFollowed ? 'onchain_following' : 'onchain_follow')}
      loading={isBusy}
      onPress={forWalletUsers(press)}
      style={[style.button, isFollowed && style.followed]}
      textStyle={style.text}
    />
  );
};

/** Keeps a token in the user's list. */
export const TokenStar = ({ token }: { token: Pick<WalletToken, 'token_address' | 'symbol'> }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary, colorWarning } = useTheme();
  const { token_address, symbol } = token;
  const isFollowed = useFollows().isTokenFollowed(token_address);
  const isBusy = useIsFollowing(token_address);
  // `||` rather than `??`, so that an empty symbol also falls back to the address and the label
  // still names the token.
  const name = symbol || AddressUtils.toDisplayString(token_address);
  // Colors the outline in both states. The star is filled with it only if the token is followed.
  const color = isFollowed ? colorWarning : secondary;
  return (
    <TouchableOpacity
      aria-label={st(isFollowed ? 'onchain_unfollow_name' : 'onchain_follow_name', { name })}
      disabled={isBusy}
      onPress={forWalletUsers(() => followToken(token_address, !isFollowed))}
      style={style.star}
    >
      <Star size={20} color={color} fill={isFollowed ? color : 'none'} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  button: { minHeight: 32, minWidth: 88, paddingVertical: 4, paddingHorizontal: 12 },
  followed: { backgroundColor: 'transparent', borderWidth: 1, borderColor: t.frame },
  text: { fontSize: 14, lineHeight: 20 },
  star: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
