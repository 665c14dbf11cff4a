/*
 * Draws a trader of a ranking: the header with last activity and follow button, then profit and
 * win rate below. The figures come from the `wallet` prop, but the name of their period comes from
 * `TraderPeriodContext`. Missing activity appears as dashes.
 */
import { createContext, use } from 'react';
import { Text, View } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useAgeText } from '@/community/views/useAgeText';
import { useWalletFormatters } from '@/onchain/amounts';
import type { Trader } from '@/onchain/records/traders';
import { ColoredProfit } from '@/onchain/views/ColoredProfit';
import { FollowButton } from '@/onchain/views/trader/FollowButton';
import { TraderHeader } from '@/onchain/views/trader/TraderHeader';

/** Name of the period of a trader ranking. */
export const TraderPeriodContext = createContext<PlainMessageId>('word_7_days');

/** A trader in a ranking, with profit and win rate. */
export const TopWalletItem = ({ wallet }: { wallet: Trader }) => {
  // The hooks supply texts and formatting only; the row keeps no state of its own and follows the
  // `wallet` it is given.
  const st = useStr();
  const style = useStyle(styles);
  const format = useWalletFormatters();
  const agoText = useAgeText();
  // This is only a label and doesn't select the figures. Whoever provides the context must keep it
  // in step with the period the traders were loaded for; without a provider, the title says 7
  // days.
  const period = use(TraderPeriodContext);
  // `pnl_usd` is used twice: its value is passed to `ColoredProfit` for the color, and it is
  // formatted together with `pnl_percent` as the text.
  const {
    wallet_address,
    pnl_usd,
    pnl_percent,
    win_rate_percent,
    last_active_timestamp: lastActive,
  } = wallet;
  // The timestamp is in seconds and is multiplied by 1000 for `agoText`, so 1700000000 becomes
  // 1700000000000. Zero and NaN both fail the `> 0` check and give dashes instead of an age
  // counted from 1970.
  return (
    <View style={style.item}>
      <View style={style.header}>
        <TraderHeader
          wallet_address={wallet_address}
          trader={wallet}
          detail={lastActive > 0 ? st('onchain_trader_active', { ago: agoText(lastActive * 1000) }) : '--'}
        />
        <FollowButton wallet={wallet} />
      </View>
      <View style={style.figures}>
        <View style={style.wide}>
          <Text style={style.title}>{`${st('onchain_trader_gain')} · ${st(period)}`}</Text>
          <ColoredProfit value={pnl_usd} style={style.figure}>
            {format.profit(pnl_usd, pnl_percent)}
          </ColoredProfit>
        </View>
        <View style={style.end}>
          <Text style={style.title}>{st('onchain_trader_win_rate')}</Text>
          <Text style={[style.figure, style.plain]}>
            {format.percent(win_rate_percent, { precision: 0, pad: false })}
          </Text>
        </View>
      </View>
    </View>
  );
};

/**
 * `wide` takes the space that the win rate leaves, so a long profit gets as much room as possible.
 * `figure` sets no color, because the profit is colored by its sign; the win rate adds `plain` for
 * that.
 */
const styles = createStyles((t) => ({
  item: { gap: 8, marginHorizontal: 16, paddingVertical: 12, borderBottomWidth: 1, borderColor: t.divider },
  header: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  // Aligned with the trader's name.
  figures: { flexDirection: 'row', gap: 16, paddingStart: 52 },
  wide: { flex: 1 },
  title: { ...font.label, color: t.secondary },
  end: { alignItems: 'flex-end' },
  figure: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'] },
  plain: { color: t.accent },
}));
