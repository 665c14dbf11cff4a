/*
 * Up to four traders are displayed as cards in a grid, below a title that leads to the ranking of
 * top wallets. The traders come from the parent and keep their order: nothing is sorted or loaded
 * here. In each card, `BestTrader` joins the avatar, name and profit, which open the trader, with
 * a separate button for following.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SectionTitle } from '@/component/layout/SectionTitle';
import { useWalletFormatters } from '@/onchain/amounts';
import type { Trader } from '@/onchain/records/traders';
import { openTrader, useTraderName } from '@/onchain/trader/traderName';
import { ColoredProfit } from '@/onchain/views/ColoredProfit';
import { TraderAvatar } from '@/onchain/views/trader/TraderAvatar';
import { MostProfitKolFollowButton } from './MostProfitKolFollowButton';

/**
 * Four cards fill two rows of the grid. Further traders are cut off here and not by the parent.
 */
const maxTraders = 4;

/** Title with the period of the profits. A tap opens the full ranking. */
const MostProfitKolsHeader = () => {
  const st = useStr();
  return (
    <SectionTitle
      title={`${st('onchain_trending_kol')} · ${st('word_7_days')}`}
      onPress={() => navigate('TrelmMain', { screen: 'trelm_market', params: { naviTab: 'topWallets' } })}
    />
  );
};

/**
 * The follow button is next to the touchable part, not inside it, so that following someone
 * doesn't open the trader's page as well.
 */
const BestTrader = ({ trader }: { trader: Trader }) => {
  const style = useStyle(styles);
  const format = useWalletFormatters();
  const { wallet_address, pnl_usd, pnl_percent } = trader;
  // The hook returns a function that derives the name from the address and the record, so it is
  // called here once per card.
  const name = useTraderName()(wallet_address, trader);
  return (
    <View style={style.card}>
      <TouchableOpacity onPress={() => openTrader(wallet_address, trader)} style={style.trader}>
        <TraderAvatar trader={trader} size={40} />
        <View style={style.words}>
          <Text numberOfLines={1} style={style.name}>
            {name}
          </Text>
          <ColoredProfit value={pnl_usd} style={style.gain}>
            {format.dollars(pnl_usd, { sign: 'always', short: true })}
          </ColoredProfit>
          <Text numberOfLines={1} style={style.percent}>
            {format.percent(pnl_percent)}
          </Text>
        </View>
      </TouchableOpacity>
      <MostProfitKolFollowButton walletPublisher={trader} />
    </View>
  );
};

/** Well-known traders with the highest profits. */
export const MostProfitKolsCard = ({ traders }: { traders: readonly Trader[] }) => {
  // The hook comes before the return for an empty list, as hooks may not be skipped. Without
  // traders, the title disappears, too, and no heading is left without content.
  const style = useStyle(styles);
  if (!traders.length) return null;
  return (
    <View>
      <MostProfitKolsHeader />
      <View style={style.grid}>
        {traders.slice(0, maxTraders).map((trader) => (
          <BestTrader key={trader.wallet_address} trader={trader} />
        ))}
      </View>
    </View>
  );
};

/**
 * With a basis of 40%, two cards and the gap fit in a row, but a third would need 120% and wraps.
 * `flexGrow` then widens the two to the full row. With three traders, the last card is alone in
 * its row and takes its whole width.
 */
const styles = createStyles((t) => ({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingHorizontal: 16, paddingTop: 4 },
  card: {
    flexGrow: 1,
    flexBasis: '40%',
    gap: 12,
    padding: 12,
    borderRadius: corner.card,
    backgroundColor: t.bgSub,
  },
  trader: { flexDirection: 'row', gap: 12 },
  words: { flex: 1 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  gain: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'] },
  percent: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
