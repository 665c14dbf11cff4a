/*
 * Shows one of three things: the coin's balance to a signed-in user, a loading view until the
 * account state is known, or a prompt to sign in. The balance comes with a button that opens
 * further details in a sheet, whose code is loaded on demand.
 */
import { useNavigation, useRoute } from '@react-navigation/native';
import { Text, View } from 'react-native';
import { useAccountInfoInitialized } from '@/account/state/accountHooks';
import { useLoginRegisterSheet } from '@/account/views/useLoginRegisterSheet';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { LoadingView } from '@/component/loading/LoadingView';
import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { displayCoinsOf } from '@/market/views/pair/displayCoinsOf';
import { OwnCoinBalance } from '@/wallet/views/OwnCoinBalance';

/** Opens a sheet with a coin's balance and actions, so that the user stays on the pair's page. */
const showBalanceDetails = (coin: string) =>
  appSheet.push({
    content: lazySheet(() => import('@/wallet/screens/coin/BalanceDetailsSheet'), { coin }),
  });

/** The user's balance of the coin that a pair trades: BTC for BTC/USDT and its perpetuals. */
export const MyAssets = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const st = useStr();
  const style = useStyle(styles);
  // Gives the sign-in state together with the function that the button of the prompt calls. Like
  // the other hooks, it must run before the early returns below, as React needs the same hooks on
  // each render.
  const [isSignedIn, askToSignIn] = useLoginRegisterSheet(useNavigation(), useRoute());
  const isAccountLoaded = useAccountInfoInitialized();
  // Used only in the prompt. The balance, the button and the sheet go by `coin`, determined below.
  const { coin: displayName } = displayCoinsOf(symbol);
  // Leveraged tokens have their own balance, but `getCurrencyBase` returns BTC for BTC3M.
  const coin = symbol.isSpot ? symbol.base : SymbolUtils.getCurrencyBase(symbol);
  // Checked before the loading state, so that a signed-in user doesn't wait for the account info
  // to see the balance.
  if (isSignedIn)
    return (
      <View style={style.balance}>
        <OwnCoinBalance coin={coin} />
        <VButton
          type={VButtonType.default}
          text={st('coin_market_use', { coin: SymbolDataProvider.getCoinDisplay(coin) })}
          onPress={() => showBalanceDetails(coin)}
        />
      </View>
    );
  // Until then, `isSignedIn` being false doesn't prove that the user is signed out, and the prompt
  // could flash up for someone who is signed in.
  if (!isAccountLoaded) return <LoadingView style={style.loading} />;
  return (
    <View style={style.signedOut}>
      <Text style={style.text}>{st('coin_market_assets_signed_out', { coin: displayName })}</Text>
      <VButton
        text={st('word_sign_in')}
        onPress={askToSignIn}
        style={style.button}
        textStyle={{ fontSize: 14 }}
      />
    </View>
  );
};

/**
 * `loading` has a fixed height near that of the prompt, which takes 32 + 16 + 44 + 32 = 124 plus
 * its text. This limits how far the page moves when one replaces the other.
 */
const styles = createStyles((t) => ({
  balance: { gap: 12, paddingVertical: 16 },
  loading: { flex: 0, height: 144 },
  signedOut: { alignItems: 'center', gap: 16, paddingVertical: 32 },
  text: { ...font.body, textAlign: 'center', color: t.secondary },
  button: { minHeight: 44, paddingHorizontal: 24 },
}));
