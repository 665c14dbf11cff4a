/*
 * A button switches between following and not following one wallet. Its text and the action of a
 * tap both come from the same `isFollowed`, so they can't contradict each other in a render. The
 * tap goes through `withWalletSignIn` before it reaches `press`.
 */
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { WalletReportUtils } from '@/onchain/reports';
import { followWallet, unfollowWallet, useIsFollowPending } from '@/onchain/trader/followChanges';
import { useFollows } from '@/onchain/trader/follows';
import { withWalletSignIn } from '@/onchain/views/withWalletSignIn';

/** Follows or unfollows a trader. */
export const MostProfitKolFollowButton = (props: {
  walletPublisher: { wallet_address: string; followed: boolean };
}) => {
  const { walletPublisher } = props;
  const st = useStr();
  const style = useStyle(styles);
  const { wallet_address } = walletPublisher;
  // Asks the shared follow state, with the whole record as input, instead of reading `followed`
  // directly, as the record was loaded earlier and doesn't change with a tap.
  const isFollowed = useFollows().isWalletFollowed(walletPublisher);
  const press = () => {
    if (!isFollowed) return followWallet(wallet_address);
    // Despite its name, it reports that the user stops following. Analytics don't count new followers.
    WalletReportUtils.reportMostProfitKolFollowed();
    return unfollowWallet(wallet_address);
  };
  // The pending state belongs to the address, so a change for one trader doesn't put the buttons
  // of the others into the loading state.
  return (
    <VButton
      text={st(isFollowed ? 'trade_wallet_degen_already_follow' : 'trade_wallet_degen_follow')}
      loading={useIsFollowPending(wallet_address)}
      onPress={withWalletSignIn(press)}
      style={style.button}
      textStyle={[style.text, isFollowed && style.followed]}
    />
  );
};

/**
 * `followed` comes after `text` in the style list and so replaces the color alone.
 */
const styles = createStyles((t) => ({
  button: {
    minHeight: 36,
    paddingVertical: 4,
    borderWidth: 1,
    borderColor: t.frame,
    backgroundColor: 'transparent',
  },
  text: { ...font.body },
  followed: { color: t.secondary },
}));
