import { Text } from 'react-native';
import { useLocale } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { gain } from '@/bot/card/figureTexts';
import type { HedgePart } from '@/bot/change/stops/hedgeStops';
import { gainOf } from '@/bot/detail/profits';
import { useValuedBot } from '@/bot/live/valuedBots';

interface Props {
  id: string;
  /** Of a hedge: of which part. */
  of?: HedgePart;
}

/** What a bot has gained or lost up to now. It follows the price; nothing else of a sheet is drawn anew for it. */
export const ProfitNow = ({ id, of = 'all' }: Props) => {
  useLocale();
  const style = useStyle(styles);
  const bot = useValuedBot(id);
  if (!bot) return null;
  const side = of === 'all' ? undefined : bot.exchangeGridV4FuturesHedgeGridOrder?.[of];
  const gained = side?.latestPrice
    ? { profit: side.totalProfit, percent: side.totalProfitPercent }
    : of === 'all'
      ? gainOf(bot)
      : undefined;
  const { value, unit, percent, tone = 'plain' } = gain('', gained?.profit, bot.quote, gained?.percent);
  return (
    <Text style={[style.figure, style[tone]]}>
      {[value, unit, percent && `(${percent})`].filter(Boolean).join(' ')}
    </Text>
  );
};

const styles = createStyles((t) => ({
  figure: {
    textAlign: 'right',
    ...font.body,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
  },
  plain: { color: t.accent },
  rise: { color: t.increase },
  fall: { color: t.decrease },
}));
