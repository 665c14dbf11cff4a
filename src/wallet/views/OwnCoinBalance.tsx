/*
 * Shows the quantity and value of one coin, followed by a part for its cost that is loaded on
 * demand. All of it depends on the coin's row in the spot balances. A missing row counts as "none
 * held" when the spot balances are complete; before that, the card is drawn with undefined amounts
 * and without the cost part.
 */
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { loadTexts } from '@/base/texts/loadTexts';
import { useLocale, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { lazyView } from '@/component/loading/lazyView';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { balanceValueOf } from '@/wallet/balances/displayRows';
import { spotRowOf, useBalancesFullSectionList } from '@/wallet/balances/sections';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';

/**
 * Kept out of the initial code with a dynamic import, as it is needed only when the user holds the
 * coin.
 */
const { View: CoinCost } = lazyView(
  async () => {
    // The component and its texts load in parallel, and the view resolves when both are there, so
    // it isn't drawn before its texts have loaded. If either fails, the whole load fails.
    const [cost] = await Promise.all([import('@/wallet/screens/coin/SharedCoinCost'), loadTexts('wallet')]);
    return cost.SharedCoinCost;
  },
  { name: 'myCoinCost' },
);

/** The user's balance of a coin in the spot account, with its cost and profit. */
export const OwnCoinBalance = ({ coin }: { coin: string }) => {
  const style = useStyle(styles);
  const st = useStr();
  const { valueText, balanceText } = useAmountFormatters();
  const balances = useBalancesFullSectionList(useLocale(), usePageActive());
  const row = spotRowOf(balances, coin);
  const name = SymbolDataProvider.getCoinDisplay(coin);
  // Both conditions matter: without `isSpotComplete`, a balance that is still loading would be
  // reported as "you have none of this coin". This return has to stay below the hooks, whose order
  // must be the same in each render.
  if (balances?.isSpotComplete && !row)
    return <Text style={style.none}>{st('current_no_coin_asset', { coin: name })}</Text>;
  // A missing row passes `undefined` to the formatters instead of 0, so an unknown amount isn't
  // turned into a zero here.
  const lines = [
    ['deposit_order_quantity_title', balanceText(row?.totalAmount, coin, name)],
    ['balance_total_title', valueText(row && balanceValueOf(row))],
  ] as const;
  // The cost part is placed beside the touchable area, not inside it, so taps on it don't trigger
  // the navigation to the coin's page.
  return (
    <View style={style.card}>
      <TouchableOpacity onPress={() => navigate('SpotCoinOverView', { coin })} style={style.holding}>
        {lines.map(([title, text]) => (
          <View key={title} style={style.line}>
            <Text style={style.title}>{st(title)}</Text>
            <Text style={style.figure}>{text}</Text>
          </View>
        ))}
      </TouchableOpacity>
      {row && <CoinCost coin={coin} row={row} price={balances?.prices[coin]?.price_in_usd} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  card: { paddingVertical: 16, borderRadius: corner.card, backgroundColor: t.bgSub },
  none: { paddingVertical: 20, ...font.body, textAlign: 'center', color: t.secondary },
  holding: { gap: 12, paddingHorizontal: 16 },
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  title: { ...font.body, color: t.secondary },
  figure: {
    flexShrink: 1,
    ...font.body,
    fontWeight: '600',
    textAlign: 'right',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));
