/*
 * Draws one trade of a feed: the trader with buttons to share and like, and below them a panel
 * with the token, the cost, a chart and the price change since the trade. Header and panel are
 * separate touch areas, as one opens the trader and the other the trade. Nearly all data comes
 * from the `trade` prop, but the chart's period comes from `ChartPeriodContext`, and the likes
 * from their own hook. The share button, the chart and the panel's link depend on the token's
 * address.
 */
import Heart from 'lucide-react-native/icons/heart';
import { createContext, use } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { CountButton } from '@/community/views/CountButton';
import { useAgeText } from '@/community/views/useAgeText';
import { ShareButton } from '@/component/button/ShareButton';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useWalletFormatters } from '@/onchain/amounts';
import type { StatisticPeriod } from '@/onchain/records/tokens';
import type { WalletTrade } from '@/onchain/records/traders';
import { useTrelmSharePictureHandler } from '@/onchain/share/useTrelmSharePictureHandler';
import { useWalletDegenLike } from '@/onchain/trader/likes';
import { Change } from '@/onchain/views/Change';
import { TokenName } from '@/onchain/views/token/TokenName';
import { withWalletSignIn } from '@/onchain/views/withWalletSignIn';
import { PerformanceLineChart } from './PerformanceLineChart';
import { TraderHeader } from './TraderHeader';
import { TradeStatus } from './TradeStatus';

/** Period of the charts in a feed. */
export const ChartPeriodContext = createContext<StatisticPeriod>('1D');

/**
 * A component of its own, so that a state change inside the like hook redraws this button and not
 * the whole card with its chart.
 */
const LikeButton = ({ trade }: { trade: WalletTrade }) => {
  const st = useStr();
  const { accent, secondary } = useTheme();
  // The count and the flag come from the hook, not directly from `trade`, so that the heart, the
  // number and the label agree. The label names what a tap will do, hence "unlike" for a liked
  // trade.
  const { isLike, likeCount, onPressLike } = useWalletDegenLike(trade);
  return (
    <CountButton
      count={likeCount}
      label={st(isLike ? 'onchain_unlike' : 'onchain_like', { count: likeCount })}
      icon={<Heart size={16} color={isLike ? accent : secondary} fill={isLike ? accent : 'none'} />}
      onPress={withWalletSignIn(onPressLike)}
    />
  );
};

/** Card for a trade in a feed, with the price change since. */
export const WalletDegenCard = ({ trade }: { trade: WalletTrade }) => {
  const st = useStr();
  const style = useStyle(styles);
  const format = useWalletFormatters();
  const agoText = useAgeText();
  // Read from the context, so a feed can switch the period of all its charts at once without
  // passing it through each row. Cards outside a provider use one day.
  const period = use(ChartPeriodContext);
  const share = useTrelmSharePictureHandler('feed');
  // `trade_id` is also the chart's `rowKey`, so the surrounding list has to use it as the key of
  // the row, or else the chart would ask for the visibility of a different one. `timestamp` is in
  // seconds: `agoText` gets it in milliseconds, while the chart converts it itself.
  const { maker, maker_info, token, trade_id, side, timestamp, cost_usd, price } = trade;
  // Links to the detail page use the short name `t` for the token's address.
  const { token_address: t } = token;
  // Percentage between the price of the trade and the token's price in the same record. Bought at
  // 2 and now at 3, it is 3 / 2 - 1 = 0.5, so 50; at 1.5 it is -25. The side plays no part: a rise
  // after a sale is positive too.
  const changeSinceTrade = new SafeDecimal(token.price).div(price).minus(1).times(100).toString();
  return (
    <View style={style.card}>
      <View style={style.header}>
        <TraderHeader wallet_address={maker} trader={maker_info} detail={agoText(timestamp * 1000)} />
        {t !== '' && <ShareButton isInline onPress={() => share({ wallet_address: maker, token })} />}
        <LikeButton trade={trade} />
      </View>
      <TouchableOpacity
        // Some feeds contain only the token's symbol, so there is no page to open.
        disabled={!t}
        onPress={() => navigate('WalletDegenDetailPage', { maker, t, trade_id })}
        style={style.trade}
      >
        <View style={style.line}>
          <TokenName token={token} iconSize={32} />
          <View style={style.end}>
            <TradeStatus trade={trade} />
            <Text numberOfLines={1} style={style.cost}>
              {format.dollars(cost_usd)}
            </Text>
          </View>
        </View>
        {t !== '' && (
          <PerformanceLineChart
            rowKey={trade_id}
            token_address={t}
            period={period}
            timestamp={timestamp}
            side={side}
          />
        )}
        <View style={style.line}>
          <Text numberOfLines={1} style={style.price}>
            {st('onchain_trade_price', { price: format.price(price) })}
          </Text>
          <Text style={style.since}>{st('onchain_trade_since')}</Text>
          <Change percent={changeSinceTrade} style={style.change} />
        </View>
      </TouchableOpacity>
    </View>
  );
};

/**
 * Both uses of `line` rely on a first child that fills the free width, `TokenName` in one and
 * `price` in the other. That is what pushes the cost and the price change to the end of the card.
 */
const styles = createStyles((t) => ({
  card: { gap: 8, paddingHorizontal: 16, paddingVertical: 8 },
  header: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  trade: { gap: 12, padding: 12, borderRadius: corner.card, backgroundColor: t.bgSub },
  line: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  end: { alignItems: 'flex-end', gap: 2 },
  cost: { ...font.large, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  price: { flex: 1, ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  since: { ...font.label, color: t.secondary },
  change: { fontWeight: '600' },
}));
