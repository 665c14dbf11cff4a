/*
 * Shows whether a wallet is followed, and follows or unfollows it on a tap. The state is derived
 * from `useFollows`, and the spinner from the pending change of this address, so the button itself
 * stores nothing.
 */
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { followWallet, unfollowWallet, useIsFollowPending } from '@/onchain/trader/followChanges';
import { useFollows } from '@/onchain/trader/follows';
import { withWalletSignIn } from '@/onchain/views/withWalletSignIn';

interface Props {
  /** `followed` is the server's flag, which only counts until the user's list is loaded. */
  wallet: { wallet_address: string; followed?: boolean };
  /** Called after the wallet was followed. */
  onFollowed?: () => void;
}

/** Follows or unfollows a wallet. */
export const FollowButton = ({ wallet, onFollowed }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { wallet_address } = wallet;
  // Takes the whole wallet, not just its address, so that the server's flag is at hand as well.
  const isFollowed = useFollows().isWalletFollowed(wallet);
  const isBusy = useIsFollowPending(wallet_address);
  // Acts on the state of the render in which the button was tapped. `onFollowed` needs the status
  // `accepted`: it isn't called after any other result, after unfollowing, or if the request
  // throws.
  const press = async () => {
    if (isFollowed) await unfollowWallet(wallet_address);
    else if ((await followWallet(wallet_address)).status === 'accepted') onFollowed?.();
  };
  return (
    <VButton
      text={st(isFollowed ? 'onchain_following' : 'onchain_follow')}
      loading={isBusy}
      onPress={withWalletSignIn(press)}
      style={[style.button, isFollowed && style.followed]}
      textStyle={style.text}
    />
  );
};

const styles = createStyles((t) => ({
  button: { minHeight: 32, minWidth: 88, paddingVertical: 4, paddingHorizontal: 12 },
  followed: { backgroundColor: 'transparent', borderWidth: 1, borderColor: t.frame },
  text: { ...font.body },
}));
