/*
 * Draws a card with the invested total or the profit of the arbitrage bots, and a ring chart that
 * divides it by coin. One query delivers both sets of figures, and the selected tab decides which
 * of them feeds the total, the shares and the sign of the amount. Only positive values become
 * shares, so the ring and the total can differ.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useValueText } from '@/base/currency/shownValue';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { SkeletonCard } from '@/component/loading/SkeletonCard';
import { SwitchTabBar, SwitchTabItem } from '@/component/tabs/SwitchTabBar';
import { useArbitrageInvestment } from '@/earn/overview/arbitrage';
import { ShareRing } from '@/earn/views/ShareRing';

/** Distribution of investments and profits of the running arbitrage bots over coins. */
export const RunningArbitrageBot = () => {
  const st = useStr();
  const style = useStyle(styles);
  const valueText = useValueText();
  const [side, setSide] = useState(SwitchTabItem.left);
  const { data, isLoading, error, refetch } = useArbitrageInvestment();
  // Data wins over the loading and error states: once there is some, the card stays, even if a
  // later request is running or has failed.
  if (!data && isLoading) return <SkeletonCard height={291} />;
  if (!data) return <PageLoadingOrError isLoading={false} error={error} onRetry={refetch} />;
  // The list above already says that there are no bots.
  if (!data.investCoinList.length) return null;
  const isProfit = side === SwitchTabItem.right;
  // Losses aren't part of the chart, but are included in the total.
  const totalProfit = data.profitDetails.reduce((sumSoFar, { profit }) => sumSoFar + profit, 0);
  const total = isProfit ? totalProfit : data.total;
  const values = isProfit
    ? data.profitDetails.map(({ base, profit }) => ({ name: base, value: profit }))
    : data.details.map(({ base, investment }) => ({ name: base, value: investment }));
  // Leaves out zero, negative and NaN values, which have no arc in a ring. With profits of 5, -8
  // and 2, the ring gets two shares, 5 and 2, and "2" in its middle, while the total is -1.
  const shares = values
    .filter(({ value }) => value > 0)
    .map((share) => ({ ...share, text: valueText(share.value) }));
  const renderShares = () => {
    if (shares.length)
      return (
        <ShareRing
          shares={shares}
          middle={String(shares.length)}
          caption={st('earn_overview_coins', { count: shares.length })}
        />
      );
    // No text for a loss: the total above already shows it.
    if (total < 0) return null;
    // NaN also ends up here, since `NaN < 0` is false. An unknown total must not be reported as
    // "no profit", hence the dashes.
    return <Text style={style.none}>{Number.isNaN(total) ? '--' : st('earn_overview_no_profit')}</Text>;
  };
  return (
    <View style={style.card}>
      <View>
        <Text style={style.caption}>{st('earn_overview_spread')}</Text>
        <Text style={style.total}>{valueText(total, { sign: isProfit ? 'always' : 'auto' })}</Text>
      </View>
      <SwitchTabBar
        leftTitle={st('earn_overview_invested')}
        rightTitle={st('earn_overview_profit')}
        value={side}
        onSelected={setSide}
        height={46}
      />
      {renderShares()}
    </View>
  );
};

const styles = createStyles((t) => ({
  card: { gap: 16, padding: 16, borderRadius: corner.card, borderWidth: 1, borderColor: t.divider },
  caption: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  total: {
    ...font.title,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  none: {
    height: 135,
    paddingTop: 56,
    ...font.body,
    textAlign: 'center',
    color: t.secondary,
  },
}));
