/*
 * Draws the profit card of a wallet: the total profit, an optional bar chart of daily profits,
 * three labelled figures and a share button. All its data comes from one loaded `WalletUser`, so
 * the parent has to wait for that record before it renders the card. The card decides whether the
 * chart appears at all. The chart then holds the only state here, the index of the chosen bar, and
 * derives the line below the bars from it. Amounts travel twice: raw to `ColoredProfit` for the
 * color, and formatted as its text.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { DayChart } from '@/component/drawing/DayChart';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { toNumberOrZero } from '@/network/answer/fields';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { isKnownNumber, useWalletFormatters } from '@/onchain/amounts';
import type { WalletUser } from '@/onchain/records/traders';
import { useOnShareClickForInviteLink } from '@/onchain/share/useOnShareClickForInviteLink';
import { ColoredProfit } from '@/onchain/views/ColoredProfit';

/** Daily profits. Tapping a bar shows its value. */
const WalletProfitChartView = ({ daily_profits: days }: Pick<WalletUser, 'daily_profits'>) => {
  const st = useStr();
  const style = useStyle(styles);
  const { month_day } = useDateFormatter();
  const { dollars } = useWalletFormatters();
  // The last entry is selected at first, so 30 days start at index 29. The initial value counts
  // only on mount: if `days` changes later, the index stays where the user or the first render
  // left it.
  const [selectedIndex, setSelectedIndex] = useState(days.length - 1);
  // This is undefined when the index lies outside the list, for example -1 for an empty one or 29
  // after the list has shrunk to 7 days. The line with date and profit is then left out, while the
  // chart itself is still drawn.
  const day = days[selectedIndex];
  return (
    <View style={style.chart}>
      <DayChart
        label={st('onchain_trader_days')}
        kind="bars"
        values={days.map(({ profit_usd }) => toNumberOrZero(profit_usd))}
        chosen={selectedIndex}
        onSelectIndex={setSelectedIndex}
      />
      {day && (
        <View style={style.line}>
          <Text style={style.day}>{month_day(day.time)}</Text>
          <ColoredProfit value={day.profit_usd} style={style.dayProfit}>
            {dollars(day.profit_usd, { sign: 'always' })}
          </ColoredProfit>
        </View>
      )}
    </View>
  );
};

/** Profit and statistics of a wallet, with a share button. */
export const WalletPnLCardView = ({ wallet }: { wallet: WalletUser }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { dollars, percent, amount } = useWalletFormatters();
  const share = useOnShareClickForInviteLink('view_trelm_wallet_pnl');
  const { pnl_usd, pnl_percent, win_rate_percent, daily_profits, eth_balance } = wallet;
  const { transaction_count, buys, sells } = wallet;
  // The profits are compared as numbers, because '0' and '0.00' are different strings but both
  // mean no profit. `['0', '0.00']` gives false and hides the chart, `['0', '-3']` gives true, as
  // losses count too. An empty list gives false as well, so the chart is not mounted without days.
  const hasTraded = daily_profits.some(({ profit_usd }) => Number(profit_usd) !== 0);
  // The titles double as React keys below, so no two figures may have the same one. Only the
  // transaction count sets `isLarge`; for the others it is undefined, which React Native ignores
  // in a style array.
  const figures = [
    {
      title: st('onchain_trader_win_rate'),
      value: percent(win_rate_percent, { precision: 0, pad: false }),
    },
    {
      title: st('onchain_trader_transactions', { buys, sells }),
      value: num(transaction_count),
      isLarge: true,
    },
    { title: st('onchain_trader_eth'), value: `${amount(eth_balance)} ETH` },
  ];
  // The dollar amount is rendered in any case, but the percentage only if it is a known number, so
  // that no placeholder stands beside the amount. Each is colored by its own value.
  return (
    <View style={style.card}>
      <DottedUnderlineText
        value={st('onchain_trader_profit_title')}
        tip={st('onchain_trader_profit_tip')}
        textStyle={style.title}
      />
      <View style={style.result}>
        <ColoredProfit value={pnl_usd} style={style.profit}>
          {dollars(pnl_usd, { sign: 'always' })}
        </ColoredProfit>
        {isKnownNumber(pnl_percent) && (
          <ColoredProfit value={pnl_percent} style={style.percent}>
            {percent(pnl_percent)}
          </ColoredProfit>
        )}
      </View>
      {hasTraded && <WalletProfitChartView daily_profits={daily_profits} />}
      {figures.map(({ title, value, isLarge }) => (
        <View key={title} style={style.line}>
          <Text style={style.key}>{title}</Text>
          <Text style={[style.value, isLarge && style.large]}>{value}</Text>
        </View>
      ))}
      <VButton text={st('common_share')} onPress={() => share(wallet)} style={style.share} />
    </View>
  );
};

/**
 * `line` serves both the day below the chart and the figures. `key` takes the free width, which
 * pushes the value to the end of the row and lets long titles wrap. `large` has to follow `value`
 * in the style array, since later entries override the font of earlier ones. Tabular digits have
 * equal widths, so a profit doesn't jitter when another bar is chosen.
 */
const styles = createStyles((t) => ({
  card: { gap: 4, padding: 16, borderRadius: 16, borderWidth: 1, borderColor: t.divider },
  line: { minHeight: 24, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { ...font.body, color: t.secondary },
  result: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 8 },
  profit: { ...font.figure, fontWeight: '600', fontVariant: ['tabular-nums'] },
  percent: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'] },
  chart: { gap: 4, marginVertical: 8 },
  day: { ...font.label, color: t.secondary },
  dayProfit: { ...font.label, fontWeight: '600', fontVariant: ['tabular-nums'] },
  key: { flex: 1, ...font.label, color: t.secondary },
  value: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  large: { ...font.large },
  share: { minHeight: 40, marginTop: 8 },
}));
