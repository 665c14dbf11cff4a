/*
 * Shows a token's key figures in a card, and below them, once expanded, its trades and volumes for
 * one selectable period. All figures come from the `token` prop; nothing is loaded here. The card
 * itself only keeps whether it is open, while the statistics keep the chosen period, which selects
 * the entry of `token.traded` that feeds both the columns and the volume diagram. Dollar amounts
 * pass through the same rounding in both parts, so that they stay short enough to share a line.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import Lock from 'lucide-react-native/icons/lock';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useWalletFormatters } from '@/onchain/amounts';
import { PeriodType } from '@/onchain/records/rankedTokens';
import type { TokenDetail } from '@/onchain/records/tokenDetail';
import { changeOf } from '@/onchain/token/tokenFacts';
import { Change } from '@/onchain/views/Change';
import { CoinVolumeCompareDiagram } from './CoinVolumeCompareDiagram';

/**
 * The tabs follow the order in which `PeriodType` lists its values. A value added there gets a tab
 * here, so `token.traded` needs an entry for it, or selecting that tab would fail.
 */
const periods = Object.values(PeriodType);

/** Rounds to three digits, as up to four values share a line. */
const rounded = (usd: string) => new SafeDecimal(usd).toSignificantDigits(3);

/** Trading statistics of a token, for a selected period. */
const TradingStatistics = ({ token }: { token: TokenDetail }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { increase, decrease } = useTheme();
  const format = useWalletFormatters();
  // This state lives only as long as the statistics are shown. Collapsing the card unmounts them,
  // so they start with H24 again when reopened.
  const [period, setPeriod] = useState<PeriodType>(PeriodType.H24);
  const { swaps, buys, sells, volume, buy_volume, sell_volume } = token.traded[period];
  // Rounding comes before formatting: 1234567 dollars become 1230000 first, and the short form is
  // made from that.
  const dollars = (usd: string) => format.dollars(rounded(usd), { short: true, pad: false });
  // Each entry holds the id of its title, the count, the sum in dollars and the color of the
  // count. Without a color, the count keeps that of `style.value`. `as const` keeps the entries as
  // tuples, so each position has its own type when they are destructured below.
  const columns = [
    ['onchain_token_trades', num(swaps), dollars(volume), undefined],
    ['onchain_deed_buy', num(buys), dollars(buy_volume), increase],
    ['onchain_deed_sell', num(sells), dollars(sell_volume), decrease],
  ] as const;
  // Each tab shows the price change of its own period, whether selected or not, whereas the
  // columns and the diagram follow the selected one. The diagram gets the volumes as they are, not
  // the rounded ones.
  return (
    <View style={style.traded}>
      <View role="tablist" style={style.periods}>
        {periods.map((option) => (
          <TouchableOpacity
            key={option}
            role="tab"
            aria-selected={option === period}
            onPress={() => setPeriod(option)}
            style={[style.period, option === period && style.chosen]}
          >
            <Text style={style.periodName}>{option}</Text>
            <Change
              percent={changeOf(token, option)}
              style={style.periodChange}
              maxFontSizeMultiplier={1.2}
            />
          </TouchableOpacity>
        ))}
      </View>
      <View style={style.columns}>
        {columns.map(([title, count, sum, color]) => (
          <View key={title} style={style.column}>
            <Text numberOfLines={1} style={style.title}>
              {st(title)}
            </Text>
            <Text numberOfLines={1} style={[style.value, color && { color }]}>
              {count}
            </Text>
            <Text numberOfLines={1} style={style.sum}>
              {sum}
            </Text>
          </View>
        ))}
      </View>
      <CoinVolumeCompareDiagram bought={buy_volume} sold={sell_volume} />
    </View>
  );
};

/** Key figures of a token, with trading statistics that can be expanded. */
export const CoinInfoCard = ({ token }: { token: TokenDetail }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { secondary, green } = useTheme();
  const format = useWalletFormatters();
  // The statistics are mounted only while this is true, so a collapsed card doesn't render the
  // tabs or the diagram.
  const [isOpen, setOpen] = useState(false);
  const { liquidity, fdv, market_cap, holder_count, is_liquidity_locked } = token;
  // For amounts in dollars only. The number of holders is a count, so it goes through `num`
  // without being rounded to three digits.
  const dollars = (usd: string) => format.dollars(rounded(usd), { short: true, pad: false });
  // Keep the liquidity first: the lock for locked liquidity is shown next to the first figure.
  const keyFigures = [
    ['trade_wallet_token_liquidity', dollars(liquidity)],
    ['trade_wallet_token_fully_diluted_valuation', dollars(fdv)],
    ['trade_wallet_token_market_capitalization', dollars(market_cap)],
    ['trade_wallet_token_holders', num(holder_count)],
  ] as const;
  // The lock is tied to index 0, not to a title, so reordering the figures would move it to
  // another value. The toggle consists of an icon only, so its label and `aria-expanded` tell
  // screen readers what the rotated arrow tells the eye.
  return (
    <View style={style.card}>
      <View style={style.summary}>
        <View style={style.figures}>
          {keyFigures.map(([title, value], i) => (
            <View key={title} style={style.fact}>
              <Text numberOfLines={1} style={style.title}>
                {st(title)}
              </Text>
              <View style={style.valueLine}>
                <Text numberOfLines={1} style={style.value}>
                  {value}
                </Text>
                {i === 0 && is_liquidity_locked && (
                  <Lock aria-label={st('onchain_token_liquidity_locked')} size={12} color={green} />
                )}
              </View>
            </View>
          ))}
        </View>
        <TouchableOpacity
          aria-label={st(isOpen ? 'onchain_token_fewer_figures' : 'onchain_token_more_figures')}
          aria-expanded={isOpen}
          hitSlop={10}
          onPress={() => setOpen(!isOpen)}
          style={[style.toggle, isOpen && style.expandedIcon]}
        >
          <ChevronDown size={20} color={secondary} />
        </TouchableOpacity>
      </View>
      {isOpen && <TradingStatistics token={token} />}
    </View>
  );
};

/**
 * Fonts are spread before single properties such as `fontWeight`, so that the latter win. `value`
 * may shrink, which leaves room for the lock next to it. The toggle measures 24, and its `hitSlop`
 * of 10 on each side extends the touch area to 44, the minimum height of a period's tab. The
 * constant can stand below the components, as they read it only when they render.
 */
const styles = createStyles((t) => ({
  card: { gap: 16, paddingHorizontal: 16, paddingVertical: 12 },
  summary: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  // Truncated numbers would be misleading, so they wrap instead.
  figures: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', columnGap: 8, rowGap: 8 },
  fact: { flexGrow: 1, gap: 2 },
  title: { ...font.tag, color: t.secondary },
  valueLine: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  value: {
    flexShrink: 1,
    ...font.body,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  toggle: { width: 24, height: 24, alignItems: 'center', justifyContent: 'center' },
  expandedIcon: { transform: [{ rotate: '180deg' }] },
  traded: { gap: 12 },
  periods: { flexDirection: 'row', padding: 2, borderRadius: 10, backgroundColor: t.fill },
  period: {
    flex: 1,
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corner.control,
  },
  chosen: { backgroundColor: t.chosen },
  periodName: { ...font.label, fontWeight: '600', color: t.accent },
  periodChange: { ...font.tag },
  columns: { flexDirection: 'row', gap: 8 },
  column: { flex: 1, gap: 2 },
  sum: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
