/*
 * Shows three figures for one coin: the quantity held, its value and the average cost price.
 * Quantity and value come from the coin's row in the loaded balance sections, while the cost price
 * has its own hook. The card keeps apart a balance that isn't loaded yet and a coin that the
 * loaded balance doesn't contain, since just the second case may be shown as zero.
 */
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useTranslators } from '@/base/texts/numbers';
import { useLocale } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useAmountTexts } from '../balances/accountCurrency';
import { spotRowOf, useBalancesFullSectionList } from '../balances/sections';
import { useCostPriceText } from '../journal/costPrices';

/** What the signed-in user holds of a coin in the spot account, and what it has cost; a tap tells more. */
export const MyCoin = ({ coin }: { coin: string }) => {
  const style = useStyle(styles);
  const { $st, $num } = useTranslators();
  const { valueText, hide } = useAmountTexts();
  const detail = useBalancesFullSectionList(useLocale(), usePageActive());
  const costPrice = useCostPriceText(coin);
  const row = spotRowOf(detail, coin);
  // The quantity is formatted with a precision of 8 and the coin's display name, while lookups and
  // navigation keep using the `coin` id.
  const unit = { precision: 8, coin: SymbolDataProvider.getCoinDisplay(coin) };
  // Without `detail`, the quantity is "--" and the value is formatted from `undefined`. With
  // `detail` but no row, both are formatted from 0. The titles are text keys that are translated
  // below, and they also serve as React keys, so they must stay distinct.
  const lines = [
    ['deposit_order_quantity_title', detail ? hide($num(row?.totalAmount ?? 0, unit)) : '--'],
    ['balance_total_title', valueText(detail ? (row?.price_in_usd ?? 0) : undefined)],
    ['spot_coin_average_price', costPrice],
  ] as const;
  return (
    <TouchableOpacity onPress={() => navigate('SpotCoinOverView', { coin })} style={style.card}>
      {lines.map(([title, text]) => (
        <View key={title} style={style.line}>
          <Text style={style.title}>{$st(title)}</Text>
          <Text style={style.figure}>{text}</Text>
        </View>
      ))}
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  card: { gap: 12, padding: 16, borderRadius: 12, backgroundColor: t.bgSub },
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  title: { fontSize: 14, lineHeight: 20, color: t.secondary },
  figure: {
    flexShrink: 1,
    fontSize: 14,
    lineHeight: 20,
    fontWeight: '600',
    textAlign: 'right',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));
