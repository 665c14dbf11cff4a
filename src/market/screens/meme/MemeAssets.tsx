/*
 * Builds the tab that lists a signed-in user's meme coins with their total worth. `MemeAssets`
 * first settles whether the account is loaded and signed in, and only then mounts the header and
 * the list, so these two can rely on an account. `OwnedCoins` gets its balances from
 * `useMemeBalances`, steered by `isActive`, and leads on to the trade form or, without coins, to
 * the meme market.
 */
import History from 'lucide-react-native/icons/history';
import { useRef } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useAccountInfo, useAccountInfoInitialized, useIsLogin } from '@/account/state/accountHooks';
import { displayNickname } from '@/account/state/displayAccount';
import { SignInUpView } from '@/account/views/SignInUpView';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { BackToTopButton } from '@/component/button/BackToTopButton';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useBackToTop } from '@/component/button/useBackToTop';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { LoadingView } from '@/component/loading/LoadingView';
import { RoundImageView } from '@/component/picture/RoundImageView';
import { copyText } from '@/component/toast/copyText';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import { openMemeTrade } from './openMemeTrade';
import { totalValueOf, useMemeBalances } from './useMemeBalances';

/** The user's name and id, and a link to their trades. */
const UserHeader = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const account = useAccountInfo();
  // Can be undefined, in which case the line with the id and its copy action is left out.
  const { uid } = account;
  return (
    <View style={style.owner}>
      <RoundImageView size={28} source={account.avatar} />
      <View style={style.texts}>
        <Text numberOfLines={1} style={style.nickname}>
          {displayNickname(account)}
        </Text>
        {uid !== undefined && (
          <TouchableOpacity role="button" hitSlop={14} onPress={() => copyText(String(uid))}>
            <Text style={style.title}>{`UID ${uid}`}</Text>
          </TouchableOpacity>
        )}
      </View>
      <TouchableOpacity
        aria-label={st('meme_history')}
        onPress={() => navigate('MemeHistoryPage')}
        style={style.history}
      >
        <History size={20} color={accent} />
      </TouchableOpacity>
    </View>
  );
};

/** The user's meme coins. A tap opens the form for selling one. */
const OwnedCoins = ({ isActive }: { isActive: boolean }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { valueText, hide } = useAmountFormatters();
  // No value means that the balances aren't known yet, while an empty array means that the user
  // owns none. The checks below must keep these apart, or users would be told that they have no
  // coins during loading.
  const coins = useMemeBalances(isActive);
  if (!coins) return <LoadingView />;
  if (!coins.length)
    return (
      <EmptyComponent
        drawing="coins"
        text={st('meme_assets_none')}
        buttonText={st('meme_assets_market')}
        onPress={() => navigate('SnarlowMainPage', { screen: 'MEME_MARKET' })}
        style={style.empty}
      />
    );
  // Amounts are rounded down so that a row never shows more than the user holds: at two decimals,
  // 1.239 would read 1.23, not 1.24. The total is computed from the coins' own values, not from
  // the rounded texts.
  return (
    <>
      <Text style={style.title}>{st('meme_assets_total')}</Text>
      <Text style={style.total}>{valueText(totalValueOf(coins))}</Text>
      <View style={style.columns}>
        <Text style={style.title}>{st('meme.market.picks.coin.title')}</Text>
        <Text style={style.title}>{st('meme_assets_column')}</Text>
      </View>
      {coins.map(({ symbol, balance, value }) => (
        <TouchableOpacity key={symbol.symbol} onPress={() => openMemeTrade(symbol, 'SELL')} style={style.row}>
          <IconCoinMarket target={symbol.base} size={28} />
          <Text style={style.name}>{symbol.baseDisplay}</Text>
          <View style={style.figures}>
            <Text style={style.amount}>
              {hide(num(balance, { precision: symbol.amount, rounding: 'floor' }))}
            </Text>
            <Text style={style.value}>{valueText(value)}</Text>
          </View>
        </TouchableOpacity>
      ))}
    </>
  );
};

/** Tab with the user's meme coins and trades. */
export const MemeAssets = ({ isActive }: { isActive: boolean }) => {
  const st = useStr();
  const style = useStyle(styles);
  const page = useRef<ScrollView>(null);
  // `followScroll` receives the scroll events, at intervals of about 100 ms because of the
  // throttle, and `isFarDown` decides whether the button is shown.
  const [isFarDown, followScroll] = useBackToTop();
  // Both hooks are called before the early returns below, because hooks must run in the same order
  // in every render.
  const [isAccountLoaded, isSignedIn] = [useAccountInfoInitialized(), useIsLogin()];
  // Has to come before the check for signing in: until the account is initialized, a signed-in
  // user could briefly be shown the sign-in view.
  if (!isAccountLoaded) return <LoadingView />;
  if (!isSignedIn) return <SignInUpView text={st('meme_assets_signed_out')} disableImage />;
  // The button is a sibling of the scroll view, not part of its content, so it doesn't scroll
  // away; it reaches the list through the ref.
  return (
    <View style={style.container}>
      <ScrollView
        ref={page}
        scrollEventThrottle={100}
        onScroll={followScroll}
        contentContainerStyle={style.page}
      >
        <UserHeader />
        <OwnedCoins isActive={isActive} />
      </ScrollView>
      {isFarDown && <BackToTopButton listRef={page} />}
    </View>
  );
};

/**
 * In `history`, the icon of 20 is centred in a box of 44, which leaves 12 on each side. The end
 * margin of -12 cancels that gap, so the icon lines up with the page's padding while the touch
 * area stays large. Tabular digits keep the figures in the rows aligned.
 */
const styles = createStyles((t) => ({
  container: { flex: 1 },
  page: { padding: 16 },
  owner: { minHeight: 44, marginBottom: 16, flexDirection: 'row', alignItems: 'center', gap: 8 },
  texts: { flex: 1, alignItems: 'flex-start' },
  nickname: { ...font.body, fontWeight: '600', color: t.accent },
  history: { width: 44, height: 44, marginEnd: -12, alignItems: 'center', justifyContent: 'center' },
  columns: { minHeight: 32, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { ...font.label, color: t.secondary },
  total: {
    marginBottom: 12,
    ...font.figure,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
  row: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12 },
  name: { flex: 1, ...font.large, fontWeight: '600', color: t.accent },
  figures: { alignItems: 'flex-end', gap: 2 },
  amount: { ...font.body, fontVariant: ['tabular-nums'], color: t.accent },
  value: { ...font.tag, fontVariant: ['tabular-nums'], color: t.secondary },
  empty: { paddingVertical: 32, paddingHorizontal: 32 },
}));
