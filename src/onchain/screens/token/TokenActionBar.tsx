/*
 * Puts the swap, deposit and send buttons at the bottom of a token's page. All three handlers are
 * wrapped in withWalletSignIn, so guests see the same bar as users. Sending depends in addition on
 * the user's balance of this token, which is requested here. The swap direction is decided in
 * openSwap, which is exported and doesn't depend on the component.
 */
import ArrowDownToLine from 'lucide-react-native/icons/arrow-down-to-line';
import Repeat from 'lucide-react-native/icons/repeat';
import Send from 'lucide-react-native/icons/send';
import { Text, View } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PageFooter } from '@/component/page/PageFooter';
import { useQuery } from '@/network/query/useQuery';
import { useWalletAccountInfo } from '@/onchain/ownWallet';
import { ETH_ADDRESS, type WalletToken } from '@/onchain/records/tokens';
import { WalletAccountService } from '@/onchain/requests';
import { withWalletSignIn } from '@/onchain/views/withWalletSignIn';

/** Opens a swap that sells ETH, or buys any other token. The second token is selected there. */
export const openSwap = (token_address: string) =>
  navigate(
    'WalletAccountSwapPage',
    token_address === ETH_ADDRESS ? { in_token: token_address } : { out_token: token_address },
  );

/** Footer with the actions for a token. */
export const TokenActionBar = ({ token }: { token: WalletToken }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, whiteFont } = useTheme();
  const { token_address, decimals } = token;
  // A missing user ID means a guest. This controls both the balance request and whether the send
  // button can be pressed.
  const isSignedIn = useAccountInfoUserId() !== undefined;
  // Undefined as long as the account isn't loaded, and passed to the deposit page in that state
  // too.
  const walletAddress = useWalletAccountInfo().data?.address;
  // Guests have no balance to ask for, so the request is disabled for them. For a signed-in user,
  // a balance that hasn't arrived becomes NaN, and NaN > 0 is false, so sending stays disabled
  // until it is known. A balance of "1.5" with 18 decimals enables it, and "0" doesn't. Decimals
  // are compared with undefined because 0 is a valid number of decimals.
  const { data: balance } = useQuery({
    ...WalletAccountService.getTokenBalanceInfo(token_address),
    enabled: isSignedIn,
  });
  // Guests can press the button, and are then asked to sign in. Without decimals, amounts can't be converted.
  const canSend = !isSignedIn || (Number(balance) > 0 && decimals !== undefined);
  // The deposit and send buttons consist of an icon alone, so they need a label for screen
  // readers. The withdrawal page gets the whole token, not just its address.
  return (
    <PageFooter>
      <View style={style.row}>
        <TouchableOpacity
          role="button"
          onPress={withWalletSignIn(() => openSwap(token_address))}
          style={[style.button, style.swap]}
        >
          <Repeat size={20} color={whiteFont} />
          <Text style={style.text}>{st('trade_wallet_swap_title')}</Text>
        </TouchableOpacity>
        <TouchableOpacity
          role="button"
          aria-label={st('word_deposit')}
          onPress={withWalletSignIn(() => navigate('WalletDepositPage', { walletAddress }))}
          style={[style.button, style.icon]}
        >
          <ArrowDownToLine size={20} color={accent} />
        </TouchableOpacity>
        <TouchableOpacity
          role="button"
          aria-label={st('onchain_send')}
          disabled={!canSend}
          onPress={withWalletSignIn(() => navigate('WalletWithdrawPage', { currentCoin: token }))}
          style={[style.button, style.icon, !canSend && style.disabledButton]}
        >
          <Send size={20} color={accent} />
        </TouchableOpacity>
      </View>
    </PageFooter>
  );
};

/**
 * The swap button takes what the two squares leave. In a row 320 wide, that is 320 - 2 * 48 - 2 *
 * 16 = 192.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', gap: 16 },
  button: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    borderRadius: corner.control,
  },
  swap: { flex: 1, backgroundColor: t.action },
  icon: { width: 48, backgroundColor: t.fill },
  disabledButton: { opacity: 0.4 },
  text: { ...font.large, fontWeight: '600', color: t.whiteFont },
}));
