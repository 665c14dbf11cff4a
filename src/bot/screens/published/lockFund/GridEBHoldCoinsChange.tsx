import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { amountFigure, profitFigure } from '@/bot/card/figureTexts';
import { areRangesHidden } from '@/bot/card/pageOfBot';
import type { TabProps } from '@/bot/detail/BotDetail';
import { useHistoryChartsData } from '@/bot/futuresGrid/records/historyChart';
import {
  getCoinHoldingInfo,
  getEvenlyDistributedData,
  holdingShares,
} from '@/bot/published/lockFund/coinHolding';
import { areSettingsHidden } from '@/bot/published/publishedBot';
import { coinName } from '@/market/pair/coinName';
import { GridEBHoldCoinsChangeChart } from './GridEBHoldCoinsChangeChart';

/** Number of bars that fit on a phone. */
const maxBars = 16;

type Change = NonNullable<ReturnType<typeof getCoinHoldingInfo>>['base'];

const Coin = ({ currentAmount, initAmount, changed, coin }: Change) => {
  const st = useStr();
  const style = useStyle(styles);
  // The first argument is the title, which is not used here.
  const current = amountFigure('', currentAmount, coin);
  const initial = amountFigure('', initAmount, coin);
  return (
    <View style={style.row}>
      <View>
        <Text style={style.amount}>{`${current.value} ${current.unit}`}</Text>
        <Text style={style.quiet}>
          {st('lock_fund_coins_first', { amount: `${initial.value} ${initial.unit}` })}
        </Text>
      </View>
      <Text style={style.amount}>{profitFigure('', changed, coin).value}</Text>
    </View>
  );
};

/**
 * For lock-fund grids ("EB" in names), which run for long, and whose coin balance is part of their result: the balance of both
 * coins, now or when the bot was closed, compared with its start. With a chart of the base coin's share in the bot's value.
 */
export const GridEBHoldCoinsChange = ({ bot, isVisible }: TabProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { id: orderId, orderType, isPublished } = bot;
  const chart = useHistoryChartsData({ orderId, orderType, isVisible, isPublished });
  const info = getCoinHoldingInfo(bot);
  // Leaders can hide the settings of their bots, also from users who copy them. The balances would reveal the settings.
  const isHidden = isPublished ? areSettingsHidden(bot) : areRangesHidden(bot);
  if (!info || isHidden) return null;
  const shares = getEvenlyDistributedData(holdingShares(chart), maxBars);
  const label = st('lock_fund_coins_chart', { coin: coinName(bot.base) });
  return (
    <View style={style.card}>
      <Text role="heading" style={style.title}>
        {st(bot.isRunning ? 'lock_fund_coins' : 'bot_holdings_end')}
      </Text>
      <Coin {...info.base} />
      <Coin {...info.quote} />
      {shares.length > 1 && (
        <>
          <Text style={style.quiet}>{label}</Text>
          <GridEBHoldCoinsChangeChart shares={shares} label={label} />
        </>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  card: { gap: 12 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 16 },
  amount: {
    ...font.body,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  quiet: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
