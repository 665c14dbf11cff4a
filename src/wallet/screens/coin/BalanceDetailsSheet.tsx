/*
 * Shows a bottom sheet with the free amount of one coin and the ways to use it. The coin's row is
 * looked up in the section list of balances, and its amount is formatted together with the coin.
 * The action buttons and the trade section below get the same callback as the close button, which
 * dismisses all sheets, so that leaving through them doesn't keep this sheet open over the next
 * page.
 */
import { memo } from 'react';
import { Text, View } from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButtonType } from '@/component/button/VButton';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { spotRowOf, useBalancesFullSectionList } from '@/wallet/balances/sections';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import { CoinHandleView } from './CoinHandleView';
import { CoinTrade } from './CoinTrade';

/** Available balance of a coin, with actions for it. */
const BalanceDetailsSheet = memo(({ coin }: { coin: string }) => {
  const style = useStyle(styles);
  const st = useStr();
  const { balanceText } = useAmountFormatters();
  const balances = useBalancesFullSectionList(useLocale());
  // A coin without a row counts as zero only if the spot list is complete. While balances are
  // loading, or if the list is partial, the amount stays undefined, because a 0 would claim that
  // the user has none of it.
  const free = spotRowOf(balances, coin)?.free ?? (balances?.isSpotComplete ? 0 : undefined);
  return (
    <SheetFrame
      title={SymbolDataProvider.getCoinDisplay(coin)}
      contentContainerStyle={style.content}
      actions={[{ text: st('common_close'), type: VButtonType.default, onPress: appSheet.dismissAll }]}
    >
      <View style={style.available}>
        <Text style={style.caption}>{st('word_available')}</Text>
        <Text style={style.figure}>{balanceText(free, coin)}</Text>
      </View>
      <CoinHandleView coin={coin} onLeave={appSheet.dismissAll} />
      <CoinTrade coin={coin} onLeave={appSheet.dismissAll} />
    </SheetFrame>
  );
});
export default BalanceDetailsSheet;

const styles = createStyles((t) => ({
  content: { paddingBottom: 16 },
  available: { paddingHorizontal: 16, gap: 2 },
  caption: { ...font.label, color: t.secondary },
  figure: {
    ...font.title,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));
