import { ScrollView, Text, View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { SignInUpView } from '@/account/views/SignInUpView';
import { useValueText } from '@/base/currency/shownValue';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { LoadingView } from '@/component/view/LoadingView';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { onePairEach } from '@/market/meme/useMemeTopics';
import { useTickerBatch } from '@/market/ticker/useTickerBatch';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useCoinBalances } from '@/wallet/balances/balanceHooks';
import { openMemeTrade } from './openMemeTrade';

/** Figures that change more often can't be read. */
const readableGap = 1000;

/** The meme coins that the user holds, and what they are worth. A tap leads to selling one. */
export const MemeAssets = ({ isActive }: { isActive: boolean }) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const valueText = useValueText();
  const isSignedIn = useIsLogin();
  const symbols = onePairEach(useSymbolAll().memeSymbolData.symbols);
  const balances = useCoinBalances(
    symbols.map(({ base }) => base),
    isActive && isSignedIn,
  );
  const held = symbols.flatMap((symbol, place) => {
    const balance = balances?.[place]?.balance ?? 0;
    return balance > 0 ? [{ symbol, balance }] : [];
  });
  const tickers = useTickerBatch({
    symbols: held.map(({ symbol }) => symbol),
    isActive,
    interval: readableGap,
  });
  const coins = held
    .map(({ symbol, balance }) => {
      const price = tickers.get(symbol.symbol)?.fiat;
      const isKnown = price !== undefined && Number.isFinite(price);
      return { symbol, balance, value: isKnown ? new SafeDecimal(balance).times(price) : undefined };
    })
    .toSorted((a, b) => (b.value?.toNumber() ?? 0) - (a.value?.toNumber() ?? 0));
  if (!isSignedIn) return <SignInUpView text={$st('meme_assets_signed_out')} disableImage />;
  if (!balances) return <LoadingView />;
  if (!coins.length)
    return <EmptyComponent text={$st('meme_assets_none')} showImage={false} style={style.empty} />;
  // A sum that lacks a part would read as a loss.
  const isSumKnown = coins.every(({ value }) => value);
  const sum = isSumKnown ? SafeDecimal.sum(...coins.map(({ value }) => value ?? 0)) : undefined;
  return (
    <ScrollView contentContainerStyle={style.page}>
      <Text style={style.title}>{$st('meme_assets_total')}</Text>
      <Text style={style.total}>{valueText(sum)}</Text>
      {coins.map(({ symbol, balance, value }) => (
        <TouchableOpacity key={symbol.symbol} onPress={() => openMemeTrade(symbol, 'SELL')} style={style.row}>
          <IconCoinMarket target={symbol.base} size={28} />
          <Text style={style.name}>{symbol.baseDisplay}</Text>
          <View style={style.figures}>
            <Text style={style.amount}>{$num(balance, { precision: symbol.amount, rounding: 'floor' })}</Text>
            <Text style={style.value}>{valueText(value)}</Text>
          </View>
        </TouchableOpacity>
      ))}
    </ScrollView>
  );
};

const styles = createStyles((t) => ({
  page: { padding: 16 },
  title: { fontSize: 12, lineHeight: 16, color: t.secondary },
  total: {
    marginBottom: 12,
    fontSize: 28,
    lineHeight: 36,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
  row: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12 },
  name: { flex: 1, fontSize: 16, lineHeight: 22, fontWeight: '600', color: t.accent },
  figures: { alignItems: 'flex-end', gap: 2 },
  amount: { fontSize: 14, lineHeight: 20, fontVariant: ['tabular-nums'], color: t.accent },
  value: { fontSize: 11, lineHeight: 14, fontVariant: ['tabular-nums'], color: t.secondary },
  empty: { paddingVertical: 64, paddingHorizontal: 32 },
}));
